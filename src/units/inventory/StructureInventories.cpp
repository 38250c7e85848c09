#include "units/inventory/StructureInventories.h"

#include "battle/weapons/WeaponController.h"

namespace Corvane::Falvora::Units {

void BuiltInInventory::FindWeaponView() {
    WeaponView = Unit()->Object().GetBelow<WeaponEquipBase>();
}

void BuiltInInventory::SetWeapon(const std::string& slotId, const WeaponRef& weapon) {
    if (Status().WeaponStatus.Contains(weapon)) return;
    WeaponController& controller = CreateWeaponController(weapon->Type());
    Status().RegisterWeapon(weapon, controller, slotId);
    controller.Setup(*Unit(), *WeaponView, weapon);
}

void StructureInventory::UpdateWeapons() {
    FindWeaponView();
    SetWeapon("", Unit()->StructureData()->Constant());
}

void AirDefenceInventory::UpdateWeapons() {
    FindWeaponView();
    if (WeaponView) SetWeapon("", Unit()->AirDefenceData()->Constant());
}

}  // namespace Corvane::Falvora::Units
