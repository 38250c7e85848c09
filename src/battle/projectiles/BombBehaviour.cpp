#include "battle/projectiles/BombBehaviour.h"

#include "engine/physics/Physics.h"
#include "engine/scene/Time.h"
#include "units/UnitData.h"

namespace Corvane::Falvora::Battle {

Vector3 BombBehaviour::GetPosition(const Vector3& initialVelocity, float flightTime) {
    constexpr float Braking = 0.7f, Heaviness = 4;
    const float ahead = std::pow(flightTime, Braking);
    const float fall = 0.5f * Heaviness * Length(Physics::Gravity()) * flightTime * flightTime;
    return {initialVelocity.x * ahead, initialVelocity.y * flightTime - fall, initialVelocity.z * ahead};
}

void BombBehaviour::OnStart() {
    ProjectileBehaviour::OnStart();
    _initialPosition = Object().Position();
    if (const auto& owner = Projectile().OwnerData()) _initialVelocity = owner->Flight()->Velocity();
}

void BombBehaviour::UpdateMovement() {
    const Vector3 onTrack = _initialPosition + GetPosition(_initialVelocity, Time::Now() - LaunchTime());
    Projectile().Velocity = onTrack - Object().Position();  // it would be there in a second
    Rigidbody().SetVelocity(Projectile().Velocity);
}

}  // namespace Corvane::Falvora::Battle
