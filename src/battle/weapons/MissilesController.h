#pragma once

#include "battle/weapons/WeaponController.h"

namespace Corvane::Falvora::Battle {

/// A launcher of missiles, rockets or bombs. Each place in its clip reloads for itself.
class MissilesController : public WeaponController {
public:
    using Base = WeaponController;

    /// The unit's locked targets in turn; none without any.
    Target* GetNextTargetForShoot();

    Event<Projectile&> OnShootMissileEvent;  // it has yet to get its model and its target

    void OnStart() override;

protected:
    void UpdateReloading() override;
    void Shoot() override;
    bool IsMounted() const override { return !FirePoints.empty(); }

private:
    void Launch(Target* target);
    void StartReloading();

    int _currentRocket = 0;  // the place in the clip that fires next
    std::size_t _currentTargetIndex = 0;
};

}  // namespace Corvane::Falvora::Battle
