#include "net/OrlantService.h"

#include "engine/base/Log.h"
#include "net/signin/AuthenticationCache.h"

namespace Corvane::Falvora::Services {

void OrlantService::Initialize(Callback<> orlantInitialized, OrlantErrorHandler onError) {
    _access.Initialize(std::move(orlantInitialized), std::move(onError),
                       ProxyGate::GetServerApiAddress(_network, _settings.Target, _settings.Version));
}

void OrlantService::SignIn(const std::string& path, const HttpFields& form, SignInHandler callback,
                           OrlantErrorHandler onError) {
    auto takeKeys = [path, callback, onError](const std::string& text) {
        Json answer = Json::Parse(text);
        bool hasAuthKey = !answer["auth_key"].IsNone(), hasCryptoKey = !answer["crypto_key"].IsNone();
        if (hasAuthKey && hasCryptoKey) return callback(answer["crypto_key"].Text(), answer["auth_key"].Text());
        AuthenticationCache::Drop();
        onError(path, OrlantStatus::CLIENT_ERROR,
                hasAuthKey ? "No crypto_key 'token' found in answer." : "No field 'token' found in answer.");
    };
    _access.Post(path, form, OrlantAccess::TextHandler(this, takeKeys), onError);
}

void OrlantService::Authorize(const std::string& authenticationServiceName, const std::string& userId,
                              SignInHandler callback, OrlantErrorHandler onError, const std::string& version) {
    SignIn("/api/session", {{"service", authenticationServiceName}, {"service_id", userId}, {"version", version}},
           std::move(callback), std::move(onError));
}

void OrlantService::AuthorizeGoogleToken(const std::string& token, const std::string& userId,
                                         const std::string& serverToken, const std::string& userName,
                                         SignInHandler callback, OrlantErrorHandler onError) {
    HttpFields form = {{"code", token}, {"player_id", userId}, {"server_oauth", serverToken}};
    if (!userName.empty()) form.emplace_back("username", userName);
    SignIn("/api/session/google_token", form, std::move(callback), std::move(onError));
}

void OrlantService::AuthorizeGoogle(const std::string& token, const std::string& userId, SignInHandler callback,
                                    OrlantErrorHandler onError, const std::string& version) {
    SignIn("/api/session/google", {{"code", token}, {"service_id", userId}, {"version", version}}, std::move(callback),
           std::move(onError));
}

void OrlantService::AuthorizeApple(const std::string& jsonCertificate, const std::string& userId,
                                   SignInHandler callback, OrlantErrorHandler onError, const std::string& version) {
    SignIn("/api/session/apple", {{"user_data", jsonCertificate}, {"service_id", userId}, {"version", version}},
           std::move(callback), std::move(onError));
}

void OrlantService::AuthorizeFacebook(const std::string& token, const std::string& userId, SignInHandler callback,
                                      OrlantErrorHandler onError) {
    SignIn("/api/session/facebook", {{"code", token}, {"service_id", userId}}, std::move(callback), std::move(onError));
}

void OrlantService::LinkAccount(const std::string& authKey, const std::string& accessToken,
                                const std::string& serviceName, bool relink, Callback<> callback,
                                OrlantErrorHandler onError) {
    Log::Information("Linking the account with " + serviceName + (relink ? " anew" : ""));
    HttpFields form = {
        {"auth_token", authKey}, {"code", accessToken}, {"new_service", serviceName}, {"relink", relink ? "1" : ""}};
    _access.Post("/api/session/account_linking", form, std::move(callback), std::move(onError));
}

void OrlantService::RequestAdsChestReward(Callback<bool> onSuccess, OrlantErrorHandler onError,
                                          const Credentials& credentials) {
    if (!credentials.IsPlayerAuthorized()) throw InvalidOperationError("Player not authorized");
    auto takeAnswer = [onSuccess](const std::string& text) {
        onSuccess(Json::Parse(text)["data"]["maximum_views"].Bool());
    };
    _access.Post("/api/advertising/chest", {{"auth_key", credentials.OrlantAuthorizationToken}},
                 OrlantAccess::TextHandler(this, takeAnswer), std::move(onError));
}

}  // namespace Corvane::Falvora::Services
