/*
 * Loads the game's aircraft, fits a copy of their settings to the server's statistics and flies
 * them in a FlightRig, checking speed, turn rate, height and steadiness after some seconds. Casual
 * and Autopilot are steered by a wanted direction, Stick by the pilot's pitch, yaw and roll. The
 * parameterized tests run for the aircraft that ServerAircraft::All() returns. The last ones use a
 * single aircraft and test the simulation itself: frame rates, allocations and a changed time
 * scale.
 */
#include <gtest/gtest.h>

#include <map>

#include "engine/EngineTypes.h"
#include "engine/scene/Template.h"
#include "game/KnownGameTypes.h"
#include "tests/Allocations.h"
#include "tests/flight/FlightRig.h"
#include "tests/flight/ServerAircraft.h"

// Flies every aircraft of the game as a player does, and holds that each is a pleasure to fly.

namespace Corvane {
namespace {

using Way = FlightRig::Way;

// Made at the first call and shared by the tests, so the assets aren't set up anew for each
// aircraft. The types are registered first, as the templates name them.
Assets& GameAssets() {
    static Assets assets = [] {
        AddEngineTypes();
        Falvora::AddKnownGameTypes();
        return Assets("assets");
    }();
    return assets;
}

// Angles are in degrees. The climb is negated because a positive turn about x lowers the nose.
Vector3 Towards(float heading, float climb) {
    return FromEulerDegrees(-climb, heading, 0) * Axis::Forward;
}

struct EveryAircraft : testing::TestWithParam<ServerAircraft> {
    // Runs after the members below are initialized, so the copy in settings is already there to be
    // fitted.
    EveryAircraft() { settings->FitTo(GetParam().statistics); }

    FlightRig Rig(Way way, float speed, float altitude = 1000) const {
        return FlightRig(settings, way, speed, altitude, model->Get<PhysicalAircraft>());
    }

    const std::shared_ptr<Template> model = GameAssets().Load<Template>("Dolls/Planes/" + GetParam().model);
    const PhysicalSettings& authored =
        *GameAssets().Load<PhysicalSettings>("Dolls/PhysicalSettings/" + GetParam().model);
    // A copy, as FitTo would otherwise change the shared asset for the tests that follow. It is
    // made from authored, which therefore has to be declared above it.
    const std::shared_ptr<PhysicalSettings> settings = std::make_shared<PhysicalSettings>(authored);
    const float topSpeed = GetParam().statistics.Speed;

    static constexpr Way Steered[] = {Way::Casual, Way::Autopilot};
};

float HeadingOf(const FlightRig& rig) {
    return rig.Now().CourseRotation.x * DegreesPerRadian;
}
// Measures where the nose points, not where the aircraft moves.
float OffCourse(const FlightRig& rig, const Vector3& wanted) {
    return AngleDegrees(rig.body.Rotation() * Axis::Forward, wanted);
}

TEST_P(EveryAircraft, ReachesItsTopSpeedAndMoreWithAfterburner) {
    EXPECT_EQ(authored.Mass(), settings->Mass());  // the hangar shows what is authored
    EXPECT_NEAR(authored.GetMaxSpeed(true, 0) / settings->GetMaxSpeed(true, 0), 1, 0.1f);
    for (Way way : Steered) {
        FlightRig rig = Rig(way, topSpeed);
        const auto level = [&] {
            // Steers back to 1000 m with 0.1 degrees for each metre missing, at most 10: at 950 m
            // it climbs by 5 degrees.
            rig.Input().SetArcadeDirection(Towards(0, std::clamp((1000 - rig.Now().Altitude) * 0.1f, -10.0f, 10.0f)));
        };
        rig.Fly(12, level);
        EXPECT_NEAR(rig.Now().SpeedModulo / topSpeed, 1, 0.08f);
        EXPECT_NEAR(rig.Now().Altitude, 1000, 60);
        rig.pilot->AfterburnersOn = true;
        rig.Fly(10, level);
        // This is the upper end of the range allowed without afterburner, so the gain can't be
        // mere tolerance.
        EXPECT_GT(rig.Now().SpeedModulo, 1.08f * topSpeed);
    }
}

TEST_P(EveryAircraft, TurnsAsItsRoleDemandsWithoutFallingOrStalling) {
    struct TurnRate {
        float least, most;  // degrees a second
    };
    // A role that isn't listed makes at() throw, so a new role needs its limits here. With the
    // autopilot one range serves for all roles.
    static const std::map<std::string, TurnRate> simple = {
        {"RoleFighter", {27, 50}},     {"RoleMultirole", {28, 38}}, {"RoleScout", {25, 35}},
        {"RoleInterceptor", {23, 33}}, {"RoleAttacker", {21, 30}},  {"RoleBomber", {18, 27}},
    };
    for (Way way : Steered) {
        FlightRig rig = Rig(way, 0.8f * topSpeed, 2000);
        float turned = 0, heading = 0, steepest = 0;
        rig.Fly(12, [&] {  // the stick full to the right
            // Adding up the change of every step counts beyond a full circle: 35 degrees a second
            // make 420 in 12 s.
            turned += DeltaDegrees(heading, HeadingOf(rig));
            heading = HeadingOf(rig);
            // The target moves along with the nose, 90 degrees to its right, so the aircraft
            // doesn't reach it and keeps turning.
            rig.Input().SetArcadeDirection(Towards(heading + 90, 0));
            // The lower limit of 0.01 keeps the division valid while the critical angle is zero.
            steepest = std::max(steepest, rig.Now().AngleOfAttack / std::max(rig.Now().CriticalAngleOfAttack, 0.01f));
        });
        const TurnRate expected = way == Way::Casual ? simple.at(GetParam().role) : TurnRate{25, 45};
        EXPECT_GT(turned / 12, expected.least);
        EXPECT_LT(turned / 12, expected.most);
        EXPECT_GT(rig.Now().SpeedModulo, 1.5f * rig.Now().StallSpeed);
        EXPECT_GT(rig.Now().Altitude, 1600);
        EXPECT_LT(steepest, 1.3f);
    }
}

TEST_P(EveryAircraft, ComesToRestOnItsNewCourse) {
    struct Case {
        Way way;
        float heading, seconds;
    };
    // Casual steering gets 14 s to settle, the autopilot 8. The second heading shows that the
    // result doesn't hold for one compass direction alone.
    for (const Case& each : {Case{Way::Casual, 0, 14}, {Way::Autopilot, 0, 8}, {Way::Autopilot, 90, 8}}) {
        const Vector3 wanted = Towards(each.heading + 60, 15);
        FlightRig rig = Rig(each.way, 0.8f * topSpeed);
        rig.unit.SetRotation(FromEulerDegrees(0, each.heading, 0));
        // The speed carries no direction of its own, so it is set again once the unit has been
        // turned.
        rig.aircraft.SetInitialVelocity(0.8f * topSpeed);
        rig.Input().SetArcadeDirection(wanted);
        rig.Fly(each.seconds);
        float restless = 0;
        // The greatest turning speed over two more seconds: an aircraft that swings through its
        // course at the right moment would pass a single look.
        rig.Fly(2, [&] { restless = std::max(restless, rig.Now().AngularVelocityMagnitude * DegreesPerRadian); });
        EXPECT_LT(OffCourse(rig, wanted), 2.5f);
        EXPECT_LT(restless, 2.5f);
        EXPECT_LT(std::fabs(rig.Now().CourseRotation.z) * DegreesPerRadian, 6);  // its wings are level again
    }
}

TEST_P(EveryAircraft, ClimbsAndDives) {
    for (Way way : Steered) {
        FlightRig rig = Rig(way, 0.8f * topSpeed);
        rig.Input().SetArcadeDirection(Towards(0, 25));
        rig.Fly(12);
        EXPECT_GT(rig.Now().Velocity().y, 30);
        // The speed left after the climb, against which the dive must gain at least 20.
        const float slow = rig.Now().SpeedModulo;
        rig.Input().SetArcadeDirection(Towards(0, -40));
        rig.Fly(8);
        EXPECT_LT(rig.Now().Velocity().y, -80);
        EXPECT_GT(rig.Now().SpeedModulo, slow + 20);
    }
}

TEST_P(EveryAircraft, FliesOnAfterAStall) {
    for (Way way : Steered) {
        FlightRig rig = Rig(way, 0.3f * topSpeed, 2000);
        // Without thrust, and told to keep its nose 20 degrees up, the aircraft loses its speed
        // until it is near the stall.
        rig.pilot->Throttle = 0;
        rig.Fly(15, [&] { rig.Input().SetArcadeDirection(Towards(0, 20)); });
        EXPECT_LT(rig.Now().SpeedModulo, 1.1f * rig.Now().StallSpeed);
        const float height = rig.Now().Altitude;
        rig.pilot->Throttle = 1;
        rig.Fly(12, [&] { rig.Input().SetArcadeDirection(Towards(0, 0)); });
        EXPECT_GT(rig.Now().SpeedModulo, 1.3f * rig.Now().StallSpeed);
        // Catching itself may cost up to 300 m, and after 12 s it must have stopped sinking.
        EXPECT_GT(rig.Now().Altitude, height - 300);
        EXPECT_LT(std::fabs(rig.Now().Velocity().y), 25);
    }
}

TEST_P(EveryAircraft, RecoversFromACollision) {
    for (float heading : {0.0f, 90.0f}) {
        FlightRig rig = Rig(Way::Casual, 0.8f * topSpeed);
        rig.unit.SetRotation(FromEulerDegrees(0, heading, 0));
        rig.aircraft.SetInitialVelocity(0.8f * topSpeed);
        const Vector3 wanted = Towards(heading + 60, 0);
        rig.Input().SetArcadeDirection(wanted);
        rig.Fly(0.6f);
        // The blow comes 0.6 s into the turn: 30 percent of the speed is lost and the body spins
        // at about 3.9 radians, or 224 degrees, a second.
        rig.body.SetVelocity(rig.body.Velocity() * 0.7f);
        rig.body.SetAngularVelocity({2, -1.5f, 3});
        rig.aircraft.SetTemporaryPhysicalMovement(2);
        float widest = 0;
        rig.Fly(2, [&] {
            // Both angles are in radians. Their greatest size shows how far the aircraft slides
            // through the air sideways or belly first while it recovers.
            widest = std::max({widest, std::fabs(rig.Now().SideslipAngle), std::fabs(rig.Now().AngleOfAttack)});
        });
        EXPECT_LT(widest * DegreesPerRadian, 12);
        EXPECT_LT(OffCourse(rig, wanted), 20);
        EXPECT_GT(rig.Now().Altitude, 950);
        rig.Fly(8);
        EXPECT_LT(OffCourse(rig, wanted), 4);
    }
}

TEST_P(EveryAircraft, FollowsTheStickAndComesToRestWithIt) {
    FlightRig rig = Rig(Way::Stick, 0.8f * topSpeed);
    // The body's spin in the aircraft's own axes, in degrees a second: negative x raises the nose,
    // positive y turns it right and negative z rolls to the right.
    const auto turning = [&] { return Inverse(rig.body.Rotation()) * rig.body.AngularVelocity() * DegreesPerRadian; };
    rig.Fly(1, [&] { rig.Input().SetArcadeDirection(ZeroVector); });
    EXPECT_LT(Length(turning()), 2);

    rig.pilot->Pitch = 0.8f;
    rig.Fly(1);
    EXPECT_LT(turning().x, -8);  // the nose rises
    EXPECT_GT(rig.Now().CourseRotation.y * DegreesPerRadian, 6);
    // The stick is let go after each axis, and the turning has to die down before the next axis is
    // tried.
    rig.pilot->Pitch = 0;
    rig.Fly(2);
    EXPECT_LT(std::fabs(turning().x), 3);

    rig.pilot->Yaw = 0.8f;
    rig.Fly(1);
    EXPECT_GT(turning().y, 4);
    rig.pilot->Yaw = 0;
    rig.Fly(3);
    EXPECT_LT(std::fabs(turning().y), 3);

    rig.pilot->Roll = 1;
    rig.Fly(0.8f);
    EXPECT_LT(turning().z, -70);
    rig.pilot->Roll = 0;
    rig.Fly(1);
    EXPECT_LT(Length(turning()), 8);
}

TEST_P(EveryAircraft, ByTheStickItFliesLevelTurnsAndLoops) {
    // The air damps it otherwise on the way east than on the way north, and weapons make it heavy.
    for (auto [heading, load] : {std::pair(0.0f, 0.0f), {90.0f, 0.15f}}) {
        FlightRig rig = Rig(Way::Stick, topSpeed, 2000);
        // The load adds the same share to mass and inertia: 0.15 makes the aircraft 15 percent
        // heavier and slower to turn by as much.
        rig.aircraft.SetModification(
            {.Mass = load * settings->Mass(), .InertialMoment = load * settings->InertialMoment()});
        rig.Input().SetArcadeDirection(ZeroVector);
        // Puts the aircraft back to the same place, course and speed, so that one figure doesn't
        // inherit the errors of the one before.
        const auto begin = [&] { rig.aircraft.SetForcedPosition({0, 2000, 0}, Towards(heading, 0), topSpeed); };
        const auto course = [&] { return rig.Now().CourseRotation * DegreesPerRadian; };

        begin();
        rig.Fly(6);
        EXPECT_NEAR(course().y, 0, 2.5f) << "hands off";
        EXPECT_NEAR(rig.Now().Altitude, 2000, 40);

        float turned = 0, last = heading;
        rig.Fly(8, [&] {  // banked to the right, as far as keeps the nose on the horizon, and pulled
            turned += DeltaDegrees(std::exchange(last, course().x), course().x);
            // The wanted bank is 78 degrees plus 1.5 for each degree of climb, as more bank lets a
            // rising nose sink. The stick is full from 25 degrees off: level at a bank of 60 it
            // gives 18 / 25 = 0.72.
            rig.pilot->Roll = std::clamp((78 + 1.5f * course().y - course().z) / 25, -1.0f, 1.0f);
            rig.pilot->Pitch = course().z > 50 ? 1 : 0;
        });
        EXPECT_GT(turned / 8, 10);
        EXPECT_LT(turned / 8, 30);
        EXPECT_NEAR(rig.Now().Altitude, 2000, 150);

        begin();
        rig.pilot->Roll = 0;
        rig.pilot->Pitch = 1;
        float looped = 0;
        // Ends with the full circle, or after 28 s if the aircraft can't complete one.
        for (int step = 0; step < 28 / Time::FixedStep && looped < 2 * Pi; step++) {
            rig.Step();
            // Adds up the pitch rate, as the climb angle turns back at the vertical and couldn't
            // count a whole loop. The minus is there because a rising nose turns negatively about
            // x.
            looped -= (Inverse(rig.body.Rotation()) * rig.body.AngularVelocity()).x * Time::FixedStep;
        }
        EXPECT_GE(looped, 2 * Pi);
        EXPECT_GT(rig.Now().Altitude, 1850);
    }
}

TEST_P(EveryAircraft, TheAirBrakeHalvesItsSpeedButNeverStallsIt) {
    FlightRig rig = Rig(Way::Casual, topSpeed);
    rig.pilot->AirBrakes = true;
    rig.pilot->Throttle = 0.3f;
    float seconds = 0;
    // Flies in tenths of a second until the speed falls to 0.6 of the top speed; the limit of 30 s
    // ends the loop if the brake is too weak.
    for (; seconds < 30 && rig.Now().SpeedModulo > 0.6f * topSpeed; seconds += 0.1f) rig.Fly(0.1f);
    EXPECT_LT(seconds, 14);
    rig.Fly(10);
    // With the brake still out for 10 s more, the speed must settle above the stall.
    EXPECT_GT(rig.Now().SpeedModulo, 1.05f * rig.Now().StallSpeed);
}

// The printed form of the parameter becomes part of the test's name, so it must be unique and made
// of letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(Game, EveryAircraft, testing::ValuesIn(ServerAircraft::All()),
                         testing::PrintToStringParamName());

TEST(Flights, AreTheSameAtEveryFrameRate) {
    const auto settings = GameAssets().Load<PhysicalSettings>("Dolls/PhysicalSettings/Finch");
    for (Way way : {Way::Casual, Way::Autopilot}) {
        Vector3 expected(0);
        // 50 must come first, as its result is what the other rates are compared with.
        for (int framesPerSecond : {50, 15, 240}) {
            FlightRig rig(settings, way);
            rig.Input().SetArcadeDirection(Towards(80, 10));
            rig.world.Frames(10 * framesPerSecond, 1.0f / float(framesPerSecond));
            if (framesPerSecond == 50) expected = rig.body.Position();
            EXPECT_LT(Distance(rig.body.Position(), expected), 8) << framesPerSecond;  // two steps' way
        }
    }
}

TEST(Flights, AllocateNothing) {
    const auto settings = GameAssets().Load<PhysicalSettings>("Dolls/PhysicalSettings/Finch");
    for (Way way : {Way::Casual, Way::Autopilot, Way::Stick}) {
        FlightRig rig(settings, way);
        // The first second may still allocate; counting starts with the object made after it.
        rig.Fly(1);
        Allocations allocations;
        rig.Fly(1);
        EXPECT_EQ(allocations.Count(), 0);
    }
}

TEST(Flights, StandStillWithTimeAndGoOnWithIt) {
    LogCapture log;
    const auto settings = GameAssets().Load<PhysicalSettings>("Dolls/PhysicalSettings/Finch");
    for (Way way : {Way::Casual, Way::Autopilot, Way::Stick}) {
        FlightRig rig(settings, way);
        rig.Fly(1);
        for (float scale : {0.0f, 0.001f}) {
            const Vector3 before = rig.body.Position();
            Time::SetScale(scale);
            rig.world.Frames(200, 0.016f);
            // 200 frames of 0.016 s make 3.2 s. At a scale of 0.001 that is 3.2 ms of flight, half
            // a metre at a speed of 155.
            EXPECT_LT(Distance(rig.body.Position(), before), 4);
        }
        // The scale is shared by everything that uses Time, so it is set back before the flight
        // goes on and before the next rig is made.
        Time::SetScale(1);
        rig.Fly(1);
        EXPECT_NEAR(rig.Now().SpeedModulo, 155, 12);
        // The flight must go on smoothly; a jump in the measured speed after the standstill would
        // show up as acceleration.
        EXPECT_LT(Length(rig.Now().Acceleration), 2);
    }
    EXPECT_EQ(log.Count(LogLevel::Error), 0);
}

}  // namespace
}  // namespace Corvane
