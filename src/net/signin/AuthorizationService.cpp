#include "net/signin/AuthorizationService.h"

#include <utility>

#include "core/UiPanel.h"
#include "core/contexts/LevelLoadingUtils.h"
#include "core/settings/PlayerPreferences.h"
#include "data/DisplayTexts.h"
#include "data/StaticGameConfig.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"
#include "engine/keeping/Preferences.h"
#include "engine/scene/World.h"
#include "net/signin/AuthenticationCache.h"
#include "net/signin/GoogleAuth.h"
#include "net/signin/GuestAuth.h"

namespace Corvane::Falvora::Services {

static void StoreAuthMethod(AuthMethod method) {
    World::Need<Preferences>().SetInt(PlayerPreferences::AUTHORIZATION_PLATFORM, int(method));
}

/// As the player knows it.
static std::string TranslateService(AuthMethod method) {
    return Translate(AuthPlatformUtils::GetName(method));
}

static std::string FailureText(AuthMethod method, const std::string& reason) {
    return FormatText(Translate("SignInFailed"), TranslateService(method), Utility::InPlayersLanguage(reason));
}

AuthorizationService::AuthorizationService(EventDispatcher& dispatcher, OrlantService& orlant, CoreSettings& settings,
                                           Services::Credentials& credentials, IStaticDataAccessor& staticData,
                                           DynamicServer& dynamicServer, IdleTimer& idleTimer,
                                           IGameServices& gameServices, AnalyticsService& analytics,
                                           NetworkSettings& network)
    : _dispatcher(dispatcher),
      _orlant(orlant),
      _settings(settings),
      _credentials(credentials),
      _staticData(staticData),
      _dynamicServer(dynamicServer),
      _idleTimer(idleTimer),
      _gameServices(gameServices),
      _analytics(analytics),
      _network(network) {
    _dynamicServer.OnUserProfileUpdated.Subscribe(this, &AuthorizationService::OnProfile);
    _dynamicServer.OnError.Subscribe(this, &AuthorizationService::OnServerError);
}

AuthorizationPlatform& AuthorizationService::NeedPlatform() const {
    if (!_platform) throw InvalidOperationError("Platform wasn't set up properly");
    return *_platform;
}

void AuthorizationService::Signout() {
    if (_platform) _platform->Signout();
}

// ---- the platform ----

void AuthorizationService::ChoosePlatform() {
    _analytics.LoadingStep(AnalyticsLoadingStep::CHOSEN_AUTH_PLATFORM);
    auto method = AuthMethod(
        World::Need<Preferences>().GetInt(PlayerPreferences::AUTHORIZATION_PLATFORM, int(AuthMethod::GooglePlay)));
    StoreAuthMethod(method);
    SetUpPlatform(method);
    _answerHandler = {this, &AuthorizationService::OnPlatformAnswer};
    AuthorizeOnPlatform();
}

void AuthorizationService::SetUpPlatform(AuthMethod method) {
    if (_platform) _platform->ClearAuthorizationCallback();
    if (method == AuthMethod::Guest) {
        _platform = std::make_shared<GuestAuth>(_orlant);
    } else if (method == AuthMethod::GooglePlay) {
        _platform = std::make_shared<GoogleAuth>(_orlant, _gameServices, _analytics);
    } else {
        throw ArgumentError("unknown auth platform " + EnumToText(method));
    }
    _method = method;
}

void AuthorizationService::AuthorizeOnPlatform() {
    _idleTimer.Start(PlatformTimeLimit);
    _idleTimer.OnIdleTimerOver.Subscribe(this, &AuthorizationService::OnPlatformTimeOut);
    NeedPlatform().SetAuthorizationCallback(_answerHandler);
    _platform->Authorize();
}

void AuthorizationService::OnPlatformTimeOut() {
    _platform->ClearAuthorizationCallback();  // it is too late for an answer
    auto answer = _answerHandler;
    answer({"", "", "Platform authorization timed out", "", AuthResultType::Error});
}

void AuthorizationService::StopWaiting() {
    _idleTimer.Stop();
    _idleTimer.OnIdleTimerOver.Unsubscribe(this, &AuthorizationService::OnPlatformTimeOut);
}

// ---- signing in ----

void AuthorizationService::OnPlatformAnswer(const PlatformAuthorizationResult& result) {
    StopWaiting();
    switch (result.Result) {
        case AuthResultType::Error:
            Log::Error("The platform's sign-in failed: " + result.Message);
            _analytics.LoadingError(AnalyticsLoadingStep::PLATFORM_AUTH_SUCCESS, "error: " + result.Message);
            StoreAuthMethod(AuthMethod::Guest);
            return RestartAfter("Error", FailureText(_method, result.Message));
        case AuthResultType::Cancelled:
            _analytics.LoadingError(AnalyticsLoadingStep::PLATFORM_AUTH_SUCCESS, "cancelled");
            StoreAuthMethod(AuthMethod::Guest);
            return ChoosePlatform();
        case AuthResultType::Authorized:
            return OnAuthorized(result);
    }
    throw ArgumentOutOfRangeError("result", EnumToText(result.Result));
}

void AuthorizationService::OnAuthorized(const PlatformAuthorizationResult& result) {
    _analytics.LoadingStep(AnalyticsLoadingStep::PLATFORM_AUTH_SUCCESS);
    _email = result.Email;
    const StaticGameConfig* config = _staticData.GameConfig();
    if (config && AuthenticationCache::HasValidCache(config->Server.Version, result.UserId))
        return HandOver(AuthenticationCache::ReadCryptoKey(), AuthenticationCache::ReadAuthToken());
    _platform->AuthorizeAtOrlant(result.idToken, result.UserId, {this, &AuthorizationService::OnOrlantAnswer},
                                 {this, &AuthorizationService::OnOrlantFailed}, _settings.Version);
}

void AuthorizationService::OnOrlantAnswer(const std::string& cryptoKey, const std::string& authKey) {
    if (_method != AuthMethod::Guest)
        _analytics.SocialConnect(AuthPlatformUtils::GetAnalyticsSocialName(_method), "connect");
    _analytics.LoadingStep(AnalyticsLoadingStep::ORLANT_AUTH_SUCCESS);
    if (!authKey.empty() || !cryptoKey.empty()) {
        AuthenticationCache::WriteAuthToken(authKey);
        AuthenticationCache::WriteCryptoKey(cryptoKey);
        AuthenticationCache::WriteVersion(_settings.Version);
        AuthenticationCache::WriteSocialId(NeedPlatform().UserId());
        AuthenticationCache::WriteCurrentTimeAsCacheTimestamp();
    }
    _credentials.OrlantAuthorizationToken = authKey;
    _credentials.VessikCryptoKey = cryptoKey;
    HandOver(cryptoKey, authKey);
}

void AuthorizationService::OnOrlantFailed(const std::string& address, OrlantStatus status, const std::string& message) {
    StopWaitingForProfile();
    Log::Error("ORLANT ERROR! " + address + " " + EnumToText(status) + " " + message);
    OnOrlantError(status);
}

void AuthorizationService::HandOver(const std::string& cryptoKey, const std::string& authKey) {
    _isWaitingForProfile = true;
    _idleTimer.Start(_network.ProfileTimeLimit);
    _idleTimer.OnIdleTimerOver.Subscribe(this, &AuthorizationService::OnProfileTimeOut);
    _dynamicServer.SetCryptoKey(cryptoKey);
    _dynamicServer.Authorize(authKey, true);
}

/// The game server is silent, or has sent a profile that can't be read. One that comes later is still welcome.
void AuthorizationService::OnProfileTimeOut() {
    StopWaitingForProfile();
    Log::Error("The game server has not answered the sign-in with a profile");
    OnOrlantError(OrlantStatus::CLIENT_ERROR);
}

void AuthorizationService::StopWaitingForProfile() {
    if (!std::exchange(_isWaitingForProfile, false)) return;  // the timer may be running for a platform
    _idleTimer.Stop();
    _idleTimer.OnIdleTimerOver.Unsubscribe(this, &AuthorizationService::OnProfileTimeOut);
}

void AuthorizationService::OnProfile(const std::shared_ptr<ProfileUpdatedData>&) {
    StopWaitingForProfile();
    std::string email = std::exchange(_email, {});
    if (!email.empty()) _dynamicServer.SendEmail({email});
}

void AuthorizationService::OnServerError(VessikError code, const std::string&) {
    StopWaitingForProfile();  // the player is told of this error
    // With what the cache still holds, every start would fail for a day.
    if (code == VessikError::InvalidAuthorizationToken) AuthenticationCache::Drop();
}

// ---- linking ----

void AuthorizationService::AuthorizeAtLobby(AuthMethod method) {
    if (_isLinking) return;
    _previousMethod = _method;
    SetUpPlatform(method);
    _isLinking = true;
    _answerHandler = {this, &AuthorizationService::OnLinkAnswer};
    AuthorizeOnPlatform();
}

void AuthorizationService::OnLinkAnswer(const PlatformAuthorizationResult& result) {
    StopWaiting();
    _platform->ClearAuthorizationCallback();
    if (result.Result != AuthResultType::Authorized) return GiveUpLinking(FailureText(_method, result.Message));

    AuthenticationCache::Drop();
    _orlant.LinkAccount(_credentials.OrlantAuthorizationToken, result.idToken, AuthPlatformUtils::GetName(_method),
                        false, {this, &AuthorizationService::OnLinked}, {this, &AuthorizationService::OnLinkFailed});
}

void AuthorizationService::OnLinked() {
    _isLinking = false;
    StoreAuthMethod(_method);  // not before, or whoever quits meanwhile would find a stranger's empty profile
    World::Need<Preferences>().Delete(GuestAuth::ID_KEY);
    RestartAfter("Congratulations", Translate("SuccessfullLinkAccount") + TranslateService(_method));
    _dispatcher.Dispatch(ProfileLinkedEvent{_method});
}

void AuthorizationService::OnLinkFailed(const std::string&, OrlantStatus status, const std::string& message) {
    if (status != OrlantStatus::LINK_ACCOUNT_EXIST) return GiveUpLinking(FailureText(_method, message));
    _isLinking = false;
    StoreAuthMethod(_method);
    AuthenticationCache::Drop();
    RestartAfter("Warning", FormatText(Translate("AccountAlreadyExists"), TranslateService(_method)));
}

void AuthorizationService::GiveUpLinking(const std::string& reason) {
    _isLinking = false;
    SetUpPlatform(_previousMethod);
    if (_popups) _popups->Show(UiPanel::PopupInfo, Translate("Error"), reason);
}

/// Once the player has read it, or at once if nobody can tell him.
void AuthorizationService::RestartAfter(const std::string& headerTerm, const std::string& text) {
    if (!_popups) return LevelLoadingUtils::ReloadApplication();
    _popups->Show(UiPanel::PopupMessage, Translate(headerTerm), text,
                  {this, [] { LevelLoadingUtils::ReloadApplication(); }}, {}, {}, false);
}

}  // namespace Corvane::Falvora::Services
