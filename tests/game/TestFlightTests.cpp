#include "game/TestFlight.h"

#include <gtest/gtest.h>
#include <sanitizer/allocator_interface.h>

#include "battle/BattleUnitsHolder.h"
#include "engine/base/Log.h"
#include "game/GameWorld.h"
#include "tests/TemporaryFolder.h"

namespace Corvane::Falvora {
namespace {

int allocations = 0;

/// A whole flight with a thumb on the stick, in each of the ways that an aircraft can fly.
class TestFlightTest : public FolderTest {
protected:
    void Frame() {
        clock->seconds += 1 / 50.0;
        game.Frame();
    }
    Unit* Player() { return game.world.scenes->Active().context->Resolve<BattleUnitsHolder>().Player(); }
    /// So far from the middle of the stick, as shares of its way.
    void Thumb(Vector2 way) {
        const Vector2 screen = game.input.ScreenSize();
        const Vector2 middle = Vector2(0.18f, 0.345f) * screen;
        game.input.FingerUp(1, middle);
        Frame();
        game.input.FingerDown(1, middle + way * 0.15f * screen.y);
    }

    std::shared_ptr<ManualClock> clock = std::make_shared<ManualClock>();
    GameWorld game{{.assets = KITE_SOURCE_DIR "/assets", .data = folder, .clock = clock}};
};

class CircuitTest : public TestFlightTest, public testing::WithParamInterface<const char*> {};

TEST_P(CircuitTest, ACircuitEndsWhereItBegan) {
    LogCapture log;
    game.world.scenes->Load(GetParam());
    for (int i = 0; i < 20; i++) Frame();
    const Ref<Unit> player = Player();
    ASSERT_TRUE(player);
    const SceneObject& aircraft = player->Object();
    const float startHeight = aircraft.Position().y;

    // Level, all the way round to the right, and level again.
    float turned = 0, lowest = startHeight, slowest = 1000, steepestBank = 0, seconds = 0;
    Vector3 heading = aircraft.Forward();
    const auto fly = [&](float time) {
        for (int i = 0; i < int(time * 50); i++) {
            Frame();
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
    for (auto& line : log.Lines()) EXPECT_NE(line.level, LogLevel::Error) << line.text;
}

TEST_F(TestFlightTest, WhoCrashesBeginsAnew) {
    LogCapture log;
    game.world.scenes->Load("Scenes/Test/ForceFlight");
    for (int i = 0; i < 20; i++) Frame();
    const Ref<Unit> first = Player();
    ASSERT_TRUE(first);
    Thumb({0, -1});
    for (int i = 0; i < 3000 && first; i++) Frame();
    EXPECT_FALSE(first) << "the sea is hard";
    for (int i = 0; i < 20; i++) Frame();
    ASSERT_TRUE(Player());
    EXPECT_GT(Player()->Object().Position().y, 600);
    EXPECT_FALSE(Player()->Data()->Status().IsDead);
    for (auto& line : log.Lines()) EXPECT_NE(line.level, LogLevel::Error) << line.text;
}

TEST_F(TestFlightTest, AllocatesNothingInASteadyFrame) {
    game.world.scenes->Load("Scenes/Test/Flight");
    for (int i = 0; i < 500; i++) Frame();
    allocations = 0;
    __sanitizer_install_malloc_and_free_hooks([](const volatile void*, std::size_t) { ++allocations; },
                                              [](const volatile void*) {});
    for (int i = 0; i < 50; i++) Frame();
    EXPECT_EQ(std::exchange(allocations, 0), 0);
    auto counted = std::make_unique<int>(1);
    EXPECT_EQ(allocations, 1) << "this one is seen";
}

INSTANTIATE_TEST_SUITE_P(Ways, CircuitTest, testing::Values("Scenes/Test/Flight", "Scenes/Test/ForceFlight"));

}  // namespace
}  // namespace Corvane::Falvora
