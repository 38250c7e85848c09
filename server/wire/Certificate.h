#pragma once

#include <filesystem>

namespace Corvane::Falvora::Server {

/// The gateway's certificate and its key. The client trusts the certificate as an extra one.
struct Certificate {
    std::filesystem::path certificate;
    std::filesystem::path key;

    /// Made on the first start, for this machine alone, and again if what lies there can't be used.
    static Certificate In(const std::filesystem::path& folder);
};

}  // namespace Corvane::Falvora::Server
