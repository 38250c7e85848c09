/*
 * Probes the way ahead with rays that start before the nose, and stores the hits for others to
 * read. The forward ray goes first because its result decides, in the same step, whether the four
 * slanted ones follow.
 */
#include "units/ai/RayCaster.h"

namespace Corvane::Falvora::Units {

void RayCaster::OnCreate() {
    _collisionMask = Layers::MaskOf({"Default", "Water", "Enemy", "LocalPlayer", "Hide_1", "Hide_2", "Hide_3"});
}

void RayCaster::OnStep() {
    constexpr Vector3 Ahead{0, 0, 3};  // for one aside: about 18 degrees off the nose
    // With castForward off the last forward hit stays, and still decides about the four rays
    // below.
    if (castForward) _forwardHit = Cast(Axis::Forward);
    if (!castAround && !ForwardAlert()) return;
    _forwardUpHit = Cast(Ahead + Axis::Up);
    _forwardDownHit = Cast(Ahead - Axis::Up);
    _forwardLeftHit = Cast(Ahead - Axis::Right);
    _forwardRightHit = Cast(Ahead + Axis::Right);
}

RayHit RayCaster::Cast(const Vector3& localDirection) const {
    constexpr float NoseLength = 6;
    const SceneObject& aircraft = Object();
    // The direction is normalized, so slanted rays reach as far as the forward one: 400 m at 100
    // m/s.
    return Physics::Raycast(aircraft.Position() + aircraft.Forward() * NoseLength,
                            aircraft.Rotation() * Normalize(localDirection), CastRange(), _collisionMask,
                            Triggers::Ignore, &aircraft);
}

}  // namespace Corvane::Falvora::Units
