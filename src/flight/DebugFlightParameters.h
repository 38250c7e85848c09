#pragma once

#include "core/Namespaces.h"

namespace Corvane::Aldrix {

/// What a developer may want to see of the last physics step. Forces are in newtons.
struct DebugFlightParameters {
    float RightWingLoad = 0, LeftWingLoad = 0;
    float PitchStabLoad = 0, YawStabLoad = 0;
    float RightAileronLoad = 0, LeftAileronLoad = 0;
    float RudderLoad = 0, ElevatorLoad = 0, BrakeLoad = 0;
    float Drag = 0;
    float AngularDrag = 0;
    float Thrust = 0;  // Of all engines.
    float Cx = 0, Cy = 0;
    float AngularDragC = 0;
    float PitchTrimmer = 0;  // The control module's last trim.
    float SoundBarrier = 0;  // By how much it raises the drag.
};

}  // namespace Corvane::Aldrix
