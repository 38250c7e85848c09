#pragma once

#include "net/signin/AuthorizationPlatform.h"

namespace Corvane::Falvora::Services {

/// Takes the device for the player, without asking anybody. It answers at once.
class GuestAuth : public AuthorizationPlatform {
public:
    /// Under which older versions kept the guest's id.
    static constexpr const char* ID_KEY = "unique_device_player_id";

    explicit GuestAuth(OrlantService& orlant) : _orlant(orlant) {}

    void Authorize() override;
    void AuthorizeAtOrlant(const std::string& token, const std::string& userId, OrlantService::SignInHandler callback,
                           OrlantErrorHandler onError, const std::string& version) override;
    void Signout() override {}
    bool IsAuthorized() const override { return true; }
    bool IsSecure() const override { return false; }
    std::string UserId() const override;

private:
    OrlantService& _orlant;
};

}  // namespace Corvane::Falvora::Services
