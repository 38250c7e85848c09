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
    _ways.Push({position - _previousPosition, Time::Delta()});
    _previousPosition = position;

    constexpr float Memory = 0.65f;  // seconds; with few pictures a second the last 32 would reach back too far
    Way sum;
    for (int i = _ways.Count(); i-- > 0 && sum.seconds < Memory;) {
        sum.way += _ways[i].way;
        sum.seconds += _ways[i].seconds;
    }
    const Vector3 mean = sum.way / sum.seconds;
    FlightParameters& flight = *Unit()->Data()->Flight();
    flight.AirSpeed = -mean;
    flight.AirSpeedNormal = -Normalize(mean);
    flight.SpeedModulo = Length(mean);
}

}  // namespace Corvane::Falvora::Units
