#include "battle/weapons/MissilesController.h"

#include <algorithm>

#include "engine/base/Random.h"
#include "engine/sound/AudioSource.h"

namespace Corvane::Falvora::Battle {

void MissilesController::OnStart() {
    WeaponStatus().ReloadTimers.assign(static_cast<std::size_t>(std::max(Weapon()->ClipSize(), 0)), 0);
}

void MissilesController::UpdateReloading() {
    Model::WeaponStatus& status = WeaponStatus();
    auto& reloading = status.CurrentlyReloading;
    const auto mostAtOnce = static_cast<std::size_t>(std::max(status.AmmoInStorage, 0));
    for (std::size_t i = 0; i < status.ReloadTimers.size(); ++i) {
        float& timer = status.ReloadTimers[i];
        if (timer <= 0) continue;
        const auto place = static_cast<float>(i);
        bool isReloading = std::find(reloading.begin(), reloading.end(), place) != reloading.end();
        if (!isReloading && reloading.size() < mostAtOnce) {
            reloading.push_back(place);
            isReloading = true;
        }
        if (!isReloading) continue;
        timer = std::clamp(timer - Time::Delta(), 0.0f, Weapon()->ReloadPeriod());
        if (timer > 0) continue;
        std::erase(reloading, place);
        status.Reload();
    }
}

void MissilesController::Shoot() {
    WeaponController::Shoot();
    if (WeaponEquipBase* weapon = CurrentWeapon()) {
        if (weapon->FireAudioSource() && !weapon->FireSound().empty())
            weapon->FireAudioSource()->PlayOnce(Random::Shared().Element(weapon->FireSound()));
        if (weapon->Muzzle()) weapon->Muzzle()->PlaySingleMuzzle();
    }
    auto& timers = WeaponStatus().ReloadTimers;
    if (timers.empty()) return;
    timers[static_cast<std::size_t>(_currentRocket)] = Weapon()->ReloadPeriod();
    _currentRocket = (_currentRocket + 1) % static_cast<int>(timers.size());
}

}  // namespace Corvane::Falvora::Battle
