/*
 * Builds units and projectiles with offline event managers, one kind of manager for each kind of
 * unit. The overloads that take an item share a path: CreateUnitContainer gives an empty unit its
 * id, pose and event manager, then InitUnit receives the item, the control type and the owner. The
 * manager has to be there before the data, because Unit::SetData subscribes to it.
 */
#include "units/LocalEntitiesCreator.h"

#include "battle/projectiles/OfflineProjectileEventsManager.h"
#include "units/DefaultUnitEventsManager.h"

namespace Corvane::Falvora::Units {

LocalEntitiesCreator::LocalEntitiesCreator(ICoroutineRunner& coroutineRunner, DollsManager& dollsManager,
                                           std::string_view unitTemplate)
    : UnitsManager(coroutineRunner, dollsManager, unitTemplate) {
    // Set here, so the creator already counts as initialized when Initialize is called; that call
    // has only OnInitialized left to do.
    _initialized = true;
}

template <class EventsManager>
Unit& LocalEntitiesCreator::CreateUnitContainer(const Vector3& position, const Quaternion& rotation) {
    Unit& unit = CreateUnit();
    // The first unit gets 0, the second 1. Each creator counts for itself, so ids are unique only
    // among the units of one creator.
    unit.SetIdProvider(std::make_unique<OfflineIdProvider>(_unitIdCount++));
    unit.Object().SetPose(position, rotation);
    unit.SetEventsManager(std::make_unique<EventsManager>(unit.Object()));
    return unit;
}

Unit& LocalEntitiesCreator::CreateUnit(int ownerId, std::shared_ptr<Aircraft> aircraft, UnitControlType controlType,
                                       const Vector3& position, const Quaternion& rotation) {
    Unit& unit = CreateUnitContainer<OfflineAircraftEventsManager>(position, rotation);
    InitUnit(unit, std::move(aircraft), controlType, ownerId);
    return unit;
}

Unit& LocalEntitiesCreator::CreateStructure(int ownerId, int, std::shared_ptr<Structure> structure,
                                            UnitControlType controlType, const Vector3& position,
                                            const Quaternion& rotation) {
    Unit& unit = CreateUnitContainer<OfflineStructureEventsManager>(position, rotation);
    InitUnit(unit, std::move(structure), controlType, ownerId);
    return unit;
}

// Air defence uses the structures' event manager, and its control type is fixed to StructureBot,
// so callers can't choose one.
Unit& LocalEntitiesCreator::CreateAirDefence(int ownerId, std::shared_ptr<AirDefence> airDefence, int,
                                             const Vector3& position, const Quaternion& rotation) {
    Unit& unit = CreateUnitContainer<OfflineStructureEventsManager>(position, rotation);
    InitUnit(unit, std::move(airDefence), UnitControlType::StructureBot, ownerId);
    return unit;
}

Unit& LocalEntitiesCreator::CreateMothership(int ownerId, int, std::shared_ptr<Mothership> mothership,
                                             MothershipModel model, UnitControlType controlType,
                                             const Vector3& position, const Quaternion& rotation) {
    Unit& unit = CreateUnitContainer<OfflineMothershipEventsManager>(position, rotation);
    InitUnit(unit, std::move(mothership), model, controlType, ownerId);
    return unit;
}

Projectile& LocalEntitiesCreator::CreateProjectile(int, std::shared_ptr<Weapon> weapon, const Vector3& position,
                                                   const Quaternion& rotation) {
    Projectile& projectile = CreateProjectile();
    projectile.SetEventsManager(std::make_unique<OfflineProjectileEventsManager>(projectile));
    InitProjectile(projectile, std::move(weapon), UnitControlType::ProjectileAuto);
    // Units get their pose before InitUnit, a projectile only after InitProjectile, so nothing run
    // by that call may rely on this position.
    projectile.Object().SetPose(position, rotation);
    return projectile;
}

}  // namespace Corvane::Falvora::Units
