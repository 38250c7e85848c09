#pragma once

#include <string>

#include "core/settings/CoreSettings.h"
#include "net/OrlantAccess.h"
#include "net/signin/Credentials.h"

namespace Corvane::Falvora::Services {

/// What the gateway offers: the static data, signing in, linking accounts. OrlantAccess tells how requests end.
class OrlantService : public Tracked {
public:
    /// Receives the two keys of a sign-in: the connection key (base64), then the authorisation key.
    using SignInHandler = Callback<const std::string&, const std::string&>;

    OrlantService(OrlantAccess& access, CoreSettings& settings, NetworkSettings& network)
        : _access(access), _settings(settings), _network(network) {}

    /// Finds out which gateway serves this run.
    void Initialize(Callback<> orlantInitialized, OrlantErrorHandler onError);

    void Get(const std::string& url, Callback<const Json&> callback, OrlantErrorHandler onError) {
        _access.Get(url, std::move(callback), std::move(onError));
    }
    template <class T>
    void Get(const std::string& url, Callback<const T&> callback, OrlantErrorHandler onError) {
        _access.Get<T>(url, std::move(callback), std::move(onError));
    }

    void Authorize(const std::string& authenticationServiceName, const std::string& userId, SignInHandler callback,
                   OrlantErrorHandler onError, const std::string& version);
    void AuthorizeGoogleToken(const std::string& token, const std::string& userId, const std::string& serverToken,
                              const std::string& userName, SignInHandler callback, OrlantErrorHandler onError);
    void AuthorizeGoogle(const std::string& token, const std::string& userId, SignInHandler callback,
                         OrlantErrorHandler onError, const std::string& version);
    void AuthorizeApple(const std::string& jsonCertificate, const std::string& userId, SignInHandler callback,
                        OrlantErrorHandler onError, const std::string& version);
    void AuthorizeFacebook(const std::string& token, const std::string& userId, SignInHandler callback,
                           OrlantErrorHandler onError);

    /// Lets the player sign in through another platform, too. `accessToken` is what that platform gave him.
    void LinkAccount(const std::string& authKey, const std::string& accessToken, const std::string& serviceName,
                     bool relink, Callback<> callback, OrlantErrorHandler onError);

    /// Tells whether the player has watched all adverts that count. Throws if nobody has signed in.
    void RequestAdsChestReward(Callback<bool> onSuccess, OrlantErrorHandler onError, const Credentials& credentials);

private:
    void SignIn(const std::string& path, const HttpFields& form, SignInHandler callback, OrlantErrorHandler onError);

    OrlantAccess& _access;
    CoreSettings& _settings;
    NetworkSettings& _network;
};

}  // namespace Corvane::Falvora::Services
