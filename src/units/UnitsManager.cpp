#include "units/UnitsManager.h"

#include "battle/projectiles/BombBehaviour.h"
#include "battle/projectiles/MissileBehaviour.h"
#include "battle/projectiles/RemoteProjectileBehaviour.h"
#include "engine/base/Log.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/World.h"
#include "presentation/camera/ProjectileCamera.h"
#include "units/initializers/UnitInitializer.h"

namespace Corvane::Falvora::Units {

static void GiveUnitItsData(Unit& unit, std::shared_ptr<UnitData> data, std::string_view kind, int itemKey,
                            UnitControlType controlType, int userId) {
    unit.SetData(std::move(data));
    unit.Data()->Status().userId = userId;
    unit.Data()->Status().controlType = controlType;
    unit.Object().SetName("Unit " + std::to_string(userId) + " [" + std::string(kind) + " " + std::to_string(itemKey) +
                          " - " + EnumToText(controlType) + "]");
}

static std::shared_ptr<Template> NeedTemplate(std::string_view path) {
    auto loaded = World::Current().GetAssets().Load<Template>(path);
    if (!loaded) throw InvalidOperationError("There is no template " + std::string(path));
    return loaded;
}

UnitsManager::UnitsManager(ICoroutineRunner& coroutineRunner, DollsManager& dollsManager, std::string_view unitTemplate)
    : _coroutineRunner(coroutineRunner),
      _dollsManager(dollsManager),
      _unitTemplate(NeedTemplate(unitTemplate)),
      _projectileTemplate(NeedTemplate("Projectile")) {}

// ---- units ----

Unit& UnitsManager::CreateUnit() {
    return World::Current().Instantiate<Unit>(*_unitTemplate);
}

void UnitsManager::InitUnit(Unit& result, std::shared_ptr<Aircraft> aircraft, UnitControlType controlType, int userId) {
    GiveUnitItsData(result, std::make_shared<AircraftUnitData>(aircraft), "Aircraft", aircraft->Key(), controlType,
                    userId);
    _dollsManager.LoadDoll(*aircraft, StartWithDoll(result));
}

void UnitsManager::InitUnit(Unit& result, std::shared_ptr<Structure> structure, UnitControlType controlType,
                            int userId) {
    GiveUnitItsData(result, std::make_shared<StructureUnitData>(structure), "Structure", structure->Key(), controlType,
                    userId);
    _made[structure] = &result;
    _dollsManager.LoadDoll(*structure, StartWithDoll(result));
}

void UnitsManager::InitUnit(Unit& result, std::shared_ptr<AirDefence> airDefence, UnitControlType controlType,
                            int userId) {
    GiveUnitItsData(result, std::make_shared<AirDefenceUnitData>(airDefence), "AirDefence", airDefence->Key(),
                    controlType, userId);
    _made[airDefence] = &result;
    _dollsManager.LoadDoll(*airDefence, StartWithDoll(result));
}

void UnitsManager::InitUnit(Unit& result, std::shared_ptr<Mothership> mothership, MothershipModel model,
                            UnitControlType controlType, int userId) {
    GiveUnitItsData(result, std::make_shared<MothershipUnitData>(mothership), "Mothership", mothership->Key(),
                    controlType, userId);
    _made[mothership] = &result;
    _dollsManager.LoadDoll(*mothership, model, StartWithDoll(result));
}

DollsManager::DollCallback UnitsManager::StartWithDoll(Unit& unit) {
    return {this, [this, unit = Ref(&unit)](const DollsManager::Doll& model) {
                _coroutineRunner.StartLocalCoroutine(StartUnit(unit, model));
            }};
}

Routine UnitsManager::StartUnit(Ref<Unit> unit, DollsManager::Doll model) {
    co_await NextFrame();
    if (unit.IsDestroyed()) co_return;
    if (!model) {
        Log::Error(unit->Object().Name() + " has no visual model");
        co_return;
    }
    unit->SetDoll(*model);
    co_await NextFrame();
    if (unit.IsDestroyed()) co_return;
    UnitInitializer::InitUnit(*unit, unit->Data()->Status().controlType);
    unit->Init();
    if (unit.IsDestroyed()) co_return;  // by somebody who was told
    OnUnitCreated(*unit);
}

// ---- projectiles ----

static void AddOwnFlight(SceneObject& object, const Weapon& weapon) {
    auto& body = object.Add<RigidBody>();
    body.SetContinuous(true);
    body.SetReporting(true);
    switch (weapon.Behaviour()) {
        case ProjectileBehaviourType::Cannon:
            return;
        case ProjectileBehaviourType::Missile:
            return object.Add<MissileBehaviour>().SetRigidbody(body);
        case ProjectileBehaviourType::Rocket:
            return object.Add<RocketBehaviour>().SetRigidbody(body);
        case ProjectileBehaviourType::Bomb:
            return object.Add<BombBehaviour>().SetRigidbody(body);
    }
    throw ArgumentOutOfRangeError("Behaviour", EnumToText(weapon.Behaviour()));
}

static void AddFlightBehaviour(Projectile& projectile, UnitControlType controlType) {
    switch (controlType) {
        case UnitControlType::ProjectileManual:
            return;
        case UnitControlType::ProjectileRemote:
            projectile.Object().Add<RemoteProjectileBehaviour>();
            return;
        case UnitControlType::ProjectileAuto:
            AddOwnFlight(projectile.Object(), *projectile.Weapon());
            if (projectile.Weapon()->EnableCCTV()) projectile.Object().Add<ProjectileCamera>();
            return;
        default:
            throw ArgumentOutOfRangeError("projectileControlType", EnumToText(controlType));
    }
}

Projectile& UnitsManager::CreateProjectile() {
    return World::Current().Instantiate<Projectile>(*_projectileTemplate);
}

void UnitsManager::InitProjectile(Projectile& projectile, std::shared_ptr<Weapon> weapon,
                                  UnitControlType projectileControlType) {
    projectile.SetWeapon(std::move(weapon));
    const auto start = [this, projectile = Ref(&projectile), projectileControlType](const DollsManager::Doll& model) {
        _coroutineRunner.StartLocalCoroutine(StartProjectile(projectile, projectileControlType, model));
    };
    _dollsManager.LoadDoll(projectile, {this, start});
}

Routine UnitsManager::StartProjectile(Ref<Projectile> projectile, UnitControlType controlType,
                                      DollsManager::Doll model) {
    co_await NextFrame();
    if (projectile.IsDestroyed()) co_return;
    if (!model) {
        Log::Error("The projectile of " + projectile->Weapon()->ResourcesName() + " has no visual model");
        co_return;
    }
    projectile->SetDoll(*model);
    co_await NextFrame();
    if (projectile.IsDestroyed()) co_return;
    AddFlightBehaviour(*projectile, controlType);
    projectile->Init();
}

}  // namespace Corvane::Falvora::Units
