#pragma once

#include "core/RingBuffer.h"
#include "units/Unit.h"

namespace Corvane::Falvora::Units {

/// Tells how fast a unit moves that doesn't fly by the flight model: what another client flies, and what follows a
/// route or stands still. The mean of the last half second smooths the steps in which news of it come.
class AircraftRemoteFlightController : public UnitController {
public:
    using Base = UnitController;

    void OnStart() override;
    /// Once everything has been moved: the way then belongs to this frame's time, not to the last one's.
    void OnLateFrame() override;

private:
    struct Way {
        Vector3 way{0};
        float seconds = 0;
    };

    RingBuffer<Way> _ways{32};  // of the last frames
    Vector3 _previousPosition{0};
};

}  // namespace Corvane::Falvora::Units
