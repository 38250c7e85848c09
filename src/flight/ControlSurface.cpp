/*
 * Moves a rudder, aileron or elevator towards its input and computes the air force on it. The type
 * selects the input, the hinge axis and the parameter in which Update publishes the position.
 * GetGlobalForce stores the size of its force, and the next Update uses it to stiffen the surface,
 * so the two must alternate in the physics steps.
 */
#include "flight/ControlSurface.h"

#include "engine/scene/Time.h"
#include "flight/AirMathf.h"
#include "flight/FlightInput.h"
#include "flight/FlightParameters.h"

namespace Corvane::Aldrix {

void ControlSurface::Describe(Type<ControlSurface>& type) {
    type.Fields<&ControlSurface::_type, &ControlSurface::_coefficient, &ControlSurface::_surface,
                &ControlSurface::_positiveAngle, &ControlSurface::_negativeAngle,
                &ControlSurface::_moveLimitingForce>();
}

void ControlSurface::Update(FlightParameters& parameters, const FlightInput& input) {
    constexpr float FollowRate = 6;  // 1/s
    const float delta = GetInput(input) - _currentValue;
    // Air load hinders only the way further out: at 60% of the limiting force 0.4 of the speed is
    // left, at the limit the surface stops. On the way back to the middle it moves freely.
    const float ease = _currentValue * delta > 0 ? 1 - Clamp01(_currentForceModulo / _moveLimitingForce) : 1;
    // Covers a share of the remaining way, so it slows down near the goal: with a step of 0.02 s
    // and no load, 12% per step.
    _currentValue = AirMathf::ClampAroundOne(_currentValue + delta * FollowRate * ease * Time::FixedStep);

    switch (_type) {
        case ControlSurfaceType::Rudder:
            parameters.CurrentRudderPosition = _currentValue;
            break;
        case ControlSurfaceType::Aileron:
            parameters.CurrentAileronsPosition = _currentValue;
            break;
        case ControlSurfaceType::Elevator:
            parameters.CurrentElevatorsPosition = _currentValue;
            break;
    }
}

Vector3 ControlSurface::GetGlobalForce(const FlightParameters& parameters, const Quaternion& rotation,
                                       SurfaceOrientation orientation) {
    const Vector3 normal = GetNormal(rotation, orientation);
    // Grows with how squarely the air meets the surface; air that flows along it gives no force.
    const Vector3 force =
        normal * (Dot(parameters.AirSpeedNormal, normal) * parameters.AirImpactPressure * GetFullCoefficient());
    _currentForceModulo = Length(force);
    return force;
}

float ControlSurface::GetInput(const FlightInput& input) const {
    switch (_type) {
        case ControlSurfaceType::Rudder:
            return input.Yaw();
        case ControlSurfaceType::Aileron:
            return input.Roll();
        case ControlSurfaceType::Elevator:
            return input.Pitch();
    }
    // Reached when the type holds none of the three values; the surface then returns to the
    // middle.
    return 0;
}

Quaternion ControlSurface::GetSurfaceRotation(SurfaceOrientation orientation) const {
    // The left side mirrors the right, and the sign after mirroring picks the angle. A value of
    // 0.5 with angles of 20 and 15 turns the right surface by 10 degrees and the left by -7.5.
    const float value = orientation == SurfaceOrientation::Left ? -_currentValue : _currentValue;
    return FromAxisDegrees(GetAxisVector(_type), value * (value > 0 ? _positiveAngle : _negativeAngle));
}

Vector3 ControlSurface::GetForceVector(ControlSurfaceType type) {
    return type == ControlSurfaceType::Rudder ? Axis::Right : Axis::Up;
}

Vector3 ControlSurface::GetAxisVector(ControlSurfaceType type) {
    return type == ControlSurfaceType::Rudder ? -Axis::Up : Axis::Right;
}

// Undoes the scaling in GetSurfaceRotation for a surface that is not mirrored, from radians. The
// result is not clamped: 30 degrees with a positive angle of 20 give 1.5. Without a negative angle
// to divide by, it is 0.
float ControlSurface::GetControlValueToReachAngle(float angle) const {
    const float degrees = angle * DegreesPerRadian;
    if (angle > 0 && _positiveAngle > 0) return degrees / _positiveAngle;
    return _negativeAngle != 0 ? degrees / _negativeAngle : 0;
}

}  // namespace Corvane::Aldrix
