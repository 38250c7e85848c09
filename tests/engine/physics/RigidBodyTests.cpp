#include "engine/physics/RigidBody.h"

#include <gtest/gtest.h>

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
    for (int i = 0; i < 3; i++)
        EXPECT_NEAR(seen.places[static_cast<std::size_t>(i)], 2.0f * static_cast<float>(i), 1e-3f);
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

}  // namespace
}  // namespace Kite
