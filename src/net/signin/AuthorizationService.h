#pragma once

#include <memory>
#include <string>

#include "core/IPopups.h"
#include "data/DynamicServer.h"
#include "data/IStaticDataAccessor.h"
#include "engine/platform/IGameServices.h"
#include "net/signin/AuthMethod.h"
#include "net/signin/AuthorizationPlatform.h"
#include "net/signin/IdleTimer.h"
#include "services/analytics/AnalyticsService.h"

namespace Corvane::Falvora::Services {

/// The player can from now on sign in through this platform, too.
struct ProfileLinkedEvent {
    AuthMethod AuthenticationMethod;
};

/// Signs the player in: through the platform that he used last, at first the phone's own, then at the gateway, or with
/// what the cache still holds of the last time. The keys go to the game server, whose first profile ends the sign-in.
/// A player who declines becomes a guest at once. Also links a guest's profile with an account.
class AuthorizationService : public Tracked {
public:
    static constexpr float PlatformTimeLimit = 20;  // seconds

    AuthorizationService(EventDispatcher& dispatcher, OrlantService& orlant, CoreSettings& settings,
                         Services::Credentials& credentials, IStaticDataAccessor& staticData,
                         DynamicServer& dynamicServer, IdleTimer& idleTimer, IGameServices& gameServices,
                         AnalyticsService& analytics, NetworkSettings& network);
    void Init(IPopups* popups) { _popups = popups; }

    /// Begins the sign-in.
    void Handle(const InitializeEvent&) { ChoosePlatform(); }

    /// While an account is being linked, still the one by which the player has signed in.
    AuthMethod GetAuthMethod() const { return _isLinking ? _previousMethod : _method; }
    // These ask the current platform. Without one nobody is signed in.
    bool IsAuthorized() const { return _platform && _platform->IsAuthorized(); }
    bool IsSecure() const { return _platform && _platform->IsSecure(); }
    void Signout();
    std::string GetUserId() const { return NeedPlatform().UserId(); }

    /// Links the profile with the player's account on another platform; the application then starts anew.
    void AuthorizeAtLobby(AuthMethod method);

    /// The gateway didn't take the sign-in or couldn't be reached, or its keys brought no profile in time.
    Event<OrlantStatus> OnOrlantError;

private:
    AuthorizationPlatform& NeedPlatform() const;
    void ChoosePlatform();
    void SetUpPlatform(AuthMethod method);
    void AuthorizeOnPlatform();
    void OnPlatformTimeOut();
    void StopWaiting();

    void OnPlatformAnswer(const PlatformAuthorizationResult& result);
    void OnAuthorized(const PlatformAuthorizationResult& result);
    void OnOrlantAnswer(const std::string& cryptoKey, const std::string& authKey);
    void OnOrlantFailed(const std::string& address, OrlantStatus status, const std::string& message);
    void HandOver(const std::string& cryptoKey, const std::string& authKey);
    void OnProfileTimeOut();
    void StopWaitingForProfile();
    void OnProfile(const std::shared_ptr<ProfileUpdatedData>& profile);
    void OnServerError(VessikError code, const std::string& message);

    void OnLinkAnswer(const PlatformAuthorizationResult& result);
    void OnLinked();
    void OnLinkFailed(const std::string& address, OrlantStatus status, const std::string& message);
    void GiveUpLinking(const std::string& reason);

    void RestartAfter(const std::string& headerTerm, const std::string& text);

    EventDispatcher& _dispatcher;
    OrlantService& _orlant;
    CoreSettings& _settings;
    Services::Credentials& _credentials;
    IStaticDataAccessor& _staticData;
    DynamicServer& _dynamicServer;
    IdleTimer& _idleTimer;
    IGameServices& _gameServices;
    AnalyticsService& _analytics;
    NetworkSettings& _network;
    IPopups* _popups = nullptr;

    std::shared_ptr<AuthorizationPlatform> _platform;
    AuthorizationPlatform::AnswerHandler _answerHandler;  // of the attempt under way
    AuthMethod _method = AuthMethod::Guest;
    AuthMethod _previousMethod = AuthMethod::Guest;
    bool _isWaitingForProfile = false;
    bool _isLinking = false;  // until the gateway has answered; pressing twice changes nothing
    std::string _email;       // until the game server knows it
};

}  // namespace Corvane::Falvora::Services
