#pragma once

#include "battle/weapons/WeaponEquipBase.h"
#include "units/inventory/UnitInventory.h"

namespace Corvane::Falvora::Units {

/// The single weapon of what is a weapon itself. It is a part of the unit's model.
class BuiltInInventory : public UnitInventory {
public:
    using Base = UnitInventory;

    void SetWeapon(const std::string& slotId, const WeaponRef& weapon) override;
    void DestroyWeapon(const WeaponRef& weapon) override { Release(weapon); }

    Ref<WeaponEquipBase> WeaponView;

protected:
    void FindWeaponView();
};

/// A gun or launcher on a mothership.
class StructureInventory : public BuiltInInventory {
public:
    using Base = BuiltInInventory;
    void UpdateWeapons() override;
};

class AirDefenceInventory : public BuiltInInventory {
public:
    using Base = BuiltInInventory;
    void UpdateWeapons() override;
};

/// A mothership fights with its structures, which are units of their own.
class MothershipInventory : public UnitInventory {
public:
    using Base = UnitInventory;
    void UpdateWeapons() override {}
    void SetWeapon(const std::string&, const WeaponRef&) override {}
    void DestroyWeapon(const WeaponRef&) override {}
};

}  // namespace Corvane::Falvora::Units
