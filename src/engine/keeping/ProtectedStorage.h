#pragma once

#include <array>
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Json.h"

namespace Kite {

/// Keeps a few secret texts by key. They lie on the disk only sealed, and the key to them in a file that this
/// user alone can read. Each change is on the disk when its call returns; what is deleted leaves no copy.
class ProtectedStorage {
public:
    explicit ProtectedStorage(const std::filesystem::path& folder);

    bool Has(std::string_view key) const { return _entries.Has(key); }
    std::optional<std::string> Read(std::string_view key) const;
    void Store(std::string_view key, std::string_view text);
    void Delete(std::string_view key);

private:
    bool LoadKey();
    void LoadEntries();
    void Write();

    std::filesystem::path _path, _keyPath;
    std::array<uint8_t, 32> _key{};
    Json _entries = Json::Object();
};

}  // namespace Kite
