#pragma once

#include <string>

namespace Corvane::Falvora::inline Services {

/// What the gateway gave this run for its player. Both texts are secrets: never log or store them.
struct Credentials {
    bool IsPlayerAuthorized() const { return !OrlantAuthorizationToken.empty(); }

    bool IsSecureAuthorized = false;
    std::string OrlantAuthorizationToken;
    std::string VessikCryptoKey;  // base64
};

}  // namespace Corvane::Falvora::inline Services
