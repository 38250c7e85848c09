/*
 * Keeps a unit's condition and raises events when its health or fuel runs out or another weapon is
 * selected. Every item passes its hitpoints to one private constructor; only an aircraft adds
 * fuel. A weapon's status, controller and list entry are added and removed together, because
 * HasAmmo looks up a status for each listed weapon.
 */
#include "units/StatusData.h"

#include <algorithm>

#include "battle/weapons/WeaponController.h"

namespace Corvane::Falvora::Units {

StatusData::StatusData(float maxHealth) : _maxHealth(maxHealth) {
    SetCurrentHealth(maxHealth);
}

StatusData::StatusData(const Aircraft& aircraft) : StatusData(aircraft.Hitpoints()) {
    // The maximum has to be set first, since SetCurrentFuel divides by it.
    _maxFuel = aircraft.Fuel();
    SetCurrentFuel(_maxFuel);
}

StatusData::StatusData(const Mothership& mothership) : StatusData(float(mothership.Hitpoints())) {}
StatusData::StatusData(const Structure& structure) : StatusData(float(structure.Hitpoints())) {}
StatusData::StatusData(const AirDefence& airDefence) : StatusData(float(airDefence.Hitpoints())) {}

float StatusData::LifeTime() const {
    return Time::Now() - SpawnTimeStamp;
}

// With a maximum of 200, 50 gives a share of 0.25, while -30 is stored as 0 with a share of 0.
void StatusData::SetCurrentHealth(float health) {
    _currentHealth = std::max(health, 0.0f);
    _currentHealthPercent = health > 0 ? health / _maxHealth : 0;
    // The flag is set before the event, so a listener that sets the health to 0 again doesn't
    // raise it twice.
    if (health > 0 || IsDead) return;
    IsDead = true;
    OnZeroHealth();
}

void StatusData::SetCurrentFuel(float fuel) {
    _currentFuel = fuel;
    _currentFuelRelative = fuel > 0 ? fuel / _maxFuel : 0;
    // Units without a tank have a maximum of 0 and stay silent.
    if (fuel <= 0 && _maxFuel > 0) OnZeroFuel();
}

// ---- weapons ----

void StatusData::RegisterWeapon(const WeaponRef& weapon, WeaponController& controller, const std::string& slotId) {
    auto status = std::make_shared<Model::WeaponStatus>(weapon);
    status->SlotId = slotId;
    status->TotalReload();
    WeaponStatus[weapon] = std::move(status);
    WeaponControllers[weapon] = &controller;
    Weapons.push_back(weapon);
}

void StatusData::UnregisterWeapon(const WeaponRef& weapon) {
    WeaponStatus.Remove(weapon);
    WeaponControllers.Remove(weapon);
    if (auto found = std::find(Weapons.begin(), Weapons.end(), weapon); found != Weapons.end()) Weapons.erase(found);
}

bool StatusData::HasAmmo() const {
    return std::any_of(Weapons.begin(), Weapons.end(),
                       [this](const WeaponRef& weapon) { return WeaponStatus.At(weapon)->HaveAmmo(); });
}

void StatusData::SetPrimaryWeapon(WeaponRef weapon) {
    const WeaponRef old = std::exchange(_primaryWeapon, std::move(weapon));
    OnPrimaryWeaponSelected(old, _primaryWeapon);
}

void StatusData::SetSecondaryWeapon(WeaponRef weapon) {
    const WeaponRef old = std::exchange(_secondaryWeapon, std::move(weapon));
    OnSecondaryWeaponSelected(old, _secondaryWeapon);
}

void StatusData::SetPrimaryWeaponTarget(TargetRef target) {
    _primaryWeaponTarget = std::move(target);
    // Losing the target keeps the memory: after A and then none, the last actual target is still
    // A.
    if (_primaryWeaponTarget) _lastActualTarget = _primaryWeaponTarget;
}

}  // namespace Corvane::Falvora::Units
