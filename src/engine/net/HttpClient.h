#pragma once

#include <chrono>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace Kite {

/// Headers and form fields, in the order in which they go out.
using HttpFields = std::vector<std::pair<std::string, std::string>>;

/// One transfer. Whoever asked for it looks once per frame whether it is done; it goes on
/// also when nobody holds it any more.
class HttpRequest {
public:
    explicit HttpRequest(std::string url) : _url(std::move(url)) {}

    const std::string& Url() const { return _url; }
    bool IsDone() const { return _isDone; }
    /// Why it failed: no connection, no trust, out of time, or a status of 400 and above. Empty if it did not.
    const std::string& Error() const { return _error; }
    /// The answer, whole; empty after a failure.
    const std::string& Text() const { return _text; }

private:
    friend class HttpClient;

    std::string _url;
    std::string _text;
    std::string _error;
    bool _isDone = false;
};

/// Asks web servers without holding up the frame. One that closes the connection just as a request comes, and answers
/// nothing at all, is asked once more, and so is one whose time ran out while the game stood still. Certificates are
/// checked against the system's and one more. Transfers advance in `Poll`, which the frame calls once; so an answer
/// never arrives inside the call that asked for it. Logs nothing, for forms and answers hold secrets.
class HttpClient {
public:
    HttpClient();
    ~HttpClient();
    HttpClient(const HttpClient&) = delete;
    HttpClient& operator=(const HttpClient&) = delete;

    /// Trusts this certificate (PEM) beside the system's, in every request from now on.
    void TrustCertificate(std::string pem);
    /// The longest that a whole transfer may take.
    void SetTimeLimit(float seconds) { _timeLimit = seconds; }

    std::shared_ptr<const HttpRequest> Get(const std::string& url, const HttpFields& headers = {});
    /// What may have been done already isn't asked for again, unless it does no harm twice.
    std::shared_ptr<const HttpRequest> Post(const std::string& url, const HttpFields& form,
                                            const HttpFields& headers = {}, bool isHarmlessTwice = false);
    void Poll();

private:
    struct Transfer;

    std::shared_ptr<const HttpRequest> Start(const std::string& url, const std::string* body, const HttpFields& headers,
                                             bool isHarmlessTwice);
    void Finish(void* handle, int result, bool wasAway);

    void* _multi;
    std::map<void*, std::unique_ptr<Transfer>> _transfers;
    std::chrono::steady_clock::time_point _polledAt;
    std::string _certificate;
    float _timeLimit = 30;
};

}  // namespace Kite
