#include "net/OrlantAccess.h"

#include "core/extensions/NumberExtensions.h"
#include "engine/base/Log.h"

namespace Corvane::Falvora::Services {

void OrlantAccess::CheckArgument(bool isGiven, const char* name) {
    if (!isGiven) throw ArgumentError(std::string("Value cannot be null. Parameter name: ") + name);
}

void OrlantAccess::Initialize(Callback<> orlantInitialized, OrlantErrorHandler onError,
                              const std::string& proxyAddress) {
    if (_gateways.IsGatewayInitialized()) return orlantInitialized();
    RetrieveRegionalServers(std::move(orlantInitialized), std::move(onError), proxyAddress);
}

void OrlantAccess::RetrieveRegionalServers(Callback<> orlantInitialized, OrlantErrorHandler onError,
                                           const std::string& proxyAddress) {
    CheckArgument(bool(orlantInitialized), "orlantInitialized");
    CheckArgument(bool(onError), "onError");
    CheckArgument(!proxyAddress.empty(), "proxyAddress");
    TrustGateway();
    auto takeAddressBook = [this, orlantInitialized](const std::string& text, const Json&) {
        _gateways.SetAdressBook(text);
        orlantInitialized();
    };
    Run(_http.Get(proxyAddress), {this, takeAddressBook}, std::move(onError));
}

void OrlantAccess::SendRequest(const std::string& url, TextHandler callback, OrlantErrorHandler onError) {
    StartGet(url, ForText(std::move(callback)), std::move(onError));
}

void OrlantAccess::Get(const std::string& url, Callback<const Json&> callback, OrlantErrorHandler onError) {
    auto giveData = [callback](const std::string&, const Json& answer) { callback(DataOf(answer)); };
    StartGet(url, {this, giveData}, std::move(onError));
}

void OrlantAccess::Post(const std::string& url, const HttpFields& parameters, TextHandler callback,
                        OrlantErrorHandler onError) {
    CheckArgument(bool(callback), "callback");
    StartPost(url, parameters, ForText(std::move(callback)), std::move(onError));
}

void OrlantAccess::Post(const std::string& url, const HttpFields& parameters, Callback<> callback,
                        OrlantErrorHandler onError) {
    CheckArgument(bool(callback), "callback");
    StartPost(url, parameters, {this, [callback](const std::string&, const Json&) { callback(); }}, std::move(onError));
}

OrlantAccess::AnswerHandler OrlantAccess::ForText(TextHandler callback) {
    return {this, [callback](const std::string& text, const Json&) { callback(text); }};
}

void OrlantAccess::StartGet(const std::string& url, AnswerHandler callback, OrlantErrorHandler onError) {
    std::string address = GatewayUrl(url);
    TrustGateway();
    Run(_http.Get(address, Headers()), std::move(callback), std::move(onError));
}

void OrlantAccess::StartPost(const std::string& url, const HttpFields& parameters, AnswerHandler callback,
                             OrlantErrorHandler onError) {
    std::string address = GatewayUrl(url);
    CheckArgument(!url.empty(), "url");
    CheckArgument(bool(onError), "onError callback");
    TrustGateway();
    HttpFields form = {{"_method", "POST"}};
    form.insert(form.end(), parameters.begin(), parameters.end());
    const bool isSignIn = url.starts_with("/api/session") && !url.ends_with("linking");
    Run(_http.Post(address, form, Headers(), isSignIn), std::move(callback), std::move(onError));
}

std::string OrlantAccess::GatewayUrl(const std::string& path) const {
    if (ApiAddress().empty())
        throw InvalidOperationError("ApiAddress is empty. Call 'RetrieveRegionalServers' at first.");
    return "https://" + ApiAddress() + path;
}

HttpFields OrlantAccess::Headers() const {
    if (AuthorizationToken.empty()) return {};
    return {{"Token", AuthorizationToken}};
}

/// Each time: a local server makes its certificate when it first starts, and another one in a new folder.
void OrlantAccess::TrustGateway() {
    std::string certificate = _settings.ReadGatewayCertificate();
    if (!certificate.empty()) _http.TrustCertificate(std::move(certificate));
}

void OrlantAccess::Run(std::shared_ptr<const HttpRequest> request, AnswerHandler callback, OrlantErrorHandler onError) {
    _http.Poll();  // so that it is under way before the next frame
    _coroutineRunner.StartGlobalCoroutine(WaitForAnswer(std::move(request), std::move(callback), std::move(onError)));
}

Routine OrlantAccess::WaitForAnswer(std::shared_ptr<const HttpRequest> request, AnswerHandler callback,
                                    OrlantErrorHandler onError) {
    do {
        co_await NextFrame();
        _http.Poll();
    } while (!request->IsDone());

    OrlantStatus status = OrlantStatus::HTTPS_ERROR;
    std::string message = request->Error();
    if (message.empty()) {
        try {
            Json answer = Json::Parse(request->Text());
            if (!answer.IsObject()) throw InvalidOperationError("It is no JSON object");
            status = IntExtensions::AsEnum<OrlantStatus>(answer["status"].Int());
            message = answer["error"].Text();
            if (status == OrlantStatus::OK) callback(request->Text(), answer);
        } catch (const std::exception& error) {
            status = OrlantStatus::CLIENT_ERROR;
            message = error.what();
            Log::Error("The answer of " + request->Url() + " can't be used: " + message);
        }
    }
    if (status != OrlantStatus::OK) onError(request->Url(), status, message);
}

}  // namespace Corvane::Falvora::Services
