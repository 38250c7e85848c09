#include "flight/FlightInput.h"

#include "engine/base/Log.h"

namespace Corvane::Aldrix {

void FlightInput::SetArcadeDirection(const Vector3& value) {
    if (!IsFinite(value)) {
        Log::Error("Value is nan and can not be applied. Keeping the previous direction instead.");
        return;
    }
    _arcadeDirection = ClampLength(value, 1);
}

float FlightInput::CheckAndRestrictNan(float value) {
    if (!std::isnan(value)) return value;
    Log::Error("Value is nan and can not be applied. Using 0 instead.");
    return 0;
}

}  // namespace Corvane::Aldrix
