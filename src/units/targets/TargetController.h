#pragma once

#include <memory>
#include <vector>

#include "units/targets/TargetInfo.h"

namespace Corvane::Falvora {

inline namespace Battle {
class BattleUnitsHolder;
}

inline namespace Units {

/// All targets of the battle as one unit sees them. It looks at one of them in each frame, gives each selected weapon
/// the enemy that is nearest to the nose, and lets the weapons lock on to what stays in their view.
class TargetController : public UnitController {
public:
    using Base = UnitController;
    using TargetRef = std::shared_ptr<TargetInfo>;
    using TargetList = std::vector<TargetRef>;

    static constexpr float SEARCH_TARGETS_DISTANCE = 10000;  // m; the display shows nothing that is further away

    void Init(TargetsManager& targetsManager, BattleUnitsHolder& battleUnitsHolder);

    /// In the order in which they came, the unit's own among them.
    const TargetList& AllTargets() const { return _allTargets; }
    Target* ThisTarget() const { return Unit()->Parts().Target.Get(); }

    /// The first of the primary weapon, else of the secondary one, else none.
    TargetRef GetAnyLockingTarget() const;
    // Of the secondary weapon, in the order in which it began to lock on to them.
    TargetRef GetFirstLockedTarget() const;
    bool HasLockedSecondary(const Target* target) const;
    TargetList GetLockedTargetsSecondary() const;
    int GetLocketTargetsCountSecondary() const;
    int GetLockedAndProgressTargetsCountSecondary() const;

    // Of the selected weapons: metres, seconds, targets at once, radians off the nose.
    float WeaponRangePrimary() const { return RangeOf(Status().PrimaryWeapon().get()); }
    float WeaponRangeSecondary() const { return RangeOf(Status().SecondaryWeapon().get()); }
    float WeaponLockTimePrimary() const { return LockTimeOf(Status().PrimaryWeapon().get()); }
    float WeaponLockTimeSecondary() const { return LockTimeOf(Status().SecondaryWeapon().get()); }
    int WeaponLockCountPrimary() const { return LockCountOf(Status().PrimaryWeapon().get()); }
    int WeaponLockCountSecondary() const { return LockCountOf(Status().SecondaryWeapon().get()); }
    float WeaponLockConePrimary() const { return LockConeOf(Status().PrimaryWeapon().get()); }
    float WeaponLockConeSecondary() const { return LockConeOf(Status().SecondaryWeapon().get()); }

    /// The player has tapped on it: the weapons that have it in their view give up their other locks for it.
    void TryForceLockTarget(const TargetRef& info);

    /// Whatever the distance.
    virtual bool IsInViewOfWeapon(const Weapon* weapon, const TargetInfo& target) const;
    virtual Vector3 GetForwardDirection() const { return Object().Forward(); }
    /// From where it looks.
    virtual Vector3 GetViewpoint() const { return Object().Position(); }

    void Clear() override;
    void EnterParts(UnitParts& parts) override { parts.TargetController = this; }
    void OnFrame() override;

protected:
    void OnUnitInitialized(Units::Unit& unit) override;

private:
    /// The targets on which one of the two weapons is locking, and its side of a TargetInfo.
    struct Locking {
        bool (TargetInfo::*isUnderCrosshair)() const;
        void (TargetInfo::*clearProgress)();
        TargetList targets = {};
    };

    static float RangeOf(const Weapon* weapon);
    static float LockTimeOf(const Weapon* weapon);
    static int LockCountOf(const Weapon* weapon);
    static float LockConeOf(const Weapon* weapon);
    StatusData& Status() const { return Unit()->Data()->Status(); }

    void AddTarget(Target& target);
    void RemoveTarget(Target& target);
    void RemoveTargetInfo(TargetRef info);
    void OnPrimaryWeaponSelected(const StatusData::WeaponRef& previous, const StatusData::WeaponRef& current);
    void OnSecondaryWeaponSelected(const StatusData::WeaponRef& previous, const StatusData::WeaponRef& current);

    void UpdateTarget(TargetRef info, const Vector3& position);
    void UpdateTargetVisibility(TargetInfo& info, const Vector3& toTarget) const;
    void UpdateWeaponTargets(const TargetRef& info);
    bool IsEnemy(const Target& target) const;

    static void UpdateTargetLockingStatus(Locking& locking, const TargetRef& info, int places);
    void UpdateTargetLocks();
    void ForceLock(Locking& locking, const TargetRef& info);
    void ClearProgress(const Locking& locking);

    TargetList _allTargets;
    Locking _lockingPrimary{&TargetInfo::UnderCrosshairPrimary, &TargetInfo::ClearPrimaryLockProgress};
    Locking _lockingSecondary{&TargetInfo::UnderCrosshairSecondary, &TargetInfo::ClearSecondaryLockProgress};
    std::size_t _updateIndex = 0;  // whose turn it is
    TargetsManager* _targetsManager = nullptr;
    BattleUnitsHolder* _battleUnitsHolder = nullptr;
    bool _canLockOnSecondary = false;  // it is a missile
};

}  // namespace Units
}  // namespace Corvane::Falvora
