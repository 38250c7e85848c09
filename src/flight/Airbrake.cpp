/*
 * Moves a flap towards the brake input and turns its position into a force along the air stream.
 * Update reads the load that the last GetGlobalForce stored, so the flap answers to the force of
 * the step before.
 */
#include "flight/Airbrake.h"

#include "engine/scene/Time.h"
#include "flight/AirMathf.h"
#include "flight/FlightInput.h"
#include "flight/FlightParameters.h"

namespace Corvane::Aldrix {

void Airbrake::Describe(Type<Airbrake>& type) {
    type.Fields<&Airbrake::_coefficient, &Airbrake::_surface, &Airbrake::_maximumExtractionSpeed,
                &Airbrake::_maximumLoad>();
}

void Airbrake::Update(FlightParameters& parameters, const FlightInput& input) {
    const float delta = input.Brake() - _currentValue;
    // Coming out keeps its full speed up to half the maximum load, then slows to a standstill at
    // the whole of it: 75000 N of 100000 leave 1 - 0.5 = 0.5. The load does not slow the way back
    // in.
    const float ease = _currentValue * delta > 0 ? 1 - Clamp01(2 * _currentForceModulo / _maximumLoad - 1) : 1;
    _currentValue += ease * std::min(_maximumExtractionSpeed, delta) * Time::FixedStep;
    _currentValue = AirMathf::ClampAroundOne(_currentValue);
    parameters.CurrentAirbrakePosition = _currentValue;
}

Vector3 Airbrake::GetGlobalForce(const FlightParameters& parameters) {
    // Strongest half way out: flown aircraft are balanced around that.
    const Vector3 force = parameters.AirSpeedNormal *
                          (parameters.AirImpactPressure * _coefficient * _surface * std::sin(Pi * _currentValue));
    _currentForceModulo = Length(force);
    return force;
}

}  // namespace Corvane::Aldrix
