#include "battle/projectiles/RemoteProjectileBehaviour.h"

#include "engine/scene/Time.h"

namespace Corvane::Falvora::Battle {

void RemoteProjectileBehaviour::OnStart() {
    _projectile = Get<Projectile>();
    _previousPosition = Object().Position();
}

void RemoteProjectileBehaviour::OnFrame() {
    if (Time::Delta() <= 0) return;
    const Vector3 way = Object().Position() - std::exchange(_previousPosition, Object().Position());
    _projectile->Velocity = (LengthSquared(way) < 1 ? Object().Forward() : way) / Time::Delta();
}

}  // namespace Corvane::Falvora::Battle
