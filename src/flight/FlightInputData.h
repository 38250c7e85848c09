#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Units {

/// What the pilot of an aircraft does with stick and levers. The input controller writes it; for aircraft that are
/// flown elsewhere it comes from there.
struct FlightInputData {
    float Roll = 0, Pitch = 0, Yaw = 0;
    float Throttle = 0;
    bool AfterburnersOn = false;
    bool AirBrakes = false;
    Vector2 View{0};
};

}  // namespace Corvane::Falvora::Units
