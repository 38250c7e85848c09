#pragma once

#include <vector>

#include "battle/projectiles/Projectile.h"

namespace Corvane::Falvora::Battle {

/// All projectiles that fly in the battle.
class ProjectileAggregator : public Tracked {
public:
    ProjectileAggregator() { _projectiles.reserve(UsualMost); }

    // Each projectile does this for itself.
    void RegiseterProjectile(Projectile& projectile);
    void UnregisterProjectile(Projectile& projectile);

    const std::vector<Ref<Projectile>>& Projectiles() const { return _projectiles; }

    Event<Projectile&> OnProjectileRegistered;
    Event<Projectile&> OnProjectileRemoved;
    Event<Projectile&, Target*, Target*> OnProjectileTargetUpdated;  // old, new

private:
    static constexpr std::size_t UsualMost = 128;

    void OnTargetChanged(Projectile& projectile, Target* previous, Target* current) {
        OnProjectileTargetUpdated(projectile, previous, current);
    }

    std::vector<Ref<Projectile>> _projectiles;
};

}  // namespace Corvane::Falvora::Battle
