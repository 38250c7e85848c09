#include "engine/net/HttpClient.h"

#include <curl/curl.h>

#include <algorithm>

#include "engine/base/Errors.h"

namespace Kite {

/// More than any answer of the game; a server that never stops sending doesn't fill the memory.
constexpr std::size_t LongestHttpAnswer = 64 << 20;

struct HttpClient::Transfer {
    std::shared_ptr<HttpRequest> request;
    std::string text;
    std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> handle{curl_easy_init(), curl_easy_cleanup};
    std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> headers{nullptr, curl_slist_free_all};
    char reason[CURL_ERROR_SIZE] = {};
    bool mayBeRepeated = false;

    static std::size_t Receive(const char* data, std::size_t, std::size_t size, void* transfer) {
        std::string& text = static_cast<Transfer*>(transfer)->text;
        if (text.size() + size > LongestHttpAnswer) return 0;
        text.append(data, size);
        return size;
    }
};

HttpClient::HttpClient() {
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    _multi = ready == CURLE_OK ? curl_multi_init() : nullptr;
    if (!_multi) throw InvalidOperationError("HTTPS is not available");
}

HttpClient::~HttpClient() {
    for (auto& [handle, transfer] : _transfers) {
        curl_multi_remove_handle(_multi, handle);
        transfer->request->_error = "The application ends";
        transfer->request->_isDone = true;
    }
    _transfers.clear();
    curl_multi_cleanup(_multi);
}

void HttpClient::TrustCertificate(std::string pem) {
    _certificate = std::move(pem);
}

std::shared_ptr<const HttpRequest> HttpClient::Get(const std::string& url, const HttpFields& headers) {
    return Start(url, nullptr, headers, true);
}

static void AppendPercentEncoded(std::string& target, std::string_view text) {
    constexpr char digits[] = "0123456789ABCDEF";
    for (unsigned char c : text) {
        bool isPlain = (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || c == '-' ||
                       c == '.' || c == '_' || c == '~';
        if (isPlain) {
            target += char(c);
        } else {
            target += '%';
            target += digits[c >> 4];
            target += digits[c & 15];
        }
    }
}

std::shared_ptr<const HttpRequest> HttpClient::Post(const std::string& url, const HttpFields& form,
                                                    const HttpFields& headers, bool isHarmlessTwice) {
    std::string body;
    for (const auto& [name, value] : form) {
        if (!body.empty()) body += '&';
        AppendPercentEncoded(body, name);
        body += '=';
        AppendPercentEncoded(body, value);
    }
    return Start(url, &body, headers, isHarmlessTwice);
}

static bool IsOnThisMachine(std::string_view url) {
    const std::string_view host = url.substr(std::min(url.find("//") + 2, url.size()));
    return host.starts_with("127.") || host.starts_with("localhost");
}

std::shared_ptr<const HttpRequest> HttpClient::Start(const std::string& url, const std::string* body,
                                                     const HttpFields& headers, bool isHarmlessTwice) {
    auto transfer = std::make_unique<Transfer>();
    transfer->mayBeRepeated = isHarmlessTwice;
    transfer->request = std::make_shared<HttpRequest>(url);
    for (const auto& [name, value] : headers) {
        transfer->headers.reset(curl_slist_append(transfer->headers.release(), (name + ": " + value).c_str()));
    }

    CURL* handle = transfer->handle.get();
    curl_easy_setopt(handle, CURLOPT_URL, url.c_str());
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    if (IsOnThisMachine(url)) curl_easy_setopt(handle, CURLOPT_PROXY, "");  // that leads out of it
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, transfer->headers.get());
    curl_easy_setopt(handle, CURLOPT_ACCEPT_ENCODING, "");  // whatever can be unpacked here
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, long(_timeLimit * 1000));
    curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);  // or it waits for a silent name server, and the frame with it
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, &Transfer::Receive);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, transfer.get());
    curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, transfer->reason);
    if (!isHarmlessTwice) curl_easy_setopt(handle, CURLOPT_FRESH_CONNECT, 1L);  // or the library repeats it by itself
    if (!_certificate.empty()) {
        // Takes the place of the system's file; the system's folder still counts.
        curl_blob certificate{_certificate.data(), _certificate.size(), CURL_BLOB_COPY};
        curl_easy_setopt(handle, CURLOPT_CAINFO_BLOB, &certificate);
    }
    if (body) {
        curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(body->size()));
        curl_easy_setopt(handle, CURLOPT_COPYPOSTFIELDS, body->c_str());
    }

    std::shared_ptr<const HttpRequest> request = transfer->request;
    curl_multi_add_handle(_multi, handle);
    _transfers.emplace(handle, std::move(transfer));
    return request;
}

void HttpClient::Poll() {
    constexpr std::chrono::milliseconds LongestFrame(500);
    const auto now = std::chrono::steady_clock::now();
    const bool wasAway = now - std::exchange(_polledAt, now) > LongestFrame;
    if (_transfers.empty()) return;
    int running;
    curl_multi_perform(_multi, &running);
    int left;
    while (CURLMsg* message = curl_multi_info_read(_multi, &left)) {
        if (message->msg == CURLMSG_DONE) Finish(message->easy_handle, message->data.result, wasAway);
    }
}

void HttpClient::Finish(void* handle, int result, bool wasAway) {
    const bool isBadLuck = result == CURLE_GOT_NOTHING || (result != CURLE_OK && wasAway);
    if (isBadLuck && std::exchange(_transfers.at(handle)->mayBeRepeated, false)) {
        _transfers.at(handle)->text.clear();
        curl_multi_remove_handle(_multi, handle);
        curl_easy_setopt(handle, CURLOPT_FRESH_CONNECT, 1L);
        curl_multi_add_handle(_multi, handle);
        return;
    }
    auto entry = _transfers.extract(handle);
    Transfer& transfer = *entry.mapped();
    HttpRequest& request = *transfer.request;
    long status = 0;
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
    if (result != CURLE_OK) {
        request._error = transfer.reason[0] ? transfer.reason : curl_easy_strerror(CURLcode(result));
    } else if (status >= 400) {
        request._error = "The server answered with status " + std::to_string(status);
    } else {
        request._text = std::move(transfer.text);
    }
    request._isDone = true;
    curl_multi_remove_handle(_multi, handle);
}

}  // namespace Kite
