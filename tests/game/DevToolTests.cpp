#include "core/LazyDebugGraph.h"
#include "engine/ui/GraphOverlay.h"
#include "game/dev/tools/AxisDetector.h"
#include "game/dev/tools/CheatSettings.h"
#include "game/dev/tools/GyroAxisTester.h"
#include "game/dev/tools/GyroInputDebugger.h"
#include "game/dev/tools/MouseControl.h"
#include "tests/TestGame.h"

namespace Corvane::Falvora {
namespace {

using DevTools = GameTest;

TEST_F(DevTools, TheCornerForCheatsExcludesItsBorder) {
    const auto settings = GameAssets().Load<CheatSettings>(CheatSettings::RESOURCES_PATH);
    EXPECT_TRUE(settings->IsInCheatsArea(1161, 601));
    EXPECT_FALSE(settings->IsInCheatsArea(1160, 700));
    EXPECT_FALSE(settings->IsInCheatsArea(1200, 600));
}

TEST_F(DevTools, TheMouseSteersWhileItIsLockedAndTheThrottleStopsAtFull) {
    auto& control = *world.Instantiate(*GameAssets().Load<Template>("ui/dev/MouseControl")).GetBelow<MouseControl>();
    input.SetControls(*GameAssets().Load<ControlMap>("settings/Controls"));
    input.KeyDown(Key::W);
    world.Frames(50);
    EXPECT_NEAR(control.UserFlightInput().Throttle, 0.8f, 0.01f);
    input.MouseMove({0, 0}, {500, -5000});
    world.Frames(70);
    EXPECT_EQ(control.UserFlightInput().Throttle, 1);
    EXPECT_NEAR(control.UserFlightInput().Roll, 0.5f, 0.01f);
    EXPECT_EQ(control.UserFlightInput().Pitch, -1);

    input.KeyDown(Key::Space);
    input.MouseMove({0, 0}, {500, 0});
    world.Frame();
    EXPECT_FALSE(input.IsCursorLocked());
    EXPECT_NEAR(control.UserFlightInput().Roll, 0.5f, 0.01f);
}

TEST_F(DevTools, TheGyroScreenShowsWhatIsLoggedForOneFrame) {
    GyroInputDebugger::Log("nobody listens");
    Open("Scenes/Test/Gyro");
    SceneObject& screen = *world.scenes->Active().Objects().back();
    screen.Get<GyroAxisTester>()->SetEnabled(false);
    world.Frame();
    GyroInputDebugger::Log("one");
    GyroInputDebugger::LogX(-2);
    world.Frame();
    EXPECT_EQ(screen.FindBelow("Output")->Get<Text>()->GetText(), "one\n");
    EXPECT_EQ(screen.FindChild("LogX/Label")->Get<Text>()->GetText(), "-2.000");
    const Rect& bar = Rect::Of(*screen.FindChild("LogX/Filler"));
    EXPECT_EQ(bar.AnchorMin(), Vector2(0, 0));
    EXPECT_EQ(bar.AnchorMax(), Vector2(0.5f, 1));
    world.Frame();
    EXPECT_EQ(screen.FindBelow("Output")->Get<Text>()->GetText(), "");

    EXPECT_EQ(GyroAxisTester::GravityRotation({0, 0, 1}), Vector2(0));
    EXPECT_TRUE(NearlyEqual(GyroAxisTester::GravityRotation({0, -1, 0}), Vector2(-Pi / 2, Pi / 2)));
}

TEST_F(DevTools, TheGyroScreenRemembersTheFastestTurn) {
    Open("Scenes/Test/Gyro");
    input.SetControls(*GameAssets().Load<ControlMap>("settings/Controls"));
    Text& output = *world.scenes->Active().Objects().back()->FindBelow("Output")->Get<Text>();
    const auto isZero = [&](const std::string& rate) {
        std::string text = output.GetText();
        std::erase(text, '-');
        return text.find(rate + " rate (0.00, 0.00, 0.00)") != std::string::npos;
    };
    world.Frames(5);
    EXPECT_TRUE(isZero("maximal"));
    input.KeyDown(Key::L);
    world.Frames(10);
    EXPECT_FALSE(isZero("recent"));
    world.Frames(100);  // it leans as far as it goes
    EXPECT_TRUE(isZero("recent")) << output.GetText();
    EXPECT_FALSE(isZero("maximal"));
}

TEST_F(DevTools, ALazyGraphIsMadeByItsFirstValue) {
    for (float value : {1.0f, 2.0f}) LazyDebugGraph::Graph("climb", value, 10);
    const std::vector<float>* values = GraphOverlay::Of(world).Values("climb");
    ASSERT_TRUE(values);
    EXPECT_EQ(*values, (std::vector<float>{1, 2}));
}

}  // namespace
}  // namespace Corvane::Falvora
