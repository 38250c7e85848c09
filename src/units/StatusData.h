#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/items/AirDefence.h"
#include "data/items/Aircraft.h"
#include "data/items/Mothership.h"
#include "data/items/WeaponStatus.h"
#include "units/UnitControlType.h"

namespace Corvane::Falvora {

inline namespace Battle {
class WeaponController;
}

inline namespace Units {

class Target;
class TargetInfo;

/// How a unit is: whose it is, its health and fuel, its weapons with their ammunition, and what they aim at. Whoever
/// reads or changes a unit's condition does it here. It outlives the unit as long as somebody holds its data.
class StatusData {
public:
    using WeaponRef = std::shared_ptr<Weapon>;
    using TargetRef = std::shared_ptr<TargetInfo>;

    explicit StatusData(const Aircraft& aircraft);
    explicit StatusData(const Mothership& mothership);
    explicit StatusData(const Structure& structure);
    explicit StatusData(const AirDefence& airDefence);

    bool isLocalPlayer = false;  // the player's own aircraft on this device
    int userId = 0;              // the participant to whom it belongs
    UnitControlType controlType = UnitControlType::Menu;
    int TeamId = 0;
    bool IsUnderControl = false;  // a pilot steers it on this device, be it the player or a computer pilot
    float SpawnTimeStamp = 0;     // by the game's clock
    float LifeTime() const;
    /// The share of the presence within 2000 m that is on its own side, the far units weighing more.
    float DangerValue = 0;

    // Health. At 0 the unit is dead, and stays it whatever comes.
    float CurrentHealth() const { return _currentHealth; }
    void SetCurrentHealth(float health);
    float CurrentHealthPercent() const { return _currentHealthPercent; }  // 0 to 1
    float MaxHealth() const { return _maxHealth; }
    bool IsDead = false;

    // Fuel for the afterburner.
    float CurrentFuel() const { return _currentFuel; }
    void SetCurrentFuel(float fuel);
    float CurrentFuelRelative() const { return _currentFuelRelative; }  // 0 to 1
    float MaxFuel() const { return _maxFuel; }
    bool HasFuel() const { return _currentFuel > 0; }
    bool CanForsage() const { return _currentFuel > 0; }
    /// Once it has gone out, it takes more than a quarter of the tank to light it again.
    bool AbleToRestartAfterburner() const { return _currentFuelRelative > 0.25f; }

    // Mounted weapons.
    void RegisterWeapon(const WeaponRef& weapon, WeaponController& controller, const std::string& slotId);
    void UnregisterWeapon(const WeaponRef& weapon);
    /// Any weapon can still fire.
    bool HasAmmo() const;
    std::vector<WeaponRef> Weapons;  // in the order in which they were mounted
    Dictionary<WeaponRef, std::shared_ptr<Model::WeaponStatus>> WeaponStatus;
    Dictionary<WeaponRef, Ref<WeaponController>> WeaponControllers;

    // Selected weapons: the cannon, and one of the others. None if nothing is selected.
    const WeaponRef& PrimaryWeapon() const { return _primaryWeapon; }
    void SetPrimaryWeapon(WeaponRef weapon);
    const WeaponRef& SecondaryWeapon() const { return _secondaryWeapon; }
    void SetSecondaryWeapon(WeaponRef weapon);

    // What they aim at, or none.
    const TargetRef& PrimaryWeaponTarget() const { return _primaryWeaponTarget; }
    void SetPrimaryWeaponTarget(TargetRef target);
    const TargetRef& SecondaryWeaponTarget() const { return _secondaryWeaponTarget; }
    void SetSecondaryWeaponTarget(TargetRef target) { _secondaryWeaponTarget = std::move(target); }
    /// The last at which the primary weapon has aimed.
    const TargetRef& LastActualTarget() const { return _lastActualTarget; }
    /// Whom a computer pilot has chosen to pursue.
    Ref<Target> PreferredTarget;

    void TriggerOnCollision(float impulse) { OnCollision(impulse); }

    Event<float> OnCollision;                                           // impulse
    Event<const WeaponRef&, const WeaponRef&> OnPrimaryWeaponSelected;  // old, new; they may be the same
    Event<const WeaponRef&, const WeaponRef&> OnSecondaryWeaponSelected;
    Event<> OnZeroHealth;  // once
    Event<> OnZeroFuel;    // whenever the tank is found empty

private:
    explicit StatusData(float maxHealth);

    float _maxFuel = 0;
    float _currentFuel = 0;
    float _currentFuelRelative = 0;
    float _maxHealth;
    float _currentHealth = 0;
    float _currentHealthPercent = 0;
    WeaponRef _primaryWeapon, _secondaryWeapon;
    TargetRef _primaryWeaponTarget, _secondaryWeaponTarget, _lastActualTarget;
};

}  // namespace Units
}  // namespace Corvane::Falvora
