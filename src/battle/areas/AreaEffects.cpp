#include "battle/areas/AreaEffects.h"

#include "engine/scene/Time.h"
#include "units/Unit.h"
#include "units/consumables/ConsumablesController.h"

namespace Corvane::Falvora::Battle {

static WeaponStatus* MountedStatusOf(Unit& unit, const std::shared_ptr<Weapon>& weapon) {
    const auto* status = weapon ? unit.Data()->Status().WeaponStatus.Find(weapon) : nullptr;
    return status ? status->get() : nullptr;
}

static void RestoreStorage(Unit& unit, const std::shared_ptr<Weapon>& weapon, int count) {
    WeaponStatus* status = unit.AircraftData() ? MountedStatusOf(unit, weapon) : nullptr;
    if (status) status->AmmoInStorage = count != 0 ? count : weapon->AmmoCount() - status->AmmoInClip;
}

void DamageEffect::Apply(Unit& unit) {
    unit.HitItself(HitData::EFFECT_DAMAGE_ID, Amount);
}

void HealEffect::Apply(Unit& unit) {
    unit.EventsManager().Repair(std::abs(Amount) < 0.01f ? unit.Data()->Status().MaxHealth() : Amount);
}

void ReloadCannon::Apply(Unit& unit) {
    if (WeaponStatus* status = MountedStatusOf(unit, unit.Data()->Status().PrimaryWeapon())) status->TotalReload();
}

void ReloadSelectedWeapon::Apply(Unit& unit) {
    if (WeaponStatus* status = MountedStatusOf(unit, unit.Data()->Status().SecondaryWeapon())) status->TotalReload();
}

void RestoreCannonAmmo::Apply(Unit& unit) {
    RestoreStorage(unit, unit.Data()->Status().PrimaryWeapon(), _count);
}

void RestoreSelectedWeaponAmmo::Apply(Unit& unit) {
    RestoreStorage(unit, unit.Data()->Status().SecondaryWeapon(), _count);
}

void RestoreAllWeaponsAmmo::Apply(Unit& unit) {
    for (const std::shared_ptr<Weapon>& weapon : unit.Data()->Status().Weapons) RestoreStorage(unit, weapon, _count);
}

void RestoreRocketTraps::Apply(Unit& unit) {
    if (const Ref<ConsumablesController>& consumables = unit.Parts().ConsumablesController)
        consumables->RestockFlares();
}

}  // namespace Corvane::Falvora::Battle
