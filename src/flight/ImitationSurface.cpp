#include "flight/ImitationSurface.h"

#include "engine/scene/Time.h"
#include "flight/AirMathf.h"

namespace Corvane::Aldrix {

void ImitationSurface::Describe(Type<ImitationSurface>& type) {
    type.Fields<&ImitationSurface::_axisRotation, &ImitationSurface::_neutralRotation,
                &ImitationSurface::_positiveAngle, &ImitationSurface::_negativeAngle, &ImitationSurface::_flapAngle,
                &ImitationSurface::_brakeAngle, &ImitationSurface::_controlType, &ImitationSurface::_orientation,
                &ImitationSurface::_forceVector>();
}

void ImitationSurface::OnCreate() {
    _axis = FromEulerDegrees(_axisRotation) * -Axis::Right;
    _neutral = _currentNeutral = _targetNeutral = Object().LocalRotation();
    _maxRotation = _neutral * AboutHinge(_positiveAngle);
    _minRotation = _neutral * AboutHinge(-_negativeAngle);
    _currentRotation = _beginUpdateRotation = _neutral;
}

float ImitationSurface::GetCurrentValue(const FlightParameters& parameters) const {
    switch (_controlType) {
        case ControlAxis::Pitch:
            return parameters.CurrentElevatorsPosition;
        case ControlAxis::Yaw:
            return parameters.CurrentRudderPosition;
        case ControlAxis::Roll:
            return parameters.CurrentAileronsPosition;
        case ControlAxis::PitchNRoll: {
            const float roll = parameters.CurrentAileronsPosition;
            const bool isRight = _orientation == SurfaceOrientation::Right;
            return AirMathf::ClampAroundOne(parameters.CurrentElevatorsPosition + (isRight ? roll : -roll));
        }
    }
    return 0;
}

void ImitationSurface::UpdatePosition(const FlightParameters& flightParameters, const FlightInput& input) {
    _currentNeutral = Slerp(_currentNeutral, _targetNeutral, 0.3f);
    const float value = AirMathf::ClampAroundOne(GetCurrentValue(flightParameters));
    _currentRotation = AirMathf::QuaternionSlerp3(_minRotation, _currentNeutral, _maxRotation, value);
    _updateLerp = 0;
    _beginUpdateRotation = Object().LocalRotation();

    if (_controlType == ControlAxis::Roll) SetNeutralPositionShift(-_flapAngle * input.Flaps());
    if (_controlType == ControlAxis::Yaw)
        SetNeutralPositionShift(-_brakeAngle * flightParameters.CurrentAirbrakePosition);
}

void ImitationSurface::SetNeutralPositionShift(float angleDegrees) {
    const float angle = _orientation == SurfaceOrientation::Left ? -angleDegrees : angleDegrees;
    _targetNeutral = _neutral * AboutHinge(angle);
    _maxRotation = _targetNeutral * AboutHinge(_positiveAngle);
    _minRotation = _targetNeutral * AboutHinge(-_negativeAngle);
}

void ImitationSurface::OnFrame() {
    _updateLerp += Time::Delta() / Time::FixedStep;
    Object().SetLocalRotation(Lerp(_beginUpdateRotation, _currentRotation, _updateLerp));
}

}  // namespace Corvane::Aldrix
