/*
 * Spins a propeller model about its own forward axis, at a speed that follows the throttle and
 * runs down to 0 when the engines are off or no aircraft is set.
 */
#include "flight/Airscrew.h"

#include "engine/scene/Time.h"
#include "flight/PhysicalAircraft.h"

namespace Corvane::Aldrix {

void Airscrew::Describe(Type<Airscrew>& type) {
    type.Fields<&Airscrew::_aircraft, &Airscrew::_rpsDelta, &Airscrew::_currentRpm, &Airscrew::_minRpm,
                &Airscrew::_maxRpm>();
}

void Airscrew::OnFrame() {
    const bool isDriven = _aircraft && _aircraft->EnginesOn();
    const float wanted = isDriven ? Lerp(_minRpm, _maxRpm, _aircraft->AircraftInput().Throttle()) : 0;
    // The step is per frame and not scaled by time: with the defaults, 16 frames lead from rest to
    // 800 rpm.
    _currentRpm = MoveTowards(_currentRpm, wanted, _rpsDelta);
    // Slower than it counts, or nobody would see it turn.
    const float degrees = Time::Delta() * 3 * _currentRpm;
    Object().SetLocalRotation(Object().LocalRotation() * FromAxisDegrees(Axis::Forward, degrees));
}

}  // namespace Corvane::Aldrix
