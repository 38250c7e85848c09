#include "engine/input/Input.h"

#include <algorithm>

namespace Kite {

namespace {

constexpr std::int64_t MouseFinger = std::int64_t(1) << 62;  // no touch screen counts that far

constexpr float RestingTiltDegrees = 45;  // how a player holds the device
constexpr float SimulatedLeanDegrees = 40;
const NameId TiltX{"Tilt X"};
const NameId TiltY{"Tilt Y"};

bool IsOver(TouchPhase phase) {
    return phase == TouchPhase::Ended || phase == TouchPhase::Cancelled;
}

float WithoutDeadZone(float value, float deadZone) {
    float size = std::abs(value);
    return size <= deadZone ? 0 : std::copysign((size - deadZone) / (1 - deadZone), value);
}

}  // namespace

Input& Input::Current() {
    if (Input* input = World::Current().Part<Input>()) return *input;
    throw InvalidOperationError("This world was made without input");
}

void Input::OnInput() {
    if (_source) _source->Poll(*this);
    BeginFrame(Time::UnscaledDelta());
    Application& application = World::Current().application;
    for (AppNotice notice : _notices) {
        if (notice == AppNotice::Quit) application.Quit();
        if (notice == AppNotice::Paused) application.OnPause(true);
        if (notice == AppNotice::Resumed) application.OnPause(false);
        bool isOfFocus = notice == AppNotice::FocusLost || notice == AppNotice::FocusGained;
        if (isOfFocus && !application.runsInBackground) application.OnPause(notice == AppNotice::FocusLost);
    }
}

// Reading.

const Touch* Input::FindTouch(int id) const {
    auto found = std::find_if(_touches.begin(), _touches.end(), [id](const Touch& touch) { return touch.id == id; });
    return found == _touches.end() ? nullptr : &*found;
}

bool Input::TakeBack() {
    return std::exchange(_isBackFree, false);
}

float Input::Axis(NameId name) const {
    for (std::size_t i = 0; i < _axes.size(); ++i) {
        if (_controls.axes[i].name == name) return _axes[i];
    }
    return 0;
}

bool Input::IsHeld(NameId name) const {
    for (const ControlMap::NamedButton& button : _controls.buttons) {
        if (button.name != name) continue;
        return std::any_of(button.keys.begin(), button.keys.end(), [&](Key key) { return IsHeld(key); }) ||
               std::any_of(button.mouse.begin(), button.mouse.end(), [&](MouseButton each) { return IsHeld(each); }) ||
               std::any_of(button.gamepad.begin(), button.gamepad.end(),
                           [&](GamepadButton each) { return _gamepad.held[int(each)]; });
    }
    return false;
}

bool Input::WentDown(NameId name) const {
    for (const ControlMap::NamedButton& button : _controls.buttons) {
        if (button.name != name) continue;
        return std::any_of(button.keys.begin(), button.keys.end(), [&](Key key) { return WentDown(key); }) ||
               std::any_of(button.mouse.begin(), button.mouse.end(),
                           [&](MouseButton each) { return WentDown(each); }) ||
               std::any_of(button.gamepad.begin(), button.gamepad.end(),
                           [&](GamepadButton each) { return _gamepad.wentDown[int(each)]; });
    }
    return false;
}

void Input::UseUp(NameId name) {
    for (const ControlMap::NamedButton& button : _controls.buttons) {
        if (button.name != name) continue;
        for (GamepadButton each : button.gamepad) _gamepad.held[int(each)] = _gamepad.wentDown[int(each)] = false;
    }
}

void Input::SwitchGyroscope(bool isOn) {
    _tilt.isGyroscopeOn = isOn && _tilt.hasGyroscope;
    if (!_tilt.isGyroscopeOn) _tilt.attitude = Quaternion(0, 0, 0, 0);
}

void Input::SimulateTilt(bool isOn) {
    _isTiltSimulated = isOn;
    SetSensors(isOn, isOn);
}

void Input::SetControls(const ControlMap& controls) {
    _controls = controls;
    _keyAxes.assign(_controls.axes.size(), 0);
    _axes.assign(_controls.axes.size(), 0);
}

// Writing: everything waits for the next frame.

void Input::FingerDown(std::int64_t finger, Vector2 position) {
    _events.push_back({EventKind::FingerDown, finger, Vector3(position, 0)});
}

void Input::FingerMove(std::int64_t finger, Vector2 position) {
    _events.push_back({EventKind::FingerMove, finger, Vector3(position, 0)});
}

void Input::FingerUp(std::int64_t finger, Vector2 position) {
    _events.push_back({EventKind::FingerUp, finger, Vector3(position, 0)});
}

void Input::FingerCancel(std::int64_t finger) {
    _events.push_back({EventKind::FingerCancel, finger});
}

void Input::MouseMove(Vector2 position, Vector2 movement) {
    _events.push_back({EventKind::MouseMove, 0, Vector3(position, 0), movement});
}

void Input::MouseDown(MouseButton button) {
    _events.push_back({EventKind::MouseDown, int(button)});
}
void Input::MouseUp(MouseButton button) {
    _events.push_back({EventKind::MouseUp, int(button)});
}
void Input::TurnWheel(float notches) {
    _events.push_back({EventKind::Wheel, 0, Vector3(notches, 0, 0)});
}

void Input::KeyDown(Key key, bool isRepeat) {
    _events.push_back({EventKind::Keystroke, int(key)});
    if (!isRepeat) _events.push_back({EventKind::KeyDown, int(key)});
}

void Input::KeyUp(Key key) {
    _events.push_back({EventKind::KeyUp, int(key)});
}

void Input::TypeText(std::string_view text) {
    _events.push_back({EventKind::Keystroke, int(Key::None), Vector3(0), Vector2(0), std::string(text)});
}

void Input::MoveGamepad(GamepadAxis axis, float value) {
    _events.push_back({EventKind::GamepadAxis, int(axis), Vector3(std::clamp(value, -1.0f, 1.0f), 0, 0)});
}

void Input::GamepadDown(GamepadButton button) {
    _events.push_back({EventKind::GamepadDown, int(button)});
}
void Input::GamepadUp(GamepadButton button) {
    _events.push_back({EventKind::GamepadUp, int(button)});
}

void Input::SetSensors(bool hasAccelerometer, bool hasGyroscope) {
    _tilt.hasAccelerometer = hasAccelerometer;
    _tilt.hasGyroscope = hasGyroscope;
    SwitchGyroscope(_tilt.isGyroscopeOn);
}

void Input::SenseAcceleration(Vector3 acceleration) {
    _events.push_back({EventKind::Acceleration, 0, acceleration});
}
void Input::SenseRotation(Vector3 radiansPerSecond) {
    _events.push_back({EventKind::Rotation, 0, radiansPerSecond});
}
void Input::Notify(AppNotice notice) {
    _events.push_back({EventKind::Notice, int(notice)});
}
void Input::Resize(Vector2 pixels) {
    _events.push_back({EventKind::Resize, 0, Vector3(pixels, 0)});
}

// Sampling.

bool Input::Event::IsOfSameControl(const Event& other) const {
    auto device = [](EventKind kind) {
        if (kind <= EventKind::FingerCancel) return EventKind::FingerDown;
        if (kind <= EventKind::MouseUp) return EventKind::MouseMove;
        if (kind <= EventKind::KeyUp) return EventKind::KeyDown;
        return EventKind::GamepadDown;
    };
    if (kind >= EventKind::Wheel || other.kind >= EventKind::Wheel || device(kind) != device(other.kind)) return false;
    return device(kind) == EventKind::MouseMove || control == other.control;
}

template <std::size_t N>
bool Input::ButtonStates<N>::Set(std::size_t button, bool isDown) {
    if (held[button] == isDown) return true;
    if (changed[button]) return false;
    changed[button] = true;
    held[button] = isDown;
    wentDown[button] = isDown;
    return true;
}

void Input::BeginFrame(float seconds) {
    for (std::size_t i = _touches.size(); i-- > 0;) {
        if (IsOver(_touches[i].phase)) {
            _touches.erase(_touches.begin() + i);
            _fingers.erase(_fingers.begin() + i);
        } else {
            _touches[i].phase = TouchPhase::Stationary;
            _touches[i].movement = Vector2(0);
        }
    }
    _mouse.BeginFrame();
    _keys.BeginFrame();
    _gamepad.BeginFrame();
    _mouseMovement = Vector2(0);
    _wheel = 0;
    _keystrokes.clear();
    _notices.clear();
    _tilt.accelerationEvents = 0;
    _rotationEvents = 0;

    _events.insert(_events.begin(), std::make_move_iterator(_waiting.begin()), std::make_move_iterator(_waiting.end()));
    _waiting.clear();
    for (Event& event : _events) {
        bool isBehind = std::any_of(_waiting.begin(), _waiting.end(),
                                    [&](const Event& earlier) { return event.IsOfSameControl(earlier); });
        if (isBehind || !Apply(event)) _waiting.push_back(std::move(event));
    }
    _events.clear();

    _isBackFree = WentDown(Key::Escape) || _gamepad.wentDown[int(GamepadButton::Back)];
    UpdateTouches(seconds);
    UpdateAxes(seconds);
    if (_rotationEvents > 0) _tilt.updateInterval = seconds / float(_rotationEvents);
    if (_isTiltSimulated) LeanSimulatedDevice(seconds);
    if (_tilt.isGyroscopeOn) UpdateAttitude(seconds);
}

bool Input::Apply(const Event& event) {
    Vector2 position(event.value);
    switch (event.kind) {
        case EventKind::FingerDown:
        case EventKind::FingerMove:
        case EventKind::FingerUp:
        case EventKind::FingerCancel:
            return ApplyFinger(event.kind, event.control, position);
        case EventKind::MouseMove:
            if (!ApplyFinger(EventKind::FingerMove, MouseFinger, position)) return false;
            _mousePosition = _pointer = position;
            _mouseMovement += event.movement;
            return true;
        case EventKind::MouseDown:
            return ApplyMouseButton(MouseButton(event.control), true);
        case EventKind::MouseUp:
            return ApplyMouseButton(MouseButton(event.control), false);
        case EventKind::KeyDown:
            return _keys.Set(event.control, true);
        case EventKind::KeyUp:
            return _keys.Set(event.control, false);
        case EventKind::GamepadDown:
            return _gamepad.Set(event.control, true);
        case EventKind::GamepadUp:
            return _gamepad.Set(event.control, false);
        case EventKind::Wheel:
            _wheel += event.value.x;
            return true;
        case EventKind::Keystroke:
            _keystrokes.push_back({Key(event.control), event.text});
            return true;
        case EventKind::GamepadAxis:
            _gamepadAxes[event.control] = event.value.x;
            return true;
        case EventKind::Acceleration:
            _tilt.acceleration = event.value;
            ++_tilt.accelerationEvents;
            return true;
        case EventKind::Rotation:
            _tilt.rotationRate = event.value;
            ++_rotationEvents;
            return true;
        case EventKind::Notice:
            _notices.push_back(AppNotice(event.control));
            if (_notices.back() == AppNotice::FocusLost || _notices.back() == AppNotice::Paused) ReleaseAll();
            return true;
        case EventKind::Resize:
            if (position != _screenSize) CancelTouches();  // the same spot of the screen is another place now
            _screenSize = position;
            _notices.push_back(AppNotice::Resized);
            return true;
    }
    return true;
}

bool Input::ApplyFinger(EventKind kind, std::int64_t source, Vector2 position) {
    auto found =
        std::find_if(_fingers.begin(), _fingers.end(), [&](const Finger& each) { return each.source == source; });
    if (found == _fingers.end()) {
        if (kind != EventKind::FingerDown) return true;
        int id = 0;
        while (FindTouch(id)) ++id;
        _touches.push_back({id, TouchPhase::Began, position, Vector2(0)});
        _fingers.push_back({source, 0});
        _pointer = position;
        return true;
    }

    Touch& touch = _touches[found - _fingers.begin()];
    if (touch.phase == TouchPhase::Began) return false;
    if (IsOver(touch.phase)) return kind != EventKind::FingerDown;
    if (kind == EventKind::FingerCancel || kind == EventKind::FingerDown) {
        touch.phase = TouchPhase::Cancelled;
        return kind == EventKind::FingerCancel;  // a finger that lands twice was lifted unseen
    }
    if (position != touch.position) {
        touch.movement += position - touch.position;
        touch.position = _pointer = position;
        touch.phase = TouchPhase::Moved;
    }
    if (kind == EventKind::FingerUp) touch.phase = TouchPhase::Ended;
    return true;
}

bool Input::ApplyMouseButton(MouseButton button, bool isDown) {
    if (!_mouse.Set(int(button), isDown)) return false;
    if (button != MouseButton::Left || (isDown && _isCursorLocked)) return true;
    return ApplyFinger(isDown ? EventKind::FingerDown : EventKind::FingerUp, MouseFinger, _mousePosition);
}

void Input::CancelTouches() {
    for (std::size_t i = 0; i < _touches.size(); ++i) {
        if (_touches[i].phase == TouchPhase::Began) {
            _waiting.push_back({EventKind::FingerCancel, _fingers[i].source});
        } else if (!IsOver(_touches[i].phase)) {
            _touches[i].phase = TouchPhase::Cancelled;
        }
    }
}

void Input::ReleaseAll() {
    CancelTouches();
    _mouse.held.reset();
    _keys.held.reset();
    _gamepad.held.reset();
    _gamepadAxes.fill(0);
}

void Input::UpdateTouches(float seconds) {
    for (std::size_t i = 0; i < _touches.size(); ++i) {
        if (_touches[i].phase == TouchPhase::Began) continue;
        _fingers[i].time += seconds;
        _touches[i].sinceLastChange = _fingers[i].time;
        if (_touches[i].phase != TouchPhase::Stationary) _fingers[i].time = 0;
    }
}

void Input::UpdateAxes(float seconds) {
    for (std::size_t i = 0; i < _axes.size(); ++i) {
        const ControlMap::NamedAxis& axis = _controls.axes[i];
        _keyAxes[i] = KeyAxis(axis, _keyAxes[i], seconds);
        float value = _keyAxes[i];
        for (auto [stick, sign] : axis.gamepad) {
            value += sign * WithoutDeadZone(_gamepadAxes[int(stick)], axis.deadZone);
        }
        _axes[i] = std::clamp(value, -1.0f, 1.0f);
        if (axis.mouse == ControlMap::MouseMotion::X) _axes[i] += _mouseMovement.x * axis.scale;
        if (axis.mouse == ControlMap::MouseMotion::Y) _axes[i] += _mouseMovement.y * axis.scale;
        if (axis.mouse == ControlMap::MouseMotion::Wheel) _axes[i] += _wheel * axis.scale;
    }
}

/// Keys press a stick that takes a moment to move, and springs back.
float Input::KeyAxis(const ControlMap::NamedAxis& axis, float value, float seconds) const {
    auto isHeld = [this](Key key) { return IsHeld(key); };
    float target = float(std::any_of(axis.more.begin(), axis.more.end(), isHeld)) -
                   float(std::any_of(axis.less.begin(), axis.less.end(), isHeld));
    if (value * target < 0) value = 0;
    float speed = target == 0 ? axis.fall : axis.rise;
    return speed > 0 ? MoveTowards(value, target, speed * seconds) : target;
}

void Input::LeanSimulatedDevice(float seconds) {
    float tilt = (RestingTiltDegrees + SimulatedLeanDegrees * Axis(TiltY)) / DegreesPerRadian;
    float turn = SimulatedLeanDegrees * Axis(TiltX) / DegreesPerRadian;
    _tilt.acceleration = Vector3(std::sin(tilt) * std::sin(turn), -std::sin(tilt) * std::cos(turn), -std::cos(tilt));
    _tilt.accelerationEvents = 1;
    _tilt.rotationRate = Vector3(0);
    _tilt.updateInterval = seconds;
}

/// Follows the rotation, and lets gravity slowly pull the attitude right.
void Input::UpdateAttitude(float seconds) {
    constexpr Vector3 Down(0, 0, -1);
    constexpr float PullPerSecond = 2;
    Vector3 measured = Normalize(_tilt.acceleration);
    bool isFirst = _tilt.attitude == Quaternion(0, 0, 0, 0);
    if (isFirst || _isTiltSimulated) {
        const Quaternion before = std::exchange(_tilt.attitude, RotationBetween(measured, Down));
        if (!isFirst && seconds > 0) {  // what a gyroscope would have sensed of so small a turn
            const Quaternion turn = Inverse(before) * _tilt.attitude;
            _tilt.rotationRate = Vector3(turn.x, turn.y, turn.z) * 2.0f / seconds;
        }
    } else {
        float turned = Length(_tilt.rotationRate) * seconds * DegreesPerRadian;
        Quaternion attitude = _tilt.attitude * FromAxisDegrees(_tilt.rotationRate, turned);
        Quaternion pull = RotationBetween(attitude * measured, Down);
        _tilt.attitude = Normalize(Slerp(NoRotation, pull, PullPerSecond * seconds) * attitude);
    }
    _tilt.gravity = Inverse(_tilt.attitude) * Down;
}

}  // namespace Kite
