#include "flight/debug/FlightInstruments.h"

#include "engine/ui/Text.h"

namespace Corvane::Aldrix::Test {

// ---- warnings ----

void BlinkingWarning::Describe(Type<BlinkingWarning>& type) {
    type.Fields<&BlinkingWarning::_aircraft, &BlinkingWarning::_blinkInterval, &BlinkingWarning::_text>();
}

void BlinkingWarning::OnFrame() {
    if (!_aircraft || !_text) return;
    if (!IsInDanger(_aircraft->FlightParameters())) {
        _text->SetEnabled(false);
    } else if (Time::Now() > _nextBlink) {
        _text->SetEnabled(!_text->IsEnabled());
        _nextBlink = Time::Now() + _blinkInterval;
    }
}

// ---- speed ----

void Speedometer::Describe(Type<Speedometer>& type) {
    type.Fields<&Speedometer::_aircraft, &Speedometer::_autopilot, &Speedometer::_arrow, &Speedometer::_arrowDirector,
                &Speedometer::_maxAngleRadians, &Speedometer::_maxSpeedGauge>();
}

void Speedometer::OnStart() {
    _zeroAngleRadians = ToEulerDegrees(_arrow->LocalRotation()).z / DegreesPerRadian;
    _radianPerUnit = _maxAngleRadians / _maxSpeedGauge;
}

void Speedometer::OnFrame() {
    if (!_aircraft) return;
    Point(*_arrow, _aircraft->FlightParameters().SpeedModulo);
    if (!_arrowDirector || !_autopilot) return;
    const FlightInput& input = _aircraft->AircraftInput();
    Point(*_arrowDirector, _autopilot->GetDirectorNormalSpeed() * input.ThrottlePosition());
    _arrowDirector->SetActive(input.AutopilotOn);
}

void Speedometer::Point(SceneObject& arrow, float speed) const {
    const float angle = _zeroAngleRadians - std::clamp(_radianPerUnit * speed, 0.0f, _maxAngleRadians);
    arrow.SetLocalRotation(FromEulerDegrees(0, 0, angle * DegreesPerRadian));
}

}  // namespace Corvane::Aldrix::Test
