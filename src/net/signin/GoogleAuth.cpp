#include "net/signin/GoogleAuth.h"

#include "core/NicknameValidator.h"
#include "core/settings/PlayerPreferences.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/keeping/Preferences.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora::Services {

GoogleAuth::GoogleAuth(OrlantService& orlant, IGameServices& gameServices, AnalyticsService& analytics)
    : _orlant(orlant), _gameServices(gameServices), _analytics(analytics) {
    _gameServices.Configure({.identityToken = true, .email = true, .serverCode = true});
}

void GoogleAuth::Authorize() {
    _gameServices.Authenticate({this, &GoogleAuth::OnAuthenticated});
}

void GoogleAuth::OnAuthenticated(bool isSuccess, const std::string& message) {
    std::string userId = UserId(), token = _gameServices.IdentityToken();
    Log::Information("Game services: " + std::string(isSuccess ? "signed in " : "not signed in ") + userId + " " +
                     message);

    auto& preferences = World::Need<Preferences>();
    std::string lastId = preferences.GetString(PlayerPreferences::GOOGLE_ID, userId);
    if (token.empty() && lastId != userId) {
        Log::Error("NO_AUTH: Id shift error. Id probably switched when empty auth code received.");
        _analytics.LoadingError(AnalyticsLoadingStep::CHOSEN_AUTH_PLATFORM, "no auth: id shifted error");
    }
    preferences.SetString(PlayerPreferences::GOOGLE_ID, userId);

    if (!isSuccess) return Answer({"", "", "Cancelled", "", AuthResultType::Cancelled});
    if (userId.empty()) return Answer({"", "", "No user id", "", AuthResultType::Error});
    Answer({userId, token, "", _gameServices.Email(), AuthResultType::Authorized});
}

void GoogleAuth::AuthorizeAtOrlant(const std::string& token, const std::string& userId,
                                   OrlantService::SignInHandler callback, OrlantErrorHandler onError,
                                   const std::string&) {
    Log::Information("Signing in at the gateway as " + userId);
    _orlant.AuthorizeGoogleToken(token, userId, _gameServices.ServerCode(), UserName(), std::move(callback),
                                 std::move(onError));
    // Each code serves once; the next sign-in finds a fresh one.
    _gameServices.RequestServerCode({this, [](const std::string&) {}});
}

std::string GoogleAuth::UserName() const {
    using Result = NicknameValidator::ValidationResult;
    NicknameValidator validator;
    std::string name = _gameServices.DisplayName();
    if (validator.ValidateNickname(name) == Result::TooShort) return "";
    std::u32string letters = ToCodePoints(name);
    while (validator.ValidateNickname(name) == Result::TooLong) {
        letters.pop_back();
        name = ToUtf8(letters);
    }
    return name;
}

void GoogleAuth::Signout() {
    World::Need<Preferences>().Delete(PlayerPreferences::GOOGLE_ID);
    _gameServices.SignOut();
}

}  // namespace Corvane::Falvora::Services
