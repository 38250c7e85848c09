#include <gtest/gtest.h>

#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/ParticleSystem.h"
#include "game/KnownGameTypes.h"
#include "presentation/effects/Dissolver.h"
#include "presentation/effects/GloertAoaEffect.h"
#include "presentation/effects/ProjectileTrailDestroyer.h"
#include "presentation/effects/SupersonicGloert.h"
#include "tests/TestWorld.h"

namespace Corvane::Falvora {
namespace {

/// A model with a mesh, for what shows itself on it.
class FlightEffectsTest : public testing::Test {
protected:
    template <class T>
    T& Show() {
        SceneObject& object = world.Create("Vapour", &model);
        object.Add<MeshRenderer>();
        auto& effect = object.Add<T>();
        effect.OnValidate();
        return effect;
    }
    static float Density(Component& effect) {
        return effect.Get<MeshRenderer>()->OwnMaterial().values.GetFloat("_baseDensity");
    }

    TestWorld world;
    SceneObject& model = world.Create("Model");
    PhysicalAircraft& aircraft = [this]() -> PhysicalAircraft& {
        auto& made = model.Add<PhysicalAircraft>();
        made.SetEnabled(false);  // the test says how it flies
        return made;
    }();
    FlightParameters& flight = aircraft.FlightParameters();
};

TEST_F(FlightEffectsTest, VapourShowsAtTheSpeedOfSoundOnly) {
    auto& cone = Show<SupersonicGloert>();
    const struct {
        float mach, force;
    } cases[] = {{0.94f, 0}, {0.98f, 0.6f}, {1, 1}, {1.02f, 0.6f}, {1.06f, 0}};
    for (auto& [mach, force] : cases) {
        flight.MachSpeed = mach;
        world.Frame();
        EXPECT_NEAR(cone.Force(), force, 0.001f) << mach;
        EXPECT_EQ(cone.Get<MeshRenderer>()->IsEnabled(), force > 0) << mach;
    }
    flight.MachSpeed = 1;
    world.Frame();
    EXPECT_FLOAT_EQ(Density(cone), 0.15f);
    EXPECT_EQ(cone.Get<MeshRenderer>()->OwnMaterial().values.GetFloat("_innerRadius"), 0.5f);
}

TEST_F(FlightEffectsTest, VapourShowsOverWingsThatPullHard) {
    auto& wings = Show<GloertAoaEffect>();
    flight.CriticalAngleOfAttack = 12 / DegreesPerRadian;
    flight.StallSpeed = 60;
    const struct {
        float degrees, speed;
        bool isSeen;
        float density;
    } cases[] = {{2, 200, false, 0}, {9, 200, true, 0}, {15, 200, true, 1}, {15, 60, true, 0}, {15, 0, false, 0}};
    for (auto& [degrees, speed, isSeen, density] : cases) {
        flight.AngleOfAttack = degrees / DegreesPerRadian;
        flight.SpeedModulo = speed;
        world.Frame();
        EXPECT_EQ(wings.Get<MeshRenderer>()->IsEnabled(), isSeen) << degrees << " " << speed;
        if (isSeen) EXPECT_NEAR(Density(wings), density, 0.001f) << degrees << " " << speed;
    }
    flight.StallSpeed = 0;  // not known yet
    world.Frame();
    EXPECT_FALSE(wings.Get<MeshRenderer>()->IsEnabled());
}

TEST_F(FlightEffectsTest, VapourStreamsByTimeAndStandsStillWithTheGame) {
    auto& wings = Show<GloertAoaEffect>();
    flight.CriticalAngleOfAttack = flight.AngleOfAttack = 12 / DegreesPerRadian;
    flight.StallSpeed = 60;
    flight.SpeedModulo = 200;
    auto streamed = [&, last = 0.0f](int frames, float seconds) mutable {
        world.Frames(frames, seconds);
        const float now = wings.Get<MeshRenderer>()->OwnMaterial().values.GetFloat("_uvxShift");
        return now - std::exchange(last, now);
    };
    for (int framesPerSecond : {15, 60, 240})
        EXPECT_NEAR(streamed(framesPerSecond, 1.0f / float(framesPerSecond)), 6, 0.01f) << framesPerSecond;
    EXPECT_EQ(streamed(10, 0), 0);
}

TEST_F(FlightEffectsTest, ModelsDissolveWithAllThatHangsOnThem) {
    auto& renderer = world.Create("Wing", &model).Add<MeshRenderer>();
    SceneObject& weapon = world.Create("Weapon");
    auto& weaponRenderer = weapon.Add<MeshRenderer>();
    const auto shown = [](MeshRenderer& mesh) { return mesh.properties.Get("_Dissolve"); };

    auto& dissolver = model.Add<Dissolver>();
    EXPECT_EQ(shown(renderer), Vector4(0, 1, 0, 0)) << "nobody sees it come";
    int timesShown = 0, timesHidden = 0;
    dissolver.OnShown.Subscribe(&dissolver, [&] { timesShown++; });
    dissolver.OnHidden.Subscribe(&dissolver, [&] { timesHidden++; });
    dissolver.Show();
    auto& child = weapon.Add<Dissolver>();
    dissolver.RegisterChild(child);
    EXPECT_FALSE(child.IsHidden());
    world.Frame(1 / 60.0f);
    EXPECT_NEAR(shown(renderer).x, 0.04f, 1e-5f);
    EXPECT_EQ(timesShown, 0);
    world.Frames(150);
    EXPECT_GT(shown(weaponRenderer).x, 0.99f);
    EXPECT_GT(timesShown, 100) << "again and again";

    dissolver.Hide();
    EXPECT_TRUE(child.IsHidden());
    weapon.Destroy();
    world.Frames(30);
    EXPECT_GT(timesHidden, 0);
    EXPECT_LT(shown(renderer).x, 0.4f);
}

TEST_F(FlightEffectsTest, ModelsAppearInTheSameTimeAtAnyFrameRate) {
    auto& renderer = model.Add<MeshRenderer>();
    auto& dissolver = model.Add<Dissolver>();
    for (int framesPerSecond : {20, 30, 60, 144}) {
        dissolver.Hide();
        dissolver.UpdateDissolve(true);
        dissolver.Show();
        world.Frames(framesPerSecond / 2, 1 / float(framesPerSecond));
        EXPECT_NEAR(renderer.properties.Get("_Dissolve").x, 0.706f, 0.001f) << framesPerSecond;
    }
}

TEST_F(FlightEffectsTest, SmokeOutlivesItsMissile) {
    AddKnownGameTypes();
    SceneObject& missile = world.Create("Missile");
    missile.SetPosition({5, 0, 0});
    Ref<SceneObject> trail = &world.Create("Trail", &missile);
    auto& destroyer = trail->Add<ProjectileTrailDestroyer>();
    world.Frames(300);
    EXPECT_TRUE(trail) << "it flies";
    destroyer.StartDestroy();
    missile.Destroy();
    world.Frames(200);
    ASSERT_TRUE(trail);
    EXPECT_EQ(trail->Position(), Vector3(5, 0, 0));
    world.Frames(60);
    EXPECT_FALSE(trail);
}

}  // namespace
}  // namespace Corvane::Falvora
