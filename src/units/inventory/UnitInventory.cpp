#include "units/inventory/UnitInventory.h"

#include "battle/weapons/CannonController.h"
#include "battle/weapons/MissilesController.h"

namespace Corvane::Falvora::Units {

void UnitInventory::OnUnitInitialized(Units::Unit& unit) {
    UpdateWeapons();
    SelectDefaultEquipment();
    unit.EventsManager().OnModelUpdated.Subscribe(this, &UnitInventory::UpdateWeapons);
}

void UnitInventory::Clear() {
    for (const WeaponRef& weapon : std::vector(Status().Weapons)) Release(weapon);
    Status().SetPrimaryWeapon(nullptr);
    Status().SetSecondaryWeapon(nullptr);
    Unit()->Data()->BattleInput() = {};  // whoever held the triggers goes, too
}

WeaponController& UnitInventory::CreateWeaponController(WeaponType weaponType) {
    switch (weaponType) {
        case WeaponType::Cannon:
            return Object().Add<CannonController>();
        case WeaponType::Light:
        case WeaponType::Medium:
        case WeaponType::Heavy:
        case WeaponType::Special:
            return Object().Add<MissilesController>();
    }
    throw ArgumentOutOfRangeError("weaponType", EnumToText(weaponType));
}

void UnitInventory::Release(const WeaponRef& weapon) {
    const Ref<WeaponController> controller = Status().WeaponControllers.At(weapon);
    Status().UnregisterWeapon(weapon);
    Object().DestroyComponent(*controller);
}

// ---- selection ----

void UnitInventory::SelectDefaultEquipment() {
    for (const WeaponRef& weapon : Status().Weapons) {
        if (weapon->Type() != WeaponType::Cannon) continue;
        SelectPrimaryWeapon(weapon);
        break;
    }
    SelectSecondaryWeapon(FindNextNonEmptyAAWeaponSlot());
}

/// The lightest missile or rocket that is loaded; the last one among equals.
UnitInventory::WeaponRef UnitInventory::FindNextNonEmptyAAWeaponSlot() const {
    WeaponRef best;
    for (const WeaponRef& weapon : Status().Weapons) {
        const bool isAgainstAircraft = weapon->Behaviour() == ProjectileBehaviourType::Missile ||
                                       weapon->Behaviour() == ProjectileBehaviourType::Rocket;
        if (weapon->Type() == WeaponType::Cannon || !isAgainstAircraft) continue;
        if (best && weapon->Type() > best->Type()) continue;
        if (Status().WeaponStatus.At(weapon)->HaveAmmo()) best = weapon;
    }
    return best;
}

void UnitInventory::SelectPrimaryWeapon(const WeaponRef& weapon) {
    Deselect(Status().PrimaryWeapon(), Unit()->Data()->BattleInput().FirePrimary);
    if (!weapon) return;
    Status().SetPrimaryWeapon(weapon);
    Status().WeaponControllers.At(weapon)->SetSelected(true);
}

void UnitInventory::SelectSecondaryWeapon(const WeaponRef& weapon) {
    Deselect(Status().SecondaryWeapon(), Unit()->Data()->BattleInput().FireSecondary);
    if (!weapon) return;
    Status().SetSecondaryWeapon(weapon);
    Status().WeaponControllers.At(weapon)->SetSelected(true);
}

void UnitInventory::Deselect(const WeaponRef& weapon, bool& trigger) {
    if (!weapon) return;
    trigger = false;
    if (auto* controller = Status().WeaponControllers.Find(weapon)) (*controller)->SetSelected(false);
}

}  // namespace Corvane::Falvora::Units
