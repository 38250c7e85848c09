#pragma once

#include "battle/projectiles/RocketBehaviour.h"

namespace Corvane::Falvora::Battle {

/// A rocket that steers towards its target for as long as its seeker has it, and goes off near that one alone. Flares
/// may lure it away.
class MissileBehaviour : public RocketBehaviour {
public:
    using Base = RocketBehaviour;

protected:
    void OnRocketTrapCreated(RocketTrap& trap) override;
    void UpdateMovement() override;
    void CheckBehaviour() override;

private:
    void Steer();
    Quaternion CalculateTargetRotation(const Target& target) const;
    void UpdateSeeker();
    bool IsInSeekerCone(const Vector3& point) const;
};

}  // namespace Corvane::Falvora::Battle
