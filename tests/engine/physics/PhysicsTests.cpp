#include "engine/physics/Physics.h"

#include <gtest/gtest.h>

#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "tests/TestWorld.h"

namespace Kite {
namespace {

/// Hills on a grid, and how high they are between its points.
struct Hills {
    static constexpr int Points = 65;
    static constexpr float Size = 6400, Cell = Size / (Points - 1);

    static float AtPoint(int column, int row) {
        return 300 * std::sin(float(column) * 0.4f) * std::cos(float(row) * 0.3f);
    }
    static CollisionShape::Shared Shape() {
        std::vector<float> heights;
        for (int row = 0; row < Points; row++) {
            for (int column = 0; column < Points; column++) heights.push_back(AtPoint(column, row));
        }
        return CollisionShape::HeightField(Points, Points, std::move(heights), {Size, Size});
    }
    /// Each cell is cut from its lower left to its upper right corner, as the land is drawn.
    static float At(float x, float z) {
        const float across = (x + Size / 2) / Cell, along = (z + Size / 2) / Cell;
        const int column = int(across), row = int(along);
        const float a = across - float(column), b = along - float(row);
        const float here = AtPoint(column, row), there = AtPoint(column + 1, row + 1);
        const float corner = a > b ? AtPoint(column + 1, row) : AtPoint(column, row + 1);
        return here + (corner - here) * std::max(a, b) + (there - corner) * std::min(a, b);
    }
};

/// A cube of 2 metres, clockwise as seen from outside.
CollisionShape::Shared CubeMesh() {
    std::vector<Vector3> corners;
    for (int i = 0; i < 8; i++) corners.push_back({i & 1 ? 1 : -1, i & 2 ? 1 : -1, i & 4 ? 1 : -1});
    return CollisionShape::Triangles(std::move(corners), {0, 2, 1, 1, 2, 3, 5, 7, 4, 4, 7, 6, 4, 6, 0, 0, 6, 2,
                                                          1, 3, 5, 5, 3, 7, 2, 6, 3, 3, 6, 7, 4, 0, 5, 5, 0, 1});
}

class FreeFormCollider : public Collider {
public:
    using Base = Collider;
    void SetShape(CollisionShape::Shared shape) {
        _given = std::move(shape);
        ShapeHasChanged();
    }

protected:
    CollisionShape::Shared MakeShape() const override { return _given; }

private:
    CollisionShape::Shared _given;
};

/// What an object hears of.
class Ears : public Component {
public:
    struct Touch {
        Collider *self, *other;
        Vector3 impulse, place;  // its own when it was told
    };
    std::vector<Touch> touches;
    std::vector<std::pair<bool, float>> triggerings;  // whether something came in, and how far the other was then

    void OnContact(const Contact& contact) override {
        touches.push_back({&contact.self, &contact.other, contact.impulse, Object().Position()});
    }
    void OnTriggerEnter(Collider& other) override { triggerings.emplace_back(true, PlaceOf(other)); }
    void OnTriggerExit(Collider& other) override { triggerings.emplace_back(false, PlaceOf(other)); }

private:
    static float PlaceOf(const Collider& other) { return other.Object().Root().Position().z; }
};

struct PhysicsTest : testing::Test {
    Collider& Add(CollisionShape::Shared shape, const Vector3& position = ZeroVector, RigidBody* body = nullptr,
                  bool isTrigger = false, int layer = 0) {
        SceneObject& object = world.Create("Form", body ? &body->Object() : nullptr);
        object.SetLocalPosition(position);
        object.SetLayer(layer);
        auto& collider = object.Add<FreeFormCollider>();
        collider.SetTrigger(isTrigger);
        collider.SetShape(std::move(shape));
        if (!body) object.Add<Ears>();
        return collider;
    }
    RigidBody& AddBody(const Vector3& position, const Vector3& velocity) {
        SceneObject& object = world.Create("Body");
        object.SetPosition(position);
        object.Add<Ears>();
        auto& body = object.Add<RigidBody>();
        body.SetUsesGravity(false);
        body.SetVelocity(velocity);
        return body;
    }
    static const std::vector<Ears::Touch>& TouchesOf(const Component& one) { return one.Get<Ears>()->touches; }
    RayHit Ray(const Vector3& origin, const Vector3& direction, float length = 1000, Layers::Mask layers = Layers::All,
               Triggers triggers = Triggers::Ignore) {
        return Physics::Raycast(origin, direction, length, layers, triggers);
    }

    TestWorld world;
};

TEST_F(PhysicsTest, RaysHitEveryFormFromOutsideAndNoneFromInside) {
    const CollisionShape::Shared forms[] = {
        CollisionShape::Box({2, 2, 2}), CollisionShape::Sphere(1), CollisionShape::Capsule(0.5f, 2),
        CollisionShape::Hull({{-1, -1, -1}, {1, -1, -1}, {0, -1, 1}, {0, 1, 0}}), CubeMesh()};
    for (std::size_t i = 0; i < std::size(forms); i++) {
        SCOPED_TRACE(i);
        RigidBody& body = AddBody({50, 0, 0}, ZeroVector);
        Collider& moving = Add(forms[i], {0, 0, 10}, &body);
        Collider& still = Add(forms[i], {0, 0, 10});
        for (auto [collider, x] : {std::pair{&moving, 50.0f}, {&still, 0.0f}}) {
            const RayHit hit = Ray({x, 100, 10}, {0, -3, 0});
            EXPECT_EQ(hit.collider.Get(), collider);
            EXPECT_NEAR(hit.distance, 99, 0.02f);
            EXPECT_NEAR(hit.point.y, 1, 0.02f);
            EXPECT_GT(hit.normal.y, 0.9f);
            EXPECT_FALSE(Ray({x, 0, 10}, Axis::Up, 20));
            EXPECT_FALSE(Ray({x, 0.9f, 10}, Axis::Up, 20));
            EXPECT_FALSE(Ray({x, 10, 10}, -Axis::Up, 8.9f));
            EXPECT_FALSE(Ray({x, 10, 10}, -Axis::Up, 0));
        }
        body.Object().SetActive(false);
        still.SetEnabled(false);
        EXPECT_FALSE(Ray({0, 100, 10}, -Axis::Up));
    }
}

TEST_F(PhysicsTest, RaysMeetTheLandAsItIsDrawn) {
    Add(Hills::Shape(), {0, 20, 0});
    for (float x = -3100; x < 3100; x += 171) {
        for (float z = -3100; z < 3100; z += 193) {
            const float height = 20 + Hills::At(x, z);
            EXPECT_NEAR(Ray({x, 5000, z}, -Axis::Up, 100000).point.y, height, 0.1f) << x << ' ' << z;
            EXPECT_FALSE(Ray({x, height - 1, z}, Axis::Up, 100000));  // from below ground
        }
    }
    // Flat over the hills, along the diagonal: the first crossing, found step by step.
    const Vector3 start(-3000, 250, -2900), way = Normalize(Vector3(1, -0.02f, 0.9f));
    float distance = 0;
    while (start.y + way.y * distance > 20 + Hills::At(start.x + way.x * distance, start.z + way.z * distance)) {
        distance += 0.5f;
    }
    EXPECT_NEAR(Ray(start, way, 100000).distance, distance, 1);
}

TEST_F(PhysicsTest, RaysGoByLayerTriggerAndWhatIsNearest) {
    Collider& zone = Add(CollisionShape::Box({2, 2, 2}), {0, 0, 10}, nullptr, true);
    RigidBody& body = AddBody({0, 0, 20}, ZeroVector);
    Collider& enemy = Add(CollisionShape::Box({2, 2, 2}), ZeroVector, &body, false, 7);
    Collider& hill = Add(CollisionShape::Box({2, 2, 2}), {0, 0, 30});
    const auto ahead = [&](auto... more) { return Ray(ZeroVector, Axis::Forward, 1000, more...).collider.Get(); };
    EXPECT_EQ(ahead(), &enemy);
    EXPECT_EQ(ahead(~Layers::MaskOf(7)), &hill);
    EXPECT_EQ(ahead(Layers::All, Triggers::Include), &zone);
    const RayHit behind =
        Physics::Raycast(ZeroVector, Axis::Forward, 1000, Layers::All, Triggers::Ignore, &body.Object());
    EXPECT_EQ(behind.collider.Get(), &hill) << "with all below the object that is left out";

    body.Object().SetPosition({50, 0, 0});  // whoever is moved by hand is found there at once
    EXPECT_EQ(Ray(ZeroVector, Axis::Right).collider.Get(), &enemy);
    EXPECT_EQ(ahead(), &hill);
    EXPECT_LT(Distance(enemy.WorldBounds().center, {50, 0, 0}), 0.001f);
}

TEST_F(PhysicsTest, AnOverlapFillsTheBufferWithOneEntryForEachCollider) {
    RigidBody& body = AddBody({0, 0, 0}, ZeroVector);
    Add(CollisionShape::Box({1, 1, 1}), {0, 0, 4}, &body);
    Add(CollisionShape::Box({1, 1, 1}), {0, 0, -4}, &body);
    Add(CollisionShape::Box({1, 1, 1}), {4, 4, 0});  // its box reaches into the sphere's box alone
    Add(CubeMesh(), {-4, 0, 0});
    Add(CollisionShape::Sphere(1), {0, 2, 0}, nullptr, true);
    Collider* found[20];
    EXPECT_EQ(Physics::OverlapSphere(ZeroVector, 4, found), 3);
    EXPECT_EQ(Physics::OverlapSphere(ZeroVector, 40, found), 4);
    EXPECT_EQ(Physics::OverlapSphere(ZeroVector, 4, std::span(found, 2)), 2);
    EXPECT_EQ(Physics::OverlapSphere(ZeroVector, 3, found), 1);
    EXPECT_EQ(Physics::OverlapSphere(ZeroVector, 4, found, Layers::MaskOf(3)), 0);
}

TEST_F(PhysicsTest, ACrashIsToldOnceWithMassTimesSpeed) {
    Add(CollisionShape::HeightField(2, 2, {0, 0, 0, 0}, {1000, 1000}));
    RigidBody& body = AddBody({80, 30, 0}, {100, -50, 0});
    Add(CollisionShape::Box({6, 2, 10}), ZeroVector, &body);
    Add(CollisionShape::Box({1, 1, 1}), {0, 2, 0}, &body);
    body.SetMass(1000);
    body.SetContinuous(true);
    for (int i = 0; i < 60; i++) {
        world.Frame();
        ASSERT_GT(body.Position().y, 0.45f);
    }
    ASSERT_EQ(TouchesOf(body).size(), 1u);
    EXPECT_LT(Distance(TouchesOf(body)[0].impulse, {0, 50000, 0}), 500);
}

TEST_F(PhysicsTest, ABoxAsWideAsTheSeaPushesStraightUp) {
    Add(CollisionShape::Box({60000, 100, 60000}), {0, -50, 0});
    const auto dart = CollisionShape::Hull({{0, 0, 7}, {5, 0, -4}, {-5, 0, -4}, {0, -1, 1}, {0, 2, -5}});
    for (int i = 0; i < 40; i++) {
        const float n = float(i);
        const Quaternion course = FromEulerDegrees(3 + n, 37 * n, 0);
        RigidBody& body = AddBody({311 * n - 6000, 8 + n / 3, -217 * n}, course * Axis::Forward * 200.0f);
        body.SetRotation(course);
        Add(dart, ZeroVector, &body);
        body.SetContinuous(true);
        const Vector3 expected(0, -body.Velocity().y, 0);
        for (int step = 0; step < 100 && TouchesOf(body).empty(); step++) world.Frame();
        ASSERT_FALSE(TouchesOf(body).empty());
        EXPECT_LT(Distance(TouchesOf(body)[0].impulse, expected), 1) << i;
        body.Object().SetActive(false);
    }
}

TEST_F(PhysicsTest, FastBodiesDontPassThroughThinWalls) {
    Add(CollisionShape::Box({100, 100, 0.1f}), {0, 0, 100});
    for (float speed : {60.0f, 300.0f, 900.0f}) {
        RigidBody& body = AddBody({0, speed * 0.01f, 0}, {0, 0, speed});
        Add(CollisionShape::Box({1, 1, 4}), ZeroVector, &body);
        body.SetContinuous(true);
        world.Frames(100);
        float impulse = 0;
        for (const Ears::Touch& touch : TouchesOf(body)) impulse = std::max(impulse, Length(touch.impulse));
        EXPECT_LT(body.Position().z, 100);
        EXPECT_NEAR(impulse, speed, speed * 0.01f);
        body.Object().SetActive(false);
    }
}

TEST_F(PhysicsTest, NothingDivesThroughTheLand) {
    Add(Hills::Shape());
    for (float speed : {30.0f, 100.0f, 300.0f, 900.0f}) {
        const float x = speed * 2 - 900, ground = Hills::At(x, 333);
        RigidBody& aircraft = AddBody({x, ground + 400, 333}, {0, -speed, 0});
        Add(CollisionShape::Box({10, 2, 14}), ZeroVector, &aircraft);
        aircraft.SetContinuous(true);
        RigidBody& shot = AddBody({x, ground + 400, 333}, {0, -speed, 0});
        Add(CollisionShape::Sphere(0.1f), ZeroVector, &shot);
        shot.SetContinuous(true);
        shot.SetReporting(true);
        for (int i = 0; i < 800; i++) {
            world.Frame();
            const Vector3 place = aircraft.Position();
            ASSERT_GT(place.y, Hills::At(place.x, place.z) - 0.5f) << speed;
        }
        float burst = 0;
        for (const Ears::Touch& touch : TouchesOf(shot))
            if (!touch.other->Body()) burst = touch.place.y;
        EXPECT_NEAR(burst, ground, 1) << speed;
        aircraft.Object().SetActive(false);
        shot.Object().SetActive(false);
    }
}

TEST_F(PhysicsTest, AShotReportsWhatItMeetsOnItsWayAndPushesNothing) {
    RigidBody& owner = AddBody({0, 0, 0}, {0, 0, 200});
    Collider& own = Add(CollisionShape::Box({10, 3, 15}), ZeroVector, &owner);
    RigidBody& target = AddBody({0, 0, 105}, {0, 0, -100});
    Collider& hit = Add(CollisionShape::Box({10, 3, 2}), ZeroVector, &target);
    Collider& wall = Add(CollisionShape::Box({100, 100, 0.1f}), {0, 0, 153});

    RigidBody& shot = AddBody({0, 0, 0}, {0, 0, 900});
    Add(CollisionShape::Capsule(0.1f, 1, 2), ZeroVector, &shot);
    shot.SetReporting(true);
    shot.SetContinuous(true);

    world.Frames(12);
    const std::vector<Ears::Touch>& told = TouchesOf(shot);
    ASSERT_EQ(told.size(), 3u);
    EXPECT_EQ(told[0].other, &own);
    EXPECT_EQ(told[1].other, &hit);
    EXPECT_EQ(told[2].other, &wall);
    EXPECT_NEAR(told[2].place.z, 152.4f, 0.2f);  // where it burst, though it was beyond when the step ended
    for (const Component* other :
         {static_cast<Component*>(&owner), static_cast<Component*>(&target), static_cast<Component*>(&wall)})
        EXPECT_TRUE(TouchesOf(*other).empty()) << "the others aren't told";
    EXPECT_NEAR(shot.Velocity().z, 900, 0.1f);
    EXPECT_EQ(owner.Velocity(), Vector3(0, 0, 200));
    EXPECT_EQ(target.Velocity(), Vector3(0, 0, -100));
}

TEST_F(PhysicsTest, TriggersTellWhenABodyEntersAndLeaves) {
    Collider& zone = Add(CollisionShape::Box({20, 20, 20}), {0, 0, 50}, nullptr, true);
    Add(CollisionShape::Box({1, 1, 1}), {0, 0, 50});  // what stands still enters nothing
    RigidBody& body = AddBody(ZeroVector, {0, 0, 100});
    Add(CollisionShape::Box({1, 1, 1}), {3, 0, 3}, &body);
    Add(CollisionShape::Box({1, 1, 1}), {3, 0, -3}, &body);
    world.Frames(60);
    const auto& told = zone.Get<Ears>()->triggerings;
    ASSERT_EQ(told.size(), 2u);  // once for the whole body
    EXPECT_TRUE(told[0].first);
    EXPECT_NEAR(told[0].second, 38.5f, 2.1f);
    EXPECT_FALSE(told[1].first);
    EXPECT_NEAR(told[1].second, 65.5f, 2.1f);
    EXPECT_TRUE(TouchesOf(body).empty());
}

TEST_F(PhysicsTest, LayersThatDontMeetPassThroughEachOther) {
    Physics::SetLayersMeet(3, 5, false);
    RigidBody& body = AddBody(ZeroVector, {0, 0, 20});
    Add(CollisionShape::Box({1, 1, 1}), ZeroVector, &body, false, 3);
    Add(CollisionShape::Box({10, 10, 1}), {0, 0, 5}, nullptr, false, 5);
    Collider& wall = Add(CollisionShape::Box({10, 10, 1}), {0, 0, 15});
    world.Frames(60);
    ASSERT_FALSE(TouchesOf(body).empty());
    for (const Ears::Touch& touch : TouchesOf(body)) EXPECT_EQ(touch.other, &wall);
    EXPECT_NEAR(body.Position().z, 14, 0.6f);
}

}  // namespace
}  // namespace Kite
