#include "units/inventory/AircraftInventory.h"

#include <algorithm>

#include "battle/weapons/WeaponController.h"
#include "engine/base/Log.h"
#include "presentation/dolls/AircraftDollDataHolder.h"

namespace Corvane::Falvora::Units {

static bool HasWeapon(const std::vector<UnitInventory::WeaponRef>& weapons, const UnitInventory::WeaponRef& weapon) {
    return std::find(weapons.begin(), weapons.end(), weapon) != weapons.end();
}

void AircraftInventory::UpdateWeapons() {
    std::vector<WeaponRef> present;
    for (auto& [slotId, weapon] : Unit()->AircraftData()->Profile()->Weapons) {
        if (!weapon) continue;
        present.push_back(weapon);
        if (!HasWeapon(Status().Weapons, weapon)) SetWeapon(slotId, weapon);
    }
    for (const WeaponRef& weapon : std::vector(Status().Weapons))
        if (!HasWeapon(present, weapon)) DestroyWeapon(weapon);
}

void AircraftInventory::SetWeapon(const std::string& slotId, const WeaponRef& weapon) {
    const ItemSlot* slot = FindSlot(slotId);
    if (!slot) return;
    WeaponController& controller = CreateWeaponController(weapon->Type());
    Status().RegisterWeapon(weapon, controller, slotId);
    controller.Setup(*Unit(), *slot, weapon);
}

void AircraftInventory::DestroyWeapon(const WeaponRef& weapon) {
    const ItemSlot* slot = FindSlot(Status().WeaponStatus.At(weapon)->SlotId);
    if (!slot) return;
    for (auto& mountPoint : slot->MountPoints()) mountPoint->DestroyChildren();
    Release(weapon);
}

const ItemSlot* AircraftInventory::FindSlot(const std::string& slotId) const {
    const ItemSlot* slot = Unit()->AircraftDataHolder()->GetSlot(slotId);
    if (!slot) Log::Error("NULL slot for id " + slotId + "!");
    return slot;
}

}  // namespace Corvane::Falvora::Units
