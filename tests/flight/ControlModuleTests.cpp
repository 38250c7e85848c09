/*
 * Checks how stick and autopilot turn into control signals, and how a control surface and a signal
 * behave by themselves. The tests of the module build a FlightRig, whose constructor already runs
 * one frame, then set the pilot's data or a wished direction and read the answer from the
 * aircraft's input or straight from the module. Steer asks for one moment only, so its results are
 * commands and not yet movements. The flip setting is static and outlives a test, while a rig does
 * not.
 */
#include <gtest/gtest.h>

#include "core/settings/ControlSettings.h"
#include "tests/flight/FlightRig.h"

namespace Corvane {
namespace {

using Way = FlightRig::Way;

TEST(ControlModule, TheStickIsFinerAroundItsMiddle) {
    for (float end : {-1.0f, 0.0f, 1.0f})
        EXPECT_NEAR(AircraftControlModule::DirectControlNonlinearity(end, 0.8f), end, 1e-6f);
    EXPECT_NEAR(AircraftControlModule::DirectControlNonlinearity(0.5f, 0.8f), 0.31f, 0.01f);
    EXPECT_EQ(AircraftControlModule::DirectControlNonlinearity(0.5f, 0), 0.5f);

    FlightRig rig(nullptr, Way::Stick);
    *rig.pilot = {.Roll = 1, .Pitch = 0.25f, .Yaw = -1, .Throttle = 0.7f, .AfterburnersOn = true, .AirBrakes = true};
    rig.Step();
    EXPECT_EQ(rig.Input().Roll(), 1);
    EXPECT_EQ(rig.Input().Yaw(), -1);
    EXPECT_EQ(rig.Input().Pitch(), AircraftControlModule::DirectControlNonlinearity(0.25f, 0.8f));  // no trim any more
    EXPECT_EQ(rig.Input().Throttle(), 0.7f);
    EXPECT_EQ(rig.Input().ThrottlePosition(), 0.7f);
    EXPECT_EQ(rig.Input().Brake(), 1);
    EXPECT_TRUE(rig.Input().AfterburnersOn);
}

/// What the autopilot does at the first moment, with the nose along z.
ControlSignal Steer(const Vector3& wanted, float bankedRight = 0) {
    FlightRig rig(nullptr, Way::Autopilot);
    // A bank to the right is a negative turn about z, hence the minus sign.
    rig.unit.SetRotation(FromEulerDegrees(0, 0, -bankedRight));
    rig.Input().SetArcadeDirection(wanted);
    return rig.module.CalculateManeuverDirection();
}

TEST(ControlModule, TheAutopilotBanksToTheTargetAndThenPulls) {
    const ControlSignal straight = Steer({0, 0, 1});
    EXPECT_NEAR(straight.Roll, 0, 1e-4f);
    EXPECT_NEAR(straight.Pitch, 0, 1e-4f);
    EXPECT_NEAR(straight.Yaw, 0, 1e-4f);

    // With level wings a target square to the right asks for full roll and hardly any pitch; only
    // when banked, here by 75 degrees, does it pull.
    EXPECT_EQ(Steer({1, 0, 0}).Roll, 1);
    EXPECT_EQ(Steer({-1, 0, 0}).Roll, -1);
    EXPECT_NEAR(Steer({1, 0, 0}).Pitch, 0, 0.01f);
    EXPECT_GT(Steer({1, 0, 0}, 75).Pitch, 0.5f);
    EXPECT_LT(Steer({0, 0, 1}, 60).Roll, -0.4f);  // levels out
    EXPECT_GT(Steer({0, 0.3f, 1}).Pitch, 0.15f);
    EXPECT_LT(Steer({0, -0.3f, 1}).Pitch, -0.15f);
}

TEST(ControlModule, ItRollsOverToDiveOnlyIfThePlayerWantsThat) {
    const Vector3 below = Normalize(Vector3(0.5f, -1, 0.1f));
    EXPECT_GT(Steer(below, 70).Roll, 0.5f);
    // Static, so it has to be put back below or later tests would fly with it. With the flip, a
    // target low on the right is reached by rolling on to the right from 70 degrees; without it,
    // the aircraft rolls back.
    Falvora::ControlSettings::DefaultFlipManeuver = false;
    EXPECT_LT(Steer(below, 70).Roll, 0);
    Falvora::ControlSettings::DefaultFlipManeuver = true;
}

TEST(ControlModule, AnUntouchedAutopilotFliesStraightOn) {
    FlightRig rig;
    const Vector3 nose = rig.unit.Forward();
    EXPECT_EQ(rig.Input().ArcadeDirection(), nose);
    rig.Fly(5);
    EXPECT_LT(AngleDegrees(rig.unit.Forward(), nose), 0.1f);
}

TEST(ControlModule, StraightUpAndDownItKeepsItsSenses) {
    LogCapture log;
    for (float pitch : {-90.0f, 90.0f}) {
        FlightRig rig(nullptr, Way::Autopilot);
        rig.unit.SetRotation(FromEulerDegrees(pitch, 0, 0));
        rig.aircraft.SetInitialVelocity(200);
        // A pitch of -90 is nose up. Wish and nose both lie on the vertical, where a heading has
        // no meaning.
        rig.Fly(1, [&] { rig.Input().SetArcadeDirection(pitch < 0 ? Axis::Up : -Axis::Up); });
        EXPECT_TRUE(IsFinite(rig.unit.Position()));
    }
    EXPECT_EQ(log.Count(LogLevel::Error), 0);
}

TEST(ControlModule, FurtherControlLawsHoldAltitudeAndSpeed) {
    FlightRig rig;
    // A reference into the aircraft, so the module reads the values set below. No step may come
    // between, as it would compute the speed anew.
    FlightParameters& parameters = rig.aircraft.FlightParameters();
    parameters.SpeedModulo = 150;
    parameters.StallSpeed = 60;
    EXPECT_FLOAT_EQ(rig.module.GetStallSpeedProximity(), 1);
    EXPECT_EQ(rig.module.DirectCriticalAngleRestrictor(1), 0.4f + 0.6f * 0.75f);
    EXPECT_EQ(rig.module.DirectCriticalAngleRestrictor(-3), -1);

    // AutoThrottle gives a change and not a position: asked for 1, it returns what the present
    // throttle lacks.
    EXPECT_NEAR(rig.module.AutoThrottle(1), 1 - rig.Input().Throttle(), 1e-6f);
    EXPECT_GT(rig.module.AutoThrottle(0.9f), 0);  // 315 m/s are wanted
    EXPECT_LT(rig.module.AutoThrottle(0.2f), 0);

    parameters.AirSpeed = {0, 8, -150};  // it sinks
    rig.module.CalculateKeepAltitude();
    EXPECT_GT(rig.module.CalculateKeepAltitude().Pitch, 0);
    // On its back a pull would lower the nose, so the same sinking now calls for a push.
    parameters.CourseRotation.z = Pi;
    EXPECT_LT(rig.module.CalculateKeepAltitude().Pitch, 0);
}

TEST(ControlSurfaceTest, TheAirHoldsItBackOnlyOnTheWayOut) {
    ControlSurface elevator(ControlSurfaceType::Elevator);
    FlightParameters parameters;
    parameters.AirSpeedNormal = -Axis::Forward;
    FlightInput input;
    // Runs Update and GetGlobalForce in pairs, as in flight, and returns the position reached. The
    // position lives on in the parameters, so each call starts where the last one ended.
    const auto hold = [&](float stick, int steps) {
        input.SetPitch(stick);
        for (int i = 0; i < steps; i++) {
            elevator.Update(parameters, input);
            elevator.GetGlobalForce(parameters, NoRotation, SurfaceOrientation::Right);
        }
        return parameters.CurrentElevatorsPosition;
    };
    EXPECT_NEAR(hold(1, 50), 1, 0.01f);
    // Each step closes 12 percent of the remaining gap: after five steps 0.88^5, about 0.53, is
    // left.
    EXPECT_NEAR(hold(0, 5), std::pow(1 - 0.12f, 5), 0.01f);

    hold(0, 100);
    parameters.AirImpactPressure = 400000;
    EXPECT_NEAR(hold(1, 200), 0.256f, 0.02f);  // where its force reaches the limit
    // Unhindered, five steps would lead from 0.256 to about -0.34; the bound leaves room for the
    // air holding it on the other side.
    EXPECT_LT(hold(-1, 5), -0.1f);
    // At the tail it pushes down to raise the nose.
    parameters.AirImpactPressure = 1000;
    hold(1, 50);
    EXPECT_LT(elevator.GetGlobalForce(parameters, NoRotation, SurfaceOrientation::Right).y, 0);
}

TEST(ControlSignalTest, MixesAndTellsItsAxes) {
    const ControlSignal signal(0.5f, -2, 0.25f);  // pitch, roll, yaw
    EXPECT_EQ(signal.ToString(), "Control signal (Pitch = 0.50; Yaw = 0.25; Roll = -2.00)");
    EXPECT_EQ(ControlSignal::Clamp1(signal).Roll, -1);
    EXPECT_EQ((signal / 2 - signal * 0.5f + signal).Yaw, 0.25f);
    EXPECT_EQ(ControlSignal::Lerp(ControlSignal::Zero, signal, 0.5f).Pitch, 0.25f);
    // The share is clamped to 0; unclamped, -3 would give a pitch of 2.
    EXPECT_EQ(ControlSignal::Lerp(signal, ControlSignal::Zero, -3).Pitch, 0.5f);
}

}  // namespace
}  // namespace Corvane
