
#include <fstream>

#include "battle/BattleUnitsHolder.h"
#include "core/settings/ControlSettings.h"
#include "data/profile/PlayerProfile.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Control.h"
#include "flight/PhysicalAircraft.h"
#include "presentation/sound/VoiceController.h"
#include "tests/Allocations.h"
#include "tests/server/OfflineBattle.h"

namespace Corvane::Falvora::Server {
namespace {

/// The player alone over the islands, from signing in, with a thumb on the stick.
class TestFlightTest : public OfflineBattleTest {
protected:
    using Settings = std::initializer_list<std::pair<ControlSettingType, float>>;
    static constexpr bool ByForces = true;

    void TakeOff(bool isFlownByForces = false, Settings settings = {}) {
        StartGame();
        for (auto [setting, value] : settings) ControlSettings::SaveSettingValue(setting, value);
        ASSERT_TRUE(Begin({.mode = VessikRoomType::WeaponTesting,
                           .map = "Archipelago",
                           .bots = 0,
                           .isFlownByForces = isFlownByForces}));
        ASSERT_TRUE(OfflineBattleTest::TakeOff());
        Fly(0.4f);
    }

    /// So far from the middle of the stick, as shares of its way.
    void Thumb(Vector2 way) {
        Input& input = run->game.input;
        const Vector2 middle = Control(UiPanel::StickControl, "Socle").ScreenCenter();
        input.FingerUp(1, middle);
        run->Frame();
        input.FingerDown(1, middle + way * 0.15f * input.ScreenSize().y);
    }
    Rect& Control(UiPanel panel, const char* name) {
        return Rect::Of(*run->Panels()->GetPanel(panel).Object().FindBelow(name));
    }
};

TEST_F(TestFlightTest, ThePlayerFliesTheAircraftOfHisKit) {
    ASSERT_NO_FATAL_FAILURE(TakeOff());
    EXPECT_EQ(Player()->AircraftData()->Profile()->Id(), run->Get<PlayerProfile>().Kits().front()->Aircraft->Id());
    EXPECT_TRUE(Player()->Data()->Status().PrimaryWeapon()) << "armed as in the hangar";
}

/// In each of the ways that an aircraft can fly.
class CircuitTest : public TestFlightTest, public testing::WithParamInterface<bool> {};

TEST_P(CircuitTest, ACircuitEndsWhereItBegan) {
    ASSERT_NO_FATAL_FAILURE(TakeOff(GetParam()));
    const Ref<Unit> player = Player();
    const SceneObject& aircraft = player->Object();
    const float startHeight = aircraft.Position().y;

    // Level, all the way round to the right, and level again.
    float turned = 0, lowest = startHeight, slowest = 1000, steepestBank = 0, seconds = 0;
    Vector3 heading = aircraft.Forward();
    const auto fly = [&](float time) {
        for (int i = 0; i < int(time * 50); i++) {
            run->Frame();
            seconds += 0.02f;
            if (!player) return;
            turned += SignedAngleDegrees(ProjectOnPlane(heading, Axis::Up),
                                         ProjectOnPlane(aircraft.Forward(), Axis::Up), Axis::Up);
            heading = aircraft.Forward();
            lowest = std::min(lowest, aircraft.Position().y);
            slowest = std::min(slowest, player->Data()->Flight()->SpeedModulo);
            steepestBank = std::max(steepestBank, -std::asin(aircraft.Right().y) * DegreesPerRadian);
        }
    };
    fly(3);
    EXPECT_NEAR(turned, 0, 1);
    Thumb({0.8f, 0.1f});
    while (player && turned < 350 && seconds < 90) fly(0.5f);
    ASSERT_TRUE(player) << "fallen out of the sky after " << seconds << " s";
    EXPECT_GT(turned, 350);
    EXPECT_GT(steepestBank, 25) << "it banks into the turn";
    Thumb({0, 0});
    fly(6);
    ASSERT_TRUE(player);
    EXPECT_NEAR(aircraft.Right().y, 0, 0.15f) << "wings level by themselves";
    EXPECT_GT(lowest, startHeight - 300);
    EXPECT_GT(slowest, player->Data()->Flight()->StallSpeed);
}

INSTANTIATE_TEST_SUITE_P(Ways, CircuitTest, testing::Values(false, true));

TEST_F(TestFlightTest, WhoCrashesBeginsAnew) {
    ASSERT_NO_FATAL_FAILURE(TakeOff(ByForces));
    const Ref<Unit> first = Player();
    first->Doll()->Get<PhysicalAircraft>()->SetForcedPosition(first->Object().Position(), -Axis::Up, 250);
    for (int i = 0; i < 3000 && first; i++) run->Frame();
    EXPECT_FALSE(first) << "the sea is hard";
    ASSERT_TRUE(OfflineBattleTest::TakeOff());
    EXPECT_GT(Player()->Object().Position().y, 600);
    EXPECT_FALSE(Player()->Data()->Status().IsDead);
}

TEST_F(TestFlightTest, ADevelopersMouseTakesEachAircraftThatHeIsGiven) {
    ASSERT_NO_FATAL_FAILURE(TakeOff());
    for (const char* aircraft : {"first", "next"}) {
        run->game.input.KeyDown(Key::F4);
        run->Frame();
        run->game.input.KeyUp(Key::F4);
        run->game.input.KeyDown(Key::S);  // cuts its throttle
        Fly(4);
        EXPECT_EQ(Player()->Doll()->Get<PhysicalAircraft>()->AircraftInput().Throttle(), 0) << aircraft;
        run->game.input.KeyUp(Key::S);
        Player()->Suicide(1);
        ASSERT_TRUE(FlyUntil([&] { return !Player() || Player()->Data()->Status().IsDead; }, 5));
        ASSERT_TRUE(OfflineBattleTest::TakeOff());
        Fly(0.4f);
    }
}

TEST_F(TestFlightTest, ADeveloperStagesHisShotWithThePilotWhoIsStillAlive) {
    ASSERT_TRUE(Begin({.mode = VessikRoomType::TeamDeathMatch, .map = "Fjord", .bots = 1}));
    ASSERT_TRUE(OfflineBattleTest::TakeOff());
    const auto findPilot = [this]() -> Unit* {
        for (const Ref<Unit>& unit : Units().GetUnits())
            if (unit && unit.Get() != Player() && unit->Parts().AircraftAiController) return unit.Get();
        return nullptr;
    };
    const auto press = [this](Key key) {
        run->game.input.KeyDown(key);
        run->Frame();
        run->game.input.KeyUp(key);
        run->Frame();
    };
    for (const char* pilot : {"first", "next"}) {
        ASSERT_TRUE(FlyUntil([&] { return findPilot() && findPilot()->Initialized(); }, 30)) << pilot;
        press(Key::F5);
        press(Key::P);
        EXPECT_LT(Distance(findPilot()->Object().Position(), Player()->Object().Position()), 40) << pilot;
        const Ref<Unit> staged = findPilot();
        staged->Suicide(1);
        ASSERT_TRUE(FlyUntil([&] { return findPilot() != staged.Get(); }, 10));
    }
}

TEST_F(TestFlightTest, WhoLeavesTheMapIsCalledBackAndThenHurt) {
    ASSERT_NO_FATAL_FAILURE(TakeOff(ByForces));
    const AudioSource& tower = *Get<VoiceController>().Object().Get<AudioSource>();
    const StatusData& status = Player()->Data()->Status();
    ASSERT_TRUE(run->Frames([&] { return !tower.IsPlaying(); }));
    Player()->Doll()->Get<PhysicalAircraft>()->SetForcedPosition({0, 2000, 10100}, Axis::Forward, 180);
    Fly(1.2f);
    EXPECT_TRUE(tower.IsPlaying());
    Fly(13);
    EXPECT_EQ(status.CurrentHealth(), status.MaxHealth());
    Fly(3);
    EXPECT_LT(status.CurrentHealth(), status.MaxHealth());
}

TEST_F(TestFlightTest, AllocatesNothingInASteadyFrame) {
    ASSERT_NO_FATAL_FAILURE(TakeOff());
    Fly(10);
    int steadyFrames = 0;
    for (int frame = 0; frame < 100; frame++) {
        Allocations allocations;
        run->Frame();
        steadyFrames += allocations.Count() == 0;
    }
    EXPECT_GE(steadyFrames, 80) << "now and then a number on the display changes, or the server says something";
}

/// With the stick on the left, and on the right.
class ControlsLayoutTest : public TestFlightTest, public testing::WithParamInterface<float> {};

TEST_P(ControlsLayoutTest, NoControlTakesAnothersFinger) {
    ASSERT_NO_FATAL_FAILURE(
        TakeOff(ByForces, {{ControlSettingType::RightSideControl, GetParam()}, {ControlSettingType::ControlType, 1}}));
    const Rect &stick = Control(UiPanel::StickControl, "Stick"), &pedals = Control(UiPanel::StickControl, "YawButtons"),
               &throttle = Control(UiPanel::Throlette, "Room"), &eye = Control(UiPanel::ViewControl, "Button"),
               &view = Control(UiPanel::ViewControl, "Stick");
    const auto meet = [](const Rect& a, const Rect& b) {
        const auto one = a.WorldCorners(), other = b.WorldCorners();
        return one[0].x < other[2].x && other[0].x < one[2].x && one[0].y < other[2].y && other[0].y < one[2].y;
    };
    for (Vector2 screen : {Vector2(1280, 720), Vector2(2340, 1080), Vector2(1024, 768)}) {
        SCOPED_TRACE(screen.x);
        run->game.input.Resize(screen);
        Fly(0.1f);
        EXPECT_EQ(stick.ScreenCenter().x > throttle.ScreenCenter().x, GetParam() == 1);
        for (const Rect* other : {&pedals, &throttle, &eye, &view}) EXPECT_FALSE(meet(stick, *other)) << other->Name();
        for (const Rect* other : {&pedals, &eye, &view}) EXPECT_FALSE(meet(throttle, *other)) << other->Name();
    }
}

TEST_P(ControlsLayoutTest, SticksSteerFromWhereTheyAreDrawn) {
    ASSERT_NO_FATAL_FAILURE(
        TakeOff(ByForces, {{ControlSettingType::RightSideControl, GetParam()}, {ControlSettingType::ControlType, 1}}));
    for (Vector2 screen : {Vector2(1280, 720), Vector2(2400, 1080)}) {
        SCOPED_TRACE(screen.x);
        run->game.input.Resize(screen);
        Fly(0.1f);
        run->game.input.FingerUp(1, {});  // which has held it meanwhile
        Fly(0.1f);
        Thumb({0, 0});
        Fly(0.1f);
        EXPECT_EQ(Player()->AircraftData()->FlightInput()->Roll, 0);
        Thumb({0.5f, 0});
        Fly(0.1f);
        EXPECT_NEAR(Player()->AircraftData()->FlightInput()->Roll, 0.5f, 0.01f);
        const float edge = GetParam() == 1 ? screen.x - 1 : 1;  // beside the notch a thumb still means the stick
        Thumb({(edge - Control(UiPanel::StickControl, "Socle").ScreenCenter().x) / (0.15f * screen.y), 0});
        Fly(0.1f);
        EXPECT_EQ(Player()->AircraftData()->FlightInput()->Roll, GetParam() == 1 ? 1 : -1);

        Control(UiPanel::ViewControl, "Button").Get<Button>()->Click();
        const Vector2 finger = Control(UiPanel::ViewControl, "Stick").ScreenCenter() + Vector2(80, 50);
        run->game.input.FingerDown(2, finger);
        Fly(0.1f);
        EXPECT_LT(Distance(Control(UiPanel::ViewControl, "Socle").ScreenCenter(), finger), 1);
        run->game.input.FingerUp(2, finger);
        Fly(0.1f);
    }
}

INSTANTIATE_TEST_SUITE_P(Sides, ControlsLayoutTest, testing::Values(0.0f, 1.0f));

/// A newcomer who has had his first lesson, on a server whose experiments put everybody into the same group.
class ExperimentTest : public OfflineBattleTest, public testing::WithParamInterface<const char*> {};

TEST_P(ExperimentTest, DecideHowHeSteersAndFlies) {
    namespace fs = std::filesystem;
    fs::copy("server/data", folder / "content", fs::copy_options::recursive);
    Json game = Json::parse(std::ifstream(folder / "content/game.json"));
    for (Json& groups : game["experiments"]) groups = {GetParam()};
    std::ofstream(folder / "content/game.json") << game;
    options.content = folder / "content";
    options.hasTutorial = true;
    options.lastLesson = {1, 1};

    ASSERT_TRUE(Begin({.mode = VessikRoomType::WeaponTesting, .map = "Archipelago", .bots = 0}));
    ASSERT_TRUE(TakeOff());
    Fly(0.4f);
    const bool isA = GetParam() == std::string("A");
    EXPECT_EQ(ControlSettings::GetSettingValue(ControlSettingType::ControlType), isA);
    EXPECT_EQ(Player()->Doll()->Get<PhysicalAircraft>()->AircraftInput().SuperCasual, !isA);
}

INSTANTIATE_TEST_SUITE_P(Groups, ExperimentTest, testing::Values("A", "B"));

}  // namespace
}  // namespace Corvane::Falvora::Server
