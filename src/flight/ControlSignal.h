#pragma once

#include <string>

#include "core/Namespaces.h"

namespace Corvane::Aldrix {

/// What the control surfaces are to do, each from -1 to 1 once it is clamped.
struct ControlSignal {
    float Pitch = 0, Yaw = 0, Roll = 0;

    static const ControlSignal Zero;

    ControlSignal() = default;
    ControlSignal(float pitch, float roll, float yaw) : Pitch(pitch), Yaw(yaw), Roll(roll) {}

    ControlSignal operator+(const ControlSignal& other) const {
        return {Pitch + other.Pitch, Roll + other.Roll, Yaw + other.Yaw};
    }
    ControlSignal operator-(const ControlSignal& other) const {
        return {Pitch - other.Pitch, Roll - other.Roll, Yaw - other.Yaw};
    }
    ControlSignal operator*(float factor) const { return {Pitch * factor, Roll * factor, Yaw * factor}; }
    ControlSignal operator/(float divisor) const { return *this * (1 / divisor); }

    /// For a negative value, `a` counts fully and `b` negatively.
    static ControlSignal Lerp(const ControlSignal& a, const ControlSignal& b, float value);
    static ControlSignal Clamp1(const ControlSignal& signal);
    std::string ToString() const;
};

}  // namespace Corvane::Aldrix
