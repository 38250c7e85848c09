#include "units/aircraft/AircraftRemoteFlightController.h"

#include "engine/scene/Time.h"

namespace Corvane::Falvora::Units {

/// If the unit flew here until now, the flight model's last word would hold for good, and with it the vapour that it
/// trailed at that moment.
void AircraftRemoteFlightController::OnStart() {
    *Unit()->Data()->Flight() = {};
    _previousPosition = Object().Position();
}

void AircraftRemoteFlightController::OnLateFrame() {
    if (Time::Delta() <= 0) return;  // a pause
    const Vector3 position = Object().Position();
    _velocityHistory.Push((position - _previousPosition) / Time::Delta());
    _previousPosition = position;

    Vector3 mean{0};
    for (const Vector3& velocity : _velocityHistory) mean += velocity / float(_velocityHistory.Count());
    FlightParameters& flight = *Unit()->Data()->Flight();
    flight.AirSpeed = -mean;
    flight.AirSpeedNormal = -Normalize(mean);
    flight.SpeedModulo = Length(mean);
}

}  // namespace Corvane::Falvora::Units
