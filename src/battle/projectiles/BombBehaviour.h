#pragma once

#include "battle/projectiles/ProjectileBehaviour.h"

namespace Corvane::Falvora::Battle {

/// A bomb trails a fixed track from where it was dropped, and goes off only when it strikes something.
class BombBehaviour : public ProjectileBehaviour {
public:
    using Base = ProjectileBehaviour;

    /// The track, counted from the point of release. The bomb sight looks along it.
    static Vector3 GetPosition(const Vector3& initialVelocity, float flightTime);

    void OnStart() override;

protected:
    void UpdateMovement() override;
    void CheckFuel() override {}

private:
    Vector3 _initialVelocity{0}, _initialPosition{0};
};

}  // namespace Corvane::Falvora::Battle
