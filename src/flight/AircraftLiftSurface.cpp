/*
 * Computes the lift of one surface along a fixed direction in its own axes. OnCreate turns the
 * authored degrees into a vector and radians, which the later calls read, so it has to run first
 * and later changes to those degrees have no effect. The force is a summed coefficient scaled by
 * sideslip, Mach shift, air pressure and area.
 */
#include "flight/AircraftLiftSurface.h"

#include "flight/Wings.h"

namespace Corvane::Aldrix {

void AircraftLiftSurface::Describe(Type<AircraftLiftSurface>& type) {
    type.Fields<&AircraftLiftSurface::_liftDirection, &AircraftLiftSurface::_liftCoefficient,
                &AircraftLiftSurface::_sideslipMultiplyer, &AircraftLiftSurface::_liftSurface,
                &AircraftLiftSurface::_criticalAngle, &AircraftLiftSurface::_criticalAngleFlaps,
                &AircraftLiftSurface::_liftIncrementFlaps, &AircraftLiftSurface::_dragIncrementFlaps>();
}

void AircraftLiftSurface::OnCreate() {
    _liftVector = FromEulerDegrees(_liftDirection) * Axis::Up;
    _criticalAngleRadians = _criticalAngle / DegreesPerRadian;
    _criticalAngleFlapsRadians = _criticalAngleFlaps / DegreesPerRadian;
}

float AircraftLiftSurface::GetCriticalAoa(const FlightInput& input) const {
    // With the default angles, half flaps give 14 degrees, returned in radians.
    return Lerp(_criticalAngleRadians, _criticalAngleFlapsRadians, input.Flaps());
}

float AircraftLiftSurface::GetMachShift(const FlightParameters& parameters) {
    return Wings::GetMachShift(parameters);
}

Vector3 AircraftLiftSurface::GetLiftForce(const FlightParameters& parameters, const FlightInput& input) const {
    // The vertical share of the direction weighs the first term, so a surface that lifts sideways
    // gets none of it. The curve is read at the fraction of the critical angle from the
    // parameters, not from GetCriticalAoa.
    const float coefficient = parameters.ScreenEffectCoef * std::fabs(_liftVector.y) +
                              _liftCoefficient.At(parameters.AngleOfAttack / parameters.CriticalAngleOfAttack) +
                              IMPULSE_LIFT_COEF * std::sin(parameters.AngleOfAttack) +
                              _liftIncrementFlaps * input.Flaps();
    return _liftVector * (coefficient * _sideslipMultiplyer.At(parameters.SideslipAngle) * GetMachShift(parameters) *
                          parameters.AirImpactPressure * _liftSurface);
}

}  // namespace Corvane::Aldrix
