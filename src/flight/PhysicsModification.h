#pragma once

#include "core/Namespaces.h"

namespace Corvane::Aldrix {

/// What fitted weapons add to an aircraft.
struct PhysicsModification {
    float WingLiftMultiplier = 1;
    float Drag = 0;             // Coefficient times area, m².
    float EngineForce = 0;      // N
    float Mass = 0;             // kg
    Vector3 InertialMoment{0};  // About the aircraft's axes, kg m².
};

}  // namespace Corvane::Aldrix
