#pragma once

#include "engine/platform/IGameServices.h"
#include "net/signin/AuthorizationPlatform.h"
#include "services/analytics/AnalyticsService.h"

namespace Corvane::Falvora::Services {

/// The player's account with the phone platform's game services.
class GoogleAuth : public AuthorizationPlatform {
public:
    GoogleAuth(OrlantService& orlant, IGameServices& gameServices, AnalyticsService& analytics);

    void Authorize() override;
    void AuthorizeAtOrlant(const std::string& token, const std::string& userId, OrlantService::SignInHandler callback,
                           OrlantErrorHandler onError, const std::string& version) override;
    void Signout() override;
    bool IsAuthorized() const override { return !UserId().empty(); }
    bool IsSecure() const override { return true; }
    std::string UserId() const override { return _gameServices.UserId(); }

private:
    void OnAuthenticated(bool isSuccess, const std::string& message);
    std::string UserName() const;

    OrlantService& _orlant;
    IGameServices& _gameServices;
    AnalyticsService& _analytics;
};

}  // namespace Corvane::Falvora::Services
