#include "battle/OfflineEntitiesCreator.h"

#include <algorithm>

#include "battle/projectiles/OfflineProjectileEventsManager.h"
#include "units/DefaultUnitEventsManager.h"

namespace Corvane::Falvora::Battle {

OfflineEntitiesCreator::OfflineEntitiesCreator(ICoroutineRunner& coroutineRunner, RoomManager& roomManager,
                                               DollsManager& dollsManager)
    : BattleEntitiesCreator(coroutineRunner, dollsManager), _roomManager(roomManager) {
    _initialized = true;
}

template <class EventsManager>
Unit& OfflineEntitiesCreator::CreateUnitContainer(const Vector3& position, const Quaternion& rotation) {
    Unit& unit = CreateUnit();
    unit.SetIdProvider(std::make_unique<OfflineIdProvider>(_unitIdCount++));
    unit.Object().SetPose(position, rotation);
    unit.SetEventsManager(std::make_unique<EventsManager>(unit.Object()));
    return unit;
}

Unit& OfflineEntitiesCreator::CreateUnit(int ownerId, int aircraftId, UnitControlType controlType,
                                         const Vector3& position, const Quaternion& rotation) {
    const auto owner = _roomManager.GetPlayer(ownerId);
    const auto& aircrafts = owner->Aircrafts();
    const auto found = std::find_if(aircrafts.begin(), aircrafts.end(),
                                    [&](const auto& aircraft) { return aircraft->Id() == aircraftId; });
    if (found == aircrafts.end()) throw ArgumentError("The user has no aircraft " + std::to_string(aircraftId));
    return CreateUnit(ownerId, *found, controlType, position, rotation);
}

Unit& OfflineEntitiesCreator::CreateUnit(int ownerId, std::shared_ptr<Aircraft> aircraft, UnitControlType controlType,
                                         const Vector3& position, const Quaternion& rotation) {
    Unit& unit = CreateUnitContainer<OfflineAircraftEventsManager>(position, rotation);
    InitUnit(unit, std::move(aircraft), controlType, ownerId);
    return unit;
}

Unit& OfflineEntitiesCreator::CreateStructure(int ownerId, int, std::shared_ptr<Structure> structure,
                                              UnitControlType controlType, const Vector3& position,
                                              const Quaternion& rotation) {
    Unit& unit = CreateUnitContainer<OfflineStructureEventsManager>(position, rotation);
    InitUnit(unit, std::move(structure), controlType, ownerId);
    return unit;
}

Unit& OfflineEntitiesCreator::CreateAirDefence(int ownerId, std::shared_ptr<AirDefence> airDefence, int,
                                               const Vector3& position, const Quaternion& rotation) {
    Unit& unit = CreateUnitContainer<OfflineStructureEventsManager>(position, rotation);
    InitUnit(unit, std::move(airDefence), UnitControlType::StructureBot, ownerId);
    return unit;
}

Unit& OfflineEntitiesCreator::CreateMothership(int ownerId, int, std::shared_ptr<Mothership> mothership,
                                               MothershipModel model, UnitControlType controlType,
                                               const Vector3& position, const Quaternion& rotation) {
    Unit& unit = CreateUnitContainer<OfflineMothershipEventsManager>(position, rotation);
    InitUnit(unit, std::move(mothership), model, controlType, ownerId);
    return unit;
}

Projectile& OfflineEntitiesCreator::CreateProjectile(int, std::shared_ptr<Weapon> weapon, const Vector3& position,
                                                     const Quaternion& rotation) {
    Projectile& projectile = CreateProjectile();
    projectile.SetEventsManager(std::make_unique<OfflineProjectileEventsManager>(projectile));
    InitProjectile(projectile, std::move(weapon), UnitControlType::ProjectileAuto);
    projectile.Object().SetPose(position, rotation);
    return projectile;
}

}  // namespace Corvane::Falvora::Battle
