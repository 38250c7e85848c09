/*
 * Flies whole aircraft for single steps or some seconds and checks what the flight model measures
 * and how it moves. The AirData tests read the parameters that a step derives from positions and
 * rotation; the others look at the forces or at the rigid body. A rig flies either by forces or in
 * the simple way, chosen by its Way and changeable through the input. Values set on the rig take
 * effect in the next step, so most checks follow a Step or Fly.
 */
#include <gtest/gtest.h>

#include "engine/physics/Collider.h"
#include "tests/flight/FlightRig.h"

namespace Corvane {
namespace {

using Way = FlightRig::Way;

// The figures return in the expectations below: mass 9000 in the weapons test, mass and lift 46 in
// the turn rate. The rig works on a copy, so initializing it leaves these settings as they are.
std::shared_ptr<PhysicalSettings> SomeSettings() {
    auto settings = std::make_shared<PhysicalSettings>();
    settings->FitTo({.Speed = 220,
                     .AfterburnerCoef = 1.35f,
                     .EngineThrustForce = 68000,
                     .HalvingAltitude = 7000,
                     .Mass = 9000,
                     .LiftFullCoef = 46,
                     .SoundBarrier = 0.5f});
    return settings;
}

TEST(AirData, SaysHowTheAircraftMovesThroughTheAir) {
    FlightRig rig(SomeSettings(), Way::Stick);
    rig.unit.SetRotation(FromEulerDegrees(0, 90, 0));
    // Sets the air speed by moving the previous air position: over one step, the way from there to
    // the body is the movement, and the air passes the other way. Returns a copy of the
    // parameters, so earlier results survive later calls.
    const auto meetAir = [&](const Vector3& airInItsAxes) {
        const Vector3 way = rig.body.Rotation() * airInItsAxes * Time::FixedStep;
        rig.aircraft.SetPreviousAirPosition(rig.body.Position() + way);
        rig.Step();
        // The step may have turned the body, and the next call counts on this rotation.
        rig.body.SetRotation(FromEulerDegrees(0, 90, 0));
        return rig.Now();
    };
    // Without movement there is no direction to normalize; the world direction falls back to the
    // nose, while the local one stays zero.
    const FlightParameters atRest = meetAir(ZeroVector);
    EXPECT_EQ(atRest.AngleOfAttack, 0);
    EXPECT_LT(Distance(atRest.AirSpeedNormal, Axis::Right), 1e-3f);  // where the nose points
    EXPECT_EQ(atRest.LocalAirSpeedNormal, ZeroVector);
    EXPECT_EQ(atRest.MachSpeed, 0);

    // Climbing with a level nose, it meets the air from above, so the angle is negative: atan(-10
    // / 100) = -0.0997.
    const FlightParameters climbing = meetAir({0, -10, -100});
    EXPECT_NEAR(climbing.AngleOfAttack, -0.0997f, 1e-3f);
    EXPECT_NEAR(climbing.SideslipAngle, 0, 1e-3f);
    const FlightParameters skidding = meetAir({10, 0, -100});
    EXPECT_NEAR(skidding.AngleOfAttack, 0, 1e-3f);
    EXPECT_NEAR(skidding.SideslipAngle, 0.0997f, 1e-3f);
    // The aircraft moves against the air, by (-10, 0, 100) in its own axes. Turned by 90 degrees,
    // its forward is x and its right is -z, which gives (100, 0, 10).
    EXPECT_LT(Distance(skidding.Velocity(), {100, 0, 10}), 0.1f);
    // 10100 is the squared air speed, 10² + 100².
    EXPECT_NEAR(skidding.AirImpactPressure, 0.5f * skidding.AirDensity * 10100, 10);
}

TEST(AirData, KnowsWhereTheNosePoints) {
    struct Case {
        Vector3 turned;  // pitch, yaw, roll in degrees
        Vector3 course;  // heading, climb, bank
    };
    // Raising the nose is a negative pitch but a positive climb, and a right bank a negative roll
    // but a positive bank. Headings count up to 360, so 270 does not become -90. The steep case
    // stops at 89 degrees, short of the vertical where the heading is lost.
    const Case cases[] = {
        {{0, 90, 0}, {90, 0, 0}},  {{0, 270, 0}, {270, 0, 0}}, {{-30, 0, 0}, {0, 30, 0}},
        {{0, 0, -40}, {0, 0, 40}}, {{0, 0, 40}, {0, 0, -40}},  {{-89, 0, 0}, {0, 89, 0}},
    };
    for (const Case& each : cases) {
        FlightRig rig(SomeSettings());
        rig.unit.SetRotation(FromEulerDegrees(each.turned));
        rig.Step();
        EXPECT_LT(Distance(rig.Now().CourseRotation * DegreesPerRadian, each.course), 0.1f);
    }
}

TEST(AirData, ATeleportIsNoSpeed) {
    FlightRig rig(SomeSettings());
    rig.Fly(1);
    rig.aircraft.SetForcedPosition({5000, 3000, -2000}, {1, 0, 0}, 180);
    // If the old position still counted, the jump of some kilometres would show up as speed in the
    // first step, and a sudden change of speed as acceleration.
    for (int step = 0; step < 2; step++) {
        rig.Step();
        EXPECT_NEAR(rig.Now().SpeedModulo, 180, 2) << "nor a standstill";
    }
    EXPECT_LT(Length(rig.Now().Acceleration), 2);
    // Two steps at 180 m/s along x carry it about 7 metres.
    EXPECT_NEAR(rig.body.Position().x, 5007, 1);
    EXPECT_NEAR(rig.Now().CourseRotation.x, Pi / 2, 0.01f);
}

TEST(AirData, TheRadioAltimeterLooksFiveTimesASecond) {
    FlightRig rig(SomeSettings(), Way::Casual, 0, 500);
    SceneObject& ground = rig.world.Create("Ground");
    // The box is 10 high around -5, so its top lies at 0 and the altimeter should read the height
    // of 500.
    ground.Add<BoxCollider>().SetBox({0, -5, 0}, {9000, 10, 9000});
    rig.Fly(0.2f);
    EXPECT_NEAR(rig.Now().RadioAltitude, 500, 1);
    int changes = 0;
    float last = rig.Now().RadioAltitude;
    rig.Fly(1, [&] {
        // Climbs in every step, so that each new look gives a new reading and the changes count
        // the looks.
        rig.body.SetPosition(rig.body.Position() + Axis::Up * 3.0f);
        changes += std::exchange(last, rig.Now().RadioAltitude) != last;
    });
    EXPECT_NEAR(changes, 5, 1);
    ground.Destroy();
    // Longer than the fifth of a second between two looks, so the lost ground is noticed.
    rig.Fly(0.3f);
    EXPECT_NEAR(rig.Now().RadioAltitude, rig.Now().Altitude, 10);  // above the sea
}

TEST(AirData, TheRadioAltimeterTellsTheWayToTheSeaAndNotToItsBed) {
    FlightRig rig(SomeSettings(), Way::Casual, 0, 60);
    // The tops lie at -90 and 0. Looking through the water would give 150 instead of 60.
    for (auto [layer, height] : {std::pair{"Default", -90.0f}, {"Water", 0}}) {
        SceneObject& ground = rig.world.Create(layer);
        ground.SetLayer(Layers::Find(layer));
        ground.Add<BoxCollider>().SetBox({0, height - 5, 0}, {9000, 10, 9000});
    }
    rig.Fly(0.2f);
    EXPECT_NEAR(rig.Now().RadioAltitude, 60, 2);
}

TEST(FlightModel, ANewSpeedCountsAlsoInTheAir) {
    FlightRig rig(SomeSettings(), Way::Casual, 180);
    EXPECT_NEAR(Length(rig.body.Velocity()), 180, 2);
    rig.unit.SetRotation(FromEulerDegrees(0, 90, 0));
    // Called after the turn, because the speed is laid along the present nose. The step below then
    // checks that the measured air speed is not still the old 180.
    rig.aircraft.SetInitialVelocity(120);
    EXPECT_LT(Distance(rig.body.Velocity(), {120, 0, 0}), 0.1f);
    rig.Step();
    EXPECT_NEAR(rig.Now().SpeedModulo, 120, 1);
}

TEST(FlightModel, WeaponsMakeItHeavierAndNeverWeightless) {
    FlightRig rig(SomeSettings());
    rig.aircraft.SetModification({.Mass = 500, .InertialMoment = {1, 2, 3}});
    EXPECT_EQ(rig.body.Mass(), 9500);
    EXPECT_EQ(rig.body.Inertia(), Vector3(1, 2, 3));
    // The sum would be far below zero; the mass stops at 0.
    rig.aircraft.SetModification({.Mass = -20000});
    EXPECT_EQ(rig.aircraft.GetMass(), 0);
    rig.Fly(1);  // and nothing divides by it
    EXPECT_TRUE(IsFinite(rig.body.Velocity()));
}

TEST(FlightByForces, TheForcesComeInTheirOrder) {
    const auto labels = [](const FlightRig& rig) {
        std::string all;
        for (const auto& force : rig.aircraft.ActualForces()) all += std::string(force.Label) + ", ";
        return all;
    };
    FlightRig rig(SomeSettings(), Way::Stick);
    rig.Fly(0.1f);
    EXPECT_EQ(labels(rig),
              "engine, viscosity, viscosity_c, pitch stab, yaw stab, l_wing, r_wing, rudder, elevator, "
              "drag, brake, ");
    // Without engines their entry is left out of the list, while the debug thrust keeps its last
    // value instead of falling to 0.
    rig.Input().EnginesOn = false;
    const float thrust = rig.aircraft.DebugParameters().Thrust;
    rig.Step();
    EXPECT_EQ(labels(rig).substr(0, 11), "viscosity, ");
    EXPECT_EQ(rig.aircraft.DebugParameters().Thrust, thrust);

    rig.aircraft.SetPreviousAirPosition(rig.body.Position());  // no air that could carry it
    rig.Step();
    EXPECT_EQ(labels(rig), "viscosity, viscosity_c, ");
}

TEST(FlightByForces, ACollisionNeverMakesItSpinAtOnce) {
    FlightRig rig(SomeSettings(), Way::Stick, 0);
    rig.Input().EnginesOn = false;
    rig.Step();
    const Vector3 before = rig.body.AngularVelocity();
    // Stands in for a hit: the spin changes by 1 rad/s between two steps, and only 0.07 of it gets
    // through. Speed and engines are off so that hardly anything else turns the body.
    rig.body.SetAngularVelocity(before + Vector3(0, 1, 0));
    rig.Step();
    EXPECT_NEAR(Length(rig.body.AngularVelocity() - before), 0.07f, 0.001f);
}

TEST(FlightByForces, TheStickCommandsHowFastItRolls) {
    FlightRig rig(SomeSettings(), Way::Stick);
    rig.pilot->Roll = 1;
    float seconds = 0;
    // The inverse rotation brings the spin into the aircraft's axes, where right wing down is
    // negative about z. The limit of two seconds ends the loop if the rate is never reached.
    while (seconds < 2 && (Inverse(rig.unit.Rotation()) * rig.body.AngularVelocity()).z > -1.99f) {
        rig.Step();
        seconds += Time::FixedStep;
    }
    EXPECT_NEAR(seconds, 0.4f, 0.05f);  // at two radians a second, right wing down
}

TEST(FlightByForces, TheWishedDirectionBendsTheFlightPath) {
    struct Case {
        float degreesOff, turned;  // in half a second
    };
    // The bend grows with the angle up to about 18 degrees and then stays: 9 degrees give 5.5 in
    // half a second, 18 and 90 both give 11.
    for (const Case& each : {Case{1.7f, 0}, {9, 5.5f}, {18, 11}, {90, 11}}) {
        auto settings = SomeSettings();
        FlightRig rig(settings, Way::Autopilot);
        rig.aircraft.SetHullPhysicalParameters(
            std::make_shared<PhysicalSettings>());  // no lift, thrust or tail to speak of
        rig.body.SetInertia(ZeroVector);
        rig.Fly(0.5f, [&] {
            // Keeps the nose from following, so that only the flight path turns and the wish stays
            // equally far off.
            rig.body.SetAngularVelocity(ZeroVector);
            rig.Input().SetArcadeDirection(FromAxisDegrees(Axis::Up, each.degreesOff) * rig.unit.Forward());
        });
        const Vector3 velocity = rig.body.Velocity();
        EXPECT_NEAR(std::atan2(velocity.x, velocity.z) * DegreesPerRadian, each.turned, 1.5f) << each.degreesOff;
    }
}

TEST(SimpleFlight, LastsWhileThePilotIsSteeredAndNothingWasHit) {
    FlightRig rig(SomeSettings());
    const auto fliesByForces = [&] {
        rig.Step();
        return rig.body.UsesGravity();  // the simple way switches it off in the air
    };
    EXPECT_FALSE(fliesByForces());
    rig.aircraft.SetTemporaryPhysicalMovement(2);
    EXPECT_TRUE(fliesByForces());
    // The steps inside fliesByForces count as well: one step, 1.9 seconds and another step are
    // still within the two seconds, and the next 0.1 passes them.
    rig.Fly(1.9f);
    EXPECT_TRUE(fliesByForces());
    rig.Fly(0.1f);
    EXPECT_FALSE(fliesByForces());
    rig.Input().SuperCasual = false;
    EXPECT_TRUE(fliesByForces());
    rig.Input().SuperCasual = true;
    rig.Input().AutopilotOn = false;
    EXPECT_TRUE(fliesByForces());
}

TEST(SimpleFlight, TurnsFasterTheFurtherItIsOff) {
    const auto turnRate = [](float degreesOff, float modifier) {
        FlightRig rig(SomeSettings());
        rig.module.SetEnabled(false);  // the wings stay level
        rig.aircraft.SetAngleForceModifier(modifier);
        rig.Fly(0.2f, [&] {
            rig.Input().SetArcadeDirection(FromAxisDegrees(Axis::Up, degreesOff) *
                                           (rig.body.Rotation() * Axis::Forward));
        });
        return rig.body.AngularVelocity().y;
    };
    const float full = turnRate(90, 1);
    // Half of 1.15 * 46 * 150 / 9000 is about 0.44 rad/s, with lift and mass from SomeSettings and
    // the rig's starting speed of 150.
    EXPECT_NEAR(full, 0.5f * 1.15f * 46 * 150 / 9000, 0.03f);  // what the wings can bend at this speed
    EXPECT_NEAR(turnRate(0, 1), 0, 1e-4f);
    EXPECT_NEAR(turnRate(45, 1), full / 2, 0.01f);
    EXPECT_NEAR(turnRate(170, 1), full, 0.01f);
    // The modifier shrinks the angle that calls for the full rate: 0.15 * 90 = 13.5 degrees.
    EXPECT_NEAR(turnRate(13.5f, 0.15f), full, 0.01f);  // the tutorial's
}

TEST(SimpleFlight, TooSlowItSinksItsNoseUntilItFliesAgain) {
    FlightRig rig(SomeSettings(), Way::Casual, 20, 2000);
    rig.unit.SetRotation(FromEulerDegrees(-80, 0, 0));
    rig.aircraft.SetInitialVelocity(20);
    rig.pilot->Throttle = 0;
    // Start values that the first step is bound to undercut or equal: no climb exceeds 90 degrees.
    float slowest = 1000, lowest = 90;
    rig.Fly(20, [&] {
        rig.Input().SetArcadeDirection(rig.unit.Forward());  // hands off
        slowest = std::min(slowest, rig.Now().SpeedModulo);
        lowest = std::min(lowest, rig.Now().CourseRotation.y * DegreesPerRadian);
    });
    EXPECT_GE(slowest, 0);
    EXPECT_LT(lowest, -20);
    EXPECT_GT(rig.Now().SpeedModulo, rig.Now().StallSpeed);
    // Gravity stays off, so it recovered in the simple way and not by falling back on forces.
    EXPECT_FALSE(rig.body.UsesGravity());
}

}  // namespace
}  // namespace Corvane
