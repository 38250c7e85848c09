#pragma once

#include "units/ItemSlot.h"
#include "units/inventory/UnitInventory.h"

namespace Corvane::Falvora::Units {

/// The weapons that the player has fitted, in the slots of the aircraft's model.
class AircraftInventory : public UnitInventory {
public:
    using Base = UnitInventory;

    void UpdateWeapons() override;
    void SetWeapon(const std::string& slotId, const WeaponRef& weapon) override;
    void DestroyWeapon(const WeaponRef& weapon) override;

private:
    const ItemSlot* FindSlot(const std::string& slotId) const;
};

}  // namespace Corvane::Falvora::Units
