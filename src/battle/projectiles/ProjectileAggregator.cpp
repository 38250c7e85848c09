#include "battle/projectiles/ProjectileAggregator.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace Corvane::Falvora::Battle {

void ProjectileAggregator::RegiseterProjectile(Projectile& projectile) {
    if (projectile.IsDestroyed()) return Log::Error("Projectile is destroyed");
    const Ref<Projectile> registered = &projectile;
    if (std::find(_projectiles.begin(), _projectiles.end(), registered) != _projectiles.end())
        return Log::Error("Projectile is already contained");
    _projectiles.push_back(registered);
    projectile.OnTargetChanged.Subscribe(this, &ProjectileAggregator::OnTargetChanged);
    OnProjectileRegistered(projectile);
}

void ProjectileAggregator::UnregisterProjectile(Projectile& projectile) {
    projectile.OnTargetChanged.Unsubscribe(this, &ProjectileAggregator::OnTargetChanged);
    if (std::erase(_projectiles, Ref<Projectile>(&projectile)) > 0) OnProjectileRemoved(projectile);
}

}  // namespace Corvane::Falvora::Battle
