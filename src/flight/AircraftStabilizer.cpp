/*
 * Pushes against air that meets the surface from the side, separately for pitch and yaw. OnCreate
 * derives the two normals from the authored degrees; each force then follows from the air
 * direction along its normal, damped on a change of side and capped in length. Each axis keeps its
 * own last value and side, so a second call in one step would disturb the damping.
 */
#include "flight/AircraftStabilizer.h"

namespace Corvane::Aldrix {

void AircraftStabilizer::Describe(Type<AircraftStabilizer>& type) {
    type.Fields<&AircraftStabilizer::_pitchStablizationDirection, &AircraftStabilizer::_pitchStablizationCoefficient,
                &AircraftStabilizer::_pitchStablizationSurface, &AircraftStabilizer::_yawStablizationDirection,
                &AircraftStabilizer::_yawStablizationCoefficient, &AircraftStabilizer::_yawStablizationSurface,
                &AircraftStabilizer::_maximalForce>();
}

void AircraftStabilizer::OnCreate() {
    _pitchStabilizationVector = FromEulerDegrees(_pitchStablizationDirection) * Axis::Up;
    _yawStabilizationVector = FromEulerDegrees(_yawStablizationDirection) * Axis::Right;
}

float AircraftStabilizer::ProtectFromOvershoot(float dot, float& previousDot, bool& wasPositive) {
    const bool hasFlipped = wasPositive ? dot < 0 : dot > 0;
    // After 0.5, a sudden -0.7 gives -0.4; if the air stays on that side, the next call gives the
    // full -0.7. Air that changes side in each step therefore makes a dying swing: 0.5, -0.4,
    // 0.32.
    previousDot = hasFlipped ? -OVERSHOOT_PROTECTION * previousDot : dot;
    // Taken from the real air, not from the damped value, so the next change of side is judged
    // correctly.
    wasPositive = dot > 0;
    return previousDot;
}

Vector3 AircraftStabilizer::GetPitchStablizationForce(const FlightParameters& parameters) {
    const Vector3& normal = _pitchStabilizationVector;
    const float dot = ProtectFromOvershoot(Dot(parameters.LocalAirSpeedNormal, normal), _pitchDot, _isPitchPositive);
    const float coefficient = _pitchStablizationCoefficient + parameters.ScreenEffectCoef * std::fabs(normal.y);
    // The cap shortens the force but keeps its direction.
    return ClampLength(normal * (coefficient * dot * parameters.AirImpactPressure * _pitchStablizationSurface),
                       _maximalForce);
}

Vector3 AircraftStabilizer::GetYawStablizationForce(const FlightParameters& parameters) {
    const Vector3& normal = _yawStabilizationVector;
    const float dot = ProtectFromOvershoot(Dot(parameters.LocalAirSpeedNormal, normal), _yawDot, _isYawPositive);
    return ClampLength(
        normal * (_yawStablizationCoefficient * dot * parameters.AirImpactPressure * _yawStablizationSurface),
        _maximalForce);
}

}  // namespace Corvane::Aldrix
