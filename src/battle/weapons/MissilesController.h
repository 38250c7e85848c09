#pragma once

#include "battle/weapons/WeaponController.h"

namespace Corvane::Falvora::Battle {

/// A launcher of missiles, rockets or bombs. Each place in its clip reloads for itself.
class MissilesController : public WeaponController {
public:
    using Base = WeaponController;

    void OnStart() override;

protected:
    void UpdateReloading() override;
    void Shoot() override;

private:
    int _currentRocket = 0;  // the place in the clip that fires next
};

}  // namespace Corvane::Falvora::Battle
