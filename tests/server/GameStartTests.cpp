#include "tests/server/GameRun.h"

namespace Corvane::Falvora::Server {
namespace {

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
