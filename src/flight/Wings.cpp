/*
 * Turns the angle of attack into lift by two straight lines, one for each side of zero, that meet
 * at the cruise coefficient. The lines and the critical angles in radians are derived from the
 * authored values in Initialize, and the setters renew the lines. GetLiftForce scales the
 * coefficient with pressure, wing area and Mach number for one wing, and GetApplicationPoint tells
 * where that wing lifts.
 */
#include "flight/Wings.h"

namespace Corvane::Aldrix {

void Wings::Describe(Type<Wings>& type) {
    type.Fields<&Wings::_wingSpan, &Wings::_liftCoefficient, &Wings::_criticalLiftCoef, &Wings::_cruiseLiftCoef,
                &Wings::_sideslipMultiplyer, &Wings::_liftSurface, &Wings::_criticalAngle, &Wings::_criticalAngleFlaps,
                &Wings::_liftIncrementFlaps, &Wings::_dragIncrementFlaps>();
}

void Wings::Initialize() {
    RecalculateLiftEquations();
    _criticalAngleRadians = _criticalAngle / DegreesPerRadian;
    _criticalAngleFlapsRadians = _criticalAngleFlaps / DegreesPerRadian;
    _isInitialized = true;
}

void Wings::SetCriticalLiftCoefficient(float coefficient) {
    _criticalLiftCoef = coefficient;
    RecalculateLiftEquations();
}

void Wings::SetCruiseLiftCoefficient(float coefficient) {
    _cruiseLiftCoef = coefficient;
    RecalculateLiftEquations();
}

void Wings::RecalculateLiftEquations() {
    // With the defaults the lines run from 0.1 up to 1.5 and from -0.75 up to 0.1, so the lift has
    // no step at angle zero.
    _positiveWingCoef = {0, _cruiseLiftCoef, 1, _criticalLiftCoef};
    _negativeWingCoef = {-1, -0.5f * _criticalLiftCoef, 0, _cruiseLiftCoef};
}

// Being const, it can't initialise: until Initialize has run, both angles are 0.
float Wings::GetCriticalAoa(const FlightInput& input) const {
    return Lerp(_criticalAngleRadians, _criticalAngleFlapsRadians, input.Flaps());
}

float Wings::GetLiftCoefficient(float normalizedAngle, const FlightInput* input) {
    TryInitialize();
    float lift;
    if (normalizedAngle >= 1) {
        lift = _criticalLiftCoef;
    } else if (normalizedAngle >= 0) {
        // Half the critical angle gives 0.1 + 0.5 * 1.4 = 0.8 with the defaults.
        lift = _positiveWingCoef.Evaluate(normalizedAngle);
    } else if (normalizedAngle > -1) {
        lift = _negativeWingCoef.Evaluate(normalizedAngle);
    } else {
        lift = _negativeWingCoef.Evaluate(-1);
    }
    return input ? lift + _liftIncrementFlaps * input->Flaps() : lift;
}

float Wings::GetMaxSurfaceCoefficient(const FlightInput* input) {
    TryInitialize();
    return input ? _liftIncrementFlaps * input->Flaps() + _criticalLiftCoef : _criticalLiftCoef;
}

float Wings::GetAngleFor(float coefficient, const FlightInput& input) {
    const float withoutFlaps = coefficient - _liftIncrementFlaps * input.Flaps();
    // The call also initialises, which GetCriticalAoa below relies on. For 0.8 without flaps the
    // positive line gives 0.5, and half of 12 degrees is 6, returned in radians.
    const auto& line = GetLiftCoefficient(0, nullptr) < withoutFlaps ? _positiveWingCoef : _negativeWingCoef;
    return line.EvaluateReverted(withoutFlaps) * GetCriticalAoa(input);
}

float Wings::GetMachShift(const FlightParameters& parameters) {
    constexpr float LossBegins = 0.56f;
    // Also keeps the base of the power below from going negative, which would give NaN. At Mach
    // 1.56 half of the lift is left.
    if (parameters.MachSpeed <= LossBegins) return 1;
    return 1 / (std::pow(parameters.MachSpeed - LossBegins, 3.3f) + 1);
}

Vector3 Wings::GetLiftForce(const FlightParameters& parameters, const FlightInput& input,
                            const PhysicsModification& modification, SurfaceOrientation, const Quaternion& rotation) {
    TryInitialize();
    const Vector3 up = rotation * Axis::Up;
    const float coefficient = GetLiftCoefficient(parameters.AngleOfAttack / parameters.CriticalAngleOfAttack, &input) *
                              modification.WingLiftMultiplier;
    // Fades as the aircraft banks, to half at 60 degrees. WingLiftMultiplier doesn't scale it,
    // because it is added afterwards.
    const float nearGround = parameters.ScreenEffectCoef * std::fabs(up.y);
    return up * (IMPULSE_LIFT_COEF * _liftSurface * parameters.AirImpactPressure * GetMachShift(parameters) *
                 (nearGround + coefficient));
}

Vector3 Wings::GetApplicationPoint(const Vector3& massCenter, const Quaternion& transformRotation,
                                   SurfaceOrientation orientation) const {
    const float side = orientation == SurfaceOrientation::Left ? -1.0f : 1.0f;
    return massCenter + transformRotation * Axis::Right * (_wingSpan * side);
}

}  // namespace Corvane::Aldrix
