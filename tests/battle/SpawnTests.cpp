#include "battle/spawning/SpawnManager.h"

#include <set>

#include "battle/spawning/Preset.h"
#include "engine/base/Random.h"
#include "tests/battle/BattleRulesTest.h"

namespace Corvane::Falvora {

namespace {

class SpawnTest : public BattleRulesTest {
protected:
    SpawnTest() {
        spawns.OnUnitSpawned.Subscribe(&units(), [this](Unit& unit, SpawnPoint& point) {
            spawned.push_back(std::to_string(unit.UserId()) + " at " + point.Object().Name());
            EXPECT_EQ(unit.SpawnedAt(), &point);
        });
    }
    void Spawn(int userId) {
        const auto owner = rooms.GetPlayer(userId);
        const auto type = userId == 500 ? UnitControlType::AircraftUser : UnitControlType::AircraftBot;
        spawns.Spawn(owner->Aircrafts().at(0)->Id(), type, userId, owner->Team());
    }

    std::vector<std::string> spawned;
};

using Notes = std::vector<std::string>;

TEST_F(SpawnTest, AircraftWaitForAFreePointOfTheirTeam) {
    EXPECT_TRUE(spawns.Initialized());
    Unit& guard = Create(503, {0, 2000, 499});
    Start();
    Spawn(500);
    Spawn(501);
    Start();
    EXPECT_EQ(spawned, Notes{"501 at Near1"});
    guard.Object().Destroy();
    Start();
    EXPECT_EQ(spawned, (Notes{"501 at Near1", "500 at Near0"}));

    Unit& player = *units().Player();
    EXPECT_EQ(player.TeamId(), 0);
    EXPECT_LE(Distance(player.Object().Position(), {0, 2000, 0}), 100);
    EXPECT_TRUE(player.Doll()->Get<PhysicalAircraft>()->AircraftInput().SuperCasual);

    EXPECT_EQ(spawns.GetSpawnPoint(-1)->Object().Name(), "Far") << "no team, so any point that is free";
    Spawn(502);
    rooms.FinishOffline();
    player.Object().Destroy();
    Start();
    EXPECT_EQ(spawned.size(), 2u) << "the battle is over";
}

TEST_F(SpawnTest, TheTutorialSaysWhatThePlayerFliesAndWhere) {
    SceneObject& place = world.Create("Place");
    place.SetPose({7, 500, 9}, FromEulerDegrees(0, 90, 0));
    spawns.OverridePlayerSpawnPoint(place);
    spawns.OverridePlayerAircraft(tables.aircrafts.GetDefaultAircraft(1));
    Spawn(500);
    Start();
    EXPECT_EQ(spawned, Notes{"500 at Near0"});
    Unit& player = *units().Player();
    EXPECT_EQ(player.Object().Position(), Vector3(7, 500, 9));
    EXPECT_EQ(player.AircraftData()->Profile()->Id(), -1);
}

TEST_F(SpawnTest, AMapWithoutPointsForTheModeHasTwoInTheSky) {
    battleSettings.Mode = VessikRoomType::DeathMatch;
    spawns.Initialize();
    ASSERT_TRUE(spawns.GetSpawnPoint(1));
    EXPECT_EQ(spawns.GetSpawnPoint(1)->Object().Name(), "DefaultSpawnPoint1");
    EXPECT_EQ(spawns.GetSpawnPoint(1)->initialSpeed, 150);
}

TEST_F(SpawnTest, TwoWhoComeAtOnceDontShareAPoint) {
    Spawn(502);
    Spawn(504);
    Start();
    EXPECT_EQ(spawned, Notes{"502 at Near0"});
}

TEST_F(SpawnTest, ThoseWhoComeAtOnceOnDifferentDevicesDontShareAPointEither) {
    battleSettings.Mode = VessikRoomType::Mothership;
    spawns.Initialize();
    std::set<SpawnPoint*> points;
    for (int userId : {500, 502, 504}) {
        Spawn(userId);
        Start();
        Unit& unit = *units().GetAnyUnitOf(userId);
        points.insert(unit.SpawnedAt());
        unit.Object().Destroy();  // the others haven't seen it
        Start();
    }
    EXPECT_EQ(points.size(), 3u);
}

TEST_F(SpawnTest, PresetsGoOneInEachFrame) {
    context.Add<PresetInstantiator>();
    const Ref<Preset> first = &world.Create("First").Add<Preset>(), second = &world.Create("Second").Add<Preset>();
    auto& presets = context.Resolve<PresetInstantiator>();
    presets.Initialize();
    presets.Initialize();
    world.Frame();
    EXPECT_TRUE(!first && second && !presets.Initialized());
    world.Frame();
    EXPECT_TRUE(!second && presets.Initialized());
}

}  // namespace

}  // namespace Corvane::Falvora
