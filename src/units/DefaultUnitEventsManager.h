/*
 * Raises the matching event directly from each call, so the caller continues only after the
 * subscribers have run. The common class does this for every unit; the three classes below join it
 * to the interface of an aircraft, a structure or a mothership. Because the interfaces inherit
 * IUnitEventManager virtually, each object has a single set of events: what the common class
 * raises is what subscribers reach through the special interface.
 */
#pragma once

#include "units/IUnitEventManager.h"

namespace Corvane::Falvora::Units {

/// The event manager of a unit that no other client knows: in offline battles, in the hangar and in the tutorial. It
/// calls the subscribers at once and adds nothing.
class DefaultUnitEventsManager : public Tracked, public virtual IUnitEventManager {
public:
    /// The unit's object, which `Destroy` ends.
    explicit DefaultUnitEventsManager(SceneObject& parent) : _parent(&parent) {}

    void Hit(const HitRef& hitData) override { OnHit(hitData); }
    void Repair(float amount) override { OnRepair(amount); }
    // Only announces the death. The scene object stays until Destroy is called.
    void Die(Unit& unit) override { OnDie(unit); }
    void Destroy(Unit& unit) override;
    void Spawn(Unit& unit) override { OnSpawn(unit); }
    void ModelUpdated() override { OnModelUpdated(); }
    void UseRocketTrap(Unit& unit) override { OnRocketTrapUsed(unit); }
    void CommitComputerCommand(ComputerCommandType command) override { OnComputerCommand(command); }
    void AddTarget(const TargetRef& target) override { OnTargetAdded(target); }
    void RemoveTarget(const TargetRef& target) override { OnTargetRemoved(target); }
    void WeaponNoAmmo(WeaponController& weapon) override { OnWeaponNoAmmo(weapon); }
    void WeaponShoot(WeaponController& weapon) override { OnWeaponShoot(weapon); }
    void WeaponHit(WeaponController& weapon) override { OnWeaponHit(weapon); }

private:
    Ref<SceneObject> _parent;
};

// The aircraft interface adds no methods, so the inherited overrides complete the class. Without
// virtual inheritance they would not implement the interface's own copy of the methods.
class OfflineAircraftEventsManager : public DefaultUnitEventsManager, public IAircraftEventsManager {
public:
    using DefaultUnitEventsManager::DefaultUnitEventsManager;
};

class OfflineStructureEventsManager : public DefaultUnitEventsManager, public IStructureEventManager {
public:
    using DefaultUnitEventsManager::DefaultUnitEventsManager;
};

// Unlike the other two interfaces, this one has events and methods of its own, which are
// implemented here in the same direct way.
class OfflineMothershipEventsManager : public DefaultUnitEventsManager, public IMothershipEventsManager {
public:
    using DefaultUnitEventsManager::DefaultUnitEventsManager;

    void SendOnStructureSpawned(Unit& structure) override { OnStructureSpawned(structure); }
    void SendOnStructureDestroyed(Unit& structure) override { OnStructureDestroyed(structure); }
    void SendMothershipWeakened(Unit& mothership) override { OnMothershipWeakened(mothership); }
};

}  // namespace Corvane::Falvora::Units
