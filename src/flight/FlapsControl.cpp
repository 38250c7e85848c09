#include "flight/FlapsControl.h"

#include "flight/PhysicalAircraft.h"

namespace Corvane::Aldrix {

void FlapsControl::Describe(Type<FlapsControl>& type) {
    type.Fields<&FlapsControl::_flapsFullRetractSpeed, &FlapsControl::_flapsFullExtractSpeed,
                &FlapsControl::_aoaCompensation, &FlapsControl::_animator>();
}

void FlapsControl::OnCreate() {
    _aircraft = Get<PhysicalAircraft>();
}

void FlapsControl::OnStart() {
    _hasBreakAnimation = _animator && _animator->HasParameter(Brake);
    _hasSlatAnimation = _animator && _animator->HasParameter(Slat);
}

void FlapsControl::OnStep() {
    if (!_aircraft) return;
    const FlightParameters& parameters = _aircraft->FlightParameters();
    const float speed =
        Clamp01((parameters.SpeedModulo - _flapsFullExtractSpeed) / (_flapsFullRetractSpeed - _flapsFullExtractSpeed));
    _aircraft->AircraftInput().SetFlaps(1 - speed);

    if (!_animator) return;
    if (_hasSlatAnimation) {
        // They also open when the wing comes near its critical angle.
        const float steepness = parameters.AngleOfAttack / parameters.CriticalAngleOfAttack;
        _animator->SetFloat(Slat, Clamp01(1 - speed + 0.5f * Clamp01(2 * steepness - 1)));
    }
    if (_hasBreakAnimation) _animator->SetFloat(Brake, parameters.CurrentAirbrakePosition);
}

}  // namespace Corvane::Aldrix
