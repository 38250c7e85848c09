#include "server/wire/Gateway.h"

#include <httplib.h>
#include <zlib.h>

#include <algorithm>
#include <cerrno>
#include <condition_variable>
#include <deque>
#include <sstream>

#include "engine/base/Log.h"
#include "engine/net/SocketError.h"
#include "net/OrlantStatus.h"
#include "net/signin/AuthMethod.h"

namespace Corvane::Falvora::Server {

using namespace Kite;

namespace {

constexpr std::size_t LongestForm = 64 * 1024;

/// Where one signs in with an account of a platform, and what the form calls its id and token.
struct Platform {
    const char* path;
    std::string_view service;
    const char *subject, *token;
};
constexpr Platform Platforms[] = {
    {"/api/session/google_token", Services::AuthPlatformUtils::GOOGLE_PLAY, "player_id", "code"},
    {"/api/session/google", Services::AuthPlatformUtils::GOOGLE_PLAY_OLD, "service_id", "code"},
    {"/api/session/apple", Services::AuthPlatformUtils::APPLE, "service_id", "user_data"},
    {"/api/session/facebook", Services::AuthPlatformUtils::FACEBOOK, "service_id", "code"}};

/// Every open connection keeps a thread, however slow it is. So that nobody waits for those, threads come as they are
/// needed.
class GrowingThreadPool : public httplib::TaskQueue {
public:
    /// Newer versions of the library ask whether there was room.
    using HadRoom = decltype(std::declval<httplib::TaskQueue&>().enqueue({}));

    HadRoom enqueue(std::function<void()> connection) override {
        constexpr std::size_t mostThreads = 500;
        const std::lock_guard lock(_lock);
        _waiting.push_back(std::move(connection));
        if (_waiting.size() > _idle && _threads.size() < mostThreads) _threads.emplace_back([this] { Serve(); });
        _changed.notify_one();
        return HadRoom(true);
    }

    void shutdown() override {
        {
            const std::lock_guard lock(_lock);
            _isEnding = true;
        }
        _changed.notify_all();
        for (std::thread& thread : _threads) thread.join();
    }

private:
    void Serve() {
        std::unique_lock lock(_lock);
        while (true) {
            ++_idle;
            _changed.wait(lock, [this] { return _isEnding || !_waiting.empty(); });
            --_idle;
            if (_waiting.empty()) return;
            const std::function<void()> connection = std::move(_waiting.front());
            _waiting.pop_front();
            lock.unlock();
            connection();
            lock.lock();
        }
    }

    std::mutex _lock;
    std::condition_variable _changed;
    std::deque<std::function<void()>> _waiting;
    std::vector<std::thread> _threads;
    std::size_t _idle = 0;
    bool _isEnding = false;
};

void Answer(httplib::Response& response, const Json& answer) {
    response.set_content(answer.dump(), "application/json");
}

void AnswerStatus(httplib::Response& response, OrlantStatus status, const std::string& error = {}) {
    Json answer = {{"status", status}};
    if (!error.empty()) answer["error"] = error;
    Answer(response, answer);
}

void AnswerKeys(httplib::Response& response, const Accounts::Keys& keys) {
    Answer(response, {{"status", OrlantStatus::OK}, {"auth_key", keys.authorization}, {"crypto_key", keys.connection}});
}

/// The fields in their order, or an empty list and an error when one is missing.
std::vector<std::string> FormOf(const httplib::Request& request, httplib::Response& response,
                                std::initializer_list<const char*> names) {
    std::vector<std::string> values;
    for (const char* name : names) {
        values.push_back(request.get_param_value(name));
        if (values.back().empty()) {
            AnswerStatus(response, OrlantStatus::MISSING_PARAMETER, std::string(name) + " is missing");
            return {};
        }
    }
    return values;
}

std::string Gzip(std::string_view text) {
    constexpr int LargestWindow = 15, AsGzip = 16, UsualMemory = 8;
    z_stream stream{};
    if (deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, LargestWindow + AsGzip, UsualMemory,
                     Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::bad_alloc();
    std::string packed(deflateBound(&stream, text.size()), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(text.data()));
    stream.avail_in = uInt(text.size());
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = uInt(packed.size());
    deflate(&stream, Z_FINISH);  // there is room for all of it
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

/// An answer that never changes. It is packed once, not for each client.
class StandingAnswer {
public:
    explicit StandingAnswer(std::string text) : _text(std::move(text)), _packed(Gzip(_text)) {}

    void Give(const httplib::Request& request, httplib::Response& response) const {
        const bool isPacked = request.get_header_value("Accept-Encoding").find("gzip") != std::string::npos;
        if (isPacked) response.set_header("Content-Encoding", "gzip");
        const std::string& content = isPacked ? _packed : _text;
        response.set_content_provider(content.size(), "application/json",
                                      [&content](std::size_t offset, std::size_t length, httplib::DataSink& sink) {
                                          return sink.write(content.data() + offset, length);
                                      });
    }

private:
    std::string _text, _packed;
};

/// The longest form counts as it arrives: unpacked it could fill the memory, as many overlapping parts of one answer
/// could. The game asks for neither.
httplib::Server::HandlerResponse RefuseWhatGrows(const httplib::Request& request, httplib::Response& response) {
    constexpr int badRequest = 400;
    for (const char* header : {"Range", "Content-Encoding", "Transfer-Encoding"}) {
        if (!request.has_header(header)) continue;
        response.status = badRequest;
        return httplib::Server::HandlerResponse::Handled;
    }
    return httplib::Server::HandlerResponse::Unhandled;
}

std::vector<int> VersionParts(const std::string& version) {
    std::vector<int> parts;
    std::istringstream text(version);
    for (std::string part; std::getline(text, part, '.');) parts.push_back(std::atoi(part.c_str()));
    return parts;
}

}  // namespace

Gateway::Gateway(const std::string& address, int port, const Certificate& certificate, Accounts& accounts,
                 const Content& content, int commandPort, const Clock& clock)
    : _accounts(accounts),
      _content(content),
      _calls(clock),
      _server(std::make_unique<httplib::SSLServer>(certificate.certificate.c_str(), certificate.key.c_str())) {
    if (!_server->is_valid())
        throw std::runtime_error("the gateway's certificate can't be used: " + certificate.certificate.string());
    _calls.Watch(_server->ssl_context());
    _server->set_pre_routing_handler(&RefuseWhatGrows);
    _server->new_task_queue = [] { return new GrowingThreadPool; };  // the library owns it
    _server->set_tcp_nodelay(true);
    _server->set_keep_alive_timeout(2);
    _server->set_read_timeout(5);
    _server->set_write_timeout(5);
    _server->set_payload_max_length(LongestForm);
    _server->set_exception_handler(
        [](const httplib::Request& request, httplib::Response& response, std::exception_ptr error) {
            response.status = 500;
            try {
                std::rethrow_exception(error);
            } catch (const std::exception& known) {
                Log::Error("The gateway failed at " + request.path + ": " + known.what());
            }
        });

    _server->set_socket_options([this](int listener) {
        const int yes = 1;  // the library's own options would let two servers share a port
        setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
        _listener = listener;
    });
    _port = port != 0 ? (_server->bind_to_port(address.c_str(), port) ? port : -1)
                      : _server->bind_to_any_port(address.c_str());
    if (_port <= 0) throw SocketError(errno, port);
    listen(_listener, SOMAXCONN);  // the library lets five wait, and the sixth tries again after a second
    ServeData(commandPort);
    ServeSignIns();
    _thread = std::thread([this] { _server->listen_after_bind(); });
    while (!_server->is_running()) std::this_thread::yield();
}

Gateway::~Gateway() {
    _calls.EndAll();  // or their threads would wait for them
    _server->stop();
    _thread.join();
}

bool Gateway::IsOutdated(const httplib::Request& request) const {
    return request.has_param("version") &&
           VersionParts(request.get_param_value("version")) < VersionParts(_content.oldestClient);
}

void Gateway::ServeData(int commandPort) {
    const std::string address = "127.0.0.1:" + std::to_string(_port);
    // The second region is this server under its other name.
    const Json book = {{"domain", address},
                       {"list", {{"HOME", address}, {"NEIGHBOUR", "localhost:" + std::to_string(_port)}}}};
    _server->Get("/google", [text = book.dump()](const httplib::Request&, httplib::Response& response) {
        response.set_content(text, "application/json");
    });

    const auto serve = [this](const char* path, const Json& data) {
        const auto answer =
            std::make_shared<const StandingAnswer>(Json{{"status", OrlantStatus::OK}, {"data", data}}.dump());
        _server->Get(path, [this, answer](const httplib::Request& request, httplib::Response& response) {
            if (IsOutdated(request))
                return AnswerStatus(response, OrlantStatus::VERSION_OUTDATED, "Please update the game");
            answer->Give(request, response);
        });
    };
    Json server = _content.serverEntry;
    server["ip"] = "127.0.0.1";
    server["port"] = commandPort;
    serve("/api", {{"project", _content.answers.project}, {"socket_server", server}});
    serve("/api/item", _content.answers.items);
    serve("/api/shop", _content.answers.shop);
    serve("/api/daily", _content.answers.daily);
    serve("/api/payment", _content.answers.payment);
    serve("/api/payment/google/offers", _content.answers.products);
    serve("/api/project", _content.answers.game);
}

void Gateway::ServeSignIns() {
    _server->Post("/api/session", [this](const httplib::Request& request, httplib::Response& response) {
        if (IsOutdated(request))
            return AnswerStatus(response, OrlantStatus::VERSION_OUTDATED, "Please update the game");
        const std::vector<std::string> form = FormOf(request, response, {"service", "service_id"});
        if (!form.empty()) AnswerKeys(response, _accounts.SignIn("public-" + form[0], form[1]));
    });

    // Nobody here can ask the platforms whether a token is theirs; the server listens to this machine alone.
    for (const Platform& platform : Platforms) {
        _server->Post(platform.path, [this, platform](const httplib::Request& request, httplib::Response& response) {
            const std::vector<std::string> form = FormOf(request, response, {platform.subject, platform.token});
            if (!form.empty()) AnswerKeys(response, _accounts.SignInWithToken(platform.service, form[0], form[1]));
        });
    }

    _server->Post("/api/session/account_linking", [this](const httplib::Request& request, httplib::Response& response) {
        const std::vector<std::string> form = FormOf(request, response, {"auth_token", "code", "new_service"});
        if (form.empty()) return;
        if (std::ranges::count(Platforms, std::string_view(form[2]), &Platform::service) == 0)
            return AnswerStatus(response, OrlantStatus::INVALID_PARAMETERS, "Nobody signs in with that");
        switch (_accounts.Link(form[0], form[2], form[1], request.get_param_value("relink") == "1")) {
            case Accounts::Linking::Done:
                return AnswerStatus(response, OrlantStatus::OK);
            case Accounts::Linking::Taken:
                return AnswerStatus(response, OrlantStatus::LINK_ACCOUNT_EXIST, "This account has a player already");
            case Accounts::Linking::Unknown:
                return AnswerStatus(response, OrlantStatus::INVALID_PARAMETERS, "This sign-in isn't known");
        }
    });

    _server->Post("/api/advertising/chest", [this](const httplib::Request& request, httplib::Response& response) {
        const std::vector<std::string> form = FormOf(request, response, {"auth_key"});
        if (form.empty()) return;
        if (!_accounts.Find(form[0]))
            return AnswerStatus(response, OrlantStatus::INVALID_PARAMETERS, "This sign-in isn't known");
        Answer(response, {{"status", OrlantStatus::OK}, {"data", {{"maximum_views", true}}}});
    });
}

}  // namespace Corvane::Falvora::Server
