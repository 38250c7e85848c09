#pragma once

#include <string>

#include "engine/scene/Event.h"

namespace Kite {

/// The phone platform's account of the player, with which he signs in.
class IGameServices {
public:
    /// What the game wants to be told besides the player's id.
    struct Wishes {
        bool identityToken = false;
        bool email = false;
        bool serverCode = false;
    };

    virtual ~IGameServices() = default;
    virtual void Configure(const Wishes& wishes) = 0;

    /// Asks the player to sign in. Answers later: whether he did, and a message. It may never answer.
    virtual void Authenticate(Callback<bool, const std::string&> answer) = 0;
    virtual void SignOut() = 0;

    // Empty while nobody is signed in. The token and the code are secrets.
    virtual std::string UserId() const = 0;
    virtual std::string DisplayName() const = 0;
    virtual std::string Email() const = 0;
    virtual std::string IdentityToken() const = 0;

    /// With it a server can ask the platform about the player, once.
    virtual std::string ServerCode() const = 0;
    virtual void RequestServerCode(Callback<const std::string&> answer) = 0;
};

}  // namespace Kite
