#include <fstream>

#include "battle/areas/AreasOfEffectHolder.h"
#include "battle/bots/BotManager.h"
#include "battle/events/BattleEventsCenter.h"
#include "battle/modes/MothershipBattle.h"
#include "battle/modes/TeamDeathmatchBattle.h"
#include "battle/modes/UfoService.h"
#include "battle/path/PathFlightManager.h"
#include "core/SceneLoader.h"
#include "core/scene/GameLayers.h"
#include "data/DynamicServer.h"
#include "data/StaticGameConfig.h"
#include "data/tables/TablesManager.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "flight/PhysicalAircraft.h"
#include "net/TaurelService.h"
#include "presentation/camera/ObserverManager.h"
#include "presentation/dolls/StructureDollDataHolder.h"
#include "server/content/Content.h"
#include "tests/server/OfflineBattle.h"
#include "units/targets/TargetController.h"

namespace Corvane::Falvora {
namespace {

using Tdm = TeamDeathmatchBattle;

class BattleModeTest : public OfflineBattleTest {
protected:
    using enum VessikRoomType;

    /// Those that live, of one kind or of all.
    template <class Data = UnitData>
    std::vector<Unit*> Living(int owner) {
        std::vector<Unit*> found;
        for (auto& unit : Units().GetUnitsById(owner))
            if (dynamic_cast<Data*>(unit->Data().get()) && !unit->Data()->Status().IsDead) found.push_back(unit.Get());
        return found;
    }
    void Score(int userId, BattleEvent event, int times) {
        for (int i = 0; i < times; ++i) Get<IBattleEventsSyncronizer>().SendBattleEvent(event, userId);
    }
    bool Ends() {
        return FlyUntil([&] { return Room().Finished(); }, 0.6f);
    }
    BattleOutcome Outcome() { return Room().RoundResults()->Outcome; }
    void MakeMaster(int userId) { Get<DynamicServer>().OnMasterClientUpdated(userId); }
    /// Down to land or sea.
    float HeightOverGround(const Vector3& place, const SceneObject* leftOut = nullptr) {
        constexpr float Sky = 5000;
        const auto hit = Physics::Raycast({place.x, Sky, place.z}, -Axis::Up, 2 * Sky,
                                          Layers::MaskOf({"Default", "Water"}), Triggers::Ignore, leftOut);
        return hit ? place.y - hit.point.y : -Sky;
    }

    /// First its guns, then itself.
    void Sink(int owner) {
        for (Unit* gun : Living<StructureUnitData>(owner)) Kill(*gun, PlayerId());
        const Ref<Unit> ship = Living<MothershipUnitData>(owner).at(0);
        ASSERT_TRUE(FlyUntil([&] { return ship->MothershipData()->State == MothershipState::Weak; }, 10, 0.1f));
        Fly(0.1f);
        Kill(*ship, PlayerId());
        EXPECT_TRUE(ship->Data()->Status().IsDead);
    }
};

// ---- the maps ----

class BattleMapTest : public BattleModeTest, public testing::WithParamInterface<std::string> {
protected:
    std::vector<VessikRoomType> OfferedModes() {
        const auto content = Server::Content::Load(options.content);
        const int map = Get<BattleSettings>().mapKey;
        std::vector<VessikRoomType> modes;
        for (VessikRoomType mode : {TeamDeathMatch, BeginnerTdm, DeathMatch, Mothership, PathFlight})
            if (std::ranges::count(content.FindMode(mode)->maps, map) > 0) modes.push_back(mode);
        return modes;
    }

    void CheckAircraft() {
        ASSERT_TRUE(TakeOff());
        Fly(0.3f, 0.1f);
        for (auto& participant : Room().AllProfiles()) {
            if (participant->Id() < 0) continue;
            ASSERT_EQ(Living(participant->Id()).size(), 1u) << participant->Name();
            const Unit& unit = *Living(participant->Id())[0];
            EXPECT_FALSE(unit.SpawnedAt()->Name().starts_with("Default"));
            EXPECT_EQ(unit.TeamId(), participant->Team());
            EXPECT_GT(HeightOverGround(unit.SpawnedAt()->Object().Position()), 250)
                << unit.SpawnedAt()->Object().Name();
        }
    }
    static bool HasHullAtItsOrigin(const Unit& ship) {
        constexpr float Fuse = 22;  // of the lightest missile
        std::array<Collider*, 20> near;
        const int count = Physics::OverlapSphere(ship.Object().Position(), Fuse, near, GameLayers::Solid);
        return std::any_of(near.begin(), near.begin() + count,
                           [&](const Collider* collider) { return collider->Object().IsChildOf(ship.Object()); });
    }
    /// Of a ship's origin over the ground or the sea; none for what flies.
    static std::optional<float> HeightOf(const Unit& ship) {
        const MothershipModel model = dynamic_cast<const MothershipSpawnPoint&>(*ship.SpawnedAt()).Model();
        if (model == MothershipModel::FlyingFortressCarrier) return std::nullopt;
        return model == MothershipModel::Nimitz ? 12 : 56;
    }
    void CheckDefences() {
        for (int owner : {Tdm::MOTHERSHIP_OWNER_0_ID, Tdm::MOTHERSHIP_OWNER_1_ID}) {
            ASSERT_EQ(Living<MothershipUnitData>(owner).size(), 1u);
            const Unit& ship = *Living<MothershipUnitData>(owner)[0];
            EXPECT_TRUE(HasHullAtItsOrigin(ship)) << "there missiles fly to";
            const Vector3 at = ship.Object().Position();
            EXPECT_GT(HeightOverGround(at), 10) << "on a flat way they would end before it";
            const float ground = at.y - HeightOverGround(at);
            if (const auto height = HeightOf(ship))
                EXPECT_NEAR(at.y, ground + *height, 1.5f) << ship.SpawnedAt()->Object().Name() << " belongs there";
            EXPECT_EQ(Living<StructureUnitData>(owner).size(), 4u);
        }
        for (int owner : {Tdm::AIR_DEFENCE_OWNER_0_ID, Tdm::AIR_DEFENCE_OWNER_1_ID}) {
            EXPECT_EQ(Living(owner).size(), 3u);
            for (Unit* gun : Living(owner)) {
                EXPECT_GT(HeightOverGround(gun->Object().Position()), 1) << "likewise";
                const Vector3 place = gun->Doll()->FindBelow("Mount")->Position();
                const float ground = place.y - HeightOverGround(place);
                EXPECT_NEAR(place.y, ground, 1.5f) << gun->SpawnedAt()->Object().Name() << " belongs on the ground";
                EXPECT_GT(gun->Data()->Status().DangerValue, 0)
                    << gun->SpawnedAt()->Object().Name() << " is alone: computer pilots leave the fight for it";
            }
        }
    }
    void CheckRoute() {
        const PathFlightPoint* first = Get<PathFlightManager>().GetActualPoint(PlayerId());
        ASSERT_TRUE(first) << "a race needs a route";
        for (auto& point : first->Object().GetAbove<PathFlightRoute>()->Points)
            EXPECT_GT(HeightOverGround(point->Transform().Position()), 150);
    }
};

TEST_P(BattleMapTest, EverybodyTakesHisPlaceInEachModeThatTheServerOffers) {
    ASSERT_TRUE(Begin({.mode = WeaponTesting, .map = GetParam()}));
    for (VessikRoomType mode : OfferedModes()) {
        SCOPED_TRACE(EnumToText(mode));
        ASSERT_TRUE(Begin({.mode = mode, .map = GetParam(), .bots = mode == PathFlight ? 5 : 9}));
        const SceneObject& hinge = Get<PlayerCamera>().HingeTransform();
        EXPECT_TRUE(hinge.GetAbove<ObserverPoint>());
        EXPECT_GT(HeightOverGround(hinge.Position()), 50);
        Fly(4.6f, 0.1f);
        CheckAircraft();
        EXPECT_FALSE(hinge.GetAbove<ObserverPoint>());
        if (mode == TeamDeathMatch || mode == BeginnerTdm) CheckDefences();
        if (mode == PathFlight) CheckRoute();
        EXPECT_EQ(Get<AreasOfEffectHolder>().AllAreas().size(), mode == PathFlight ? 0u : 2u) << "restore zones";
        if (mode != Mothership) continue;
        for (int owner : {MothershipBattle::MOTHERSHIP_OWNER_0_ID, MothershipBattle::MOTHERSHIP_OWNER_1_ID})
            EXPECT_EQ(Living<MothershipUnitData>(owner).size(), 1u);
    }
}

/// Their places are written down by hand, and the land changes under them.
TEST_P(BattleMapTest, LandmarksStandOnTheGround) {
    constexpr float Rim = 1.5f, Slack = 2.5f;  // m
    ASSERT_TRUE(Begin({.mode = WeaponTesting, .map = GetParam()}));
    const auto& objects = run->game.world.scenes->Active().Objects();
    const auto found = std::ranges::find(objects, "Landmarks", [](auto& object) { return object->Name(); });
    ASSERT_NE(found, objects.end());
    for (auto& landmark : (*found)->Children()) {
        const MeshRenderer* shown = landmark->Get<MeshRenderer>();
        if (!shown || landmark->Name().starts_with("Balloon")) continue;
        if (landmark->Name().starts_with("Air")) continue;  // the lights before a runway may stand on masts
        std::vector<Vector3> points;
        for (auto& vertex : shown->mesh->Vertices()) points.push_back(landmark->PointToWorld(vertex.position));
        const float bottom = std::ranges::min(points, {}, &Vector3::y).y;
        float gap = 0;
        for (const Vector3& point : points)
            if (point.y < bottom + Rim) gap = std::max(gap, HeightOverGround(point, found->get()));
        EXPECT_LT(gap, Slack) << landmark->Name() << " hangs in the air";
    }
}

static std::vector<std::string> AllMaps() {
    const auto battle = Server::Json::parse(std::ifstream("server/data/battle.json"));
    std::vector<std::string> names;
    for (auto& map : battle["maps"]) names.push_back(map["name"]);
    return names;
}

INSTANTIATE_TEST_SUITE_P(Maps, BattleMapTest, testing::ValuesIn(AllMaps()), [](const auto& map) { return map.param; });

// ---- how battles end ----

TEST_F(BattleModeTest, ATeamDeathmatchEndsWithTheLastPointOrTheLastSecond) {
    ASSERT_TRUE(Begin({.mode = TeamDeathMatch, .map = "Dunes", .bots = 3}));
    const int enemy = PlayerId() + 1, otherEnemy = PlayerId() + 3;
    const int allButOne = Room().GetCountToWin() / 10 - 1;  // kills
    Score(enemy, BattleEvent::ScoreKill, allButOne - 5);
    Score(otherEnemy, BattleEvent::ScoreKill, 5);
    Score(otherEnemy, BattleEvent::Assist, 3);
    Score(PlayerId(), BattleEvent::ScoreKill, allButOne);
    EXPECT_FALSE(Ends()) << "he lacks ten points, they lack one";
    Score(PlayerId(), BattleEvent::ScoreKill, 1);
    ASSERT_TRUE(Ends());
    EXPECT_EQ(Outcome(), BattleOutcome::Victory);

    ASSERT_TRUE(Begin({.mode = BeginnerTdm, .map = "Dunes", .duration = 4}));
    Score(enemy, BattleEvent::Assist, 1);
    Fly(2, 0.1f);
    EXPECT_FALSE(Room().Finished());
    ASSERT_TRUE(FlyUntil([&] { return Room().Finished(); }, 2.6f, 0.1f));
    EXPECT_EQ(Outcome(), BattleOutcome::Defeat);
    Fly(2, 0.1f);
    EXPECT_TRUE(Living(enemy).empty()) << "nobody takes off after the end";
}

TEST_F(BattleModeTest, ADeathmatchEndsWhenOneAloneHasThePoints) {
    ASSERT_TRUE(Begin({.mode = DeathMatch, .map = "Dunes", .bots = 3}));
    ASSERT_TRUE(TakeOff());
    Fly(0.2f);
    const int sameTeam = PlayerId() + 2;                    // teams are numbers here, without a meaning
    const int allButOne = Room().GetCountToWin() / 10 - 1;  // kills
    for (int i = 0; i <= 3; ++i) Score(PlayerId() + i, BattleEvent::ScoreKill, allButOne);
    EXPECT_FALSE(Ends());
    Kill(*Living(sameTeam).at(0), PlayerId());
    EXPECT_TRUE(Ends());
    EXPECT_EQ(Outcome(), BattleOutcome::Victory);
}

TEST_F(BattleModeTest, AMothershipBattleEndsWithAMothershipOfAnyLevel) {
    ASSERT_TRUE(Begin({.mode = Mothership, .map = "Dunes", .bots = 0}));
    ASSERT_TRUE(TakeOff());
    const int enemy = MothershipBattle::MOTHERSHIP_OWNER_1_ID;
    Unit& ship = *Living<MothershipUnitData>(enemy).at(0);
    ship.MothershipData()->Constant()->SetUpgradesTo(3);
    ASSERT_GT(ship.MothershipData()->Constant()->CannonsCount(), int(Living<StructureUnitData>(enemy).size()));
    Kill(ship, PlayerId());
    EXPECT_FALSE(Ends()) << "its guns shield it";
    Sink(enemy);
    ASSERT_TRUE(Ends());
    EXPECT_EQ(Outcome(), BattleOutcome::Victory);
}

TEST_F(BattleModeTest, ARaceEndsAtTheLastCheckpoint) {
    ASSERT_TRUE(Begin({.mode = PathFlight, .map = "Highlands", .bots = 0}));
    ASSERT_TRUE(TakeOff());
    const auto passNext = [&] {
        const SceneObject& gate = Get<PathFlightManager>().GetActualPoint(PlayerId())->Transform();
        Player()->Doll()->Get<PhysicalAircraft>()->SetForcedPosition(gate.Position(), gate.Forward(), 180);
        Fly(0.1f);
    };
    for (int i = 1; i < Room().GetCountToWin(); ++i) passNext();
    EXPECT_FALSE(Ends());
    passNext();
    ASSERT_TRUE(Ends());
    EXPECT_EQ(Outcome(), BattleOutcome::Victory);
}

TEST_F(BattleModeTest, TheWeaponRangeTellsWhatThePlayersHitsHaveDone) {
    ASSERT_TRUE(Begin({.mode = WeaponTesting, .map = "Dunes", .duration = 10, .bots = 1}));
    ASSERT_TRUE(TakeOff());
    Fly(0.2f);
    const int enemy = PlayerId() + 1;
    Unit& victim = *Living(enemy).at(0);
    for (float time : {1.0f, 3.0f}) {
        const auto hit = std::make_shared<HitData>(HitData{PlayerId(), enemy, 0, 276, 20, time});
        Player()->Data()->Battle().RegisterOutcomingHit(hit);
        victim.EventsManager().Hit(hit);
    }
    victim.Suicide(1);
    Fly(0.1f);
    const std::string hit = FormatText("Hit: attacker {0}, target {1}, weapon Hail 20, damage 20", PlayerId(), enemy);
    EXPECT_EQ(std::ranges::count(run->log.Lines(), hit, &LogLine::text), 2);
    EXPECT_TRUE(run->log.Has(LogLevel::Information, "Total damage: 40, duration: 2, dps: 20"));
    EXPECT_TRUE(FlyUntil([&] { return Room().Finished(); }, 6, 0.1f));
}

// ---- what belongs to the map ----

/// Nor is he blind where his barrel looks over a knoll.
TEST_F(BattleModeTest, AGunnerOfAirDefenceSeesNobodyThroughAMountain) {
    ASSERT_TRUE(Begin({.mode = TeamDeathMatch, .map = "Fjord", .bots = 0}));
    ASSERT_TRUE(TakeOff());
    const Target& player = *Player()->Parts().Target;
    const Layers::Mask land = GameLayers::Solid & ~Layers::MaskOf({"LocalPlayer", "Enemy"});
    for (Unit* gun : Living(Tdm::AIR_DEFENCE_OWNER_1_ID)) {
        TargetController& eyes = *gun->Parts().TargetController;
        const Vector3 barrel = gun->StructureDataHolder()->Barrel()->Position();
        for (float bearing = 0; bearing < 360; bearing += 10) {
            Player()->Object().SetPosition(barrel + FromEulerDegrees(0, bearing, 0) * Axis::Forward * 800.0f);
            if (HeightOverGround(player.Position()) < 20) continue;
            for (std::size_t i = 0; i < eyes.AllTargets().size(); ++i) eyes.OnFrame();
            const auto seen = std::ranges::find(eyes.AllTargets(), &player, &TargetInfo::Target);
            EXPECT_EQ((*seen)->Obstacle, bool(Physics::Linecast(player.GetCenterPosition(), barrel, land)))
                << gun->SpawnedAt()->Object().Name() << ", " << bearing << " degrees";
        }
    }
}

/// Its gunner fires as soon as he sees somebody, and a missile without a lock flies at nobody.
TEST_F(BattleModeTest, MissilesOfAirDefenceFlyAtWhomTheyAreFiredAt) {
    ASSERT_TRUE(Begin({.mode = TeamDeathMatch, .map = "Canyon", .bots = 0}));
    ASSERT_TRUE(TakeOff());
    for (Unit* launcher : Living(Tdm::AIR_DEFENCE_OWNER_1_ID)) {
        if (!launcher->Data()->Status().SecondaryWeapon()) continue;
        const Vector3 above = launcher->Object().Position() + 1500.0f * Axis::Up;
        Player()->Doll()->Get<PhysicalAircraft>()->SetForcedPosition(above, Axis::Forward, 180);
    }
    EXPECT_TRUE(FlyUntil([&] { return !Player()->Data()->Battle().RegistratedMissiles().empty(); }, 8, 0.05f));
}

TEST_F(BattleModeTest, NobodyHangsBelowAShipsDeckForGood) {
    ASSERT_TRUE(Begin({.mode = TeamDeathMatch, .map = "Archipelago", .bots = 0}));
    ASSERT_TRUE(TakeOff());
    Player()->IsImmortal = true;
    const Vector3 ship = Living<MothershipUnitData>(Tdm::MOTHERSHIP_OWNER_0_ID).at(0)->Object().Position();
    const auto distance = [&] { return Distance(Player()->Object().Position(), ship); };
    Player()->Doll()->Get<PhysicalAircraft>()->SetForcedPosition(ship + Vector3(320, -2, 436), {-0.55f, 0, -0.84f},
                                                                 180);
    ASSERT_TRUE(FlyUntil([&] { return distance() < 60; }, 5));
    EXPECT_TRUE(FlyUntil([&] { return distance() > 200; }, 12));
}

TEST_F(BattleModeTest, WhoIsShotDownByAGunSeesItAboveHisMenu) {
    ASSERT_TRUE(Begin({.mode = TeamDeathMatch, .map = "Fjord", .bots = 0}));
    ASSERT_TRUE(TakeOff());
    for (const Unit* gun :
         {Living(Tdm::AIR_DEFENCE_OWNER_1_ID).at(0), Living<StructureUnitData>(Tdm::MOTHERSHIP_OWNER_1_ID).at(0)}) {
        ASSERT_TRUE(TakeOff());
        Player()->EventsManager().Hit(
            std::make_shared<HitData>(HitData{.AttackerId = gun->UserId(),
                                              .TargetId = PlayerId(),
                                              .UnitId = gun->Id(),
                                              .WeaponKey = 276,
                                              .Damage = Player()->Data()->Status().MaxHealth()}));
        Fly(3, 0.1f);
        const Vector3 seen = Get<PlayerCamera>().PlaneCamera()->WorldToScreen(gun->Object().Position());
        EXPECT_LT(Distance(Vector2(seen), run->game.input.ScreenSize() / 2.0f), 20) << "below it lies the menu";
    }
}

TEST_F(BattleModeTest, ChangesOfMasterNeitherDoubleNorReviveAnything) {
    ASSERT_TRUE(Begin({.mode = TeamDeathMatch, .map = "Dunes", .bots = 0}));
    MakeMaster(PlayerId());  // while they load
    ASSERT_TRUE(TakeOff());
    const auto changeMaster = [&] {
        const std::size_t count = Units().GetUnits().size();
        MakeMaster(PlayerId() + 1);
        Fly(0.2f);
        for (Unit* gun : Living<StructureUnitData>(Tdm::MOTHERSHIP_OWNER_0_ID))
            EXPECT_EQ(gun->Data()->Status().controlType, UnitControlType::StructureRemote);
        MakeMaster(PlayerId());
        Fly(0.4f);
        EXPECT_LE(Units().GetUnits().size(), count);
    };
    changeMaster();
    EXPECT_EQ(Units().GetUnits().size(), 1u + 2 * (1 + 4 + 3));

    int deaths = 0;
    Get<BattleEventsCenter>().OnKill.Subscribe(&Units(), [&](auto&&...) { ++deaths; });
    for (int owner : {Tdm::MOTHERSHIP_OWNER_0_ID, Tdm::MOTHERSHIP_OWNER_1_ID}) Sink(owner);
    for (int owner : {Tdm::AIR_DEFENCE_OWNER_0_ID, Tdm::AIR_DEFENCE_OWNER_1_ID})
        for (Unit* gun : Living(owner)) Kill(*gun, PlayerId());
    EXPECT_EQ(deaths, 16) << "each once";
    EXPECT_EQ(Room().GetPlayer()->MothershipKillCount(), 2);
    EXPECT_EQ(Room().GetPlayer()->GetEventsCount(BattleEvent::MothershipCannonKill), 8);
    EXPECT_EQ(Room().GetPlayer()->AirDefenceKillCount(), 14) << "deck guns count, too";

    const auto areGone = [&] {
        return std::ranges::all_of(Units().GetUnits(), [](auto& unit) { return unit->UserId() > 0; });
    };
    Player()->IsImmortal = true;
    ASSERT_TRUE(FlyUntil(areGone, 30, 0.1f));
    changeMaster();
    EXPECT_TRUE(areGone());
}

TEST_F(BattleModeTest, TheTutorialMayKeepTheSkyEmptyForAWhile) {
    StartGame();
    const auto block = [&](bool isBlocked) {
        Get<BattleLifecycleManager>().SetSpawnsBlocked(isBlocked);
        Get<BotManager>().SetSpawnsBlocked(isBlocked);
    };
    Room().OnRoomReady.Subscribe(&Room(), [&] { block(true); });
    ASSERT_TRUE(Begin({.mode = BeginnerTdm, .map = "Dunes", .bots = 2}));
    Fly(6, 0.1f);
    EXPECT_EQ(Units().GetUnits().size(), 1u) << "the player";

    // He learns to shoot at air defence, which belongs to the same user as the map's own.
    constexpr int Key = 271, AnyId = 255;
    Unit& lesson = Get<IEntitiesCreator>().CreateAirDefence(
        Tdm::AIR_DEFENCE_OWNER_1_ID, run->Get<TablesManager>().AirDefenceTable().GetDefaultAirDefence(Key, AnyId), 1,
        {0, 500, 0}, NoRotation);
    Fly(0.2f);
    Kill(lesson, PlayerId());
    ASSERT_TRUE(FlyUntil([&] { return Units().GetUnits().size() == 1; }, 10, 0.1f));

    block(false);
    Get<BattleLifecycleManager>().ForceUpdateEntities();
    Get<BotManager>().ForceBotSpawns();
    Fly(6, 0.1f);
    EXPECT_EQ(Units().GetUnits().size(), 3u + 2 * (1 + 4 + 3));
}

TEST_F(BattleModeTest, AtNewYearAUfoComesAgainAndAgain) {
    options.holiday = int(Holidays::NewYear);
    ASSERT_TRUE(Begin({.mode = BeginnerTdm, .map = "Dunes", .bots = 0}));
    EXPECT_FALSE(Room().TryGetPlayer(UfoService::UFO_FAKE_USER_ID)) << "not for beginners";

    ASSERT_TRUE(Begin({.mode = DeathMatch, .map = "Dunes"}));
    Room().RoomData()->BattleEvents.push_back(BattleEvent::UfoShotDown);
    const auto comesWithin = [&](int seconds) {
        run->clock->seconds += seconds;  // the server's time goes on, the game's only by a frame
        return FlyUntil([&] { return !Living(UfoService::UFO_FAKE_USER_ID).empty(); }, 0.5f);
    };
    ASSERT_TRUE(TakeOff());
    EXPECT_FALSE(comesWithin(80));
    ASSERT_TRUE(comesWithin(10));
    Fly(0.2f);
    const Ref<Unit> first = Living(UfoService::UFO_FAKE_USER_ID)[0];
    EXPECT_TRUE(first->Data()->Status().Weapons.empty());
    Kill(*first, PlayerId());
    EXPECT_EQ(Room().GetPlayer()->GetEventsCount(BattleEvent::UfoShotDown), 1);
    EXPECT_EQ(Room().GetPlayer()->GetEventsCount(BattleEvent::FirstBlood), 1);
    ASSERT_TRUE(FlyUntil([&] { return !first; }, 20, 0.1f));
    EXPECT_FALSE(comesWithin(88));
    ASSERT_TRUE(comesWithin(3));

    MakeMaster(PlayerId() + 1);
    EXPECT_FALSE(comesWithin(100)) << "it is the master's";
    MakeMaster(PlayerId());
    EXPECT_FALSE(comesWithin(92));
    EXPECT_TRUE(comesWithin(3));
}

// ---- leaving ----

TEST_F(BattleModeTest, ThePlayerMayLeaveInAnyFrameWhileUnitsLoad) {
    for (int frames = 0; frames < 6; ++frames) {
        ASSERT_TRUE(Begin({.mode = TeamDeathMatch, .map = "Dunes"}));
        if (frames % 2) Fly(4.8f, 0.1f);  // when the aircraft come; else with the motherships
        for (int i = 0; i < frames; ++i) run->Frame(0.1f);
    }
    Room().QuitRoom();
    EXPECT_TRUE(
        run->Frames([&] { return run->Get<SceneLoader>().CurrentSceneName() == SceneLoader::MENU_SCENE_NAME; }));
    Fly(6, 0.1f);  // spawns that were waiting fall due
}

TEST_F(BattleModeTest, ABrokenLinkSendsThePlayerHomeWithAMessage) {
    ASSERT_TRUE(Begin({.mode = DeathMatch, .map = "Dunes", .bots = 0}));
    Get<TaurelService>().OnFailed("cut");
    Get<DynamicServer>().OnRoomQuit();  // the server has noticed it, too
    EXPECT_FALSE(Room().IsInRoom());
    ASSERT_TRUE(
        run->Frames([&] { return run->Get<SceneLoader>().CurrentSceneName() == SceneLoader::MENU_SCENE_NAME; }));
    EXPECT_EQ(run->Message(), "The connection to the battle was lost.");
}

}  // namespace
}  // namespace Corvane::Falvora
