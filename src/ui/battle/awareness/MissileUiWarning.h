#pragma once

#include "battle/projectiles/Projectile.h"
#include "ui/battle/awareness/DistanceLabel.h"
#include "ui/battle/awareness/HudPointer.h"

namespace Corvane::Falvora::UI {

/// Points at one missile that is after the player.
class MissileUiWarning : public HudPointer {
public:
    using Base = HudPointer;
    static void Describe(Type<MissileUiWarning>& type) { type.Fields<&MissileUiWarning::_distanceText>(); }

    void Setup(Battle::Projectile& projectile) { _projectile = &projectile; }
    Battle::Projectile* Projectile() const { return _projectile.Get(); }
    void SetDistance(float distance) { _distanceText->Show(distance); }
    float Importance() const override { return 1e7f; }

private:
    Ref<DistanceLabel> _distanceText;
    Ref<Battle::Projectile> _projectile;
};

}  // namespace Corvane::Falvora::UI
