#pragma once

#include <filesystem>

namespace Corvane::Falvora::Server {

/// Where one server keeps its players and keys, for as long as it lives: two at once would undo each other's purchases.
/// Nobody else can read it, unless it holds other things, too.
class DataFolder {
public:
    /// Makes it if need be. Throws if another server has it, or if nothing can be stored there.
    explicit DataFolder(const std::filesystem::path& path);
    ~DataFolder();
    DataFolder(const DataFolder&) = delete;
    DataFolder& operator=(const DataFolder&) = delete;

private:
    int _lock;
};

}  // namespace Corvane::Falvora::Server
