/*
 * Checks the parts of the flight model one at a time, without a world or a rig: input limits,
 * blending maths, airbrake, engine, drag, wings, weapon load and fitted settings. Most
 * expectations are numbers that can be worked out by hand from the arguments. The airbrake keeps
 * its position in the parameters between calls, so the order of its checks matters. The last test
 * ties the parts together: settings fitted to an item's figures must give back its speeds and
 * thrust.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "flight/AirMathf.h"
#include "flight/AircraftCalculations.h"
#include "flight/PhysicalSettings.h"

namespace Corvane {
namespace {

constexpr float NotANumber = std::numeric_limits<float>::quiet_NaN();

TEST(FlightInputTest, OnlyNumbersWithinTheirRangeReachTheModel) {
    FlightInput input;
    input.SetPitch(2);
    input.SetRoll(-7);
    input.SetThrottle(-0.5f);
    // Unlike the throttle, flaps may go below zero, so this value passes unchanged.
    input.SetFlaps(-0.5f);
    EXPECT_EQ(input.Pitch(), 1);
    EXPECT_EQ(input.Roll(), -1);
    EXPECT_EQ(input.Throttle(), 0);
    EXPECT_EQ(input.Flaps(), -0.5f);

    // Begins only here, so the count covers the two broken numbers and not the clamped values
    // above.
    LogCapture log;
    input.SetPitch(NotANumber);
    input.SetBrake(NotANumber);
    // The pitch was 1 before: a broken number sets it to 0 and does not keep the old value, unlike
    // a broken direction.
    EXPECT_EQ(input.Pitch(), 0);
    EXPECT_EQ(input.Brake(), 0);
    EXPECT_EQ(log.Count(LogLevel::Error), 2);
}

TEST(FlightInputTest, ABrokenDirectionLeavesTheOldOne) {
    FlightInput input;
    input.SetArcadeDirection({0, 0.5f, 0});
    EXPECT_EQ(input.ArcadeDirection(), Vector3(0, 0.5f, 0));
    // Only a direction longer than 1 is shortened; the half-length one above stays as it is.
    input.SetArcadeDirection({0, 0, 3});
    EXPECT_EQ(input.ArcadeDirection(), Vector3(0, 0, 1));
    LogCapture log;
    input.SetArcadeDirection({NotANumber, 0, 0});
    input.SetArcadeDirection({0, std::numeric_limits<float>::infinity(), 0});
    EXPECT_EQ(input.ArcadeDirection(), Vector3(0, 0, 1));
    EXPECT_EQ(log.Count(LogLevel::Error), 2);
}

TEST(FlightParametersTest, TellHowDeepTheAircraftIsInTheStall) {
    FlightParameters parameters;
    // A stall speed of 0 means unknown and must not be divided by.
    EXPECT_EQ(parameters.Stall(), 0);  // nothing known yet
    parameters.StallSpeed = 60;
    // Below the stall speed the share is what is missing from it: at 30 of 60 it is 1 - 30 / 60 =
    // 0.5.
    for (auto [speed, stall] : {std::pair(70.0f, 0.0f), {30.0f, 0.5f}, {0.0f, 1.0f}}) {
        parameters.SpeedModulo = speed;
        EXPECT_FLOAT_EQ(parameters.Stall(), stall);
    }
}

TEST(FlightMaths, BlendsKeepTheirEnds) {
    for (float smoothing : {0.5f, 1.0f, 4.0f}) {
        for (float end : {0.0f, 0.5f, 1.0f}) {
            EXPECT_NEAR(AirMathf::SmoothAndClampTan(end, smoothing), end, 1e-6f);
            EXPECT_NEAR(AirMathf::SmoothAndClampCos(end, smoothing), end, 1e-6f);
        }
    }
    // The middle value belongs to 0 and the outer ones to -1 and 1, so -0.5 lies halfway between
    // -4 and 1.
    EXPECT_EQ(AirMathf::TripleLerp(-4, 1, 3, -0.5f), -1.5f);
    EXPECT_EQ(AirMathf::LerpProportion(15, 10, 20, 0, 4), 2);
    for (float bend : {0.3f, 1.0f}) {  // without a jump where the square becomes a line
        EXPECT_NEAR(AirMathf::SmoothedLinear2(bend * 1.0001f, bend, 1, 9), bend * bend, 1e-3f);
        EXPECT_NEAR(AirMathf::SmoothedLinear2(-bend * 1.0001f, bend, 1, 9), -bend * bend, 1e-3f);
    }
    EXPECT_FLOAT_EQ(AirMathf::SmoothedLinear(-3, 2), -5);
}

TEST(FlightMaths, MovesAndTurnsWithinItsBounds) {
    EXPECT_FLOAT_EQ(AirMathf::MoveBetween(0, 1, 0.5f, -0.2f), 0.3f);
    EXPECT_EQ(AirMathf::MoveBetween(0, 1, 0.5f, 0.8f), 1);
    // A start outside the bounds is brought back in: 7 - 0.1 ends at 1. Bounds in the wrong order
    // throw.
    EXPECT_EQ(AirMathf::MoveBetween(0, 1, 7, -0.1f), 1);
    EXPECT_THROW(AirMathf::MoveBetween(1, 0, 0.5f, 0.1f), ArgumentError);
    // The short way round leads across half a turn: about 0.28 and not -6.
    EXPECT_NEAR(AirMathf::DeltaRadianAngle(3, -3), 2 * Pi - 6, 1e-4f);
    // The part along the axis goes, but the length of 5 stays.
    EXPECT_LT(Distance(AirMathf::RealignVector({3, 0, 4}, Axis::Forward), {5, 0, 0}), 1e-5f);
    // Polar means heading, elevation and length; the heading counts from z towards x, so -x is at
    // three quarters of a turn.
    EXPECT_LT(Distance(AirMathf::CartesianToPolar({-2, 0, 0}), {1.5f * Pi, 0, 2}), 1e-5f);
    EXPECT_EQ(AirMathf::CartesianToPolar({}), ZeroVector);
    EXPECT_NEAR(AirMathf::CalculateRoll(Axis::Forward, {1, 1, 5}), Pi / 4, 1e-5f);
    EXPECT_NEAR(AirMathf::CalculateRoll(Axis::Forward, {-1, 1, 5}), -Pi / 4, 1e-5f);

    Vector3 delta(0, 0, 2);  // it swings back by a metre: a quarter of the last way is allowed
    // The new value comes first, then the old one. Going from 2 to 1 reverses the last way of +2,
    // so only 0.25 * 2 = 0.5 of it is allowed: 2 - 0.5 = 1.5.
    EXPECT_EQ(AirMathf::RestrictOscillation({0, 0, 1}, {0, 0, 2}, delta, 0.25f), Vector3(0, 0, 1.5f));
    EXPECT_EQ(AirMathf::RestrictOscillation({0, 0, 1}, {0, 0, 1}, delta, 0.25f), Vector3(0, 0, 1));
}

TEST(AirbrakeTest, ComesOutSlowlyAndGoesInByItself) {
    Airbrake brake;
    FlightParameters parameters;
    FlightInput input;
    // Steps brake and force together and returns the position, which carries over into the next
    // call.
    const auto hold = [&](float position, float seconds) {
        input.SetBrake(position);
        for (float t = 0; t < seconds; t += 0.02f) {
            brake.Update(parameters, input);
            brake.GetGlobalForce(parameters);
        }
        return parameters.CurrentAirbrakePosition;
    };
    EXPECT_NEAR(hold(1, 2), 0.6f, 0.01f);
    // It goes in by decay, a factor of e in a second, so 0.6 becomes about 0.22.
    EXPECT_NEAR(hold(0, 1), 0.6f / std::exp(1.0f), 0.01f);

    // Half out it brakes most, and then the air holds it there.
    parameters.AirSpeedNormal = -Axis::Forward;
    parameters.AirImpactPressure = 25000;
    // Twenty seconds are enough for it to settle where the air stops it.
    EXPECT_NEAR(hold(1, 20), 0.295f, 0.01f);
    const Vector3 force = brake.GetGlobalForce(parameters);
    EXPECT_NEAR(force.z, -100000, 1000);
}

TEST(EngineDataTest, LosesItsForceInThinAir) {
    EngineData engine;
    // Full force up to 2000, half at 3000 and nothing beyond 4000.
    for (auto [altitude, share] : {std::pair(1999.0f, 1.0f), {2000.0f, 1.0f}, {3000.0f, 0.5f}, {4001.0f, 0.0f}})
        EXPECT_NEAR(engine.EvaluateEngineForce(altitude), share, 1e-6f);
    PhysicalSettings settings;
    settings.SetHalvingAltitude(7000);
    EXPECT_NEAR(settings.Engine().EvaluateEngineForce(7000), 0.5f, 1e-6f);
    settings.SetHalvingAltitude(500);
    // So low a halving altitude is not met: at 500 the engine still gives 85 percent and not half.
    EXPECT_NEAR(settings.Engine().EvaluateEngineForce(500), 0.854f, 1e-3f);
}

TEST(DragTest, BlendsTheSidesThatTheAirMeets) {
    const DragInterpolator drag(3, 0.1f);
    EXPECT_EQ(drag.GetProjection(-Axis::Forward).ToString(), "Drag (0.10 : 3.00)");
    // Air from behind meets twice the drag coefficient on the same surface.
    EXPECT_EQ(drag.GetProjection(Axis::Forward).ToString(), "Drag (0.20 : 3.00)");
    EXPECT_EQ(drag.GetProjection({-0.6f, -0.8f, 0}).ToString(), "Drag (1.10 : 4.20)");
}

TEST(WingsTest, LiftGrowsUpToTheCriticalAngleAndStays) {
    Wings wings;
    FlightInput flapsOut, flapsUp;
    flapsOut.SetFlaps(1);
    flapsUp.SetFlaps(-0.5f);
    // Angles are shares of the critical angle. Lift is 0.1 at zero and climbs to 1.5 at 1, so 0.5
    // gives 0.1 + 0.5 * 1.4 = 0.8; downwards it ends at -0.75. Beyond either end it stays, and a
    // broken number takes the lower end. Full flaps add 0.5 throughout.
    for (auto [angle, lift] :
         {std::pair(0.5f, 0.8f), {-0.5f, -0.325f}, {2.0f, 1.5f}, {-3.0f, -0.75f}, {NotANumber, -0.75f}}) {
        EXPECT_NEAR(wings.GetLiftCoefficient(angle, nullptr), lift, 1e-6f);
        EXPECT_NEAR(wings.GetLiftCoefficient(angle, &flapsOut), lift + 0.5f, 1e-6f);
    }
    EXPECT_NEAR(wings.GetCriticalAoa(flapsOut) * DegreesPerRadian, 16, 1e-4f);
    EXPECT_NEAR(wings.GetCriticalAoa(flapsUp) * DegreesPerRadian, 12, 1e-4f);
    EXPECT_NEAR(wings.GetLiftCoefficient(0, &flapsUp), 0.1f - 0.25f, 1e-6f);

    // The angle for a lift is where that lift is found.
    for (float coefficient : {-0.2f, 0.1f, 0.9f, 1.4f}) {
        // GetAngleFor answers in radians, GetLiftCoefficient wants a share of the critical angle,
        // hence the division. The coefficients lie within the range that these flaps allow, -0.25
        // to 2.
        const float angle = wings.GetAngleFor(coefficient, flapsOut) / wings.GetCriticalAoa(flapsOut);
        EXPECT_NEAR(wings.GetLiftCoefficient(angle, &flapsOut), coefficient, 1e-5f);
    }

    FlightParameters fast;
    for (auto [mach, share] : {std::pair(0.56f, 1.0f), {1.56f, 0.5f}}) {
        fast.MachSpeed = mach;
        EXPECT_NEAR(Wings::GetMachShift(fast), share, 1e-5f);
    }
}

TEST(WeaponLoad, WeighsOnTheAircraft) {
    using namespace AircraftCalculations;
    const FittedWeapon fitted[] = {{"Cannon", 60, 0.01f}, {"3", 180, 0.035f}};  // a cannon, and a missile on each side
    const PhysicsModification shown = CreatePhysicalModificationFor(fitted);
    // The missile counts twice: 60 + 2 * 180 = 420, and for the drag 0.01 + 2 * 0.035 = 0.08.
    // Fitted weapons carry no position, so there is no inertia.
    EXPECT_FLOAT_EQ(shown.Mass, 420);
    EXPECT_FLOAT_EQ(shown.Drag, 0.08f);
    EXPECT_EQ(shown.InertialMoment, ZeroVector);

    const Vector3 center(100, 50, 0);
    const MountedWeapon mounted[] = {{center + Vector3(3, 0, 0), 100, 0.02f}, {center - Vector3(3, 0, 0), 100, 0.02f}};
    const PhysicsModification flown = CreatePhysicalModificationFor(mounted, center, NoRotation);
    EXPECT_FLOAT_EQ(flown.Mass, 200);
    // Two masses of 100 at 3 metres give 2 * 100 * 3² = 1800 about y and z. They lie on the x
    // axis, so they add nothing about it.
    EXPECT_EQ(flown.InertialMoment, Vector3(0, 1800, 1800));
}

TEST(Tuning, AnAircraftFliesAsItsItemPromises) {
    PhysicalSettings settings;
    settings.FitTo({.Speed = 250,
                    .AfterburnerCoef = 1.2f,
                    .EngineThrustForce = 60000,
                    .HalvingAltitude = 7000,
                    .Mass = 9000,
                    .LiftFullCoef = 36,
                    .SoundBarrier = 0.5f});
    const DragProjection front = settings.GetDragProjection(-Axis::Forward);
    EXPECT_NEAR(front.Coefficient * front.Surface, 1.512f, 1e-3f);
    // Drag grows with the square of the speed, so 1.2 times the speed takes 1.44 times the thrust:
    // 60000 * 1.44 = 86400.
    EXPECT_NEAR(settings.GetMaxThrottle(true), 86400, 1);
    EXPECT_NEAR(settings.GetMaxSpeed(false, 0), 250, 0.1f);
    EXPECT_NEAR(settings.GetMaxSpeed(true, 0), 300, 0.1f);  // without a barrier in the way
    EXPECT_NEAR(settings.Wings().GetMaxSurfaceCoefficient(nullptr), 2, 1e-5f);
    EXPECT_NEAR(settings.Wings().GetLiftCoefficient(0, nullptr), 2 / 9.0f, 1e-5f);

    // Weapons outside cost speed, and time to gain it.
    EXPECT_LT(settings.GetMaxSpeed(false, 0.3f), 230);
    EXPECT_EQ(settings.GetGainingSpeedTime(0, 0, false), 0);
    EXPECT_GT(settings.GetGainingSpeedTime(200, 0.3f, false), settings.GetGainingSpeedTime(200, 0, false));
    // 300 is above the 250 reachable without afterburner; -1 says so instead of an endless time.
    EXPECT_EQ(settings.GetGainingSpeedTime(300, 0, false), -1);
    // The negative extra drag cancels the aircraft's own, leaving 60000 / 9000 = 6.67 m/s², which
    // takes 15 seconds to reach 100.
    EXPECT_NEAR(settings.GetGainingSpeedTime(100, -front.Coefficient * front.Surface, false), 15, 0.1f);  // no air
}

}  // namespace
}  // namespace Corvane
