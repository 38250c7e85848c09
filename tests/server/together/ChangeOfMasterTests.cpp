#include <array>
#include <map>
#include <set>

#include "battle/bots/BotManager.h"
#include "battle/entities/NetworkRoles.h"
#include "battle/modes/MothershipBattle.h"
#include "battle/modes/TeamDeathmatchBattle.h"
#include "battle/path/PathFlightManager.h"
#include "data/profile/PlayerProfile.h"
#include "data/tables/TablesManager.h"
#include "engine/physics/RigidBody.h"
#include "tests/server/OnlineBattle.h"
#include "ui/battle/awareness/RadarPanel.h"
#include "units/aircraft/IInputController.h"
#include "units/targets/TargetInfo.h"

namespace Corvane::Falvora {
namespace {

using Tdm = TeamDeathmatchBattle;

/// One client steers the computer pilots and what belongs to the map. Then he leaves.
class ChangeOfMaster : public OnlineBattleTest {
protected:
    /// What the master steers, by entity.
    static std::map<int, Vector3> SteeredUnits(OnlineClient& watcher) {
        std::map<int, Vector3> places;
        for (auto& unit : watcher.Units().GetUnits()) {
            const auto owner = watcher.Room().TryGetPlayer(unit->UserId());
            const bool isSteered = unit->AircraftData() ? owner && owner->IsBot() : unit->MothershipData() != nullptr;
            if (isSteered && !unit->Data()->Status().IsDead) places[unit->Id()] = unit->Object().Position();
        }
        return places;
    }
    static std::string SceneUnits(OnlineClient& client) {
        std::string counts;
        for (int owner : {Tdm::MOTHERSHIP_OWNER_0_ID, Tdm::MOTHERSHIP_OWNER_1_ID, Tdm::AIR_DEFENCE_OWNER_0_ID,
                          Tdm::AIR_DEFENCE_OWNER_1_ID})
            counts += std::to_string(client.Units().GetUnitsById(owner).size()) + " ";
        return counts;
    }
    /// Who is there, what they have, and how the teams stand.
    static std::string Battle(OnlineClient& client) {
        std::set<std::string> units, people;
        std::map<int, int> points;
        for (auto& unit : client.Units().GetUnits())
            if (!unit->Data()->Status().IsDead) units.insert(FormatText("{0} of {1}", unit->Id(), unit->UserId()));
        for (int id : client.Room().OnlinePlayersIDs()) people.insert(std::to_string(id));
        for (auto& participant : client.Room().AllProfiles())
            points[participant->Team()] += client.Room().GetPlayerScore(*participant);
        std::string view = FormatText("{0} : {1}, master {2}", points[0], points[1], client.Room().MasterClient());
        for (auto& list : {people, units})
            for (auto& entry : list) view += "\n" + entry;
        return view;
    }
    void ExpectAllToAgree(const char* when) {
        std::vector<OnlineClient*> present;
        for (OnlineClient& client : clients)
            if (client.IsInBattle()) present.push_back(&client);
        const auto agrees = [&](OnlineClient* client) { return Battle(*client) == Battle(*present.front()); };
        EXPECT_TRUE(PlayUntil([&] { return std::ranges::all_of(present, agrees); }, 20)) << when;
        for (OnlineClient* client : present) EXPECT_EQ(Battle(*client), Battle(*present.front())) << when;
    }
    static void MakeImmortal(OnlineClient& client) {
        for (auto& unit : client.Units().GetUnits()) unit->IsImmortal = true;
    }
    /// Of the computer pilots, by user.
    static std::map<int, float> Speeds(OnlineClient& client) {
        std::map<int, float> speeds;
        for (auto& unit : client.Units().GetUnits())
            if (unit->AircraftData() && client.Room().GetPlayer(unit->UserId())->IsBot())
                speeds[unit->UserId()] = unit->Data()->Flight()->SpeedModulo;
        return speeds;
    }
    /// He has a unit whose model is still loading.
    static bool IsGettingUnit(OnlineClient& client, int user) {
        client.game.world.MakeCurrent();
        return std::ranges::any_of(client.game.world.scenes->Active().Objects(), [&](auto& object) {
            const Unit* unit = object->template Get<Unit>();
            return unit && unit->UserId() == user && !unit->Initialized();
        });
    }
    /// The places of the gate to which each of them flies, and of the one after it.
    static std::map<int, std::array<Vector3, 2>> NextGates(OnlineClient& client) {
        std::map<int, std::array<Vector3, 2>> gates;
        for (auto& [pilot, speed] : Speeds(client)) {
            const PathFlightPoint& next = *client.Service<PathFlightManager>().GetActualPoint(pilot);
            const auto& points = next.Object().GetAbove<PathFlightRoute>()->Points;
            const auto index = std::ranges::find(points, &next, &Ref<PathFlightPoint>::Get) - points.begin();
            const PathFlightPoint& second = *points[(index + 1) % std::ssize(points)];
            gates[pilot] = {next.Transform().Position(), second.Transform().Position()};
        }
        return gates;
    }
};

TEST_F(ChangeOfMaster, ComputerPilotsAndShipsGoOnFromWhereTheyAre) {
    options.startLevel = 10;
    OnlineClient &ada = AddClient(), &bob = AddClient(), &eve = AddClient();
    ASSERT_TRUE(Join({&ada}, VessikRoomType::Mothership));
    ASSERT_TRUE(Join({&bob, &eve}, VessikRoomType::Mothership));
    ASSERT_TRUE(PlayUntil([&] { return SteeredUnits(eve).size() == 9; }, 30, Coarse)) << "7 pilots and 2 ships";
    for (OnlineClient& client : clients) MakeImmortal(client);
    Play(30, Coarse);

    const auto fallen = std::make_shared<TargetInfo>(nullptr);  // at whom they all have just aimed
    fallen->VisualAngle = 0;
    for (auto& [pilot, speed] : Speeds(bob)) bob.UnitOf(pilot)->Data()->Status().SetSecondaryWeaponTarget(fallen);
    const auto before = SteeredUnits(eve);
    ada.Room().QuitRoom();
    std::map<int, float> longestSteps;  // m in a frame
    for (auto [frame, last] = std::pair(0, before); frame < 120; ++frame) {
        Frame(Fine);
        const auto now = SteeredUnits(eve);
        for (auto& [id, place] : before) {
            ASSERT_TRUE(now.contains(id)) << eve.Units().GetUnits().size();
            longestSteps[id] = std::max(longestSteps[id], Distance(now.at(id), last.at(id)));
        }
        last = now;
    }
    const auto& radar = *bob.Panels()->GetPanel<RadarPanel>(UiPanel::Radar);
    for (auto& [id, place] : before) {
        const Unit& unit = *eve.Units().GetUnit(id);
        EXPECT_LT(longestSteps[id], 40) << unit.Object().Name() << " has leapt";
        EXPECT_GT(Distance(unit.Object().Position(), place), unit.AircraftData() ? 150 : 20) << unit.Object().Name();
        const StatusData& status = bob.Units().GetUnit(id)->Data()->Status();
        EXPECT_EQ(status.controlType,
                  unit.AircraftData() ? UnitControlType::AircraftBot : UnitControlType::MothershipBot);
        EXPECT_NE(status.SecondaryWeaponTarget(), fallen) << "he would never lock on to anybody again";
        EXPECT_EQ(bob.Units().GetUnit(id)->SpawnedAt() != nullptr, unit.AircraftData() != nullptr) << "where he flees";
        EXPECT_TRUE(radar.FindRadarObjectOf(bob.Units().GetUnit(id)->Object())) << unit.Object().Name();
    }
    ExpectNoErrors();
}

TEST_F(ChangeOfMaster, AnotherStandsInWhileTheMastersGameStandsStill) {
    options.startLevel = 10;
    OnlineClient &ada = AddClient(), &bob = AddClient(), &eve = AddClient();
    ASSERT_TRUE(Join({&ada}, VessikRoomType::Mothership));
    ASSERT_TRUE(Join({&bob, &eve}, VessikRoomType::Mothership));
    ASSERT_TRUE(PlayUntil([&] { return SteeredUnits(eve).size() == 9; }, 30, Coarse)) << "7 pilots and 2 ships";
    Play(10, Coarse);

    std::set<int> bumped;  // who hits something loses his speed
    const auto noteBumps = [&](Unit& unit) {
        unit.Data()->Status().OnCollision.Subscribe(&unit, [&, user = unit.UserId()](float) { bumped.insert(user); });
    };
    for (auto [master, heir] : {std::pair(&ada, &bob), std::pair(&bob, &eve), std::pair(&eve, &ada)}) {
        ASSERT_TRUE(master->Room().IsMaster());
        const int newcomer = std::next(Speeds(*master).begin())->first;
        for (OnlineClient& client : clients)  // an immortal one would die there without a hit
            for (auto& unit : client.Units().GetUnitsById(newcomer)) unit->IsImmortal = false;
        master->UnitOf(newcomer)->Suicide(2);
        Play(1);
        for (OnlineClient& client : clients) {
            MakeImmortal(client);
            for (auto& unit : client.Units().GetUnits()) noteBumps(*unit);
        }
        ASSERT_TRUE(PlayUntil([&] { return IsGettingUnit(*master, newcomer); }, 10));
        if (master == &bob) ASSERT_TRUE(PlayUntil([&] { return !IsGettingUnit(*master, newcomer); }, 10));
        auto speeds = Speeds(*master);
        speeds.erase(newcomer);
        master->isFrozen = true;
        ASSERT_TRUE(PlayUntil([&] { return heir->Room().IsMaster(); }, 4));
        Play(0.2f);
        for (auto& [pilot, speed] : speeds)
            if (!bumped.contains(pilot)) EXPECT_NEAR(Speeds(*heir).at(pilot), speed, 0.15f * speed) << pilot;
        EXPECT_GT(Speeds(*heir).at(newcomer), 100) << "he has only just got his aircraft";
        Play(6);

        // Before he hears of it, a pilot and a ship's guns are lost on his side alone, and another pilot takes off
        // there.
        const int lost = speeds.begin()->first, doubled = speeds.rbegin()->first;
        const Unit& known = *master->UnitOf(doubled);
        master->UnitOf(lost)->Suicide(2);
        for (Unit* gun : GunsOf(*master, MothershipBattle::MOTHERSHIP_OWNER_0_ID)) gun->Suicide(2);
        EXPECT_TRUE(ShipOf(*master, MothershipBattle::MOTHERSHIP_OWNER_0_ID)->Parts().Target);
        for (auto& [pilot, speed] : speeds)
            if (pilot != lost) master->UnitOf(pilot)->Parts().InputController->SetForsage(master->Room(), true);
        master->Service<IEntitiesCreator>().CreateUnit(doubled, known.AircraftData()->Profile()->Id(),
                                                       UnitControlType::AircraftBot, {0, 1500, 0}, NoRotation);
        master->isFrozen = false;
        if (master == &bob) {  // he hears of it while the guns that he gets back have no models yet
            ASSERT_TRUE(PlayUntil([&] { return IsGettingUnit(*master, MothershipBattle::MOTHERSHIP_OWNER_0_ID); }, 5));
            ChangeControl(*ShipOf(*master, MothershipBattle::MOTHERSHIP_OWNER_0_ID), UnitControlType::MothershipRemote,
                          false);
        }
        Play(5);
        ExpectAllToAgree("the former master is back");
        for (auto& [id, place] : SteeredUnits(*heir)) {
            const Unit& unit = *master->Units().GetUnit(id);
            EXPECT_FALSE(unit.Data()->Status().IsUnderControl || unit.Get<RigidBody>());
            EXPECT_FALSE(unit.AircraftData() && unit.AircraftData()->FlightInput()->AfterburnersOn) << "nobody tells";
            EXPECT_LT(Distance(unit.Object().Position(), place), 200) << unit.Object().Name();
        }
        EXPECT_EQ(master->Units().GetUnits().size(), heir->Units().GetUnits().size());
        EXPECT_FALSE(ShipOf(*master, MothershipBattle::MOTHERSHIP_OWNER_0_ID)->Parts().Target) << "its guns shield it";
    }
    ExpectNoErrors();
}

TEST_F(ChangeOfMaster, WhoFellSilentTogetherWithTheMasterIsNotTheNext) {
    OnlineClient &ada = AddClient(), &bob = AddClient(), &eve = AddClient();
    ASSERT_TRUE(Join({&ada}));
    ASSERT_TRUE(Join({&bob}));
    ASSERT_TRUE(Join({&eve}));
    Play(5, Coarse);
    ada.isFrozen = true;
    Play(0.3f);
    bob.isFrozen = true;
    EXPECT_TRUE(PlayUntil([&] { return eve.Room().IsMaster(); }, 3.5f));
}

TEST_F(ChangeOfMaster, WhoBringsNoComputerPilotsGivesWayToWhoDoes) {
    OnlineClient &ada = AddClient(), &bob = AddClient(), &eve = AddClient();
    for (OnlineClient* idler : {&ada, &bob}) {
        idler->Room().SearchRandomGame(VessikRoomType::BeginnerTdm);
        ASSERT_TRUE(Await([&] { return idler->IsInBattle(); }));
        idler->Service<BotManager>().SetSpawnsBlocked(true);
    }
    ASSERT_TRUE(Join({&eve}));
    EXPECT_TRUE(PlayUntil([&] { return Speeds(eve).size() == 7; }, 70, Coarse));
}

TEST_F(ChangeOfMaster, APilotDiesForAllOrForNobodyThoughTheFormerMasterIsNeededAgain) {
    options.faults.loss = 0.4;
    OnlineClient &ada = AddClient(), &bob = AddClient();
    ASSERT_TRUE(Join({&ada}));
    ASSERT_TRUE(Join({&bob}));
    ASSERT_TRUE(PlayUntil([&] { return Speeds(bob).size() == 8; }, 30, Coarse));
    for (OnlineClient& client : clients) MakeImmortal(client);
    ada.isFrozen = true;
    ASSERT_TRUE(PlayUntil([&] { return bob.Room().IsMaster(); }, 5));
    bob.isFrozen = true;
    Play(4);

    const auto deathsOf = [&](int pilot) { return bob.Room().GetPlayer(pilot)->DeathCount(); };
    std::map<int, int> units, deaths;  // some may have died before
    for (auto& [pilot, speed] : Speeds(ada)) {
        units[pilot] = bob.UnitOf(pilot)->Id();
        deaths[pilot] = deathsOf(pilot);
        ada.UnitOf(pilot)->Suicide(2);
    }
    ada.isFrozen = false;
    Play(5);
    bob.isFrozen = false;
    Play(2);
    for (auto& [pilot, unit] : units)
        EXPECT_EQ(deathsOf(pilot) - deaths.at(pilot), bob.Units().GetUnit(unit) == nullptr) << pilot;
}

TEST_F(ChangeOfMaster, RacersStayOnTheirCourse) {
    options.startLevel = 10;
    OnlineClient &ada = AddClient(), &eve = AddClient(), &bob = AddClient();
    ASSERT_TRUE(Join({&ada, &eve}, VessikRoomType::PathFlight));
    OnlineClient& first = ada.Room().IsMaster() ? ada : eve;
    OnlineClient& second = &first == &ada ? eve : ada;
    Play(20, Coarse);
    second.isFrozen = true;  // so that he sees them pass no gates
    Play(14, Coarse);        // after 15 s of silence he would be out
    second.isFrozen = false;
    ASSERT_TRUE(Join({&bob}, VessikRoomType::PathFlight));
    Play(4, Coarse);  // only who has been back for 3 s takes over
    for (auto [master, heir] : {std::pair(&first, &second), std::pair(&second, &bob)}) {
        for (OnlineClient* client : {master, heir}) MakeImmortal(*client);  // nobody crashes just now
        const auto gates = NextGates(*master);
        master->Room().QuitRoom();
        ASSERT_TRUE(PlayUntil([&] { return heir->Room().IsMaster(); }, 10));
        Play(0.3f);
        const auto now = NextGates(*heir);
        for (auto& [pilot, expected] : gates) {
            ASSERT_TRUE(now.contains(pilot));
            EXPECT_EQ(std::ranges::count(expected, now.at(pilot)[0]), 1) << "he may have passed one just now";
        }
        Play(10, Coarse);
    }
}

TEST_F(ChangeOfMaster, ShipsThatWereBeingArmedGetTheRestOfTheirGuns) {
    options.searchSeconds = 1;
    OnlineClient &first = AddClient(), &second = AddClient();
    for (int frames : {1, 3}) {
        for (OnlineClient* client : {&first, &second}) client->Room().SearchRandomGame(VessikRoomType::BeginnerTdm);
        const auto isMaster = [](OnlineClient& client) {
            return client.IsInBattle() && client.Room().IsMaster() &&
                   client.Service<TaurelService>().Status() == Taurel::TaurelStatus::Joined;
        };
        ASSERT_TRUE(Await([&] { return isMaster(first) || isMaster(second); }));
        OnlineClient &leaver = isMaster(first) ? first : second, &heir = &leaver == &first ? second : first;
        for (int i = 0; i < frames; ++i) Frame(0.02f);
        leaver.Room().QuitRoom();

        ASSERT_TRUE(Await([&] { return heir.Player() && heir.Room().IsMaster(); }));
        Play(4, Coarse);
        EXPECT_EQ(SceneUnits(heir), "5 5 3 3 ") << frames;
        EXPECT_FALSE(ShipOf(heir, ShipOfTeam0)->Parts().Target) << "its guns shield it";
        heir.Room().QuitRoom();
        ASSERT_TRUE(Await([&] { return first.Shows(UiPanel::MainMenu) && second.Shows(UiPanel::MainMenu); }));
    }
    ExpectNoErrors();
}

TEST_F(ChangeOfMaster, WhatWasShotDownStaysDownThoughNobodyIsThereForAMoment) {
    OnlineClient &ada = AddClient(), &bob = AddClient();
    ASSERT_TRUE(Join({&ada}));
    ASSERT_TRUE(Await([&] { return SceneUnits(ada) == "5 5 3 3 "; }));
    MakeImmortal(ada);
    Unit& gun = *GunsOf(ada, ShipOfTeam0)[1];
    gun.IsImmortal = false;
    Ram(gun, ada.Id(), 2);
    ASSERT_TRUE(PlayUntil([&] { return SceneUnits(ada) == "4 5 3 3 "; }, 30, Coarse));

    bob.Room().SearchRandomGame(VessikRoomType::BeginnerTdm);
    ASSERT_TRUE(Await([&] { return bob.Room().RoomConnectionData() != nullptr; }));
    ada.Room().QuitRoom();
    ASSERT_TRUE(Await([&] { return bob.Player() && bob.Room().IsMaster(); }));
    Play(1, Coarse);
    EXPECT_EQ(SceneUnits(bob), "4 5 3 3 ");
    ExpectNoErrors();
}

TEST_F(ChangeOfMaster, AllSeeTheSameBattleWhoeverComesAndGoes) {
    OnlineClient &ada = AddClient(), &bob = AddClient(), &eve = AddClient();
    const auto leave = [&](OnlineClient& client) {
        client.Room().QuitRoom();
        return Await([&] { return client.Shows(UiPanel::MainMenu); });
    };
    ASSERT_TRUE(Join({&ada}));
    Play(20, Coarse);
    ASSERT_TRUE(Join({&bob}));
    ExpectAllToAgree("Bob has come");
    Play(20, Coarse);
    ASSERT_TRUE(leave(ada));
    ASSERT_TRUE(Join({&eve}));
    ExpectAllToAgree("Eve has come after the first master");
    ASSERT_TRUE(Join({&ada}));
    ExpectAllToAgree("Ada is back");
    Play(20, Coarse);
    ASSERT_TRUE(leave(bob));
    ExpectAllToAgree("the second master has left");
    ExpectNoErrors();
}

TEST_F(ChangeOfMaster, AHitIsAsStrongAsTheGunThatFired) {
    OnlineClient &ada = AddClient(), &bob = AddClient();
    ASSERT_TRUE(Join({&ada, &bob}));
    MakeImmortal(ada);
    const Weapon& gun = *bob.Player()->Data()->Status().PrimaryWeapon();

    // On an older aircraft he has the same one, and a better one at that.
    const auto better = ada.Service<TablesManager>().WeaponTable().GetDefaultWeapon(gun.Key());
    better->SetUpgradesTo(10);
    ASSERT_GT(better->MaxDamage(), 1.1f * gun.MaxDamage());
    auto& weapons = const_cast<ItemList<Weapon>&>(ada.Room().GetPlayer(bob.Id())->Weapons());
    weapons.insert(weapons.begin(), better);

    std::vector<HitRef> hits;
    ada.Player()->EventsManager().OnHit.Subscribe(ada.Player(), [&](const HitRef& hit) {
        if (hit->AttackerId == bob.Id()) hits.push_back(hit);
    });
    Unit& victim = *bob.UnitOf(ada.Id());
    const auto shoot = [&](int unitId, float damage) {
        victim.EventsManager().Hit(std::make_shared<HitData>(HitData{
            .AttackerId = bob.Id(), .TargetId = ada.Id(), .UnitId = unitId, .WeaponKey = gun.Key(), .Damage = damage}));
    };
    constexpr int Shots = 40, GoneUnit = 4711;
    const int unit = bob.Player()->Id();
    for (int i = 0; i < Shots; ++i) shoot(unit, gun.MinDamage());
    ASSERT_TRUE(PlayUntil([&] { return hits.size() >= Shots; }, 5));
    for (auto& hit : hits) EXPECT_LE(hit->Damage, gun.MaxDamage());

    // What he tells of a gun that isn't there is no stronger than the best that he has.
    hits.clear();
    ada.UnitOf(bob.Id())->Data()->Status().Weapons.clear();
    for (int unitId : {unit, GoneUnit}) shoot(unitId, 3e38f);
    ASSERT_TRUE(PlayUntil([&] { return std::ranges::count(hits, GoneUnit, &HitData::UnitId) == 1; }, 5));
    for (auto& hit : hits) EXPECT_FLOAT_EQ(hit->Damage, better->MaxDamage());
}

}  // namespace
}  // namespace Corvane::Falvora
