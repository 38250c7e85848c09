#include "flight/PhysicalAircraft.h"
#include "tests/server/OnlineBattle.h"

#include <map>

#include "battle/entities/OnlineEntitiesCreator.h"
#include "battle/modes/MothershipBattle.h"
#include "battle/modes/TeamDeathmatchBattle.h"
#include "battle/modes/UfoService.h"
#include "battle/projectiles/ProjectileAggregator.h"
#include "battle/weapons/WeaponController.h"
#include "core/settings/ControlSettings.h"
#include "data/DynamicServer.h"
#include "data/IStaticDataAccessor.h"
#include "data/StaticGameConfig.h"
#include "engine/physics/RigidBody.h"
#include "net/VessikAccess.h"
#include "presentation/dolls/StructureDollDataHolder.h"
#include "units/aircraft/IInputController.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora {

namespace {

/// As many hits by his cannon as it takes; whoever steers the victim draws their damage.
void Shoot(OnlineClient& shooter, Unit& victim, float share) {
    const auto cannon = shooter.Player()->Data()->Status().PrimaryWeapon();
    const float damage = cannon->MinDamage();
    for (float left = share * victim.Data()->Status().MaxHealth(); left > 0; left -= damage)
        victim.EventsManager().Hit(std::make_shared<HitData>(HitData{
            .AttackerId = shooter.Id(), .TargetId = victim.UserId(), .WeaponKey = cannon->Key(), .Damage = damage}));
}

/// What belongs to nobody, by entity.
std::map<int, std::string> SceneUnitsOf(OnlineClient& client) {
    std::map<int, std::string> units;
    for (auto& unit : client.Units().GetUnits()) {
        if (unit->UserId() > 0) continue;
        const char* kind = unit->MothershipData() ? "ship" : unit->Object().Parent() ? "gun on deck" : "gun";
        units[unit->Id()] = FormatText("{0} of {1}, {2} %{3}", kind, unit->UserId(),
                                       int(std::round(100 * unit->Data()->Status().CurrentHealthPercent())),
                                       unit->Parts().Target ? "" : ", untouchable");
    }
    return units;
}

/// Of those who are still there.
std::map<std::pair<int, BattleEvent>, int> ScoreboardOf(OnlineClient& client) {
    std::map<std::pair<int, BattleEvent>, int> counts;
    for (int id : client.Room().OnlinePlayersIDs())
        for (auto& [event, count] : client.Room().GetPlayer(id)->AllStats())
            if (count > 0) counts[{id, event}] = count;
    return counts;
}

int CountAircraft(OnlineClient& client, UnitControlType controlType) {
    return int(std::ranges::count_if(client.Units().GetUnits(),
                                     [&](auto& unit) { return unit->Data()->Status().controlType == controlType; }));
}

/// Counts the hits that one client sees a user deal to a unit.
struct HitCounter : Tracked {
    HitCounter(Unit& victim, int attackerId) {
        victim.EventsManager().OnHit.Subscribe(
            this, [this, attackerId](const HitRef& hit) { hits += hit->AttackerId == attackerId; });
    }
    int hits = 0;
};

}  // namespace

class ThreeClients : public OnlineBattleTest {
protected:
    template <class View>
    void ExpectAllToAgree(View view) {
        const auto agrees = [&](OnlineClient& client) { return view(client) == view(clients.front()); };
        PlayUntil([&] { return std::ranges::all_of(clients, agrees); }, 5);
        for (OnlineClient& client : clients) EXPECT_EQ(view(client), view(clients.front())) << "player " << client.Id();
    }

    /// The computer pilots are left to themselves: they must not spoil what is counted.
    void Protect(OnlineClient& client) {
        for (auto& unit : client.Units().GetUnits())
            if (unit->UserId() < 0 || unit->UserId() == client.Id()) unit->IsImmortal = true;
    }

    void MeasureATurn(OnlineClient& pilot, OnlineClient& watcher) {
        pilot.Player()->Parts().InputController->SetRoll(_hand, 1);
        std::map<float, Vector3> way;  // by battle time
        std::vector<float> misses;
        float longestStep = 0, shortestStep = 1e9f, turned = 0;  // steps as shares of the pilot's own
        const Unit& shown = *watcher.UnitOf(pilot.Id());
        for (int frame = 0; frame < 150; ++frame) {
            const Vector3 wasShown = shown.Object().Position();
            const Pose was{pilot.Player()->Object().Position(), pilot.Player()->Object().Rotation()};
            Frame(Fine);
            const SceneObject& own = pilot.Player()->Object();
            way[pilot.Service<TaurelService>().BattleTime()] = own.Position();
            turned += Distance(was.rotation * Vector3(0, 0, 1), own.Forward());

            const float time = shown.Get<TaurelEntity>()->RenderingTime();
            const auto after = way.lower_bound(time);
            if (after == way.begin() || after == way.end()) continue;
            const auto before = std::prev(after);
            const Vector3 truth =
                Lerp(before->second, after->second, (time - before->first) / (after->first - before->first));
            misses.push_back(Distance(shown.Object().Position(), truth));
            const float step = Distance(shown.Object().Position(), wasShown) / Distance(own.Position(), was.position);
            longestStep = std::max(longestStep, step);
            shortestStep = std::min(shortestStep, step);
        }
        pilot.Player()->Parts().InputController->SetRoll(_hand, 0);

        ASSERT_GT(misses.size(), 100u);
        std::ranges::sort(misses);
        std::cout << "In a turn of " << turned << " rad the copy is off by " << misses[misses.size() / 2]
                  << " m (median), " << misses[misses.size() * 95 / 100] << " m (95 %), " << misses.back()
                  << " m at most; its steps are " << shortestStep << " to " << longestStep << " of the pilot's\n";
        EXPECT_GT(turned, 1);
        EXPECT_LT(misses[misses.size() * 95 / 100], 5);
        EXPECT_LT(longestStep, 3) << "it has jumped";
    }

    /// With the real cannon, from close behind.
    bool ShootUntil(OnlineClient& shooter, int victimId, const std::function<bool()>& isDone) {
        shooter.Player()->Parts().InputController->SetFireCannon(_hand, true);
        const bool hasComeTrue = PlayUntil(
            [&] {
                if (const Unit* victim = shooter.UnitOf(victimId)) {
                    const SceneObject& ahead = victim->Object();
                    RigidBody& body = *shooter.Player()->Get<RigidBody>();
                    body.SetPosition(ahead.Position() - 150.0f * shooter.Player()->Object().Forward());
                }
                return isDone();
            },
            10);
        shooter.Player()->Parts().InputController->SetFireCannon(_hand, false);
        return hasComeTrue;
    }

    void ExpectBattleGoesOnUnder(OnlineClient& master) {
        const auto before = SceneUnitsOf(master);
        ASSERT_TRUE(PlayUntil([&] { return master.Room().IsMaster(); }, 5));
        Protect(master);
        const int bots = 10 - int(std::ranges::count_if(clients, [](auto& each) { return each.Room().IsInRoom(); }));
        const auto areAllInTheAir = [&] {
            for (auto& unit : master.Units().GetUnits()) unit->IsImmortal |= unit->AircraftData() != nullptr;
            return CountAircraft(master, UnitControlType::AircraftBot) == bots;
        };
        EXPECT_TRUE(PlayUntil(areAllInTheAir, 20, Coarse));
        EXPECT_EQ(SceneUnitsOf(master), before);
        EXPECT_EQ(CountAircraft(master, UnitControlType::MothershipStatic), 2);
    }

private:
    Tracked _hand;
};

TEST_F(ThreeClients, FightOneBattleOverABadLine) {
    options.faults = {.delay = 80, .jitter = 30, .loss = 0.05, .swaps = 0.2};
    options.searchSeconds = 1;
    OnlineClient &first = AddClient(), &second = AddClient(), &eve = AddClient();
    ASSERT_TRUE(Join({&first, &second}));
    OnlineClient &ada = first.Room().IsMaster() ? first : second, &bob = &ada == &first ? second : first;
    Protect(bob);
    ada.Player()->IsImmortal = true;
    // Bob shoots only when told to: a hit under way when the counting begins would count for the others alone.
    bob.game.world.MakeCurrent();
    ControlSettings::SaveSettingValue(ControlSettingType::Autoshooting, 0);

    // Bob, who is not the master, disarms one ship, and of the other destroys a gun and damages another.
    const int enemyShip = bob.Room().GetPlayer()->Team() == 0 ? ShipOfTeam1 : ShipOfTeam0;
    const int otherShip = ShipOfTeam0 + ShipOfTeam1 - enemyShip;
    const std::size_t gunCount = GunsOf(bob, otherShip).size();
    ASSERT_GE(gunCount, 3u);
    for (auto& unit : bob.Units().GetUnits()) unit->IsImmortal = unit->AircraftData() && unit->UserId() == bob.Id();
    for (Unit* gun : GunsOf(bob, enemyShip)) Shoot(bob, *gun, 1);
    const int damagedGun = GunsOf(bob, otherShip)[1]->Id();
    Shoot(bob, *GunsOf(bob, otherShip)[0], 1);
    Shoot(bob, *GunsOf(bob, otherShip)[1], 0.2f);
    ASSERT_TRUE(PlayUntil(
        [&] { return GunsOf(bob, otherShip).size() == gunCount - 1 && ShipOf(bob, enemyShip)->Parts().Target; }, 5));
    ASSERT_TRUE(
        PlayUntil([&] { return ada.Units().GetUnit(damagedGun)->Data()->Status().CurrentHealthPercent() < 0.9f; }, 5));
    Protect(ada);

    // Eve comes late, in place of a computer pilot, and finds all that.
    ASSERT_TRUE(Join({&eve}));
    Protect(eve);
    ExpectAllToAgree(SceneUnitsOf);
    ASSERT_TRUE(SceneUnitsOf(eve)[damagedGun].starts_with("gun on deck"));
    EXPECT_LT(eve.Units().GetUnit(damagedGun)->Data()->Status().CurrentHealthPercent(), 0.9f);
    EXPECT_TRUE(ShipOf(eve, enemyShip)->Parts().Target);
    EXPECT_LE(CountAircraft(ada, UnitControlType::AircraftBot), 7);

    MeasureATurn(ada, eve);  // the master's states share the line with those of all that he steers

    // One shot is one hit, whoever watches.
    const HitCounter dealt(*bob.UnitOf(ada.Id()), bob.Id()), felt(*ada.Player(), bob.Id()),
        seen(*eve.UnitOf(ada.Id()), bob.Id());
    ASSERT_TRUE(ShootUntil(bob, ada.Id(), [&] { return dealt.hits >= 10; }));

    // One death counts once.
    ASSERT_TRUE(PlayUntil([&] { return felt.hits == dealt.hits; }, 5));
    ada.Player()->IsImmortal = false;
    Ram(*ada.Player(), bob.Id(), 2);
    ASSERT_TRUE(PlayUntil([&] { return !ada.Player() && !bob.UnitOf(ada.Id()) && !eve.UnitOf(ada.Id()); }, 5));
    EXPECT_GT(felt.hits, 10);
    EXPECT_EQ(dealt.hits, felt.hits);
    EXPECT_EQ(seen.hits, felt.hits);
    ExpectAllToAgree(ScoreboardOf);
    EXPECT_EQ(eve.Room().GetPlayer(ada.Id())->DeathCount(), 1);
    EXPECT_EQ(eve.Room().GetPlayer(bob.Id())->GetEventsCount(BattleEvent::MothershipCannonKill), int(gunCount) + 1);

    // The master leaves.
    ada.Room().QuitRoom();
    ExpectBattleGoesOnUnder(bob);
    ASSERT_TRUE(Await([&] { return ada.Shows(UiPanel::MainMenu); }));
    Remove(ada);

    // The new one hears hits on what he has taken over, and tells of them.
    for (OnlineClient* client : {&bob, &eve}) client->Units().GetUnit(damagedGun)->IsImmortal = false;
    Shoot(eve, *eve.Units().GetUnit(damagedGun), 1);
    EXPECT_TRUE(PlayUntil([&] { return !eve.Units().GetUnit(damagedGun) && !bob.Units().GetUnit(damagedGun); }, 5));
    ExpectAllToAgree(SceneUnitsOf);
    EXPECT_EQ(eve.Room().GetPlayer()->GetEventsCount(BattleEvent::MothershipCannonKill), 1);
    ExpectNoErrors();

    // He is killed without a word.
    bob.Service<VessikAccess>().Disconnect();
    std::list<OnlineClient> frozen;
    frozen.splice(frozen.end(), clients, std::ranges::find(clients, &bob, [](auto& each) { return &each; }));
    ExpectBattleGoesOnUnder(eve);
    ExpectNoErrors();
    clients.splice(clients.end(), frozen);
}

class TwoClients : public OnlineBattleTest {
protected:
    static int CountShips(OnlineClient& client) { return CountAircraft(client, UnitControlType::MothershipStatic); }
    /// Until the models of all that belongs to the map have loaded, too.
    bool JoinFirst(OnlineClient& client) {
        const auto isArmed = [&](int ship) { return !GunsOf(client, ship).empty(); };
        return Join({&client}) && Await([&] {
                   return isArmed(ShipOfTeam0) && isArmed(ShipOfTeam1) &&
                          client.UnitOf(TeamDeathmatchBattle::AIR_DEFENCE_OWNER_1_ID);
               });
    }
    void Leave(OnlineClient& client) {
        client.Room().QuitRoom();
        ASSERT_TRUE(Await([&] { return client.Shows(UiPanel::MainMenu); }));
        Remove(client);
    }
};

TEST_F(TwoClients, WhoIsMadeMasterWhileHeLoadsTakesOverTheShipsThatAreThere) {
    OnlineClient &ada = AddClient(), &bob = AddClient();
    ASSERT_TRUE(JoinFirst(ada));
    const int shipId = ShipOf(ada, ShipOfTeam0)->Id();
    bob.Room().SearchRandomGame(VessikRoomType::BeginnerTdm);
    ASSERT_TRUE(Await([&] { return bob.Room().MasterClient() == ada.Id(); }));
    ASSERT_TRUE(bob.Units().GetUnits().empty());
    bob.Service<DynamicServer>().OnMasterClientUpdated(bob.Id());

    ASSERT_TRUE(Await([&] { return CountShips(bob) >= 2; }));
    Play(1);
    EXPECT_EQ(CountShips(bob), 2);
    EXPECT_EQ(ShipOf(bob, ShipOfTeam0)->Id(), shipId);
    ExpectNoErrors();
}

TEST_F(TwoClients, WhatWasDestroyedStaysAwayForALateJoinerAlsoAsMaster) {
    OnlineClient &ada = AddClient(), &bob = AddClient();
    ASSERT_TRUE(JoinFirst(ada));
    const auto isClearedAfterABlow = [&] {
        for (const Ref<Unit>& unit : BattleUnitsHolder::UnitList(ada.Units().GetUnits()))
            if (unit->UserId() < 0 && unit->Parts().Target) Ram(*unit, unit->UserId(), 2);  // in no statistics
        return SceneUnitsOf(ada).empty();
    };
    ASSERT_TRUE(PlayUntil(isClearedAfterABlow, 30, Coarse));

    PlayUntil([&] { return ada.Service<TaurelService>().BattleTime() > 20; }, 20, Coarse);
    ASSERT_TRUE(Join({&bob}));
    Leave(ada);
    ASSERT_TRUE(Await([&] { return bob.Room().IsMaster() && bob.Player(); }));
    EXPECT_TRUE(SceneUnitsOf(bob).empty());
    ExpectNoErrors();
}

TEST_F(TwoClients, SeeTheFlyingFortressesOnTheirRoutesFromTheFirst) {
    constexpr std::array Ships{MothershipBattle::MOTHERSHIP_OWNER_0_ID, MothershipBattle::MOTHERSHIP_OWNER_1_ID};
    options.startLevel = 10;
    options.searchSeconds = 1;
    options.faults = {.delay = 80};
    for (OnlineClient* client : {&AddClient(), &AddClient()})
        client->Room().SearchRandomGame(VessikRoomType::Mothership);
    const auto isOnRoute = [](OnlineClient& client, int owner) {
        const Unit* ship = client.IsInBattle() ? ShipOf(client, owner) : nullptr;
        if (ship) EXPECT_GT(Length(ship->Object().Position()), 1000) << "in the middle of the map";
        return ship != nullptr;
    };
    EXPECT_TRUE(Await([&] {
        int seen = 0;
        for (OnlineClient& client : clients)
            for (int owner : Ships) seen += isOnRoute(client, owner);
        return seen == 4;
    }));
}

TEST_F(TwoClients, AMissileOnItsRailEndsInGoodOrderWithItsAircraft) {
    OnlineClient& ada = AddClient();
    ASSERT_TRUE(Join({&ada}));
    Unit& aircraft = *ada.Player();
    const Ref<Projectile> missile = &ada.Service<IEntitiesCreator>().CreateProjectile(
        ada.Id(), aircraft.Data()->Status().SecondaryWeapon(), aircraft.Object().Position(), NoRotation);
    missile->Object().SetParent(&aircraft.Object());
    aircraft.EventsManager().Destroy(aircraft);
    EXPECT_TRUE(PlayUntil([&] { return !missile; }, 5));
    Play(0.5f);
    ExpectNoErrors();
}

TEST_F(TwoClients, ARocketGoesOffForBothWhereItStrikes) {
    OnlineClient &ada = AddClient(), &bob = AddClient();
    ASSERT_TRUE(Join({&ada, &bob}));
    Unit& aircraft = *ada.Player();
    aircraft.IsImmortal = true;
    const auto& weapons = aircraft.Data()->Status().Weapons;
    const auto weapon = *std::ranges::find(weapons, ProjectileBehaviourType::Rocket, &Weapon::Behaviour);
    const Ref<Projectile> rocket = &ada.Service<IEntitiesCreator>().CreateProjectile(
        ada.Id(), weapon, aircraft.Object().Position(), LookRotation(-Axis::Up));
    rocket->OnInited.Subscribe(rocket.Get(), [&] { rocket->Setup(nullptr, nullptr, aircraft); });

    std::optional<Vector3> seenAt;
    const auto watch = [&] {
        for (const Ref<Projectile>& shown : bob.Service<ProjectileAggregator>().Projectiles()) {
            if (shown->Owner() != bob.UnitOf(ada.Id())) continue;
            shown->EventsManager().OnDetonate.Subscribe(shown.Get(),
                                                        [&](Projectile& it) { seenAt = it.Object().Position(); });
            return true;
        }
        return false;
    };
    ASSERT_TRUE(Await(watch));
    ASSERT_TRUE(PlayUntil([&] { return rocket->Detonated(); }, 15));
    const Vector3 struckAt = rocket->Object().Position();
    isLineCut = true;
    Play(0.3f);
    EXPECT_LT(Distance(rocket->Get<TaurelEntity>()->NetPosition(), struckAt), 25)
        << "he tells of a place in the ground";
    isLineCut = false;
    ASSERT_TRUE(PlayUntil([&] { return seenAt.has_value(); }, 2));
    constexpr float LongestSinceNews = 0.14f;  // seconds
    EXPECT_LT(Distance(*seenAt, struckAt), LongestSinceNews * weapon->Speed());
}

TEST_F(TwoClients, EachBurstIsSeenAsLongAsItIs) {
    OnlineClient &ada = AddClient(), &bob = AddClient();
    ASSERT_TRUE(Join({&ada, &bob}));
    ada.game.world.MakeCurrent();
    ControlSettings::SaveSettingValue(ControlSettingType::Autoshooting, 0);
    for (OnlineClient* client : {&ada, &bob}) client->Player()->IsImmortal = true;
    struct ShotCounter : Tracked {
        int shots = 0;
    } fired, seen;
    for (auto [client, counter] : {std::pair(&ada, &fired), std::pair(&bob, &seen)})
        client->UnitOf(ada.Id())->EventsManager().OnWeaponShoot.Subscribe(counter,
                                                                          [counter](auto&) { ++counter->shots; });
    Tracked hand;
    constexpr int Bursts = 20;
    for (int burst = 1; burst <= Bursts; ++burst) {
        fired.shots = seen.shots = 0;
        ada.Player()->Parts().InputController->SetFireCannon(hand, true);
        Play(burst < Bursts ? 0.6f : 10);  // at last until the gun can't go on
        ada.Player()->Parts().InputController->SetFireCannon(hand, false);
        Play(0.4f);
        EXPECT_NEAR(seen.shots, fired.shots, 3) << "burst " << burst;
    }
}

TEST_F(TwoClients, WhoIsHitByAnothersShipSeesItsGunsAimAndFireAtHim) {
    OnlineClient &ada = AddClient(), &bob = AddClient();
    ASSERT_TRUE(JoinFirst(ada));
    ASSERT_TRUE(Join({&bob}));
    Unit& player = *bob.Player();
    player.IsImmortal = true;
    const Unit& ship = *ShipOf(bob, player.TeamId() == 0 ? ShipOfTeam1 : ShipOfTeam0);
    player.Doll()->Get<PhysicalAircraft>()->SetForcedPosition(ship.Object().Position() + 500.0f * Axis::Up,
                                                              Axis::Forward, 180);
    Play(1.5f);  // until all gunners have looked round
    int hits = 0;
    player.EventsManager().OnHit.Subscribe(&player, [&](const HitRef& hit) {
        const Unit* gun = bob.Units().GetUnit(hit->UnitId);
        if (hit->AttackerId != ship.UserId() || !gun) return;
        ++hits;
        const SceneObject& barrel = *gun->StructureDataHolder()->Barrel();
        EXPECT_LT(AngleDegrees(barrel.Forward(), player.Object().Position() - barrel.Position()), 5);
        EXPECT_TRUE(gun->Data()->BattleInput().FirePrimary);
    });
    EXPECT_TRUE(PlayUntil([&] { return hits >= 10; }, 5));
    ExpectNoErrors();
}

TEST_F(TwoClients, APlayerWhosePhoneRingsNeitherFiresOnNorChasesAnybody) {
    OnlineClient &ada = AddClient(), &bob = AddClient();
    ASSERT_TRUE(Join({&ada, &bob}));
    for (OnlineClient* client : {&ada, &bob}) client->Player()->IsImmortal = true;
    Unit& shooter = *ada.Player();
    const StatusData& status = shooter.Data()->Status();
    const SceneObject& from = shooter.Object();
    const Ref<Projectile> missile = &ada.Service<IEntitiesCreator>().CreateProjectile(
        ada.Id(), status.SecondaryWeapon(), from.Position() - 5000.0f * from.Forward(), from.Rotation());
    ASSERT_TRUE(PlayUntil([&] { return missile->Initialized(); }, 5));
    missile->Setup(status.WeaponControllers.At(missile->Weapon()).Get(), ada.UnitOf(bob.Id())->Parts().Target.Get(),
                   shooter);
    Tracked hand;
    shooter.Parts().InputController->SetFireCannon(hand, true);

    const auto isWarned = [&, id = shooter.Id()] {
        return std::ranges::any_of(bob.Player()->Data()->Battle().RegistratedMissiles(),
                                   [id](auto& each) { return each && each->OwnerUnitId() == id; });
    };
    const auto seesHerFire = [&] { return bob.UnitOf(ada.Id())->Data()->BattleInput().FirePrimary; };
    ASSERT_TRUE(PlayUntil([&] { return isWarned() && seesHerFire(); }, 2));
    ada.isFrozen = true;
    EXPECT_TRUE(PlayUntil([&] { return !isWarned() && !seesHerFire(); }, 3));
    ada.isFrozen = false;
    EXPECT_TRUE(PlayUntil([&] { return isWarned() && seesHerFire(); }, 2));
    ExpectNoErrors();
}

TEST_F(TwoClients, BothSeeTheMastersUfoAndTheOtherMayShootItDown) {
    constexpr int Ufo = UfoService::UFO_FAKE_USER_ID;
    options.faults = {.delay = 80};
    options.holiday = int(Holidays::NewYear);
    options.startLevel = 10;
    OnlineClient &ada = AddClient(), &bob = AddClient();
    ASSERT_TRUE(Join({&ada}, VessikRoomType::DeathMatch));
    Play(0.5f);  // until she knows that she is the master, with whom its time begins anew
    ada.clock->seconds += ada.Service<IStaticDataAccessor>().GameConfig()->Project.UfoRespawnInterval;
    ASSERT_TRUE(Await([&] { return ada.UnitOf(Ufo); }));
    ada.UnitOf(Ufo)->IsImmortal = true;

    ASSERT_TRUE(Join({&bob}, VessikRoomType::DeathMatch));
    ASSERT_TRUE(Await([&] { return bob.UnitOf(Ufo); }));
    EXPECT_EQ(bob.UnitOf(Ufo)->Data()->Status().controlType, UnitControlType::AircraftRemote);
    // High above the fight, where no computer pilot's shot can be the last.
    ada.UnitOf(Ufo)->Doll()->Get<PhysicalAircraft>()->SetForcedPosition({0, 6000, 0}, Axis::Forward, 180);
    Play(0.5f);
    ada.UnitOf(Ufo)->IsImmortal = false;
    Shoot(bob, *bob.UnitOf(Ufo), 1);
    Play(0.1f);
    ASSERT_TRUE(ada.UnitOf(Ufo));
    Shoot(ada, *ada.UnitOf(Ufo), 0.001f);  // he hears of it after his own hits, and she of his after it
    EXPECT_TRUE(PlayUntil([&] { return !ada.UnitOf(Ufo) && !bob.UnitOf(Ufo); }, 10, Coarse));
    Play(0.5f);
    for (OnlineClient& client : clients)
        EXPECT_EQ(client.Room().GetPlayer(bob.Id())->GetEventsCount(BattleEvent::UfoShotDown), 1);
    ExpectNoErrors();
}

class OneClient : public OnlineBattleTest {
protected:
    void ExpectMessageAndWayOut(OnlineClient& client) {
        EXPECT_TRUE(PlayUntil([&] { return client.Popups().AnyActivePopups(); }, 25, Coarse));
        EXPECT_TRUE(Await([&] { return !client.IsInBattle(); }));
        Play(2, Coarse);
        EXPECT_TRUE(client.Popups().AnyActivePopups()) << "he has had no time to read it";
    }
};

TEST_F(OneClient, AServerThatStopsInMidBattleIsTold) {
    OnlineClient& ada = AddClient();
    ASSERT_TRUE(Join({&ada}));
    server.reset();
    ExpectMessageAndWayOut(ada);
}

TEST_F(OneClient, SoIsALineThatIsCut) {
    OnlineClient& ada = AddClient();
    ASSERT_TRUE(Join({&ada}));
    isLineCut = true;
    ExpectMessageAndWayOut(ada);
}

TEST_F(OneClient, BuildsWhatOthersAnnounceAndNothingOfWhatIsUnknown) {
    options.testCommands = true;
    OnlineClient& ada = AddClient();
    ASSERT_TRUE(Join({&ada}));
    auto& creator = dynamic_cast<OnlineEntitiesCreator&>(ada.Service<IEntitiesCreator>());
    const auto announce = [&](int type, int owner, int item) -> TaurelEntity& {
        Taurel::MessageBuffer data(16);
        data.Write(std::uint8_t(type));
        for (std::int32_t number : {owner, item, 0}) data.Write(number);
        return *creator.CreateRemoteEntity(data, {0, 3000, 0}, NoRotation);
    };
    const auto stateOf = [](Component& part) {
        Taurel::MessageBuffer state(128);
        part.Get<TaurelEntity>()->SerializeState(state);
        return state;
    };
    Unit& player = *ada.Player();
    const int aircraftId = player.AircraftData()->Profile()->Id();
    const auto missile =
        *std::ranges::find(player.Data()->Status().Weapons, ProjectileBehaviourType::Missile, &Weapon::Behaviour);

    EXPECT_THROW(announce(5, ada.Id(), aircraftId), ArgumentOutOfRangeError);
    EXPECT_THROW(announce(0, 4711, aircraftId), KeyNotFoundError);
    for (int type = 0; type <= 4; ++type) EXPECT_THROW(announce(type, ada.Id(), 4711), ArgumentError);

    // A copy of the player's aircraft takes over what he does.
    Unit& copy = *announce(0, ada.Id(), aircraftId).Get<Unit>();
    ASSERT_TRUE(PlayUntil([&] { return copy.Initialized(); }, 5));
    EXPECT_EQ(copy.Data()->Status().controlType, UnitControlType::AircraftRemote);
    Ram(player, ada.Id(), 0.25f);
    player.AircraftData()->FlightInput()->Roll = -0.5f;
    player.Data()->BattleInput().FirePrimary = true;
    player.Data()->Status().SetSecondaryWeapon(nullptr);
    Taurel::MessageBuffer state = stateOf(player);
    EXPECT_EQ(state.WrittenData(), 65);
    EXPECT_EQ(state.ReadFloat(40), -0.5f);
    copy.Get<TaurelEntity>()->ReceivePacket(state, Taurel::TaurelCommand::ObjectState, 0);
    EXPECT_EQ(copy.Data()->Status().CurrentHealth(), player.Data()->Status().CurrentHealth());
    EXPECT_EQ(copy.AircraftData()->FlightInput()->Roll, -0.5f);
    EXPECT_TRUE(copy.Data()->BattleInput().FirePrimary);
    EXPECT_EQ(copy.Data()->Status().PrimaryWeapon(), player.Data()->Status().PrimaryWeapon());
    EXPECT_EQ(copy.Data()->Status().SecondaryWeapon(), nullptr);
    EXPECT_EQ(stateOf(*ShipOf(ada, ShipOfTeam0)).WrittenData(), 36);

    // Also a shot that falls between two of his states.
    player.Data()->BattleInput().FirePrimary = false;
    stateOf(player);
    player.EventsManager().WeaponShoot(
        *player.Data()->Status().WeaponControllers.At(player.Data()->Status().PrimaryWeapon()));
    for (const bool isSeenToFire : {true, false}) {
        state = stateOf(player);
        copy.Get<TaurelEntity>()->ReceivePacket(state, Taurel::TaurelCommand::ObjectState, 0);
        EXPECT_EQ(copy.Data()->BattleInput().FirePrimary, isSeenToFire);
    }

    // The damage of a weapon is drawn anew; one that heals is refused.
    const auto tellHit = [&](Unit& victim, int attacker, float damage) {
        Taurel::MessageBuffer hit(16);
        hit.Write(std::int32_t(attacker));
        hit.Write(std::int32_t(missile->Key()));
        hit.Write(damage);
        hit.Write(std::int16_t(player.Id()));
        victim.Get<TaurelEntity>()->ReceivePacket(hit, Taurel::TaurelCommand::Hit, 0);
    };
    for (float damage : {1e6f, -5.0f}) tellHit(copy, ada.Id(), damage);
    const BattleData& battle = copy.Data()->Battle();
    ASSERT_EQ(battle.IncomingHits().size(), 1u);
    EXPECT_LE(battle.LastHit()->Damage, missile->MaxDamage());

    // Whoever has shot it down, or that it has crashed, is told just before its death, which may get lost and come
    // later.
    for (const int killer : {ShipOfTeam0, ada.Id()}) {
        Unit& victim = *announce(0, ada.Id(), aircraftId).Get<Unit>();
        ASSERT_TRUE(PlayUntil([&] { return victim.Initialized(); }, 5));
        tellHit(victim, killer, 0);
        Ram(victim, ShipOfTeam1, 0.01f);
        const std::shared_ptr<UnitData> wreck = victim.Data();
        Taurel::MessageBuffer nothing(16);
        victim.Get<TaurelEntity>()->ReceivePacket(nothing, Taurel::TaurelCommand::Die, 0);
        EXPECT_EQ(wreck->Battle().LastHit()->AttackerId, killer);
    }

    // Another's missile warns him whom it is after, and ends when the server says so.
    Projectile& own = creator.CreateProjectile(ada.Id(), missile, {0, 3000, 500}, NoRotation);
    own.Setup(nullptr, player.Parts().Target.Get(), player);
    state = stateOf(own);
    EXPECT_EQ(state.WrittenData(), 33);
    const Ref<TaurelEntity> remote = &announce(1, ada.Id(), missile->Id());
    remote->ReceivePacket(state, Taurel::TaurelCommand::ObjectState, 0);
    EXPECT_EQ(std::ranges::count(player.Data()->Battle().RegistratedMissiles(), Ref(remote->Get<Projectile>())), 1);
    const Ref<Projectile> launched = &own;
    own.EventsManager().Detonate();
    EXPECT_FALSE(launched.IsDestroyed());
    EXPECT_TRUE(PlayUntil([&] { return launched.IsDestroyed(); }, 2));
}

}  // namespace Corvane::Falvora
