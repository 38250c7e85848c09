#include "engine/physics/RigidBody.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "tests/TestWorld.h"

namespace Kite {
namespace {

/// Notes down what the physics tells it.
class ContactLog : public Component {
public:
    struct Entry {
        std::string kind;
        SceneObject* other;
        Vector3 place;
    };
    std::vector<Entry> entries;

    void OnContact(const Contact& contact) override { Add("contact", contact.other); }
    void OnTriggerEnter(Collider& other) override { Add("enter", other); }
    void OnTriggerExit(Collider& other) override { Add("exit", other); }
    void Add(const char* kind, Collider& other) { entries.push_back({kind, &other.Object(), Object().Position()}); }
};

struct RigidBodies : testing::Test {
    /// A body on the unit, its collider on the model below, as units are built.
    SceneObject& MakeUnit(const Vector3& position, const Vector3& size = Vector3(1)) {
        SceneObject& unit = world.Create("Unit");
        unit.SetPosition(position);
        world.Create("Model", &unit).Add<BoxCollider>().SetBox(ZeroVector, size);
        unit.Add<ContactLog>();
        auto& body = unit.Add<RigidBody>();
        body.SetUsesGravity(false);
        world.Frame(0);
        return unit;
    }
    SceneObject& MakeBox(const Vector3& position, const Vector3& size, bool isTrigger = false) {
        SceneObject& box = world.Create("Box");
        box.SetPosition(position);
        box.Add<BoxCollider>().SetBox(ZeroVector, size);
        box.Get<BoxCollider>()->SetTrigger(isTrigger);
        box.Add<ContactLog>();
        return box;
    }
    static const std::vector<ContactLog::Entry>& Told(SceneObject& object) { return object.Get<ContactLog>()->entries; }

    TestWorld world;
};

TEST_F(RigidBodies, AnObjectIsShownOnTheWayBetweenTwoSteps) {
    SceneObject& unit = MakeUnit(ZeroVector);
    RigidBody& body = *unit.Get<RigidBody>();
    body.SetVelocity({0, 0, 100});
    world.Frame(0.02f);
    EXPECT_FLOAT_EQ(unit.Position().z, 0);
    world.Frame(0.01f);
    EXPECT_NEAR(unit.Position().z, 1, 1e-3f);
    EXPECT_NEAR(body.Position().z, 2, 1e-3f);
    world.Frame(0.01f);
    EXPECT_NEAR(unit.Position().z, 2, 1e-3f);
    EXPECT_NEAR(body.Position().z, 4, 1e-3f);
}

class PlaceInStep : public Component {
public:
    void OnStep() override { places.push_back(Object().Position().z); }
    std::vector<float> places;
};

TEST_F(RigidBodies, InAStepTheObjectStandsWhereItsBodyIs) {
    SceneObject& unit = MakeUnit(ZeroVector);
    unit.Get<RigidBody>()->SetVelocity({0, 0, 100});
    auto& seen = unit.Add<PlaceInStep>();
    world.Frame(0.01f);
    world.Frame(0.035f);
    world.Frame(0.015f);
    ASSERT_EQ(seen.places.size(), 3u);
    for (int i = 0; i < 3; i++) EXPECT_NEAR(seen.places[std::size_t(i)], 2.0f * float(i), 1e-3f);
}

TEST_F(RigidBodies, WritingTheObjectsPlaceMovesTheBodyAtOnce) {
    SceneObject& unit = MakeUnit(ZeroVector);
    RigidBody& body = *unit.Get<RigidBody>();
    body.SetVelocity({0, 0, 100});
    world.Frame(0.03f);
    const float way = body.Position().z;

    unit.SetRotation(FromEulerDegrees(0, 90, 0));  // only turned: it doesn't fall back to where it was shown
    EXPECT_EQ(body.Position().z, way);
    EXPECT_LT(AngleDegrees(body.Rotation(), FromEulerDegrees(0, 90, 0)), 0.01f);

    unit.SetPosition({500, 0, 0});
    EXPECT_EQ(body.Position(), Vector3(500, 0, 0));
    EXPECT_EQ(Physics::Raycast({500, 10, 0}, -Axis::Up, 20).collider->Body(), &body);
    world.Frame(0.001f);
    EXPECT_EQ(unit.Position(), Vector3(500, 0, 0));  // no step yet, and nothing smeared

    body.SetPosition({0, 7, 0});
    EXPECT_EQ(unit.Position(), Vector3(0, 7, 0));
}

TEST_F(RigidBodies, CollidersWithoutABodyAreFoundWhereTheirObjectIsNow) {
    SceneObject& remote = world.Create("Remote");
    SceneObject& model = world.Create("Model", &remote);
    model.SetLocalPosition({0, 0, 10});
    model.Add<SphereCollider>().SetSphere({0, 0, 5}, 1);
    EXPECT_TRUE(Physics::Raycast({0, 20, 15}, -Axis::Up, 100));
    remote.SetPosition({1000, 0, 0});
    EXPECT_FALSE(Physics::Raycast({0, 20, 15}, -Axis::Up, 100));
    remote.SetRotation(FromEulerDegrees(0, 90, 0));
    remote.SetLocalScale(Vector3(2));
    const RayHit hit = Physics::Raycast({1030, 20, 0}, -Axis::Up, 100);
    ASSERT_TRUE(hit);
    EXPECT_NEAR(hit.distance, 18, 0.01f);
    EXPECT_LT(Distance(hit.collider->WorldBounds().center, {1030, 0, 0}), 0.01f);

    Collider* found[20];
    EXPECT_EQ(Physics::OverlapSphere({1030, 0, 0}, 5, found, Layers::MaskOf(9)), 0);
    model.SetLayer(9);
    EXPECT_EQ(Physics::OverlapSphere({1030, 0, 0}, 5, found, Layers::MaskOf(9)), 1);
    remote.SetActive(false);
    EXPECT_FALSE(Physics::Raycast({1030, 20, 0}, -Axis::Up, 100));
    remote.SetActive(true);
    EXPECT_TRUE(Physics::Linecast({1030, 20, 0}, {1030, 0, 0}));
    remote.Destroy();
    EXPECT_FALSE(Physics::Linecast({1030, 20, 0}, {1030, 0, 0}));  // before the frame ends
    world.Frame();
    EXPECT_FALSE(hit);
}

TEST_F(RigidBodies, ContactsReachTheObjectThatOwnsTheBody) {
    SceneObject& wall = MakeBox({0, 0, 10}, {10, 10, 1});
    SceneObject& unit = MakeUnit(ZeroVector);
    unit.Get<RigidBody>()->SetVelocity({0, 0, 50});
    world.Frames(20);
    ASSERT_EQ(Told(unit).size(), 1u);
    EXPECT_EQ(Told(unit)[0].kind, "contact");
    EXPECT_EQ(Told(unit)[0].other, &wall);
    ASSERT_EQ(Told(wall).size(), 1u);
    EXPECT_EQ(Told(wall)[0].other->Name(), "Model");
}

class EndsWhenHit : public Component {
public:
    void OnContact(const Contact&) override { Object().Destroy(); }
};

TEST_F(RigidBodies, WhoEndsAtAContactStillLetsTheOtherHearOfIt) {
    const Ref<SceneObject> one = &MakeUnit(ZeroVector), other = &MakeUnit({0, 0, 5});
    one->Add<EndsWhenHit>();
    other->Add<EndsWhenHit>();
    one->Get<RigidBody>()->SetVelocity({0, 0, 50});
    world.Frames(10);
    EXPECT_FALSE(one);
    EXPECT_FALSE(other);
}

TEST_F(RigidBodies, AProjectileIsToldWhereItHitAndFliesOn) {
    MakeBox({0, 0, 10}, {10, 10, 0.1f});
    SceneObject& shot = MakeUnit(ZeroVector, Vector3(0.2f));
    RigidBody& body = *shot.Get<RigidBody>();
    body.SetReporting(true);
    body.SetContinuous(true);
    body.SetVelocity({0, 0, 800});
    world.Frames(3);
    ASSERT_EQ(Told(shot).size(), 1u);
    EXPECT_NEAR(Told(shot)[0].place.z, 9.85f, 0.05f);
    EXPECT_NEAR(body.Position().z, 48, 0.01f);
}

/// An aircraft leapt ahead when it fired a missile.
TEST_F(RigidBodies, AProjectileInItsWayNeitherStopsABodyNorHurriesIt) {
    MakeUnit({0, 0, 6}, Vector3(0.2f)).Get<RigidBody>()->SetReporting(true);
    RigidBody& aircraft = *MakeUnit(ZeroVector).Get<RigidBody>();
    aircraft.SetContinuous(true);
    aircraft.SetVelocity({0, 0, 200});
    world.Frames(3);
    EXPECT_NEAR(aircraft.Position().z, 12, 0.01f);
}

TEST_F(RigidBodies, ABodyAddedLaterTakesTheCollidersBelowIt) {
    SceneObject& unit = world.Create("Unit");
    auto& hull = world.Create("Model", &unit).Add<BoxCollider>();
    world.Frame();
    EXPECT_EQ(hull.Body(), nullptr);
    auto& body = unit.Add<RigidBody>();
    EXPECT_EQ(hull.Body(), &body);

    SceneObject& piece = hull.Object();  // thrown off as a body of its own
    piece.SetParent(nullptr);
    world.Frame();
    EXPECT_EQ(hull.Body(), nullptr);
    auto& own = piece.Add<RigidBody>();
    EXPECT_EQ(hull.Body(), &own);
    unit.Destroy();
    world.Frames(10);
    EXPECT_LT(piece.Position().y, -0.1f);
}

TEST_F(RigidBodies, WhoDisappearsInsideATriggerIsToldToHaveLeft) {
    SceneObject& zone = MakeBox(ZeroVector, Vector3(20), true);
    SceneObject& unit = MakeUnit({0, 0, 1});
    world.Frames(2);
    ASSERT_EQ(Told(zone).size(), 1u);
    EXPECT_EQ(Told(zone)[0].kind, "enter");
    EXPECT_EQ(Told(unit)[0].other, &zone);
    EXPECT_FALSE(Physics::Raycast({0, 50, 0}, -Axis::Up, 45));
    unit.SetActive(false);
    ASSERT_EQ(Told(zone).size(), 2u);
    EXPECT_EQ(Told(zone)[1].kind, "exit");
    unit.SetActive(true);
    world.Frames(2);
    EXPECT_EQ(Told(zone).size(), 3u);
    unit.Destroy();
    world.Frame();
    EXPECT_EQ(Told(zone).size(), 4u);
    zone.Destroy();  // the world ends before the frame does
}

// ---- how it moves ----

void ExpectAt(const Vector3& actual, const Vector3& expected, float tolerance = 1e-4f) {
    EXPECT_LE(Distance(actual, expected), tolerance) << actual.x << ' ' << actual.y << ' ' << actual.z << " instead of "
                                                     << expected.x << ' ' << expected.y << ' ' << expected.z;
}

struct RigidBodyMotion : testing::Test {
    TestWorld world;
    RigidBody& body = world.Create("Body").Add<RigidBody>();
};

TEST_F(RigidBodyMotion, ForcesChangeTheVelocityAndTheVelocityThePosition) {
    body.SetMass(4);
    body.SetVelocity({10, 0, 0});
    body.AddForce({0, 0, 8});
    EXPECT_EQ(body.Velocity(), Vector3(10, 0, 0));  // a force acts in the step, a written velocity is there at once
    world.Frame();
    ExpectAt(body.Velocity(), {10, -9.81f * Time::FixedStep, 2 * Time::FixedStep});
    ExpectAt(body.Position(), body.Velocity() * Time::FixedStep, 1e-7f);

    body.SetUsesGravity(false);
    body.SetDrag(0.5f);
    const Vector3 before = body.Velocity();
    world.Frame();
    ExpectAt(body.Velocity(), before * (1 - 0.5f * Time::FixedStep));  // the force was for one step only
}

TEST_F(RigidBodyMotion, TurnsAboutItsCenterOfMassByInertiaInItsOwnAxes) {
    body.SetUsesGravity(false);
    body.SetAngularDrag(0);
    body.SetMass(10);
    body.SetInertia({1, 2, 4});
    body.SetCenterOfMass({0, 0, 1});
    body.SetPosition({100, 0, 0});
    body.SetRotation(FromEulerDegrees(0, 90, 0));  // nose along x, centre of mass at 101

    body.AddForceAt({0, 30, 0}, {103, 0, 0});  // lifts the nose: turns about the body's own x
    world.Frame();
    ExpectAt(body.Velocity(), {0, 3 * Time::FixedStep, 0});
    ExpectAt(body.AngularVelocity(), {0, 0, 60 * Time::FixedStep / 1});

    body.SetAngularVelocity({0, 3, 0});
    body.SetVelocity(ZeroVector);
    const Vector3 center = body.Position() + body.Rotation() * Vector3(0, 0, 1);
    for (int i = 0; i < 10; i++) world.Frame();
    ExpectAt(body.Position() + body.Rotation() * Vector3(0, 0, 1), center);
    ExpectAt(body.AngularVelocity(), {0, 3, 0});  // nothing slows it and no limit holds it
    EXPECT_NEAR(AngleDegrees(body.Rotation() * Axis::Forward, Axis::Right), 0.6f * DegreesPerRadian, 0.5f);
}

TEST_F(RigidBodyMotion, WithoutMassOrInertiaNothingIsDividedByZero) {
    body.SetMass(-20000);
    body.SetInertia({0, 3, 0});
    body.SetAngularDrag(0);
    body.SetVelocity({5, 0, 0});
    body.AddForceAt({1000, 1000, 1000}, {1, 2, 3});
    world.Frame();
    EXPECT_EQ(body.Mass(), 0);
    ExpectAt(body.Velocity(), {5, -9.81f * Time::FixedStep, 0});
    ExpectAt(body.AngularVelocity(), {0, 2000 * Time::FixedStep / 3, 0});
}

TEST_F(RigidBodyMotion, RefusesWhatIsNotANumber) {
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
    world.Frame();
    EXPECT_TRUE(IsFinite(body.Position()));
    EXPECT_NEAR(body.Velocity().x, 1, 1e-5f);
}

TEST_F(RigidBodyMotion, IsShownOnTheWayBetweenTwoStepsButNotAfterATeleport) {
    body.SetUsesGravity(false);
    body.SetVelocity({100, 0, 0});
    world.Frame();
    world.Frame(0.005f);
    ExpectAt(body.Object().Position(), {0.5f, 0, 0}, 1e-3f);

    body.SetPosition({0, 500, 0});
    world.Frame(0.001f);
    ExpectAt(body.Object().Position(), {0, 500, 0});
    world.Frame(0.024f);
    ExpectAt(body.Object().Position(), {1, 500, 0}, 1e-3f);
}

TEST_F(RigidBodyMotion, WhatSetsOffFromAnotherIsShownBesideItAtOnce) {
    body.SetUsesGravity(false);
    body.SetVelocity({100, 0, 0});
    world.Frame();
    world.Frame(0.005f);
    auto& rider = world.Create("Rider").Add<RigidBody>();
    rider.SetUsesGravity(false);
    rider.SetPosition(body.Object().Position() + Vector3(0, -2, 0));
    rider.SetOffFrom(body);
    for (int i = 0; i < 6; i++) {
        ExpectAt(rider.Object().Position(), body.Object().Position() + Vector3(0, -2, 0), 1e-3f);
        world.Frame(0.006f);
    }
}

TEST_F(RigidBodyMotion, StandsStillToTheLastBitWhenNothingMovesIt) {
    body.SetUsesGravity(false);
    body.SetCenterOfMass({0.3f, 0.7f, -1.1f});
    body.SetRotation(FromEulerDegrees(12, 34, 56));
    body.SetPosition({12345.678f, 901.234f, -7654.321f});
    for (int i = 0; i < 5; i++) world.Frame();
    EXPECT_EQ(body.Position(), Vector3(12345.678f, 901.234f, -7654.321f));
}

TEST_F(RigidBodyMotion, AnExplosionPushesLessFromFurtherAwayAndNothingBeyondItsRadius) {
    body.Object().Add<BoxCollider>().SetBox(ZeroVector, {4, 4, 10});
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
        world.Frame();
        EXPECT_NEAR(Length(body.Velocity()), c.speed, 1);
    }
}

}  // namespace
}  // namespace Kite
