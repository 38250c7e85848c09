#include "engine/base/Log.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextMarkup.h"
#include "game/GameWorld.h"
#include "net/NetworkSettings.h"
#include "tests/server/LocalServer.h"
#include "ui/framework/UIPopupsManager.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::Server {
namespace {

/// The game as a player starts it, without a window.
class GameRun {
public:
    GameRun(const std::filesystem::path& device, const std::filesystem::path& serverFolder, int gatewayPort)
        : game({.assets = KITE_SOURCE_DIR "/assets", .data = device, .clock = clock, .window = nullptr}) {
        auto network = game.assets.Load<NetworkSettings>("settings/Network");
        network->DevelopmentProxies = {"https://127.0.0.1:" + std::to_string(gatewayPort) + "/"};
        network->GatewayCertificate = serverFolder / "gateway.crt";
        game.input.Resize({1280, 720});
        game.world.scenes->Load("Initial");
        Frame();
    }

    void Frame(float seconds = 0.02f) {
        clock->seconds += seconds;
        game.Frame();
    }
    /// False if it takes too long. Real sockets have time to do their work.
    bool Frames(const std::function<bool()>& isTrue) {
        for (int i = 0; i < 5000; ++i) {
            if (isTrue()) return true;
            Frame();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return false;
    }
    bool ComesTo(UiPanel panel) {
        return Frames([&] { return Panels() && Panels()->CurrentState() == panel; });
    }
    void PressBack() {
        game.input.KeyDown(Kite::Key::Escape);
        Frame();
        game.input.KeyUp(Kite::Key::Escape);
        Frame();
    }

    UiStateManager* Panels() { return Get<UiStateManagersContainer>().ActualStateManager(); }
    UIPopupsManager& Popups() { return Get<UIPopupsManager>(); }
    /// What a player reads there.
    std::string Read(const char* object) {
        auto* text = Panels()->Object().FindBelow(object)->GetBelow<Kite::Text>();
        return Kite::ToUtf8(Kite::MarkedText::Parse(text->GetText()).characters);
    }
    template <class T>
    T& Get() {
        return game.world.rootContext->Resolve<T>();
    }

    std::shared_ptr<Kite::ManualClock> clock = std::make_shared<Kite::ManualClock>();
    GameWorld game;
    Kite::LogCapture log;
};

class GameStart : public ServerTest {
protected:
    GameStart() { std::filesystem::create_directory(folder / "device"); }
    GameRun& Run(int gatewayPort) {
        run.reset();
        run = std::make_unique<GameRun>(folder / "device", folder, gatewayPort);
        return *run;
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
        EXPECT_EQ(game.log.Count(Kite::LogLevel::Error), 0);
    }
}

TEST_F(GameStart, WaitsForTheServerAndSaysSo) {
    Start();
    options.gatewayPort = Address().gateway;
    Stop();
    GameRun& game = Run(options.gatewayPort);
    ASSERT_TRUE(game.Frames([&] { return game.Popups().AnyActivePopups(); }));
    EXPECT_EQ(game.Read("Message"), Kite::Translate("Errors/Http"));
    for (int i = 0; i < 300; ++i) game.Frame();  // the server stays away for a while
    EXPECT_EQ(game.Panels()->CurrentState(), UiPanel::StartInitializer);

    Start();
    EXPECT_TRUE(game.ComesTo(UiPanel::MainMenu));
    EXPECT_FALSE(game.Popups().AnyActivePopups());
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
