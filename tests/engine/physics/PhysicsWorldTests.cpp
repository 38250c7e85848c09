#include "engine/physics/PhysicsWorld.h"

#include <gtest/gtest.h>

#include "engine/physics/PhysicsBody.h"
#include "engine/physics/PhysicsCollider.h"

namespace Kite {
namespace {

constexpr float StepTime = 0.02f;

/// Hills on a grid, and how high they are between its points.
struct Hills {
    static constexpr int Points = 65;
    static constexpr float Size = 6400, Cell = Size / (Points - 1);

    static float AtPoint(int column, int row) {
        return 300 * std::sin(static_cast<float>(column) * 0.4f) * std::cos(static_cast<float>(row) * 0.3f);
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
        const int column = static_cast<int>(across), row = static_cast<int>(along);
        const float a = across - static_cast<float>(column), b = along - static_cast<float>(row);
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

struct PhysicsWorlds : testing::Test {
    PhysicsCollider& Add(CollisionShape::Shared shape, const Vector3& position = ZeroVector,
                         PhysicsBody* body = nullptr, bool isTrigger = false, int layer = 0) {
        auto& collider = *colliders.emplace_back(std::make_unique<PhysicsCollider>(world));
        collider.SetShape(std::move(shape));
        collider.SetBody(body);
        collider.SetPose(position, NoRotation);
        collider.SetTrigger(isTrigger);
        collider.SetLayer(layer);
        collider.SetEnabled(true);
        return collider;
    }
    PhysicsBody& AddBody(const Vector3& position, const Vector3& velocity) {
        auto& body = *bodies.emplace_back(std::make_unique<PhysicsBody>(world));
        body.SetUsesGravity(false);
        body.SetPosition(position);
        body.SetVelocity(velocity);
        body.SetEnabled(true);
        return body;
    }
    PhysicsHit Ray(const Vector3& origin, const Vector3& direction, float length = 1000,
                   Layers::Mask layers = Layers::All, Triggers triggers = Triggers::Ignore) {
        PhysicsHit hit;
        EXPECT_EQ(world.Raycast(origin, direction, hit, length, layers, triggers), hit.collider != nullptr);
        return hit;
    }

    PhysicsWorld world;
    std::vector<std::unique_ptr<PhysicsBody>> bodies;
    std::vector<std::unique_ptr<PhysicsCollider>> colliders;
};

TEST_F(PhysicsWorlds, RaysHitEveryFormFromOutsideAndNoneFromInside) {
    const CollisionShape::Shared forms[] = {
        CollisionShape::Box({2, 2, 2}), CollisionShape::Sphere(1), CollisionShape::Capsule(0.5f, 2),
        CollisionShape::Hull({{-1, -1, -1}, {1, -1, -1}, {0, -1, 1}, {0, 1, 0}}), CubeMesh()};
    for (std::size_t i = 0; i < std::size(forms); i++) {
        SCOPED_TRACE(i);
        PhysicsBody& body = AddBody({50, 0, 0}, ZeroVector);
        PhysicsCollider& moving = Add(forms[i], {0, 0, 10}, &body);
        PhysicsCollider& still = Add(forms[i], {0, 0, 10});
        for (auto [collider, x] : {std::pair{&moving, 50.0f}, {&still, 0.0f}}) {
            const PhysicsHit hit = Ray({x, 100, 10}, {0, -3, 0});
            EXPECT_EQ(hit.collider, collider);
            EXPECT_NEAR(hit.distance, 99, 0.02f);
            EXPECT_NEAR(hit.point.y, 1, 0.02f);
            EXPECT_GT(hit.normal.y, 0.9f);
            EXPECT_EQ(Ray({x, 0, 10}, Axis::Up, 20).collider, nullptr);
            EXPECT_EQ(Ray({x, 0.9f, 10}, Axis::Up, 20).collider, nullptr);
            EXPECT_EQ(Ray({x, 10, 10}, -Axis::Up, 8.9f).collider, nullptr);
            EXPECT_EQ(Ray({x, 10, 10}, -Axis::Up, 0).collider, nullptr);
        }
        moving.SetEnabled(false);
        still.SetEnabled(false);
        EXPECT_EQ(Ray({0, 100, 10}, -Axis::Up).collider, nullptr);
    }
}

TEST_F(PhysicsWorlds, RaysMeetTheLandAsItIsDrawn) {
    Add(Hills::Shape(), {0, 20, 0});
    for (float x = -3100; x < 3100; x += 171) {
        for (float z = -3100; z < 3100; z += 193) {
            const float height = 20 + Hills::At(x, z);
            EXPECT_NEAR(Ray({x, 5000, z}, -Axis::Up, 100000).point.y, height, 0.1f) << x << ' ' << z;
            EXPECT_EQ(Ray({x, height - 1, z}, Axis::Up, 100000).collider, nullptr);  // from below ground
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

TEST_F(PhysicsWorlds, RaysGoByLayerTriggerAndWhatIsNearest) {
    PhysicsCollider& zone = Add(CollisionShape::Box({2, 2, 2}), {0, 0, 10}, nullptr, true);
    PhysicsCollider& enemy = Add(CollisionShape::Box({2, 2, 2}), {0, 0, 20}, nullptr, false, 7);
    PhysicsCollider& hill = Add(CollisionShape::Box({2, 2, 2}), {0, 0, 30});
    EXPECT_EQ(Ray(ZeroVector, Axis::Forward).collider, &enemy);
    EXPECT_EQ(Ray(ZeroVector, Axis::Forward, 1000, ~Layers::MaskOf(7)).collider, &hill);
    EXPECT_EQ(Ray(ZeroVector, Axis::Forward, 1000, Layers::All, Triggers::Include).collider, &zone);

    enemy.SetPose({50, 0, 0}, NoRotation);  // whoever is moved by hand is found there at once
    EXPECT_EQ(Ray(ZeroVector, Axis::Right).collider, &enemy);
    EXPECT_EQ(Ray(ZeroVector, Axis::Forward).collider, &hill);
    EXPECT_LT(Distance(enemy.WorldBounds().center, {50, 0, 0}), 0.001f);
}

TEST_F(PhysicsWorlds, AnOverlapFillsTheBufferWithOneEntryForEachCollider) {
    PhysicsBody& body = AddBody({0, 0, 0}, ZeroVector);
    Add(CollisionShape::Box({1, 1, 1}), {0, 0, 4}, &body);
    Add(CollisionShape::Box({1, 1, 1}), {0, 0, -4}, &body);
    Add(CollisionShape::Box({1, 1, 1}), {4, 4, 0});  // its box reaches into the sphere's box alone
    Add(CubeMesh(), {-4, 0, 0});
    Add(CollisionShape::Sphere(1), {0, 2, 0}, nullptr, true);
    PhysicsCollider* found[20];
    EXPECT_EQ(world.OverlapSphere(ZeroVector, 4, found), 3);
    EXPECT_EQ(world.OverlapSphere(ZeroVector, 40, found), 4);
    EXPECT_EQ(world.OverlapSphere(ZeroVector, 4, std::span(found, 2)), 2);
    EXPECT_EQ(world.OverlapSphere(ZeroVector, 3, found), 1);
    EXPECT_EQ(world.OverlapSphere(ZeroVector, 4, found, Layers::MaskOf(3)), 0);
}

TEST_F(PhysicsWorlds, ACrashIsToldOnceWithMassTimesSpeed) {
    Add(CollisionShape::HeightField(2, 2, {0, 0, 0, 0}, {1000, 1000}));
    PhysicsBody& body = AddBody({80, 30, 0}, {100, -50, 0});
    PhysicsCollider& hull = Add(CollisionShape::Box({6, 2, 10}), ZeroVector, &body);
    Add(CollisionShape::Box({1, 1, 1}), {0, 2, 0}, &body);
    body.SetMass(1000);
    body.SetContinuous(true);
    int contacts = 0;
    for (int i = 0; i < 60; i++) {
        world.Step(StepTime);
        for (const PhysicsContact& contact : world.Contacts()) {
            if (contact.self != &hull) continue;
            contacts++;
            EXPECT_LT(Distance(contact.impulse, {0, 50000, 0}), 500);
        }
        ASSERT_GT(body.Position().y, 0.45f);
    }
    EXPECT_EQ(contacts, 1);
}

TEST_F(PhysicsWorlds, ABoxAsWideAsTheSeaPushesStraightUp) {
    Add(CollisionShape::Box({60000, 100, 60000}), {0, -50, 0});
    const auto dart = CollisionShape::Hull({{0, 0, 7}, {5, 0, -4}, {-5, 0, -4}, {0, -1, 1}, {0, 2, -5}});
    for (int i = 0; i < 40; i++) {
        const float n = static_cast<float>(i);
        const Quaternion course = FromEulerDegrees(3 + n, 37 * n, 0);
        PhysicsBody& body = AddBody({311 * n - 6000, 8 + n / 3, -217 * n}, course * Axis::Forward * 200.0f);
        body.SetRotation(course);
        const PhysicsCollider& hull = Add(dart, ZeroVector, &body);
        body.SetContinuous(true);
        const Vector3 expected(0, -body.Velocity().y, 0);
        Vector3 impulse(0);
        for (int step = 0; step < 100 && world.Contacts().empty(); step++) world.Step(StepTime);
        for (const PhysicsContact& contact : world.Contacts()) {
            if (contact.self == &hull) impulse = contact.impulse;
        }
        EXPECT_LT(Distance(impulse, expected), 1) << i;
        body.SetEnabled(false);
        world.Step(StepTime);
    }
}

TEST_F(PhysicsWorlds, FastBodiesDontPassThroughThinWalls) {
    Add(CollisionShape::Box({100, 100, 0.1f}), {0, 0, 100});
    for (float speed : {60.0f, 300.0f, 900.0f}) {
        PhysicsBody& body = AddBody({0, speed * 0.01f, 0}, {0, 0, speed});
        Add(CollisionShape::Box({1, 1, 4}), ZeroVector, &body);
        body.SetContinuous(true);
        float impulse = 0;
        for (int i = 0; i < 100; i++) {
            world.Step(StepTime);
            for (const PhysicsContact& contact : world.Contacts()) {
                if (contact.self->Body() == &body) impulse = std::max(impulse, Length(contact.impulse));
            }
        }
        EXPECT_LT(body.Position().z, 100);
        EXPECT_NEAR(impulse, speed, speed * 0.01f);
        body.SetEnabled(false);
    }
}

TEST_F(PhysicsWorlds, NothingDivesThroughTheLand) {
    Add(Hills::Shape());
    for (float speed : {30.0f, 100.0f, 300.0f, 900.0f}) {
        const float x = speed * 2 - 900, ground = Hills::At(x, 333);
        PhysicsBody& aircraft = AddBody({x, ground + 400, 333}, {0, -speed, 0});
        Add(CollisionShape::Box({10, 2, 14}), ZeroVector, &aircraft);
        aircraft.SetContinuous(true);
        PhysicsBody& shot = AddBody({x, ground + 400, 333}, {0, -speed, 0});
        PhysicsCollider& tip = Add(CollisionShape::Sphere(0.1f), ZeroVector, &shot);
        shot.SetContinuous(true);
        shot.SetReporting(true);
        float burst = 0;
        for (int i = 0; i < 800; i++) {
            world.Step(StepTime);
            for (const PhysicsContact& contact : world.Contacts()) {
                if (contact.self == &tip && !contact.other->Body()) burst = contact.position.y;
            }
            const Vector3 place = aircraft.Position();
            ASSERT_GT(place.y, Hills::At(place.x, place.z) - 0.5f) << speed;
        }
        EXPECT_NEAR(burst, ground, 1) << speed;
        aircraft.SetEnabled(false);
        shot.SetEnabled(false);
    }
}

TEST_F(PhysicsWorlds, AShotReportsWhatItMeetsOnItsWayAndPushesNothing) {
    PhysicsBody& owner = AddBody({0, 0, 0}, {0, 0, 200});
    PhysicsCollider& own = Add(CollisionShape::Box({10, 3, 15}), ZeroVector, &owner);
    PhysicsBody& target = AddBody({0, 0, 105}, {0, 0, -100});
    PhysicsCollider& hit = Add(CollisionShape::Box({10, 3, 2}), ZeroVector, &target);
    PhysicsCollider& wall = Add(CollisionShape::Box({100, 100, 0.1f}), {0, 0, 153});

    PhysicsBody& shot = AddBody({0, 0, 0}, {0, 0, 900});
    PhysicsCollider& tip = Add(CollisionShape::Capsule(0.1f, 1, 2), ZeroVector, &shot);
    shot.SetReporting(true);
    shot.SetContinuous(true);

    std::vector<PhysicsContact> told;
    for (int i = 0; i < 12; i++) {
        world.Step(StepTime);
        told.insert(told.end(), world.Contacts().begin(), world.Contacts().end());
    }
    ASSERT_EQ(told.size(), 3u);  // the others aren't told
    for (const PhysicsContact& contact : told) EXPECT_EQ(contact.self, &tip);
    EXPECT_EQ(told[0].other, &own);
    EXPECT_EQ(told[1].other, &hit);
    EXPECT_EQ(told[2].other, &wall);
    EXPECT_NEAR(told[2].position.z, 152.4f, 0.2f);  // where it burst, though it was beyond when the step ended
    EXPECT_NEAR(shot.Velocity().z, 900, 0.1f);
    EXPECT_EQ(owner.Velocity(), Vector3(0, 0, 200));
    EXPECT_EQ(target.Velocity(), Vector3(0, 0, -100));
}

TEST_F(PhysicsWorlds, TriggersTellWhenABodyEntersAndLeaves) {
    PhysicsCollider& zone = Add(CollisionShape::Box({20, 20, 20}), {0, 0, 50}, nullptr, true);
    Add(CollisionShape::Box({1, 1, 1}), {0, 0, 50});  // what stands still enters nothing
    PhysicsBody& body = AddBody(ZeroVector, {0, 0, 100});
    Add(CollisionShape::Box({1, 1, 1}), {3, 0, 3}, &body);
    Add(CollisionShape::Box({1, 1, 1}), {3, 0, -3}, &body);
    std::vector<std::pair<bool, float>> told;
    for (int i = 0; i < 60; i++) {
        world.Step(StepTime);
        for (const PhysicsTriggering& event : world.Triggerings()) {
            if (event.self == &zone) told.emplace_back(event.hasEntered, body.Position().z);
        }
        EXPECT_TRUE(world.Contacts().empty());
    }
    ASSERT_EQ(told.size(), 2u);  // once for the whole body
    EXPECT_TRUE(told[0].first);
    EXPECT_NEAR(told[0].second, 38.5f, 2.1f);
    EXPECT_FALSE(told[1].first);
    EXPECT_NEAR(told[1].second, 65.5f, 2.1f);
}

TEST_F(PhysicsWorlds, WhatGoesAwayInsideATriggerLeavesIt) {
    PhysicsCollider& zone = Add(CollisionShape::Box({20, 20, 20}), ZeroVector, nullptr, true);
    PhysicsBody& body = AddBody(ZeroVector, ZeroVector);
    PhysicsCollider& hull = Add(CollisionShape::Box({1, 1, 1}), ZeroVector, &body);
    world.Step(StepTime);
    ASSERT_EQ(world.Triggerings().size(), 2u);
    const auto left = world.LeaveTriggers(hull);
    ASSERT_EQ(left.size(), 2u);
    EXPECT_EQ(left[0].self, &zone);
    EXPECT_FALSE(left[0].hasEntered);
    colliders.pop_back();
    EXPECT_EQ(world.Triggerings()[0].other, nullptr);
    world.Step(StepTime);
    EXPECT_TRUE(world.Triggerings().empty());
}

TEST_F(PhysicsWorlds, LayersThatDontMeetPassThroughEachOther) {
    world.SetLayersMeet(3, 5, false);
    PhysicsBody& body = AddBody(ZeroVector, {0, 0, 20});
    Add(CollisionShape::Box({1, 1, 1}), ZeroVector, &body, false, 3);
    Add(CollisionShape::Box({10, 10, 1}), {0, 0, 5}, nullptr, false, 5);
    PhysicsCollider& wall = Add(CollisionShape::Box({10, 10, 1}), {0, 0, 15});
    std::vector<PhysicsCollider*> met;
    for (int i = 0; i < 60; i++) {
        world.Step(StepTime);
        for (const PhysicsContact& contact : world.Contacts()) met.push_back(contact.other);
    }
    ASSERT_FALSE(met.empty());
    for (PhysicsCollider* other : met) EXPECT_TRUE(other == &wall || other->Body());
    EXPECT_NEAR(body.Position().z, 14, 0.6f);
}

}  // namespace
}  // namespace Kite
