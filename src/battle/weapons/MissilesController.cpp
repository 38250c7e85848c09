#include "battle/weapons/MissilesController.h"

#include <algorithm>

#include "battle/projectiles/Projectile.h"
#include "engine/base/Random.h"
#include "engine/sound/AudioSource.h"
#include "presentation/camera/PlayerCamera.h"
#include "units/targets/TargetController.h"

namespace Corvane::Falvora::Battle {

void MissilesController::OnStart() {
    WeaponStatus().ReloadTimers.assign(std::size_t(std::max(Weapon()->ClipSize(), 0)), 0);
}

void MissilesController::UpdateReloading() {
    Model::WeaponStatus& status = WeaponStatus();
    auto& reloading = status.CurrentlyReloading;
    for (std::size_t i = 0; i < status.ReloadTimers.size(); ++i) {
        float& timer = status.ReloadTimers[i];
        if (timer <= 0) continue;
        const auto place = float(i);
        bool isReloading = std::find(reloading.begin(), reloading.end(), place) != reloading.end();
        if (!isReloading && std::ssize(reloading) < status.AmmoInStorage) {
            reloading.push_back(place);
            isReloading = true;
        }
        if (!isReloading) continue;
        timer = std::max(timer - Time::Delta(), 0.0f);
        if (timer > 0) continue;
        std::erase(reloading, place);
        status.Reload();
    }
}

Target* MissilesController::GetNextTargetForShoot() {
    const Ref<TargetController>& targets = Unit()->Parts().TargetController;
    const auto locked = targets ? targets->GetLockedTargetsSecondary() : TargetController::TargetList();
    if (_currentTargetIndex >= locked.size()) _currentTargetIndex = 0;
    const std::size_t index = _currentTargetIndex++;
    return locked.empty() ? nullptr : locked[index]->Target();
}

void MissilesController::Shoot() {
    Target* target = GetNextTargetForShoot();
    WeaponController::Shoot();
    if (!IsRemote()) Launch(target);
    if (WeaponEquipBase* weapon = CurrentWeapon()) {
        if (weapon->FireAudioSource() && !weapon->FireSound().empty())
            weapon->FireAudioSource()->PlayOnce(Random::Shared().Element(weapon->FireSound()));
        if (weapon->Muzzle()) weapon->Muzzle()->PlaySingleMuzzle();
    }
    StartReloading();
    if (Unit()->Data()->Status().isLocalPlayer) PlayerCamera::Shake(0.15f, 2, true);
}

/// The projectile rides along on the fire point for the few frames until it has its model.
void MissilesController::Launch(Target* target) {
    SceneObject& firePoint = CurrentFirePoint();
    Projectile& projectile =
        EntitiesCreator().CreateProjectile(Unit()->UserId(), Weapon(), firePoint.Position(), firePoint.Rotation());
    projectile.Object().SetParent(&firePoint);
    OnShootMissileEvent(projectile);
    const auto release = [&projectile, launcher = Ref(this), target = Ref(target), unit = Ref(Unit())] {
        if (!unit || unit.IsDestroyed()) return;
        projectile.Object().SetParent(nullptr);
        projectile.Setup(launcher.Get(), target.Get(), *unit);
    };
    projectile.Initialized() ? release() : projectile.OnInited.Subscribe(&projectile, release);
}

void MissilesController::StartReloading() {
    constexpr float OneFrame = 1e-6f;  // a timer of 0 would say that the place is loaded
    auto& timers = WeaponStatus().ReloadTimers;
    if (timers.empty()) return;
    timers[std::size_t(_currentRocket)] = std::max(Weapon()->ReloadPeriod(), OneFrame);
    _currentRocket = (_currentRocket + 1) % int(timers.size());
}

}  // namespace Corvane::Falvora::Battle
