#pragma once

#include <atomic>
#include <chrono>
#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <thread>

#include "engine/net/HttpClient.h"
#include "engine/net/TcpSocket.h"
#include "net/VessikRequest.h"
#include "net/vessik/MessageBuffer.h"
#include "server/Options.h"
#include "server/wire/Json.h"
#include "tests/TemporaryFolder.h"

namespace Corvane::Falvora::Server {

class GameServer;
using Services::VessikRequest;

inline VessikRequest Request(const char* command) {
    return VessikRequest::Command(command);
}

/// Where a server listens, as it announces itself.
struct ServerAddress {
    explicit ServerAddress(const std::string& announcement);
    int gateway, commands, relay;
    std::string certificate;
};

/// It is always about noon, so that no test meets the change of day, and a test can put it forward while the server
/// runs.
class TestClock : public Kite::IClock {
public:
    double Seconds() override { return _noon.Seconds() + _ahead; }
    std::int64_t UnixTicks() override { return std::int64_t((_noon.UnixTime() + _ahead) * 1e7); }
    void PutForward(int seconds) { _ahead += seconds; }

private:
    const Clock _noon = Clock::AtHour(12);
    std::atomic<int> _ahead = 0;
};

/// Test servers take free ports, keep nobody waiting and draw the same every time.
Options TestOptions(const std::filesystem::path& data);

/// A server in this process, for as long as it lives.
class LocalServer {
public:
    explicit LocalServer(const Options& options);
    ~LocalServer();

    const ServerAddress& Address() const { return _address; }

private:
    std::unique_ptr<GameServer> _server;
    ServerAddress _address;
    std::thread _thread;
};

/// Signs in and speaks as the game does, with its own wire code.
class TestPlayer {
public:
    TestPlayer(const ServerAddress& server, const std::string& device);

    /// Calls the gateway. Fails the test if there is no answer.
    Json Get(const std::string& path);
    Json Post(const std::string& path, const Kite::HttpFields& form);

    /// Up to the first profile.
    void SignIn();
    /// The same, but stays at the gateway.
    void TakeKeys();
    void Connect();

    void Tell(const VessikRequest& command) { TellText(command.ToString()); }
    /// Sealed like a command, whatever it is.
    void TellText(const std::string& text);
    /// Tells, then waits for the answer with this name.
    Json Ask(const VessikRequest& command, const std::string& answer);
    /// The next message of this name; those before it are remembered as passed.
    Json WaitFor(const std::string& action, double seconds = 30);
    /// The same without complaint: false if the server goes away first.
    bool Hears(const std::string& action);
    /// Of a room event.
    Json WaitForRoomEvent(int event);
    /// Messages that have come since the last wait, by name.
    std::vector<std::string> Passed() const { return _passed; }
    /// Nothing more comes within this time.
    bool StaysSilent(double seconds);
    bool IsConnected() const { return _socket && _socket->IsConnected(); }
    void HangUp() { _socket.reset(); }

    int Id() const { return profile["id"]; }
    /// The id of the player's first copy of an item.
    int ItemId(int key) const;

    Json profile;  // the newest that has come
    std::string authorization, connectionKey;

private:
    Json Finish(const std::shared_ptr<const Kite::HttpRequest>& request);
    std::optional<Json> Next(double seconds);

    const ServerAddress _server;
    const std::string _device;
    Kite::HttpClient _http;
    std::unique_ptr<Kite::TcpSocket> _socket;
    std::unique_ptr<Services::Vessik::MessageBuffer> _reader;
    Services::Vessik::FrameWriter _writer;
    Services::Vessik::ConnectionKey _key{};
    std::vector<std::string> _passed;
};

/// A test with a server of its own.
class ServerTest : public FolderTest {
protected:
    ServerTest() { options.clock = Clock(clock); }
    void Start() { _server = std::make_unique<LocalServer>(options); }
    void Stop() { _server.reset(); }
    const ServerAddress& Address() const { return _server->Address(); }
    std::unique_ptr<TestPlayer> SignIn(const std::string& device) {
        auto player = std::make_unique<TestPlayer>(Address(), device);
        player->SignIn();
        return player;
    }

    Options options = TestOptions(folder);
    const std::shared_ptr<TestClock> clock = std::make_shared<TestClock>();

private:
    std::unique_ptr<LocalServer> _server;
};

}  // namespace Corvane::Falvora::Server
