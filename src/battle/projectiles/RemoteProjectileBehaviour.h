#pragma once

#include "battle/projectiles/Projectile.h"

namespace Corvane::Falvora::Battle {

/// That of a projectile which another client flies: it only tells the velocity from how the projectile is moved.
class RemoteProjectileBehaviour : public Component {
public:
    void OnStart() override;
    void OnFrame() override;

private:
    Ref<Projectile> _projectile;
    Vector3 _previousPosition{0};
};

}  // namespace Corvane::Falvora::Battle
