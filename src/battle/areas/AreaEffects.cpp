#include "battle/areas/AreaEffects.h"

#include "battle/weapons/WeaponController.h"
#include "engine/scene/Time.h"
#include "units/Unit.h"
#include "units/aircraft/WeaponAirdynamics.h"
#include "units/consumables/ConsumablesController.h"

namespace Corvane::Falvora::Battle {

static std::vector<WeaponStatus*> WeaponsOf(Unit& unit, Armament armament) {
    const StatusData& status = unit.Data()->Status();
    const auto& selected = armament == Armament::Primary ? status.PrimaryWeapon() : status.SecondaryWeapon();
    std::vector<WeaponStatus*> weapons;
    for (const auto& [weapon, mounted] : status.WeaponStatus)
        if (mounted && (armament == Armament::All || weapon == selected)) weapons.push_back(mounted.get());
    return weapons;
}

void DamageEffect::Apply(Unit& unit) {
    unit.HitItself(HitData::EFFECT_DAMAGE_ID, Amount);
}

void HealEffect::Apply(Unit& unit) {
    unit.EventsManager().Repair(std::abs(Amount) < 0.01f ? unit.Data()->Status().MaxHealth() : Amount);
}

void ReloadEffect::Apply(Unit& unit) {
    for (WeaponStatus* weapon : WeaponsOf(unit, _armament)) weapon->TotalReload();
}

void RestoreAmmoEffect::Apply(Unit& unit) {
    if (!unit.AircraftData()) return;
    for (WeaponStatus* weapon : WeaponsOf(unit, _armament)) {
        const int upToFullLoad = weapon->Weapon->AmmoCount() - weapon->AmmoInClip;
        unit.Data()->Status().WeaponControllers.At(weapon->Weapon)->Restock(_count != 0 ? _count : upToFullLoad);
    }
    AircraftCalculations::SetUpWeaponAirdynamics(unit);  // what was empty weighs and brakes again
}

void RestoreRocketTraps::Apply(Unit& unit) {
    if (const Ref<ConsumablesController>& consumables = unit.Parts().ConsumablesController)
        consumables->RestockFlares();
}

}  // namespace Corvane::Falvora::Battle
