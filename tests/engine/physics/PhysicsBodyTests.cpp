#include "engine/physics/PhysicsBody.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/physics/PhysicsCollider.h"
#include "engine/physics/PhysicsWorld.h"

namespace Kite {
namespace {

constexpr float BodyStep = 0.02f;

void ExpectBodyAt(const Vector3& actual, const Vector3& expected, float tolerance = 1e-4f) {
    EXPECT_LE(Distance(actual, expected), tolerance) << actual.x << ' ' << actual.y << ' ' << actual.z << " instead of "
                                                     << expected.x << ' ' << expected.y << ' ' << expected.z;
}

struct PhysicsBodies : testing::Test {
    PhysicsBodies() { body.SetEnabled(true); }

    PhysicsWorld world;
    PhysicsBody body{world};
};

TEST_F(PhysicsBodies, ForcesChangeTheVelocityAndTheVelocityThePosition) {
    body.SetMass(4);
    body.SetVelocity({10, 0, 0});
    body.AddForce({0, 0, 8});
    EXPECT_EQ(body.Velocity(), Vector3(10, 0, 0));  // a force acts in the step, a written velocity is there at once
    world.Step(BodyStep);
    ExpectBodyAt(body.Velocity(), {10, -9.81f * BodyStep, 2 * BodyStep});
    ExpectBodyAt(body.Position(), body.Velocity() * BodyStep, 1e-7f);

    body.SetUsesGravity(false);
    body.SetDrag(0.5f);
    const Vector3 before = body.Velocity();
    world.Step(BodyStep);
    ExpectBodyAt(body.Velocity(), before * (1 - 0.5f * BodyStep));  // the force was for one step only
}

TEST_F(PhysicsBodies, TurnsAboutItsCenterOfMassByInertiaInItsOwnAxes) {
    body.SetUsesGravity(false);
    body.SetAngularDrag(0);
    body.SetMass(10);
    body.SetInertia({1, 2, 4});
    body.SetCenterOfMass({0, 0, 1});
    body.SetPosition({100, 0, 0});
    body.SetRotation(FromEulerDegrees(0, 90, 0));  // nose along x, centre of mass at 101

    body.AddForceAt({0, 30, 0}, {103, 0, 0});  // lifts the nose: turns about the body's own x
    world.Step(BodyStep);
    ExpectBodyAt(body.Velocity(), {0, 3 * BodyStep, 0});
    ExpectBodyAt(body.AngularVelocity(), {0, 0, 60 * BodyStep / 1});

    body.SetAngularVelocity({0, 3, 0});
    body.SetVelocity(ZeroVector);
    const Vector3 center = body.Position() + body.Rotation() * Vector3(0, 0, 1);
    for (int i = 0; i < 10; i++) world.Step(BodyStep);
    ExpectBodyAt(body.Position() + body.Rotation() * Vector3(0, 0, 1), center);
    ExpectBodyAt(body.AngularVelocity(), {0, 3, 0});  // nothing slows it and no limit holds it
    EXPECT_NEAR(AngleDegrees(body.Rotation() * Axis::Forward, Axis::Right), 0.6f * DegreesPerRadian, 0.5f);
}

TEST_F(PhysicsBodies, WithoutMassOrInertiaNothingIsDividedByZero) {
    body.SetMass(-20000);
    body.SetInertia({0, 3, 0});
    body.SetAngularDrag(0);
    body.SetVelocity({5, 0, 0});
    body.AddForceAt({1000, 1000, 1000}, {1, 2, 3});
    world.Step(BodyStep);
    EXPECT_EQ(body.Mass(), 0);
    ExpectBodyAt(body.Velocity(), {5, -9.81f * BodyStep, 0});
    ExpectBodyAt(body.AngularVelocity(), {0, 2000 * BodyStep / 3, 0});
}

TEST_F(PhysicsBodies, RefusesWhatIsNotANumber) {
    const float nan = std::numeric_limits<float>::quiet_NaN(), infinite = std::numeric_limits<float>::infinity();
    body.SetVelocity({1, 2, 3});
    LogCapture log;
    body.SetVelocity({0, nan, 0});
    body.SetAngularVelocity({infinite, 0, 0});
    body.SetPosition({nan, 0, 0});
    body.SetRotation(Quaternion(nan, 0, 0, 0));
    body.AddForce({0, 0, infinite});
    body.SetMass(nan);
    EXPECT_EQ(log.Count(LogLevel::Error), 6);
    world.Step(BodyStep);
    EXPECT_TRUE(IsFinite(body.Position()));
    EXPECT_NEAR(body.Velocity().x, 1, 1e-5f);
}

TEST_F(PhysicsBodies, PoseBetweenStepsFollowsTheMotionButNoTeleport) {
    body.SetUsesGravity(false);
    body.SetVelocity({100, 0, 0});
    world.Step(BodyStep);
    Vector3 position;
    Quaternion rotation;
    body.PoseBetweenSteps(0.25f, position, rotation);
    ExpectBodyAt(position, {0.5f, 0, 0});

    body.SetPosition({0, 500, 0});
    body.PoseBetweenSteps(0.25f, position, rotation);
    ExpectBodyAt(position, {0, 500, 0});
    world.Step(BodyStep);
    body.PoseBetweenSteps(0.5f, position, rotation);
    ExpectBodyAt(position, {1, 500, 0});
}

TEST_F(PhysicsBodies, StandsStillToTheLastBitWhenNothingMovesIt) {
    body.SetUsesGravity(false);
    body.SetCenterOfMass({0.3f, 0.7f, -1.1f});
    body.SetRotation(FromEulerDegrees(12, 34, 56));
    body.SetPosition({12345.678f, 901.234f, -7654.321f});
    for (int i = 0; i < 5; i++) world.Step(BodyStep);
    EXPECT_EQ(body.Position(), Vector3(12345.678f, 901.234f, -7654.321f));
}

TEST_F(PhysicsBodies, AnExplosionPushesLessFromFurtherAwayAndNothingBeyondItsRadius) {
    PhysicsCollider hull(world);
    hull.SetShape(CollisionShape::Box({4, 4, 10}));
    hull.SetBody(&body);
    hull.SetEnabled(true);
    body.SetUsesGravity(false);
    body.SetMass(2);
    struct Case {
        Vector3 center;
        float speed;
    };
    for (const Case& c : {Case{{0, 0, -5}, 100}, {{0, 0, -7.5f}, 50}, {{0, 0, -11}, 0}, {{0, 0, 0}, 100}}) {
        body.SetPosition(ZeroVector);
        body.SetVelocity(ZeroVector);
        body.AddExplosionForce(10000, c.center, 5);
        world.Step(BodyStep);
        EXPECT_NEAR(Length(body.Velocity()), c.speed, 1);
    }
}

}  // namespace
}  // namespace Kite
