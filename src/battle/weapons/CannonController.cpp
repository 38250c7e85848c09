#include "battle/weapons/CannonController.h"

#include "battle/weapons/DealHit.h"
#include "core/LeadAiming.h"
#include "engine/anim/Animator.h"
#include "engine/base/Random.h"
#include "engine/sound/AudioSource.h"
#include "presentation/camera/PlayerCamera.h"
#include "presentation/dolls/DollDataHolder.h"
#include "units/targets/TargetInfo.h"

namespace Corvane::Falvora::Battle {

static Target* PrimaryTargetOf(const Unit& unit) {
    const auto& info = unit.Data()->Status().PrimaryWeaponTarget();
    return info ? info->Target() : nullptr;
}

void CannonController::OnStart() {
    WeaponStatus().ReloadTimers.push_back(0);
}

void CannonController::OnFrame() {
    WeaponController::OnFrame();
    _isFiring = IsFiring() && WeaponStatus().HaveAmmoInClip();
    if (_isFiring == bool(_fireSound)) return;
    if (!_isFiring) return std::exchange(_fireSound, nullptr)->Pause();
    const Cannon* cannon = CurrentCannon();  // none while its barrels are loading
    _fireSound = cannon ? cannon->FireAudioSource() : nullptr;
    if (_fireSound) _fireSound->Play();
}

void CannonController::OnDestroy() {
    if (_fireSound) _fireSound->Pause();  // the barrels may stay
    Base::OnDestroy();
}

// ---- aiming ----

void CannonController::UpdateTargeting() {
    if (FirePoints.empty()) return;
    const float turn = Weapon()->Mobility() * Time::Delta();
    SceneObject& firePoint = CurrentFirePoint();
    const Target* target = PrimaryTargetOf(*Unit());
    if (!target) return firePoint.SetLocalRotation(RotateTowards(firePoint.LocalRotation(), NoRotation, turn));

    const Vector3 position = Unit()->Object().Position();
    const Vector3 aim = Utility::FirstOrderIntercept(position, Unit()->Data()->Flight()->Velocity(),
                                                     Cannon::PROJECTILE_SPEED, target->Position(), target->Velocity());
    const Quaternion wanted = LookRotation(aim - position);
    const Quaternion rotation = CalculateZStableRotation(wanted, firePoint.Parent()->Rotation(), turn);
    firePoint.SetRotation(rotation);
    WeaponStatus().CurrentTrackingAngle = AngleDegrees(rotation, wanted) / DegreesPerRadian;
}

/// The barrel keeps its way through the aircraft's rolls.
Quaternion CannonController::CalculateZStableRotation(const Quaternion& target, const Quaternion& parent,
                                                      float speedDegrees) {
    Vector3 angles = ToEulerDegrees(parent);
    angles.z = 0;
    const Quaternion level = FromEulerDegrees(angles);
    _cannonTurretRotation = RotateTowards(_cannonTurretRotation, Inverse(level) * target, speedDegrees);
    return level * _cannonTurretRotation;
}

// ---- firing ----

void CannonController::UpdateReloading() {
    float& timer = WeaponStatus().ReloadTimers[0];
    timer -= Time::Delta();
    while (timer <= 0) {
        WeaponStatus().Reload();
        if (Weapon()->ReloadPeriod() <= 0) break;  // such data refills once a frame
        timer += Weapon()->ReloadPeriod();
    }
    if (Animator && Unit()->Data()->Status().isLocalPlayer) {
        static const NameId CannonState{"CannonState"};
        const auto state = _isFiring ? AircraftPartAnimationState::On : AircraftPartAnimationState::Off;
        Animator->SetInteger(CannonState, int(state));
    }
}

void CannonController::Shoot() {
    WeaponController::Shoot();
    WeaponStatus().ReloadTimers[0] = Weapon()->ReloadPeriod();
    if (Unit()->Data()->Status().isLocalPlayer) PlayerCamera::Shake(0.04f, 0.2f, true);
    if (IsRemote()) return;
    Target* target = PrimaryTargetOf(*Unit());
    if (target && target->Unit() && target->Alive() && Random::Shared().Value() < GetHitChance(*target))
        HitTarget(*target);
}

float CannonController::GetHitChance(const Target& target) const {
    constexpr float radius = 5;  // m of a target
    const float distance = Distance(Unit()->Object().Position(), target.Position());
    return Clamp01(std::atan(radius / distance) /
                   (std::atan(radius / Weapon()->OptimalRange()) + WeaponStatus().CurrentTrackingAngle));
}

void CannonController::HitTarget(Target& target) {
    DealHit(*Unit()->Data(), Unit()->Id(), *Weapon(), Weapon()->RndDamage(), Object().Position(), target);
    WeaponHit();
}

}  // namespace Corvane::Falvora::Battle
