/*
 * Blends, limits and prints control signals component by component.
 */
#include "flight/ControlSignal.h"

#include "engine/base/Text.h"
#include "flight/AirMathf.h"

namespace Corvane::Aldrix {

const ControlSignal ControlSignal::Zero;

ControlSignal ControlSignal::Lerp(const ControlSignal& a, const ControlSignal& b, float value) {
    const float share = AirMathf::ClampAroundOne(value);
    // A value of -0.5 gives a - 0.5 * b, because the share of a would be 1.5 and is clamped to 1.
    return a * AirMathf::ClampAroundOne(1 - share) + b * share;
}

ControlSignal ControlSignal::Clamp1(const ControlSignal& signal) {
    // The constructor takes pitch, roll, yaw, while the fields are declared pitch, yaw, roll; keep
    // to the constructor's order.
    return {AirMathf::ClampAroundOne(signal.Pitch), AirMathf::ClampAroundOne(signal.Roll),
            AirMathf::ClampAroundOne(signal.Yaw)};
}

std::string ControlSignal::ToString() const {
    return "Control signal (Pitch = " + FixedText(Pitch, 2) + "; Yaw = " + FixedText(Yaw, 2) +
           "; Roll = " + FixedText(Roll, 2) + ")";
}

}  // namespace Corvane::Aldrix
