#include <httplib.h>

#include <atomic>

#include "data/StaticServer.h"
#include "net/ServerReturnWatch.h"
#include "net/signin/AuthorizationService.h"
#include "server/players/Database.h"
#include "server/wire/Certificate.h"
#include "tests/server/GameRun.h"

namespace Corvane::Falvora::Server {
namespace {

using Kite::StandInMood;

/// Stands before the real gateway and passes everything on, but for one answer that it spoils.
class SpoilingGateway {
public:
    using Spoil = std::function<std::string(const std::string& answer)>;

    SpoilingGateway(const std::filesystem::path& serverFolder, int realPort, std::string path, Spoil spoil)
        : _certificate(Certificate::In(serverFolder)),
          _realPort(realPort),
          _path(std::move(path)),
          _spoil(std::move(spoil)) {
        auto handle = [this](const httplib::Request& request, httplib::Response& response) {
            std::string answer = AskRealGateway(request);
            response.set_content(request.path == _path && !isMended ? _spoil(answer) : answer, "application/json");
        };
        _server.Get(".*", handle).Post(".*", handle);
        _server.set_tcp_nodelay(true).set_keep_alive_max_count(1);  // or stopping waits for the client
        _thread = std::thread([this] { _server.listen_after_bind(); });
        while (!_server.is_running()) std::this_thread::yield();
    }
    ~SpoilingGateway() {
        _server.stop();
        _thread.join();
    }

    int Port() const { return _port; }
    std::atomic<bool> isMended = false;

private:
    std::string AskRealGateway(const httplib::Request& request) const {
        std::string address = "127.0.0.1:" + std::to_string(_port);
        if (request.path == "/google") return Json{{"domain", address}, {"list", {{"HOME", address}}}}.dump();
        httplib::SSLClient real("127.0.0.1", _realPort);
        real.set_ca_cert_path(_certificate.certificate.c_str());
        auto answer = request.method == "GET" ? real.Get(request.target.c_str())
                                              : real.Post(request.path.c_str(), request.params);
        return answer ? answer->body : "";
    }

    Certificate _certificate;
    httplib::SSLServer _server{_certificate.certificate.c_str(), _certificate.key.c_str()};
    int _port = _server.bind_to_any_port("127.0.0.1"), _realPort;
    std::string _path;
    Spoil _spoil;
    std::thread _thread;
};

class GameStart : public ServerTest {
protected:
    GameStart() { std::filesystem::create_directory(folder / "device"); }
    GameRun& Run(int gatewayPort) {
        run.reset();
        run = std::make_unique<GameRun>(folder / "device", folder, gatewayPort);
        return *run;
    }
    GameRun& RunOnNewDevice(int gatewayPort) {
        run.reset();
        std::filesystem::remove_all(folder / "device");
        std::filesystem::create_directory(folder / "device");
        return Run(gatewayPort);
    }
    /// So that the game finds it again after a stop.
    void StartOnLastingPorts() {
        Start();
        options.gatewayPort = Address().gateway;
        options.commandPort = Address().commands;
    }

    std::unique_ptr<GameRun> run;
};

TEST_F(GameStart, LeadsToTheHubOfTheSamePlayer) {
    Start();
    std::string id;
    for (int start = 0; start < 2; ++start) {
        GameRun& game = Run(Address().gateway);
        EXPECT_TRUE(game.ComesTo(UiPanel::StartInitializer));
        EXPECT_EQ(game.Read("Stage"), "Rolling out the aircraft");
        ASSERT_TRUE(game.ComesTo(UiPanel::MainMenu));
        game.Frames([&] { return game.Read("Id") != ""; });
        if (start == 0) id = game.Read("Id");
        EXPECT_EQ(game.Read("Id"), id);
        EXPECT_EQ(game.Read("Level") + " " + game.Read("NextLevel"), "1 2");
        EXPECT_EQ(game.Read("Name").rfind("Pilot", 0), 0u);
        EXPECT_GT(std::stoi(game.Read("Soft")), 0);
        EXPECT_EQ(game.Get<AuthorizationService>().GetAuthMethod(), AuthMethod::Guest);
        EXPECT_EQ(game.log.Count(Kite::LogLevel::Error), 0);
    }
}

TEST_F(GameStart, ThePlatformsPlayerComesToTheHub) {
    Start();
    GameRun& game = Run(Address().gateway);
    game.game.platform.gameServices.mood = StandInMood::Friendly;
    ASSERT_TRUE(game.ComesTo(UiPanel::MainMenu));
    EXPECT_EQ(game.Get<AuthorizationService>().GetAuthMethod(), AuthMethod::GooglePlay);
    game.Wait(25);
    EXPECT_EQ(game.log.Count(Kite::LogLevel::Error), 0) << "no time limit is left running";
}

TEST_F(GameStart, WhomThePlatformFailsIsToldAndGoesOnAsAGuest) {
    Start();
    for (StandInMood mood : {StandInMood::Fails, StandInMood::Silent}) {
        GameRun& game = RunOnNewDevice(Address().gateway);
        game.game.platform.gameServices.mood = mood;
        EXPECT_TRUE(game.Message().starts_with("Signing in with Game Services didn't work"));
        game.PressBack();
        ASSERT_TRUE(game.Popups().AnyActivePopups()) << "nothing would follow without his answer";
        game.Panels()->GetPanel<UIPopup>(UiPanel::PopupMessage)->OnClickOkay();
        ASSERT_TRUE(game.ComesTo(UiPanel::MainMenu));
        EXPECT_EQ(game.Get<AuthorizationService>().GetAuthMethod(), AuthMethod::Guest);
    }
}

TEST_F(GameStart, WaitsForTheServerAndSaysSo) {
    StartOnLastingPorts();
    Stop();
    GameRun& game = Run(options.gatewayPort);
    EXPECT_EQ(game.Message(), Kite::Translate("Errors/Http"));
    for (int i = 0; i < 300; ++i) game.Frame();  // the server stays away for a while
    EXPECT_EQ(game.Panels()->CurrentState(), UiPanel::StartInitializer);

    Start();
    EXPECT_TRUE(game.ComesTo(UiPanel::MainMenu));
    EXPECT_FALSE(game.Popups().AnyActivePopups());
}

TEST_F(GameStart, OutlivesAServerThatStopsOnTheWay) {
    struct {
        const char* stage;
        std::function<bool()> isReached;
        const char* term;
    } cases[] = {
        {"static data",
         [&] { return run->Get<StaticServer>().LoadingState() == StaticServerLoadingState::LoadingShopOffers; },
         "Errors/Http"},
        {"sign-in", [&] { return run->game.platform.record.Has("Authenticate"); }, "Errors/Http"},
        {"profile", [&] { return run->Get<Services::Credentials>().IsPlayerAuthorized(); },
         "Errors/TcpConnectionError"},
        {"hub", [&] { return run->Panels() && run->Panels()->CurrentState() == UiPanel::MainMenu; },
         "Errors/TcpConnectionError"}};
    StartOnLastingPorts();
    for (auto& one : cases) {
        SCOPED_TRACE(one.stage);
        GameRun& game = RunOnNewDevice(options.gatewayPort);
        ASSERT_TRUE(game.Frames(one.isReached));
        Stop();
        EXPECT_EQ(game.Message(), Kite::Translate(one.term));
        Start();
        ASSERT_TRUE(game.ComesTo(UiPanel::MainMenu));

        auto& server = game.Get<DynamicServer>();
        auto before = server.CachedPlayer();
        server.RefreshProfile();
        EXPECT_TRUE(game.Frames([&] { return server.CachedPlayer() != before; })) << "the server hears him again";
    }
}

TEST_F(GameStart, WaitsForAServerThatCantKeepPlayers) {
    Start();
    Database players(folder / "players.db");
    players.Run("CREATE TRIGGER full BEFORE UPDATE ON players BEGIN SELECT RAISE(ABORT, 'the disk is full'); END");
    GameRun& game = Run(Address().gateway);
    EXPECT_NE(game.Message(), "");
    players.Run("DROP TRIGGER full");
    EXPECT_TRUE(game.ComesTo(UiPanel::MainMenu));
}

TEST_F(GameStart, AnAnswerThatIsOfNoUseEndsInWords) {
    Start();
    Kite::TcpListener silentServer("127.0.0.1", 0);
    auto leadToSilentServer = [&](const std::string& text) {
        Json answer = Json::parse(text);
        answer["data"]["socket_server"]["port"] = silentServer.Port();
        return answer.dump();
    };
    auto say = [](std::string text) { return [text](const std::string&) { return text; }; };
    struct {
        const char* path;
        SpoilingGateway::Spoil spoil;
        std::string term;
    } cases[] = {{"/google", say(R"({"domain":"nowhere","list":[]})"), "Errors/Http"},
                 {"/api/item", say("<html>Welcome to the hotel's network</html>"), "Errors/Http"},
                 {"/api/session", say(R"({"status":-99,"error":"closed"})"), "Errors/ServerOnMaintenance"},
                 {"/api", leadToSilentServer, "Errors/Http"}};
    for (auto& one : cases) {
        SCOPED_TRACE(one.path);
        SpoilingGateway gateway(folder, Address().gateway, one.path, one.spoil);
        GameRun& game = Run(gateway.Port());
        EXPECT_EQ(game.Message(), Kite::Translate(one.term));
        gateway.isMended = true;
        if (one.term == "Errors/Http") EXPECT_TRUE(game.ComesTo(UiPanel::MainMenu)) << "as the message promises";
    }
}

TEST_F(GameStart, BeginsAnewMoreAndMoreSlowlyWhileOnlyTheGameServerIsAway) {
    Start();
    const auto leadNowhere = [](const std::string& text) {
        Json answer = Json::parse(text);
        answer["data"]["socket_server"]["port"] = Kite::TcpListener("127.0.0.1", 0).Port();
        return answer.dump();
    };
    SpoilingGateway gateway(folder, Address().gateway, "/api", leadNowhere);
    GameRun& game = Run(gateway.Port());
    double lastWait = 0;
    for (int start = 0; start < 3; ++start) {
        ASSERT_TRUE(game.Frames([&] { return game.game.world.rootContext != nullptr; }));
        const Kite::Ref<DynamicServer> server = &game.Get<DynamicServer>();
        double failedAt = 0;
        Kite::Tracked listener;
        server->OnError.Subscribe(&listener, [&](VessikError, const std::string&) { failedAt = game.clock->seconds; });
        ASSERT_TRUE(game.Frames([&] { return server.IsDestroyed(); }, 0.01f));
        const double wait = game.clock->seconds - failedAt;
        EXPECT_GT(wait, lastWait + 3);
        lastWait = wait;
    }
    gateway.isMended = true;
    EXPECT_TRUE(game.ComesTo(UiPanel::MainMenu));
}

TEST_F(GameStart, AFailureThatDidNotStopItStartsNothingAnew) {
    Start();
    GameRun& game = Run(Address().gateway);
    Kite::Ref<StaticServer> ofFirstStart = &game.Get<StaticServer>();
    ofFirstStart->OnOrlantError(OrlantStatus::HTTPS_ERROR);
    ASSERT_TRUE(game.Frames([&] { return game.Get<StartProfileFixer>().Initialized(); }, 0.001f));
    ASSERT_TRUE(game.ComesTo(UiPanel::MainMenu));
    double end = game.clock->seconds + 2 * ServerReturnWatch::Interval;
    game.Frames([&] { return game.clock->seconds > end; });
    EXPECT_FALSE(ofFirstStart.IsDestroyed());
}

TEST_F(GameStart, BackLeavesTheGameOnlyIfThePlayerMeansIt) {
    Start();
    GameRun& game = Run(Address().gateway);
    ASSERT_TRUE(game.ComesTo(UiPanel::MainMenu));
    bool& isQuitting = game.game.world.application.isQuitting;
    game.PressBack();
    ASSERT_TRUE(game.Popups().AnyActivePopups());
    EXPECT_EQ(game.Read("Message"), Kite::Translate("MessageExit"));
    game.Panels()->GetPanel<UIPopup>(UiPanel::PopupSelection)->OnClickNo();

    game.Popups().ShowPopup({.Text = "Something else"});
    game.Frame();
    game.PressBack();
    EXPECT_FALSE(game.Popups().AnyActivePopups());
    EXPECT_FALSE(isQuitting) << "he has declined";

    game.PressBack();
    game.PressBack();
    EXPECT_TRUE(isQuitting);
}

}  // namespace
}  // namespace Corvane::Falvora::Server
