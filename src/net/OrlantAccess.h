#pragma once

#include <memory>
#include <string>

#include "core/ICoroutineRunner.h"
#include "core/json/JsonMappingExtension.h"
#include "engine/net/HttpClient.h"
#include "net/Gateways.h"
#include "net/OrlantStatus.h"

namespace Corvane::Falvora::Services {

/// Hears what went wrong with a request: its address, the status and a message.
using OrlantErrorHandler = Callback<const std::string&, OrlantStatus, const std::string&>;

/// Asks the gateway, and before that a proxy for the address book of gateways. Answers come in later frames, as a text,
/// as JSON or as a record:
///
///     orlant.Get<StaticGameData>("/api/project", {this, &StaticServer::OnGameData}, {this, &StaticServer::OnError});
///
/// Every request ends in exactly one of its callbacks; an exception in the first also ends in the second. Forms and
/// answers may hold secrets and are never logged.
class OrlantAccess : public Tracked {
public:
    using TextHandler = Callback<const std::string&>;

    OrlantAccess(ICoroutineRunner& coroutineRunner, Gateways& gateways, NetworkSettings& settings)
        : _coroutineRunner(coroutineRunner), _gateways(gateways), _settings(settings) {}

    /// Asks for the address book, unless a gateway is known already.
    void Initialize(Callback<> orlantInitialized, OrlantErrorHandler onError, const std::string& proxyAddress);
    void RetrieveRegionalServers(Callback<> orlantInitialized, OrlantErrorHandler onError,
                                 const std::string& proxyAddress);

    // `url` is the path on the gateway. These throw if there is no gateway yet. Without an `onError` nobody hears of a
    // failure; a POST must have one.
    void SendRequest(const std::string& url, TextHandler callback, OrlantErrorHandler onError);
    /// The answer's data: its "data", nothing if it has none, or all of it if it has no "status".
    void Get(const std::string& url, Callback<const Json&> callback, OrlantErrorHandler onError);
    /// The same as a record; an empty one if there is no data.
    template <class T>
    void Get(const std::string& url, Callback<const T&> callback, OrlantErrorHandler onError) {
        StartGet(url, ForData<T>(callback), onError);
    }

    void Post(const std::string& url, const HttpFields& parameters, TextHandler callback, OrlantErrorHandler onError);
    void Post(const std::string& url, const HttpFields& parameters, Callback<> callback, OrlantErrorHandler onError);
    template <class T>
    void Post(const std::string& url, const HttpFields& parameters, Callback<const T&> callback,
              OrlantErrorHandler onError) {
        CheckArgument(bool(callback), "callback");
        StartPost(url, parameters, ForData<T>(callback), onError);
    }

    const std::string& ApiAddress() const { return _gateways.Current().Address; }

    /// Sent with every request to the gateway, if there is one.
    std::string AuthorizationToken;

private:
    /// Takes the answer as it came, and read.
    using AnswerHandler = Callback<const std::string&, const Json&>;

    template <class T>
    AnswerHandler ForData(Callback<const T&> callback) {
        return {this, [callback](const std::string&, const Json& answer) {
                    const Json& data = DataOf(answer);
                    callback(data.IsNone() ? T() : JsonMappingExtension::Deserialize<T>(data));
                }};
    }
    AnswerHandler ForText(TextHandler callback);

    static void CheckArgument(bool isGiven, const char* name);
    static const Json& DataOf(const Json& answer) { return answer.Has("status") ? answer["data"] : answer; }
    std::string GatewayUrl(const std::string& path) const;
    HttpFields Headers() const;
    void TrustGateway();

    void StartGet(const std::string& url, AnswerHandler callback, OrlantErrorHandler onError);
    void StartPost(const std::string& url, const HttpFields& parameters, AnswerHandler callback,
                   OrlantErrorHandler onError);
    void Run(std::shared_ptr<const HttpRequest> request, AnswerHandler callback, OrlantErrorHandler onError);
    Routine WaitForAnswer(std::shared_ptr<const HttpRequest> request, AnswerHandler callback,
                          OrlantErrorHandler onError);

    ICoroutineRunner& _coroutineRunner;
    Services::Gateways& _gateways;
    NetworkSettings& _settings;
    HttpClient _http;
};

}  // namespace Corvane::Falvora::Services
