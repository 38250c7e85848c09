#include "engine/input/Input.h"

#include <gtest/gtest.h>

#include "tests/TestWorld.h"

namespace Kite {
namespace {

constexpr float Frame = 0.02f;

std::shared_ptr<ControlMap> GameControls() {
    Assets assets("assets");
    return assets.Load<ControlMap>("settings/Controls");
}

TEST(Input, EveryReadInAFrameGivesTheSameValue) {
    Input input;
    input.FingerDown(7, {100, 50});
    input.KeyDown(Key::A);
    EXPECT_TRUE(input.Touches().empty());
    EXPECT_FALSE(input.IsHeld(Key::A));

    input.BeginFrame(Frame);
    input.FingerMove(7, {300, 50});
    input.KeyUp(Key::A);
    ASSERT_EQ(input.Touches().size(), 1u);
    EXPECT_EQ(input.Touches()[0].position, Vector2(100, 50));
    EXPECT_TRUE(input.IsHeld(Key::A));

    input.BeginFrame(Frame);
    EXPECT_EQ(input.Touches()[0].position, Vector2(300, 50));
    EXPECT_FALSE(input.IsHeld(Key::A));
}

TEST(Input, AFingerGoesThroughItsPhasesOneAFrame) {
    Input input;
    auto next = [&] {
        input.BeginFrame(Frame);
        return input.Touches().empty() ? Touch{-1, TouchPhase::Ended, {}, {}} : input.Touches()[0];
    };
    // All of a quick swipe comes between two frames, and none of it is lost.
    input.FingerDown(7, {100, 50});
    input.FingerMove(7, {110, 50});
    input.FingerMove(7, {130, 60});
    EXPECT_EQ(next().phase, TouchPhase::Began);
    Touch moved = next();
    EXPECT_EQ(moved.phase, TouchPhase::Moved);
    EXPECT_EQ(moved.movement, Vector2(30, 10));
    EXPECT_FLOAT_EQ(moved.sinceLastChange, Frame);
    next();
    Touch still = next();
    EXPECT_EQ(still.phase, TouchPhase::Stationary);
    EXPECT_EQ(still.movement, Vector2(0, 0));
    EXPECT_FLOAT_EQ(still.sinceLastChange, 2 * Frame);

    input.FingerUp(7, {131, 60});
    input.FingerDown(7, {500, 500});
    input.FingerUp(7, {500, 500});
    Touch ended = next();
    EXPECT_EQ(ended.phase, TouchPhase::Ended);
    EXPECT_EQ(ended.movement, Vector2(1, 0));
    EXPECT_EQ(next().phase, TouchPhase::Began);
    EXPECT_EQ(next().phase, TouchPhase::Ended);
    EXPECT_EQ(next().id, -1);
}

TEST(Input, FingersKeepTheirNumbersWhileOthersComeAndGo) {
    Input input;
    input.FingerDown(900, {1, 1});
    input.MouseMove({5, 6}, {0, 0});
    input.MouseDown(MouseButton::Left);
    input.BeginFrame(Frame);
    ASSERT_TRUE(input.FindTouch(1));
    EXPECT_EQ(input.FindTouch(1)->position, Vector2(5, 6));

    input.FingerUp(900, {1, 1});
    input.BeginFrame(Frame);
    input.FingerDown(901, {2, 2});
    input.BeginFrame(Frame);
    EXPECT_EQ(input.FindTouch(0)->position, Vector2(2, 2));
    EXPECT_EQ(input.FindTouch(1)->phase, TouchPhase::Stationary);
}

TEST(Input, NothingStaysHeldWhenTheWindowLosesFocus) {
    Input input;
    input.FingerDown(1, {10, 10});
    input.KeyDown(Key::Space);
    input.MouseDown(MouseButton::Right);
    input.BeginFrame(Frame);
    input.BeginFrame(Frame);
    input.FingerDown(2, {20, 20});
    input.Notify(AppNotice::FocusLost);
    input.BeginFrame(Frame);
    EXPECT_EQ(input.FindTouch(0)->phase, TouchPhase::Cancelled);
    EXPECT_EQ(input.FindTouch(1)->phase, TouchPhase::Began);
    EXPECT_FALSE(input.IsHeld(Key::Space));
    EXPECT_FALSE(input.IsHeld(MouseButton::Right));
    EXPECT_EQ(input.Notices(), std::vector{AppNotice::FocusLost});

    input.BeginFrame(Frame);
    ASSERT_EQ(input.Touches().size(), 1u);
    EXPECT_EQ(input.Touches()[0].phase, TouchPhase::Cancelled);
    input.BeginFrame(Frame);
    EXPECT_TRUE(input.Touches().empty());
}

TEST(Input, AQuickKeyPressIsSeenAndBackHasOneTaker) {
    Input input;
    input.KeyDown(Key::Escape);
    input.KeyUp(Key::Escape);
    input.BeginFrame(Frame);
    EXPECT_TRUE(input.WentDown(Key::Escape));
    EXPECT_TRUE(input.TakeBack());
    EXPECT_FALSE(input.TakeBack());
    input.BeginFrame(Frame);
    EXPECT_FALSE(input.IsHeld(Key::Escape));
    EXPECT_FALSE(input.TakeBack());

    input.KeyDown(Key::Escape);
    input.BeginFrame(Frame);
    input.BeginFrame(Frame);
    EXPECT_FALSE(input.TakeBack()) << "nobody took it in its frame";
}

TEST(Input, TypingKeepsItsOrder) {
    Input input;
    input.TypeText("Ж");
    input.KeyDown(Key::Backspace);
    input.KeyDown(Key::Backspace, true);
    input.TypeText("a");
    input.BeginFrame(Frame);
    std::string typed;
    for (const Keystroke& stroke : input.Keystrokes()) {
        typed += stroke.key == Key::None ? stroke.text : EnumToText(stroke.key) + " ";
    }
    EXPECT_EQ(typed, "ЖBackspace Backspace a");
}

TEST(Input, ControlsFollowTheSettings) {
    Input input;
    input.SetControls(*GameControls());

    input.KeyDown(Key::D);
    input.BeginFrame(0.1f);
    EXPECT_FLOAT_EQ(input.Axis("Horizontal"), 0.4f) << "a key takes a moment to full deflection";
    input.BeginFrame(1);
    EXPECT_FLOAT_EQ(input.Axis("Horizontal"), 1);
    input.KeyUp(Key::D);
    input.KeyDown(Key::A);
    input.BeginFrame(0.1f);
    EXPECT_FLOAT_EQ(input.Axis("Horizontal"), -0.4f) << "the other way at once";

    input.MoveGamepad(GamepadAxis::LeftY, 0.1f);
    input.BeginFrame(Frame);
    EXPECT_FLOAT_EQ(input.Axis("Vertical"), 0) << "a resting stick is never quite at 0";
    input.MoveGamepad(GamepadAxis::LeftY, -1);
    input.MouseMove({0, 0}, {30, 0});
    input.TurnWheel(-1);
    input.GamepadDown(GamepadButton::RightShoulder);
    input.BeginFrame(Frame);
    EXPECT_FLOAT_EQ(input.Axis("Vertical"), 1);
    EXPECT_FLOAT_EQ(input.Axis("Mouse X"), 3);
    EXPECT_FLOAT_EQ(input.Axis("Mouse ScrollWheel"), -0.1f);
    EXPECT_TRUE(input.WentDown("Cannon"));
    input.BeginFrame(Frame);
    EXPECT_TRUE(input.IsHeld("Cannon"));
    EXPECT_FALSE(input.WentDown("Cannon"));
    EXPECT_FLOAT_EQ(input.Axis("Mouse X"), 0);

    for (const char* name : {"Yaw", "Throttle"}) EXPECT_EQ(input.Axis(name), 0);
    for (const char* name : {"Forsage", "Break", "Missile", "RocketTrap", "Secondary1", "Special"}) {
        EXPECT_FALSE(input.IsHeld(name));
    }
}

TEST(Input, TiltIsMissingUntilItIsSimulated) {
    Input input;
    input.SetControls(*GameControls());
    input.BeginFrame(Frame);
    EXPECT_FALSE(input.DeviceTilt().hasAccelerometer);
    input.SwitchGyroscope(true);
    EXPECT_FALSE(input.DeviceTilt().isGyroscopeOn);

    input.SimulateTilt(true);
    input.SwitchGyroscope(true);
    input.BeginFrame(Frame);
    const Tilt& tilt = input.DeviceTilt();
    EXPECT_EQ(tilt.accelerationEvents, 1);
    EXPECT_NEAR(Length(tilt.acceleration), 1, 1e-5f);
    EXPECT_NEAR(tilt.acceleration.x, 0, 1e-5f);

    input.KeyDown(Key::L);
    input.BeginFrame(1);
    EXPECT_GT(tilt.acceleration.x, 0.3f) << "the right side leans down";
    EXPECT_LT(Distance(tilt.gravity, tilt.acceleration), 1e-4f);
}

TEST(Input, TheGyroscopeTurnsTheAttitudeAndGravityHoldsIt) {
    Input input;
    input.SetSensors(true, true);
    input.SwitchGyroscope(true);
    input.SenseAcceleration({0, 0, -1});
    input.BeginFrame(Frame);
    EXPECT_LT(AngleDegrees(input.DeviceTilt().attitude, NoRotation), 0.1f);

    for (int i = 0; i < 50; ++i) {  // a quarter turn on the table, in a second
        input.SenseRotation({0, 0, Pi / 2});
        input.SenseAcceleration({0, 0, -1});
        input.BeginFrame(Frame);
    }
    Vector3 right = input.DeviceTilt().attitude * Vector3(1, 0, 0);
    EXPECT_LT(Distance(right, Vector3(0, 1, 0)), 0.01f);
    EXPECT_FLOAT_EQ(input.DeviceTilt().updateInterval, Frame);
}

TEST(Input, TheApplicationHearsOfPausesAndTheEnd) {
    struct Listener : Tracked {
        void Hear(bool isPaused) { heard += isPaused ? "paused " : "resumed "; }
        std::string heard;
    } listener;
    TestWorld world;
    Input& input = world.AddPart<Input>();
    world.application.OnPause.Subscribe(&listener, &Listener::Hear);
    input.Notify(AppNotice::Paused);
    input.Notify(AppNotice::Resumed);
    world.Frame();
    EXPECT_EQ(listener.heard, "paused resumed ");
    EXPECT_FALSE(world.application.isQuitting);
    input.Notify(AppNotice::Quit);
    world.Frame();
    EXPECT_TRUE(world.application.isQuitting);
}

}  // namespace
}  // namespace Kite
