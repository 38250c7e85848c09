#include <gtest/gtest.h>

#include <algorithm>

#include "engine/graphics/ParticleSystem.h"
#include "engine/graphics/TerrainRenderer.h"
#include "engine/graphics/TrailRenderer.h"
#include "engine/graphics/WaterSurface.h"
#include "tests/TestWorld.h"

namespace Kite {
namespace {

class ParticleTest : public testing::Test {
protected:
    ParticleTest() : object(world.Create("Smoke")), smoke(object.Add<ParticleSystem>()) {
        smoke.rate = 100;
        smoke.lifetime = {0.5f, 0.5f};
        smoke.speed = {0, 0};
    }
    TestWorld world;
    SceneObject& object;
    ParticleSystem& smoke;
};

TEST_F(ParticleTest, TheyComeAtTheirRateAndLiveTheirTime) {
    world.Frames(25);  // half a second: none has died yet
    EXPECT_NEAR(smoke.ParticleCount(), 50, 2);
    world.Frames(100);
    EXPECT_NEAR(smoke.ParticleCount(), 50, 2);

    smoke.Stop();
    EXPECT_FALSE(smoke.IsPlaying());
    world.Frames(12);
    EXPECT_NEAR(smoke.ParticleCount(), 26, 2);  // those that fly live on
    EXPECT_TRUE(smoke.IsAlive());
    world.Frames(15);
    EXPECT_FALSE(smoke.IsAlive());

    smoke.Emit(7);  // works while it is stopped
    EXPECT_EQ(smoke.ParticleCount(), 7);
}

TEST_F(ParticleTest, EmissionCanBeSwitchedWithoutStopping) {
    smoke.SetEmission(false);
    world.Frames(20);
    EXPECT_TRUE(smoke.IsPlaying());
    EXPECT_EQ(smoke.ParticleCount(), 0);
    smoke.SetEmission(true);
    world.Frames(20);
    EXPECT_GT(smoke.ParticleCount(), 30);
}

TEST_F(ParticleTest, ABurstComesOnceInEachRoundAndAtEachNewActivation) {
    smoke.rate = 0;
    smoke.burst = 12;
    smoke.isLooping = false;
    smoke.duration = 0.1f;
    world.Frames(3);
    EXPECT_EQ(smoke.ParticleCount(), 12);
    world.Frames(40);
    EXPECT_FALSE(smoke.IsAlive());

    object.SetActive(false);  // as an object pool does
    object.SetActive(true);
    world.Frame();
    EXPECT_EQ(smoke.ParticleCount(), 12);
    object.SetActive(false);
    EXPECT_EQ(smoke.ParticleCount(), 0);
}

TEST_F(ParticleTest, ParticlesStayBehindInTheWorldOrFollowTheirObject) {
    smoke.rate = 0;
    for (bool isInWorldSpace : {true, false}) {
        smoke.isInWorldSpace = isInWorldSpace;
        smoke.Clear();
        object.SetPosition({0, 0, 0});
        smoke.Emit(1);
        object.SetPosition({100, 0, 0});
        world.Frame();
        const auto& sprites = Graphics::Of(world).LastFrame().sprites;
        ASSERT_EQ(sprites.size(), 1u);
        EXPECT_FLOAT_EQ(sprites[0].position.x, isInWorldSpace ? 0 : 100);
    }
}

TEST_F(ParticleTest, AMuzzleFlashIsSeenAtItsMuzzleAlsoInALongFrame) {
    smoke.rate = 0;
    smoke.spread = 0;
    smoke.speed = {100, 100};
    smoke.lifetime = {0.05f, 0.05f};
    const auto& sprites = Graphics::Of(world).LastFrame().sprites;
    for (float seconds : {0.007f, 0.1f}) {
        smoke.Emit(1);
        world.Frame(seconds);
        ASSERT_EQ(sprites.size(), 1u) << seconds;
        EXPECT_EQ(sprites[0].position, ZeroVector) << seconds;
        world.Frame(0.1f);
        EXPECT_TRUE(sprites.empty()) << seconds;
    }
}

TEST_F(ParticleTest, OneNumberSetsARange) {
    smoke.size = {1, 4};
    smoke.SetStartSize(20);
    EXPECT_EQ(smoke.size, (Range{5, 20}));
    EXPECT_FLOAT_EQ(smoke.StartSize(), 20);
    smoke.lifetime = {2, 2};
    smoke.SetStartLifetime(3);
    EXPECT_EQ(smoke.lifetime, (Range{3, 3}));
}

TEST_F(ParticleTest, SystemsBelowPlayAndStopAlong) {
    auto& sparks = world.Create("Sparks", &object).Add<ParticleSystem>();
    smoke.Stop();
    EXPECT_FALSE(sparks.IsPlaying());
    smoke.Play();
    EXPECT_TRUE(sparks.IsPlaying());
    smoke.Stop(false);
    EXPECT_TRUE(sparks.IsPlaying());
}

TEST_F(ParticleTest, ARibbonIsNeverFoldedAndFadesAtItsFreeEnds) {
    smoke.isRibbon = true;
    smoke.speed = {0, 5};
    smoke.lifetime = {10, 10};
    const Frame& frame = Graphics::Of(world).LastFrame();
    const auto alpha = [](const RibbonPoint& point) { return point.rgba >> 24; };
    for (int i = 0; i < 100; ++i) {
        object.SetPosition({0, 0, float(i) * 0.1f});
        world.Frame();
    }
    const auto& points = frame.ribbonPoints;
    EXPECT_EQ(alpha(points.front()), 0u);
    EXPECT_EQ(alpha(points.back()), 255u);  // it hangs on what emits it

    smoke.Stop();
    world.Frames(100);
    EXPECT_TRUE(std::ranges::is_sorted(points, {}, [](const RibbonPoint& point) { return point.position.z; }));
    for (const RibbonPoint& point : points) {
        const float toEnd =
            std::min(point.position.z - points.front().position.z, points.back().position.z - point.position.z);
        EXPECT_NEAR(float(alpha(point)), 255 * std::min(toEnd / point.width, 1.0f), 2) << point.position.z;
    }
}

TEST_F(ParticleTest, SmokeLiesOnTheGroundAndTheSeaInsteadOfStandingInThem) {
    constexpr float Slope = 0.5f, Size = 20;
    smoke.rate = 0;
    smoke.size = {Size, Size};
    smoke.look = SpriteShape::Puff;
    const auto heightOf = [&](const Vector3& place) {
        smoke.Clear();
        object.SetPosition(place);
        smoke.Emit(1);
        world.Frame();
        return Graphics::Of(world).LastFrame().sprites.at(0).position.y;
    };
    EXPECT_EQ(heightOf({0, -5, 0}), -5);

    auto& land = world.Create("Land");
    land.SetPosition({0, 100, 0});
    land.Add<TerrainRenderer>().SetHeights(
        HeightMap::FromFunction(9, 9, {800, 800}, [](float x, float) { return x * Slope; }));
    world.Create("Sea").Add<WaterSurface>();
    const float sunk = heightOf({0, 95, 0}), resting = heightOf({0, 101, 0});
    EXPECT_GT(resting, 100 + Size * 0.35f);
    EXPECT_GT(sunk, resting);  // it wells up: no row of equal heights
    EXPECT_EQ(heightOf({0, 130, 0}), 130);
    EXPECT_GT(heightOf({-300, 1, 0}), Size * 0.35f);  // the land lies deep below the sea there

    smoke.look = SpriteShape::Spark;
    EXPECT_EQ(heightOf({0, 101, 0}), 101);
}

TEST_F(ParticleTest, ATrailFollowsItsObjectFadesAndStartsAnewWithoutALineBetween) {
    auto& wing = world.Create("Wing");
    auto& trail = wing.Add<TrailRenderer>();
    trail.lifetime = 0.5f;
    trail.pointDistance = 1;
    auto fly = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            wing.SetPosition(wing.Position() + Vector3(0, 0, 2));
            world.Frame();
        }
    };
    const Frame& frame = Graphics::Of(world).LastFrame();
    fly(100);
    ASSERT_EQ(frame.ribbons.size(), 1u);
    EXPECT_NEAR(frame.ribbons[0].pointCount, 26, 2);  // half a second of places
    EXPECT_EQ(frame.ribbonPoints.front().position, wing.Position());

    trail.isEmitting = false;
    fly(10);
    trail.isEmitting = true;
    fly(5);
    EXPECT_EQ(frame.ribbons.size(), 2u);

    trail.isEmitting = false;
    fly(40);
    EXPECT_TRUE(trail.IsEmpty());
}

TEST_F(ParticleTest, ATrailDrawsNoLineToWhereItsObjectIsPutBack) {
    auto& wing = world.Create("Wing");
    wing.Add<TrailRenderer>();
    const Frame& frame = Graphics::Of(world).LastFrame();
    for (float place : {0, 5, 10, -2000, -1995, -1990}) {
        wing.SetPosition({0, 0, place});
        world.Frame();
    }
    ASSERT_EQ(frame.ribbons.size(), 2u);
    EXPECT_EQ(frame.ribbonPoints[frame.ribbons[1].firstPoint].position.z, 10);
}

}  // namespace
}  // namespace Kite
