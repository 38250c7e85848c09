#include "game/dev/tools/MouseControl.h"

#include "flight/AirMathf.h"

namespace Corvane::Falvora {

void MouseControl::Describe(Type<MouseControl>& type) {
    using Self = MouseControl;
    type.Fields<&Self::_point, &Self::_aircraft, &Self::_aircraftControl, &Self::_xLinearity, &Self::_yLinearity,
                &Self::_throttleIncreasePerFixedUpdate>();
}

void MouseControl::OnCreate() {
    _userFlightInput->Throttle = StartThrottle;
    if (_aircraftControl) _aircraftControl->SetInpudData(_userFlightInput);
}

void MouseControl::Fly(PhysicalAircraft& aircraft) {
    _aircraft = &aircraft;
    _aircraftControl = aircraft.Get<AircraftControlModule>();
    _aircraftControl->SetInpudData(_userFlightInput);
}

void MouseControl::LockCursor(bool isLocked) {
    _mouseLocked = isLocked;
    Input::Current().LockCursor(isLocked);
}

void MouseControl::OnFrame() {
    const Input& input = Input::Current();
    if (input.WentDown(Key::Space)) LockCursor(!_mouseLocked);
    if (input.WentDown(Key::B)) _userFlightInput->AfterburnersOn = !_userFlightInput->AfterburnersOn;
    if (input.WentDown(Key::H) && _aircraft)
        _aircraft->AircraftInput().AutopilotOn = !_aircraft->AircraftInput().AutopilotOn;
    if (_mouseLocked) Steer(input);
}

void MouseControl::Steer(const Input& input) {
    const Vector2 size = Rect::Of(Object()).Size(), half = size / 2.0f;
    const Vector2 movement = Vector2(input.Axis("Mouse X"), input.Axis("Mouse Y")) * Time::Delta() * MarkerSpeed;
    const Vector2 marker = glm::clamp(_point->AnchoredPosition() + movement, -half, half);
    _point->SetAnchoredPosition(marker);

    const Vector2 share = (half + marker) / size;
    _userFlightInput->Roll = AirMathf::ClampAround(2 * _xLinearity.At(share.x) - 1, 1);
    _userFlightInput->Pitch = AirMathf::ClampAround(2 * _yLinearity.At(share.y) - 1, 1);
    _userFlightInput->Yaw = _yaw;
}

void MouseControl::OnStep() {
    const Input& input = Input::Current();
    if (input.IsHeld(Key::A) && _yaw > -1) {
        _yaw -= YawPerStep;
    } else if (input.IsHeld(Key::D) && _yaw < 1) {
        _yaw += YawPerStep;
    } else if (input.IsHeld(Key::X)) {
        _yaw = 0;
    }
    const float push = input.IsHeld(Key::W) ? 1 : input.IsHeld(Key::S) ? -1 : 0;
    _userFlightInput->Throttle = Clamp01(_userFlightInput->Throttle + push * _throttleIncreasePerFixedUpdate);
}

}  // namespace Corvane::Falvora
