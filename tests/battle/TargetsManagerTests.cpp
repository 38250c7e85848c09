#include "battle/TargetsManager.h"

#include "tests/battle/BattleTest.h"
#include "units/aircraft/Radar.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora {

namespace {

class TargetsTest : public BattleTest {
protected:
    TargetsManager& targets = context.Resolve<TargetsManager>();
    using Users = std::vector<int>;
    static Users UsersOf(const TargetsManager::TargetList& list) {
        Users users;
        for (auto& target : list) users.push_back(target->UserId());
        return users;
    }
};

TEST_F(TargetsTest, KnowsFriendsAndEnemiesAndTheNearestOfThem) {
    Unit& own = Create(501);  // team 1, as all odd ones
    Create(502, {0, 1000, 900});
    Unit& near = Create(504, {0, 1000, -300});
    Create(503, {0, 1000, 10});
    Start();
    Target& target = *own.Parts().Target;
    EXPECT_EQ(UsersOf(targets.GetEnemiesToTarget(target)), (Users{502, 504}));
    EXPECT_EQ(UsersOf(targets.GetAlliesToTarget(target)), (Users{501, 503}));
    EXPECT_EQ(UsersOf(targets.GetEnemiesToTeam(7)), (Users{501, 502, 504, 503})) << "a team without anybody";

    const auto nearest = [&] { return targets.GetNearestEnemyTo(&target)->UserId(); };
    EXPECT_EQ(nearest(), 504);
    const Ref<Target> exceptions[] = {near.Parts().Target};
    EXPECT_EQ(targets.GetNearestEnemyTo(&target, exceptions)->UserId(), 502);
    near.Data()->Status().SetCurrentHealth(0);
    EXPECT_EQ(nearest(), 502);
    near.Object().Destroy();
    world.Frame();
    EXPECT_EQ(UsersOf(targets.AllTargets()), (Users{501, 502, 503}));
    EXPECT_EQ(targets.GetNearestEnemyTo(nullptr), nullptr);
}

TEST_F(TargetsTest, TeammatesNearbyShareWhatTheySee) {
    Unit& player = Create(500, {0, 1000, 0}, UnitControlType::AircraftUser);
    Unit& friendly = Create(502, {0, 1000, 6000});
    Unit& enemy = Create(501, {0, 1000, 6500});
    for (Unit* unit : {&player, &friendly, &enemy}) {
        auto& definition = const_cast<AircraftStaticData&>(unit->AircraftData()->Profile()->AircraftStaticData());
        definition.RadarPower.Value = {10};
        definition.Visibility.Value = {1};
    }
    Start();
    EXPECT_TRUE(enemy.IsVisible()) << "seen by the friend from 500 m";
    friendly.Object().SetPosition({0, 1000, 6001});
    enemy.Object().SetPosition({0, 1000, 6400});
    world.Frame();
    EXPECT_FALSE(enemy.IsVisible()) << "too far away to tell";
    EXPECT_TRUE(friendly.IsVisible());
    enemy.Object().SetPosition({0, 1000, 900});
    world.Frame();
    EXPECT_TRUE(enemy.IsVisible());
}

}  // namespace

}  // namespace Corvane::Falvora
