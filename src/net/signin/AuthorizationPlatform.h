#pragma once

#include <memory>
#include <string>

#include "net/OrlantService.h"

namespace Corvane::Falvora::Services {

enum class AuthResultType { Authorized, Cancelled, Error };

/// How a platform answers. The token is a secret.
struct PlatformAuthorizationResult {
    std::string UserId;
    std::string idToken;  // what the gateway is shown
    std::string Message;  // why it failed
    std::string Email;    // if the platform tells it
    AuthResultType Result = AuthResultType::Error;
};

/// Proves who the player is: first here on the device, then to the gateway.
class AuthorizationPlatform : public Tracked, public std::enable_shared_from_this<AuthorizationPlatform> {
public:
    using AnswerHandler = Callback<const PlatformAuthorizationResult&>;

    void SetAuthorizationCallback(AnswerHandler callback) { _callback = std::move(callback); }
    void ClearAuthorizationCallback() { _callback = nullptr; }

    /// Asks the player to sign in. The answer comes to the callback, perhaps before this returns.
    virtual void Authorize() = 0;
    virtual void AuthorizeAtOrlant(const std::string& token, const std::string& userId,
                                   OrlantService::SignInHandler callback, OrlantErrorHandler onError,
                                   const std::string& version) = 0;
    virtual void Signout() = 0;
    virtual bool IsAuthorized() const = 0;
    /// The player can come back to his profile from another device.
    virtual bool IsSecure() const = 0;
    virtual std::string UserId() const = 0;

protected:
    void Answer(const PlatformAuthorizationResult& result) {
        auto alive = shared_from_this();  // the answer may put another platform in this one's place
        AnswerHandler callback = _callback;
        callback(result);
    }

private:
    AnswerHandler _callback;
};

}  // namespace Corvane::Falvora::Services
