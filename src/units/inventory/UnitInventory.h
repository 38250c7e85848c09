#pragma once

#include "units/Unit.h"

namespace Corvane::Falvora::Units {

/// Turns the weapons of a unit's item into weapon controllers on the unit, keeps the two alike, and selects what the
/// triggers fire. The kinds differ in where the weapons come from and where they hang.
class UnitInventory : public UnitController {
public:
    using Base = UnitController;
    using WeaponRef = std::shared_ptr<Weapon>;

    // The cannon, and one of the others. None leaves the last one selected, but tells it that it isn't any more.
    void SelectPrimaryWeapon(const WeaponRef& weapon);
    void SelectSecondaryWeapon(const WeaponRef& weapon);

    /// Mounts what the item has and the unit hasn't, and takes away what it hasn't any more. The rest keeps its
    /// ammunition.
    virtual void UpdateWeapons() = 0;
    virtual void SetWeapon(const std::string& slotId, const WeaponRef& weapon) = 0;
    virtual void DestroyWeapon(const WeaponRef& weapon) = 0;

    void EnterParts(UnitParts& parts) override { parts.Inventory = this; }
    /// The models hang on, until those of whoever has the unit next take their places.
    void Clear() override;

protected:
    void OnUnitInitialized(Units::Unit& unit) override;
    StatusData& Status() const { return Unit()->Data()->Status(); }
    WeaponController& CreateWeaponController(WeaponType weaponType);
    /// Nobody fires it any more.
    void Release(const WeaponRef& weapon);

private:
    void SelectDefaultEquipment();
    WeaponRef FindNextNonEmptyAAWeaponSlot() const;
    void Deselect(const WeaponRef& weapon, bool& trigger);
};

}  // namespace Corvane::Falvora::Units
