#include "tests/server/LocalServer.h"

#include "engine/base/Crypto.h"
#include "engine/keeping/KeptFile.h"
#include "server/Server.h"

namespace Corvane::Falvora::Server {

using namespace Kite;
using namespace Services::Vessik;

ServerAddress::ServerAddress(const std::string& announcement) {
    const Json ports = Json::parse(announcement);
    gateway = ports["gateway"];
    commands = ports["commands"];
    relay = ports["relay"];
    certificate = ReadFile(ports["certificate"].get<std::string>()).value();
}

Options TestOptions(const std::filesystem::path& data) {
    Options options;
    options.content = "server/data";
    options.data = data;
    options.gatewayPort = options.commandPort = options.relayPort = 0;
    options.searchSeconds = 0.1;
    options.seed = 7;
    options.clock = Clock::AtHour(12);  // no test meets the change of day unless it wants to
    options.hasTutorial = false;
    options.greets = false;
    return options;
}

LocalServer::LocalServer(const Options& options)
    : _server(std::make_unique<GameServer>(options)),
      _address(_server->Announcement()),
      _thread([this] { _server->Run(); }) {}

LocalServer::~LocalServer() {
    _server->Stop();
    _thread.join();
}

TestPlayer::TestPlayer(const ServerAddress& server, const std::string& device) : _server(server), _device(device) {
    _http.TrustCertificate(server.certificate);
}

Json TestPlayer::Finish(const std::shared_ptr<const HttpRequest>& request) {
    while (!request->IsDone()) {
        _http.Poll();
        std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    EXPECT_EQ(request->Error(), "") << request->Url();
    return Json::parse(request->Text(), nullptr, false);
}

Json TestPlayer::Get(const std::string& path) {
    return Finish(_http.Get("https://127.0.0.1:" + std::to_string(_server.gateway) + path));
}

Json TestPlayer::Post(const std::string& path, const HttpFields& form) {
    return Finish(_http.Post("https://127.0.0.1:" + std::to_string(_server.gateway) + path, form, {}, true));
}

void TestPlayer::TakeKeys() {
    const Json keys = Post("/api/session",
                           {{"_method", "POST"}, {"service", "google"}, {"service_id", _device}, {"version", "0.0.1"}});
    authorization = keys["auth_key"];
    connectionKey = keys["crypto_key"];
}

void TestPlayer::Connect() {
    const auto key = FromBase64(connectionKey).value();
    std::copy(key.begin(), key.end(), _key.begin());
    _socket = std::make_unique<TcpSocket>();
    _socket->ConnectAndWait("127.0.0.1", _server.commands);
    _reader = std::make_unique<MessageBuffer>(*_socket);
    _reader->SetCryptoKey(_key);
    _socket->Send(
        _writer.Write(VessikRequest::Command("Auth").Parameter("auth_key", authorization).ToString(), Header(), _key));
}

void TestPlayer::SignIn() {
    TakeKeys();
    Connect();
    WaitFor("UpdateProfile");
}

void TestPlayer::TellText(const std::string& text) {
    _socket->Send(_writer.Write(text, HeaderFlags::Encrypted, _key));
}

std::optional<Json> TestPlayer::Next(double seconds) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    while (true) {
        _reader->IterateEncryptedReader();
        if (_reader->HasDecryptedMessages()) break;
        const std::chrono::duration<double> left = end - std::chrono::steady_clock::now();
        if (left.count() <= 0 || !_socket->IsConnected()) return std::nullopt;
        _socket->WaitToReceive(float(left.count()));
    }
    Json message = Json::parse(_reader->DequeueDecryptedMessage().Message);
    if (message["action"] == "UpdateProfile") profile = message["data"];
    return message;
}

Json TestPlayer::WaitFor(const std::string& action, double seconds) {
    _passed.clear();
    while (const std::optional<Json> message = Next(seconds)) {
        if ((*message)["action"] == action) return (*message)["data"];
        _passed.push_back((*message)["action"]);
        if (_passed.back() == "error") _passed.back() += " " + (*message)["data"].dump();
    }
    std::string passed;
    for (const std::string& name : _passed) passed += " " + name;
    ADD_FAILURE() << "No " << action << " came, only:" << passed;
    return Json::object();
}

bool TestPlayer::Hears(const std::string& action) {
    while (const std::optional<Json> message = Next(30)) {
        if ((*message)["action"] == action) return true;
    }
    return false;
}

Json TestPlayer::WaitForRoomEvent(int event) {
    while (true) {
        const Json data = WaitFor("RoomEvent");
        if (data.empty() || data["event"] == event) return data.value("data", Json());
    }
}

Json TestPlayer::Ask(const VessikRequest& command, const std::string& answer) {
    Tell(command);
    return WaitFor(answer);
}

bool TestPlayer::StaysSilent(double seconds) {
    return !Next(seconds);
}

int TestPlayer::ItemId(int key) const {
    for (const Json& item : profile["items"]) {
        if (item["item_key"] == key) return item["id"];
    }
    ADD_FAILURE() << "The player has no item " << key;
    return 0;
}

}  // namespace Corvane::Falvora::Server
