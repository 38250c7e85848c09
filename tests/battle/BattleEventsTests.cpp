#include "battle/events/BattleEventsCenter.h"
#include "battle/path/PathFlightManager.h"
#include "battle/projectiles/Projectile.h"
#include "data/rooms/DynamicServerStub.h"
#include "tests/battle/BattleRulesTest.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora {
namespace {

/// This client flies the player and the pilots 501 to 503. All events count.
class BattleEventsTest : public BattleRulesTest {
protected:
    static constexpr int Player = 500, Cannon = 2, Missile = 3;

    BattleEventsTest() {
        battleSettings.Online = true;
        timer.SetEnabled(false);  // nobody spawns by himself
        BotManager& bots = context.Resolve<BotManager>();
        ListBots({501, 502, 503});
        const auto all = EnumValues<BattleEvent>();
        rooms.RoomData()->BattleEvents.assign(all.begin(), all.end());
        center.Init(units(), profile, tables.mapper, tables.structures, tables.airDefence, tables.weapons, race, bots,
                    rooms, network);
        center.OnPlayerEvent.Subscribe(&center, [this](auto& participant, BattleEvent event) {
            counted += (counted.empty() ? "" : ", ") + EnumToText(event) + " " + std::to_string(participant->Id());
        });
        center.OnKill.Subscribe(&center, [this](Unit&, int, const std::vector<int>& assistants, KillType type) {
            kinds.push_back(type);
            assists = assistants;
        });
        for (int userId : {500, 501, 502, 503}) Enter(userId);
        Wait(4);
    }

    Unit& Enter(int userId) {
        const auto type = userId == Player ? UnitControlType::AircraftUser : UnitControlType::AircraftBot;
        Unit& unit = Create(userId, {3000.0f * float(++_entered), 1000, 0}, type);
        Start();
        return unit;
    }
    Unit& Of(int userId) { return *units().GetAnyUnitOf(userId); }
    static HitRef Hit(Unit& victim, int attacker, int weaponKey, float damage) {
        const auto hit =
            std::make_shared<HitData>(HitData{attacker, victim.UserId(), 0, weaponKey, damage, Time::Now()});
        victim.EventsManager().Hit(hit);
        return hit;
    }
    /// What is counted for it.
    std::string Kill(Unit& victim, int killer, int weaponKey) {
        counted.clear();
        Hit(victim, killer, weaponKey, 1e6f);
        return counted;
    }
    void CountOnly(std::vector<BattleEvent> events) { rooms.RoomData()->BattleEvents = std::move(events); }

    DynamicServerStub network;
    PathFlightManager& race = world.Instantiate<PathFlightManager>(*TestModels().Load<Template>("Race"));
    BattleEventsCenter center;
    std::string counted;
    std::vector<KillType> kinds;
    std::vector<int> assists;

private:
    int _entered = 0;
};

TEST_F(BattleEventsTest, EachWayToDieHasItsEvents) {
    Of(501).HitItself(HitData::COLLISION_DAMAGE_ID, 1);  // which helps nobody
    for (int attacker : {503, 502, 503, 500}) Hit(Of(501), attacker, Cannon, 1);
    EXPECT_EQ(Kill(Of(501), Player, Cannon),
              "CannonStreak1 500, Death 501, ScoreKill 500, Kill 500, Assist 503, Assist 502, CannonKill 500");
    EXPECT_EQ(assists, (std::vector{503, 502}));
    EXPECT_EQ(center.GetKillsCount(Of(Player)), 1);

    const auto stray = Of(502).Data();
    EXPECT_EQ(Kill(Of(502), 502, HitData::BORDER), "Death 502, SelfKill 502");
    EXPECT_EQ(center.GetKillsCount(stray), 0);
    EXPECT_EQ(Kill(Of(Player), 503, HitData::COLLISION_DAMAGE_ID), "Death 500, ScoreKill 503, Kill 503, SelfKill 500");
    EXPECT_EQ(center.SelfCannonStreak(), 0);
    EXPECT_EQ(Kill(Enter(505), 503, Missile), "") << "another client's pilot";
    EXPECT_EQ(kinds, (std::vector{KillType::GunKill, KillType::SelfKill, KillType::None, KillType::RocketKill}));
    EXPECT_EQ(rooms.GetPlayer(503)->KillCount(), 1);
}

TEST_F(BattleEventsTest, StreaksGrowWithinFifteenSeconds) {
    using enum BattleEvent;
    CountOnly({Kill, KillStreak2, KillStreak3, KillStreak6, Assist, AssistStreak2, MissileStreak2, MissileStreak5});
    const auto killAfter = [&](float seconds) {
        Wait(seconds);
        Unit& victim = Enter(501);
        Hit(victim, 502, Cannon, 1);
        return this->Kill(victim, Player, Missile);
    };
    EXPECT_EQ(killAfter(0), "Kill 500, Assist 502");
    EXPECT_EQ(killAfter(14), "MissileStreak2 500, KillStreak2 500, AssistStreak2 502");
    EXPECT_EQ(killAfter(15), "Kill 500, Assist 502");
    killAfter(0);
    EXPECT_EQ(killAfter(0), "MissileStreak5 500, KillStreak3 500");
    killAfter(0);
    killAfter(0);
    EXPECT_EQ(killAfter(0), "KillStreak6 500, Assist 502");
    EXPECT_EQ(killAfter(0), "Kill 500, Assist 502");
}

TEST_F(BattleEventsTest, CircumstancesEarnBadges) {
    using enum BattleEvent;
    CountOnly({CannonShooterKill, LowHitpointsKill, NecroKill, FastKiller, Revenge});
    Of(501).Data()->Battle().RegisterOutcomingHit(
        Hit(Of(Player), 501, Cannon, 0.9f * Of(Player).Data()->Status().MaxHealth()));
    Of(Player).Data()->Flight()->SpeedModulo = Of(Player).AircraftData()->PhysicalData().MaxSpeed;
    EXPECT_EQ(this->Kill(Of(501), Player, Cannon), "CannonShooterKill 500, LowHitpointsKill 500, FastKiller 500");

    Wait(8);
    ASSERT_FALSE(units().GetAnyUnitOf(501));
    EXPECT_EQ(this->Kill(Of(Player), 501, Missile), "NecroKill 501, Revenge 501") << "his missile outlives his wreck";
    Enter(501);
    EXPECT_EQ(this->Kill(Enter(Player), 501, Missile), "") << "revenge is taken once";

    this->Kill(Enter(505), 506, Missile);
    Enter(505);
    ListBots({501, 502, 503, 506});
    EXPECT_EQ(this->Kill(Enter(506), 505, Missile), "Revenge 505") << "till now another client flew both";
}

TEST_F(BattleEventsTest, FirstBloodComesOnceAndSurvivalAtTheEnd) {
    CountOnly({BattleEvent::FirstBlood, BattleEvent::Survivor});
    EXPECT_EQ(Kill(Enter(505), 502, Cannon), "");
    EXPECT_EQ(Kill(Enter(505), Player, Cannon), "FirstBlood 500");
    EXPECT_EQ(Kill(Enter(505), Player, Cannon), "");
    rooms.FinishOffline();
    EXPECT_EQ(counted, "Survivor 500");
}

TEST_F(BattleEventsTest, FirstBloodCountsThoughTheKillIsToldBeforeTheVictimIsSeenToDie) {
    CountOnly({BattleEvent::Kill, BattleEvent::FirstBlood});
    network.SendBattleEvent(BattleEvent::Kill, 505, Player);  // by the client that flies him
    network.SendBattleEvent(BattleEvent::Kill, Player, 501);  // in the same moment
    EXPECT_EQ(Kill(Enter(505), Player, Cannon), "FirstBlood 500");
}

TEST_F(BattleEventsTest, TheResultStandsThoughSomeStillFight) {
    Kill(Of(501), 502, Cannon);
    rooms.FinishOffline();
    Kill(Of(503), 502, Cannon);
    EXPECT_EQ(rooms.GetPlayer(502)->KillCount(), 1);
}

TEST_F(BattleEventsTest, ADeathThatCannotBeExplainedSpoilsNoOther) {
    LogCapture log;
    Of(501).EventsManager().OnDie(Of(501));
    EXPECT_TRUE(log.Has(LogLevel::Error, "Unhandled exception: "));
    Kill(Of(503), Player, Cannon);
    EXPECT_EQ(kinds.size(), 1u);
}

TEST_F(BattleEventsTest, AKillCountsThoughTheKillersAircraftHasNotArrivedYet) {
    ListBots({501, 502, 503, 504});
    EXPECT_EQ(Kill(Of(501), 504, Cannon), "Death 501, ScoreKill 504, Kill 504, CannonKill 504");
    EXPECT_EQ(kinds, (std::vector{KillType::GunKill}));
}

TEST_F(BattleEventsTest, EverySecondMissileThatIsLuredAwayFromSomebodyCounts) {
    Target &player = *Of(Player).Parts().Target, &decoy = *Of(502).Parts().Target;
    Target& other = *Enter(505).Parts().Target;  // whom another client flies
    Target* chased = &player;
    auto weapon = tables.weapons.GetDefaultWeapon(Cannon);  // needs no lock
    const auto divert = [&](Target* to) {
        Projectile& missile = creator().CreateProjectile();
        missile.SetWeapon(weapon);
        missile.Setup(nullptr, chased, Of(501));
        missile.Init();
        counted.clear();
        missile.SetTarget(to);
        missile.Object().Destroy();
        world.Frame();
        return counted;
    };
    EXPECT_EQ(divert(&decoy), "");
    EXPECT_EQ(divert(nullptr), "MissileAvoided 500");
    EXPECT_EQ(divert(&decoy), "TrapSuccess 500");
    EXPECT_EQ(divert(&decoy), "");
    chased = &other;
    EXPECT_EQ(divert(&decoy), "");
    EXPECT_EQ(divert(&decoy), "TrapSuccess 505");
    const auto lighthouse = std::make_shared<WeaponStaticData>();
    lighthouse->LockRequired = true;
    weapon = std::make_shared<Weapon>(lighthouse, WeaponData::DefaultSetup(lighthouse, 1));
    EXPECT_EQ(divert(&decoy) + divert(&decoy), "") << "the shooter has locked on to somebody else";
}

TEST_F(BattleEventsTest, CheckpointsCountInOrderRoundAfterRound) {
    const auto looks = [&] {
        std::string shown;
        for (auto& point : race.Object().Children())
            for (auto& look : point->Children())
                if (look->IsActive()) shown += look->Name()[0];
        return shown;
    };
    const auto flyTo = [&](int userId, const Vector3& place) {
        counted.clear();
        Of(userId).Object().SetPosition(place);
        world.Frame();
        return counted;
    };
    race.RegisterUnit(Of(502), -1);
    EXPECT_FALSE(race.GetActualPoint(502));
    race.RegisterUnit(Of(501), race.PrefferedRoute);
    EXPECT_EQ(flyTo(501, {0, 5000, 0}), "Checkpoint 501");
    EXPECT_EQ(looks(), "") << "they show the player's way";
    flyTo(501, {0, 0, 0});

    race.RegisterUnit(Of(Player), race.PrefferedRoute);
    EXPECT_EQ(looks(), "CFF");
    EXPECT_EQ(flyTo(Player, {0, 5000, 1000}), "");
    EXPECT_EQ(flyTo(Player, {50, 5000, 0}), "");
    EXPECT_EQ(flyTo(Player, {49.9f, 5000, 0}), "Checkpoint 500");
    EXPECT_EQ(looks(), "PCF");
    flyTo(Player, {0, 5000, 1000});
    flyTo(Player, {0, 5000, 2000});
    EXPECT_EQ(looks(), "CPP");
    Of(Player).Data()->Status().IsDead = true;
    EXPECT_EQ(flyTo(Player, {0, 5000, 0}), "") << "a wreck passes nothing";
}

}  // namespace
}  // namespace Corvane::Falvora
