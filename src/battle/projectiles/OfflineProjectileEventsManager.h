#pragma once

#include "battle/projectiles/Projectile.h"
#include "core/scene/SceneUtility.h"

namespace Corvane::Falvora::Battle {

/// For a projectile that no other client knows: it ends with its detonation.
class OfflineProjectileEventsManager : public Tracked, public IProjectileEventsManager {
public:
    explicit OfflineProjectileEventsManager(Projectile& projectile) : _target(projectile) {}

    void Detonate() override {
        OnDetonate(_target);
        Utility::InterceptDestroy(&_target.Object());
    }

private:
    Projectile& _target;  // owns this
};

}  // namespace Corvane::Falvora::Battle
