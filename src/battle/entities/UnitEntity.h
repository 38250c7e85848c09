#pragma once

#include "battle/entities/TaurelEntityGuarantor.h"
#include "units/Unit.h"

namespace Corvane::Falvora {

inline namespace Services {
class RoomManager;
}

inline namespace Battle {

class BattleUnitsHolder;

/// The event manager of a unit in an online battle. What changes the unit for everybody travels as a command: a hit
/// from whoever deals it, all else from the client that controls the unit, which has a `UnitSenderEntity`. The others
/// have a `UnitReceiverEntity`.
class UnitEntity : public NetworkEntityController, public virtual IUnitEventManager {
public:
    using Base = NetworkEntityController;

    void Init(RoomManager& roomManager, BattleUnitsHolder& unitsHolder) {
        _roomManager = &roomManager;
        _attackers = &unitsHolder;
    }

    /// Becomes the partner of the unit's entity and the unit's event manager.
    void Link(Battle::TaurelEntityGuarantor& guarantor);
    /// Whoever has listened to the unit's former event manager goes on listening here.
    virtual void TakeSubscribersOf(IUnitEventManager& former);

    /// Told to everybody. The controlling client draws the damage of a weapon anew.
    void Hit(const HitRef& hitData) override;

    // Only the controlling client may.
    void Die(Units::Unit&) override {}
    void Destroy(Units::Unit&) override {}
    void Spawn(Units::Unit&) override {}
    void UseRocketTrap(Units::Unit&) override {}

    // These stay on this client.
    void Repair(float amount) override { OnRepair(amount); }
    void ModelUpdated() override { OnModelUpdated(); }
    void CommitComputerCommand(ComputerCommandType command) override { OnComputerCommand(command); }
    void AddTarget(const TargetRef& target) override { OnTargetAdded(target); }
    void RemoveTarget(const TargetRef& target) override { OnTargetRemoved(target); }
    void WeaponNoAmmo(WeaponController& weapon) override { OnWeaponNoAmmo(weapon); }
    void WeaponShoot(WeaponController& weapon) override { OnWeaponShoot(weapon); }
    void WeaponHit(WeaponController& weapon) override { OnWeaponHit(weapon); }

    /// The server has ended the unit. Acts once.
    void ApplyDestroy();

    void HandleCommand(Taurel::MessageBuffer& message, Taurel::TaurelCommand command) override;
    void EnterParts(UnitParts& parts) override { parts.NetworkEntityBehaviour = this; }
    /// The unit lives on with another controller.
    void Clear() override { _hasEnded = true; }
    void OnDestroy() override;

protected:
    /// Without damage it is none, but tells whose hit has been the last.
    void TellHit(const HitData& hit, float damage);
    void ApplyHit(const HitRef& hitData) { OnHit(hitData); }
    void ApplyDie() { OnDie(*Unit()); }
    void ApplySpawn() { OnSpawn(*Unit()); }
    void ApplyUseRocketTrap() { OnRocketTrapUsed(*Unit()); }
    virtual void ApplyMothershipWeakened(Units::Unit&) {}
    StatusData& Status() const { return Unit()->Data()->Status(); }

    Ref<Battle::TaurelEntityGuarantor> TaurelEntityGuarantor;

private:
    HitRef ReadHit(Taurel::MessageBuffer& message) const;

    RoomManager* _roomManager = nullptr;
    BattleUnitsHolder* _attackers = nullptr;
    HitRef _deciding;  // others may still hit it until its death arrives
    bool _hasEnded = false;
};

}  // namespace Battle
}  // namespace Corvane::Falvora
