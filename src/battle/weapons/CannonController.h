#pragma once

#include "battle/weapons/WeaponController.h"

namespace Corvane::Falvora::Battle {

/// A gun. Its shots don't fly: each hits or misses the unit's primary target at once, the more likely the nearer the
/// target is and the better the barrel follows it. It reloads while it is silent.
class CannonController : public WeaponController {
public:
    using Base = WeaponController;

    /// The barrel of the last shot; none before its model is there.
    Cannon* CurrentCannon() const { return dynamic_cast<Cannon*>(CurrentWeapon()); }
    /// Where it shoots; zero before its model is there.
    Vector3 FirePointForward() const { return FirePoints.empty() ? ZeroVector : CurrentFirePoint().Forward(); }

    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override;

protected:
    void UpdateTargeting() override;
    void UpdateReloading() override;
    void Shoot() override;

private:
    Quaternion CalculateZStableRotation(const Quaternion& target, const Quaternion& parent, float speedDegrees);
    float GetHitChance(const Target& target) const;
    void HitTarget(Target& target);

    bool _isFiring = false;
    Ref<AudioSource> _fireSound;  // of the barrel that began the burst, which may end on another
    Quaternion _cannonTurretRotation = NoRotation;
};

}  // namespace Corvane::Falvora::Battle
