#pragma once

#include "data/items/Weapon.h"

namespace Corvane::Falvora::Model {

/// A mounted weapon during a battle: ammunition, reloading and heat. The weapon's controller moves the timers.
class WeaponStatus {
public:
    /// Starts with an empty clip; see TotalReload.
    explicit WeaponStatus(std::shared_ptr<Model::Weapon> weapon)
        : Weapon(std::move(weapon)), AmmoInStorage(Weapon->AmmoCount()) {}

    /// One step of reloading.
    void Reload();
    /// Fills the clip as far as the storage allows.
    void TotalReload();

    int TotalAmmo() const;
    bool HaveAmmo() const { return Weapon->InfiniteAmmo() || TotalAmmo() > 0; }
    bool HaveAmmoInClip() const { return AmmoInClip > 0; }
    /// 1 for a full clip.
    float ClipAmmoPercent() const;
    bool IsOverheated() const { return Overheated && !ForceCooling; }
    bool FireDelayPassed() const { return FireTimer >= Weapon->FireDelay(); }
    bool CanFire() const { return HaveAmmoInClip() && !IsOverheated() && FireDelayPassed(); }

    const std::shared_ptr<Model::Weapon> Weapon;
    std::string SlotId;                     // where on the unit it is mounted
    float Temperature = 0;                  // 0 to 1; at 1 it overheats
    std::vector<float> ReloadTimers;        // seconds left: one for a cannon, one for each place in a launcher's clip
    std::vector<float> CurrentlyReloading;  // places in the clip whose timers run
    float FireTimer = 0;                    // seconds gathered towards the next shot
    int CurrentFirePointIndex = 0;
    int AmmoInClip = 0;
    int AmmoInStorage;
    float CurrentTrackingAngle = 0;  // radians from where a cannon points to where it should
    bool Overheated = false;         // until it has cooled down to 0
    bool ForceCooling = false;       // never counts as overheated

private:
    void TakeFromStorage(int count);
};

}  // namespace Corvane::Falvora::Model
