#pragma once

#include <memory>

#include "battle/HitData.h"
#include "engine/scene/Event.h"

namespace Corvane::Falvora {

inline namespace Battle {
class WeaponController;
}

inline namespace Units {

class TargetInfo;
class Unit;
enum class ComputerCommandType;

/// Through this every unit talks to the rest of the battle. Whoever does something to a unit calls the method; whoever
/// cares subscribes to the event. In online battles some of it travels to the other clients first.
class IUnitEventManager {
public:
    using TargetRef = std::shared_ptr<TargetInfo>;

    virtual ~IUnitEventManager() = default;

    Event<const HitRef&> OnHit;
    Event<float> OnRepair;  // health points
    Event<Unit&> OnDie;     // no health left; the unit stays until it is destroyed
    Event<Unit&> OnDestroyed;
    Event<Unit&> OnSpawn;
    Event<> OnModelUpdated;  // the player's item has changed
    Event<Unit&> OnRocketTrapUsed;
    Event<ComputerCommandType> OnComputerCommand;
    Event<const TargetRef&> OnTargetAdded;
    Event<const TargetRef&> OnTargetRemoved;
    Event<WeaponController&> OnWeaponNoAmmo;
    Event<WeaponController&> OnWeaponShoot;
    Event<WeaponController&> OnWeaponHit;

    virtual void Hit(const HitRef& hitData) = 0;
    virtual void Repair(float amount) = 0;
    virtual void Die(Unit& unit) = 0;
    /// Ends the unit with all that belongs to it.
    virtual void Destroy(Unit& unit) = 0;
    virtual void Spawn(Unit& unit) = 0;
    virtual void ModelUpdated() = 0;
    virtual void UseRocketTrap(Unit& unit) = 0;
    virtual void CommitComputerCommand(ComputerCommandType command) = 0;
    virtual void AddTarget(const TargetRef& target) = 0;
    virtual void RemoveTarget(const TargetRef& target) = 0;
    virtual void WeaponNoAmmo(WeaponController& weapon) = 0;
    virtual void WeaponShoot(WeaponController& weapon) = 0;
    virtual void WeaponHit(WeaponController& weapon) = 0;
};

/// That of an aircraft.
class IAircraftEventsManager : public virtual IUnitEventManager {};

/// That of a structure or of air defence.
class IStructureEventManager : public virtual IUnitEventManager {};

class IMothershipEventsManager : public virtual IUnitEventManager {
public:
    Event<Unit&> OnStructureSpawned;
    Event<Unit&> OnStructureDestroyed;
    Event<Unit&> OnMothershipWeakened;  // its last structure has fallen

    virtual void SendOnStructureSpawned(Unit& structure) = 0;
    virtual void SendOnStructureDestroyed(Unit& structure) = 0;
    virtual void SendMothershipWeakened(Unit& mothership) = 0;
};

}  // namespace Units
}  // namespace Corvane::Falvora
