#pragma once

#include "battle/BattleUnitsHolder.h"
#include "battle/EnemyVisibilityService.h"
#include "battle/IBotDifficulty.h"
#include "battle/OfflineEntitiesCreator.h"
#include "battle/TargetsManager.h"
#include "battle/UnitsCreationListener.h"
#include "battle/areas/AreaOfEffect.h"
#include "battle/projectiles/ProjectileAggregator.h"
#include "battle/projectiles/RocketTrapsManager.h"
#include "core/CoroutineRunner.h"
#include "core/SceneLoader.h"
#include "core/SkinManager.h"
#include "data/tables/MapsTable.h"
#include "engine/EngineTypes.h"
#include "engine/input/Input.h"
#include "engine/physics/RigidBody.h"
#include "flight/PhysicalAircraft.h"
#include "game/KnownGameTypes.h"
#include "presentation/destruction/ExplosionsPool.h"
#include "services/application/AbTestsService.h"
#include "tests/data/GameServerTest.h"
#include "units/ai/AircraftAiController.h"
#include "units/ai/FlightAssistant.h"
#include "units/aircraft/AircraftInputController.h"

namespace Corvane::Falvora {

/// An offline battle of the player (user 500, team 0) and computer pilots (from 501 on; the odd ones in team 1), in an
/// empty sky. Everybody has a Finch with a cannon and missiles, whose models lie beside the tests. It hangs where it
/// was put, and the test holds stick and triggers and writes the instruments, unless `areFlown` says otherwise.
///
///     Unit& unit = Create(500);
///     Start();
class BattleTest : public GameServerTest, public IBotDifficulty {
protected:
    explicit BattleTest(Assets& models = TestModels()) : GameServerTest(&models) {
        tables.data.gameData.MapTemplates = {{1, Map(1, "Sky", "Sky")}};
        SignIn();
        sceneLoader.Object().SetActive(false);  // the room would have it load a map
        rooms.StartOffline(VessikRoomType::TeamDeathMatch, "Sky", 0, 0);
        rooms.OnSceneReady();

        world.rootContext = &context;
        context.AddInstance(static_cast<IBotDifficulty&>(*this));
        context.AddInstance(battleSettings);
        context.AddInstance(silentAnalytics);
        context.AddInstance(viewSettings);
        context.AddInstance<IStaticDataAccessor>(tables.data);
        context.AddInstance(rooms);
        context.AddInstance(profile);
        context.AddInstance(updater);
        context.AddInstance(world.Create("Routines").Add<CoroutineRunner>()).As<ICoroutineRunner>();
        context.Add<AbTestsService>();
        context.Add<SkinManager>();
        context.Add<DollsManager>();
        context.Add<TargetsManager>();
        context.Add<ProjectileAggregator>();
        context.Add<RocketTrapsManager>();
        context.Add<AreasOfEffectHolder>();
        context.Add<ExplosionsPool>();
        context.Add<EnemyVisibilityService>();
        context.Add<BattleUnitsHolder>();
        context.Add<OfflineEntitiesCreator>().As<IEntitiesCreator>();
        context.Add<UnitsCreationListener>();
        context.Resolve<UnitsCreationListener>().Initialize();
        units().OnUnitAdded.Subscribe(&units(), [this](Unit& unit) {
            if (!havePilots) DismissPilot(unit);
            if (!areFlown) Hold(unit);
        });
    }

    /// As at the end of a scene, units, projectiles and zones go before the services.
    ~BattleTest() override {
        std::vector<SceneObject*> left;
        for (auto& object : world.scenes->Active().Objects())
            if (object->Get<Unit>() || object->Get<Projectile>() || object->Get<AreaOfEffect>())
                left.push_back(object.get());
        for (SceneObject* object : left) object->Destroy();
        world.Frame();
    }

    static Assets& TestModels() {
        static Assets models = [] {
            AddEngineTypes();
            AddKnownGameTypes();
            KnownTypes::Add<PhysicalAircraft>();
            return Assets("tests/units/assets");
        }();
        return models;
    }

    /// Without model and controllers as yet.
    Unit& Create(int userId, const Vector3& position = {0, 1000, 0},
                 UnitControlType controlType = UnitControlType::AircraftBot) {
        const auto owner = rooms.GetPlayer(userId);
        Unit& unit = creator().CreateUnit(userId, owner->Aircrafts().at(0), controlType, position, NoRotation);
        unit.Data()->Status().TeamId = owner->Team();
        return unit;
    }
    /// Until everybody is ready, with weapons.
    void Start() { world.Frames(20); }

    static void DismissPilot(Unit& unit) {
        if (auto* pilot = unit.FindController<AircraftAiController>()) unit.Object().DestroyComponent(*pilot);
        if (auto* assistant = unit.FindController<FlightAssistant>()) unit.Object().DestroyComponent(*assistant);
    }
    static void Hold(Unit& unit) {
        if (auto* aircraft = unit.Doll()->Get<PhysicalAircraft>()) aircraft->SetEnabled(false);
        if (auto* body = unit.Object().Get<RigidBody>()) body->SetKinematic(true);
        if (auto* controls = unit.FindController<AircraftInputController>()) unit.Object().DestroyComponent(*controls);
    }

    OfflineEntitiesCreator& creator() { return context.Resolve<OfflineEntitiesCreator>(); }
    BattleUnitsHolder& units() { return context.Resolve<BattleUnitsHolder>(); }

    static HitRef MakeHit(int attacker, float damage) {
        auto hit = std::make_shared<HitData>();
        hit->AttackerId = attacker;
        hit->Damage = damage;
        return hit;
    }

    float CalculateDifficultyOfBot(int) override { return difficulty; }
    float difficulty = 1;
    bool areFlown = false;
    bool havePilots = false;  // computer pilots decide and steer; for aircraft that are flown

    Input& input = world.AddPart<Input>();
    BattleSettings battleSettings;
    BattleViewSettings viewSettings;
    MapsTable maps{tables.data};
    SceneLoader& sceneLoader = world.Create("SceneLoader").Add<SceneLoader>();
    RoomManager rooms{tables.data, server, battleSettings, profile, sceneLoader, maps, tables.manager, silentAnalytics};
    Context context{"BATTLE"};
};

}  // namespace Corvane::Falvora
