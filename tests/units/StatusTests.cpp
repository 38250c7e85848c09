/*
 * Tests the state a unit carries through a battle: health, fuel, damage from hits, collisions and
 * the border, and the share of friends around it. The first test works on StatusData alone; the
 * others create units, call Start so that their controllers run, and then move time on in frames.
 * Several effects are worked out only at intervals, so the tests pass a little more time than one
 * interval before they read the result.
 */
#include "tests/battle/BattleTest.h"
#include "units/BattleBorderController.h"
#include "units/DangerMonitor.h"
#include "units/HealthController.h"

namespace Corvane::Falvora {

namespace {

using UnitStatusTest = BattleTest;

// Events are counted to show that the two resources differ: death is reported once and stays,
// while an empty tank is reported each time it is set to zero.
TEST_F(UnitStatusTest, HealthAndFuelEndAndDeathIsForGood) {
    StatusData status(*rooms.GetPlayer(500)->Aircrafts().at(0));  // 1100 health, 110 fuel
    int deaths = 0, empties = 0;
    status.OnZeroHealth.Subscribe(&rooms, [&] { ++deaths; });
    status.OnZeroFuel.Subscribe(&rooms, [&] { ++empties; });

    status.SetCurrentHealth(-5);
    status.SetCurrentHealth(0);
    EXPECT_EQ(status.CurrentHealth(), 0);
    // Health can be raised again, here to 550 of 1100, but IsDead stays true. Code that asks
    // whether a unit lives must not go by health alone.
    status.SetCurrentHealth(550);
    EXPECT_EQ(status.CurrentHealthPercent(), 0.5f);
    EXPECT_TRUE(status.IsDead);
    EXPECT_EQ(deaths, 1);

    // 27.5 is exactly a quarter of the tank and isn't enough; 28 is. The limit itself is excluded.
    status.SetCurrentFuel(110 / 4.0f);
    EXPECT_FALSE(status.AbleToRestartAfterburner());
    status.SetCurrentFuel(28);
    EXPECT_TRUE(status.AbleToRestartAfterburner());
    status.SetCurrentFuel(0);
    status.SetCurrentFuel(0);
    EXPECT_EQ(empties, 2) << "as often as it is found empty";

    StatusData structure(*tables.structures.GetDefaultStructure(19, 1));
    structure.OnZeroFuel.Subscribe(&rooms, [&] { ++empties; });
    structure.SetCurrentFuel(0);
    EXPECT_EQ(empties, 2) << "it has no tank";
}

// With difficulty 0.4 a hit of 10 from user 500 costs the bot 19, and with difficulty 1 it costs
// 10. The other attackers, and a player as victim, get no increase even at 0.4.
TEST_F(UnitStatusTest, PlayersHurtEasyBotsMore) {
    Unit& bot = Create(501);
    Unit& player = Create(500, {0, 1000, 0}, UnitControlType::AircraftUser);
    Start();
    struct Case {
        Unit& hit;
        int attacker;
        float difficulty, damage;
    };
    for (const Case& c : {Case{bot, 500, 0.4f, 19}, Case{bot, 500, 1, 10}, Case{bot, 502, 0.4f, 10},
                          Case{bot, -10, 0.4f, 10}, Case{bot, 9999, 0.4f, 10}, Case{player, 500, 0.4f, 10}}) {
        difficulty = c.difficulty;
        StatusData& status = c.hit.Data()->Status();
        // Health is filled up before each hit, because the damage is measured from the maximum.
        status.SetCurrentHealth(status.MaxHealth());
        c.hit.EventsManager().Hit(MakeHit(c.attacker, 10));
        EXPECT_FLOAT_EQ(status.MaxHealth() - status.CurrentHealth(), c.damage) << c.attacker;
    }
    // Difficulty is still 0.4 from the last case. A victim whose user can't be found must take the
    // plain 10, so 100 becomes 90.
    bot.Data()->Status().userId = 9999;  // nobody in the room
    bot.Data()->Status().SetCurrentHealth(100);
    bot.EventsManager().Hit(MakeHit(500, 10));
    EXPECT_EQ(bot.Data()->Status().CurrentHealth(), 90);
}

TEST_F(UnitStatusTest, CollisionsHurtOnceInHalfASecond) {
    Unit& unit = Create(501);
    Start();
    world.Frames(40);
    StatusData& status = unit.Data()->Status();
    const float mass = unit.Doll()->Get<PhysicalAircraft>()->GetMass();
    ASSERT_GT(mass, 0);
    // A force of mass times KILL_SPEED would cost all health, so a quarter of it leaves 0.75. The
    // second one follows after 0.1 seconds and costs nothing, but it is still registered.
    status.TriggerOnCollision(mass * HealthController::KILL_SPEED / 4);
    EXPECT_FLOAT_EQ(status.CurrentHealthPercent(), 0.75f);
    world.Frame(0.1f);
    status.TriggerOnCollision(mass * HealthController::KILL_SPEED / 4);
    EXPECT_FLOAT_EQ(status.CurrentHealthPercent(), 0.75f);
    EXPECT_EQ(unit.Data()->Battle().IncomingHits().size(), 2u) << "harmless ones count as hits, too";
}

TEST_F(UnitStatusTest, TheBorderGivesFifteenSecondsAndThenTakesHealth) {
    SceneObject& middle = world.Create("Middle");
    // The centre has to be in the context before the unit is created, so that the border
    // controller can find it when it starts.
    context.AddInstance(middle.Add<MapCenter>());
    Unit& unit = Create(500, {15000, 9000, 0}, UnitControlType::AircraftUser);
    Start();
    auto& border = *unit.FindController<BattleBorderController>();
    // Ten frames of 0.11 seconds make 1.1 seconds, so each count passes slightly more than a
    // second. Fifteen of them use up the whole countdown without touching health, and the next two
    // cost a tenth each, which gives 0.8.
    const auto check = [&](int times) { world.Frames(times * 10, 0.11f); };
    const auto health = [&] { return unit.Data()->Status().CurrentHealthPercent(); };

    check(2);
    EXPECT_FALSE(border.IsOutOfBorder) << "on the line, at any height";
    unit.Object().SetPosition({15100, 0, 0});
    check(15);
    EXPECT_TRUE(border.IsOutOfBorder);
    EXPECT_EQ(border.EstimatedTime(), 0);
    EXPECT_EQ(health(), 1);
    check(2);
    EXPECT_FLOAT_EQ(health(), 0.8f);
    EXPECT_EQ(unit.Data()->Battle().LastHit()->WeaponKey, HitData::BORDER);
    unit.Object().SetPosition({0, 0, 0});
    // Coming back resets the countdown to 15 at once, but lost health isn't given back.
    check(1);
    EXPECT_EQ(border.EstimatedTime(), 15);
    EXPECT_FLOAT_EQ(health(), 0.8f);
}

TEST_F(UnitStatusTest, DangerIsTheShareOfFriendsNearby) {
    Unit& unit = Create(500);
    Start();
    const auto danger = [&] {
        world.Frames(10, 0.12f);
        return unit.Data()->Status().DangerValue;
    };
    EXPECT_EQ(danger(), 0) << "alone";
    // User 502 is a friend and 501 an enemy, so one of two gives 0.5. User 503 is too far away; if
    // he counted, the share would be a third or two thirds. With the enemy gone, one of one gives
    // 1.
    Create(502, {1000, 1000, 0});
    Unit& enemy = Create(501, {0, 1000, -1000});
    Create(503, {0, 1000, 2100});
    Start();
    EXPECT_FLOAT_EQ(danger(), 0.5f);
    enemy.Object().Destroy();
    EXPECT_FLOAT_EQ(danger(), 1);
}

// The same two users are friends in the test above. Here their team numbers are still equal, so
// the zero must come from the room type and not from the numbers.
TEST_F(UnitStatusTest, ADeathmatchHasNoFriendsThoughEverybodyHasATeamsNumber) {
    rooms.StartOffline(VessikRoomType::DeathMatch, "Sky", 0, 0);
    rooms.OnSceneReady();
    Unit& unit = Create(500);
    Unit& other = Create(502, {1000, 1000, 0});
    Start();
    world.Frames(10, 0.12f);
    ASSERT_EQ(unit.TeamId(), other.TeamId());
    EXPECT_EQ(unit.Data()->Status().DangerValue, 0);
}

}  // namespace

}  // namespace Corvane::Falvora
