#pragma once

#include <array>
#include <bitset>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/NameId.h"
#include "engine/input/ControlMap.h"
#include "engine/input/Key.h"
#include "engine/scene/World.h"

namespace Kite {

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

/// One finger in this frame. The left mouse button is a finger too.
struct Touch {
    int id;                     // the smallest free number from 0; free again in the frame after the last phase
    TouchPhase phase;           // ends in `Ended` or `Cancelled`, also if the window loses focus or changes its size
    Vector2 position;           // pixels from the screen's lower left corner
    Vector2 movement;           // pixels since the last frame
    float sinceLastChange = 0;  // seconds from its change before this one to now
};

/// Tilt of the device. Axes of the screen as it is held: x right, y up, z towards the viewer.
struct Tilt {
    bool hasAccelerometer = false;
    Vector3 acceleration{0};     // in units of gravity; lying on a table: (0, 0, -1)
    int accelerationEvents = 0;  // how many readings came in this frame

    bool hasGyroscope = false;
    bool isGyroscopeOn = false;
    Quaternion attitude{0, 0, 0,
                        0};    // from the screen's axes to fixed ones with z up; all zero before the first reading
    Vector3 gravity{0};        // direction of gravity
    Vector3 rotationRate{0};   // radians a second
    float updateInterval = 0;  // seconds between two readings
};

/// What happened to the application, in order.
enum class AppNotice { Quit, Paused, Resumed, FocusLost, FocusGained, Resized };

/// A step of typing: text that was entered, or a key that was pressed or repeats.
/// Text fields read these, in order.
struct Keystroke {
    Key key = Key::None;
    std::string text;
};

class Input;

/// Where events come from, besides those that a test or journey writes.
class IInputSource {
public:
    virtual ~IInputSource() = default;
    virtual void Poll(Input& input) = 0;  // hands over what has come in since the last frame
};

/// Touch, keys, mouse, gamepad and tilt, sampled once a frame by `BeginFrame`:
/// until the next one every read gives the same value. What comes in between
/// waits; a finger or key that goes down and up within one frame shows as down
/// in this frame and as up in the next, so no tap is ever lost. A world has it as
/// a part; `Input::Current` is the current world's, to be kept by who reads it often.
class Input : public FramePart {
public:
    explicit Input(std::unique_ptr<IInputSource> source = nullptr) : _source(std::move(source)) {}
    static Input& Current();

    // What the game reads.
    const std::vector<Touch>& Touches() const { return _touches; }
    const Touch* FindTouch(int id) const;
    Vector2 PointerPosition() const { return _pointer; }  // the mouse, or the finger that moved last
    Vector2 MouseMovement() const { return _mouseMovement; }
    float WheelNotches() const { return _wheel; }  // away from the hand is positive
    bool IsHeld(MouseButton button) const { return _mouse.held[int(button)]; }
    bool WentDown(MouseButton button) const { return _mouse.wentDown[int(button)]; }

    bool IsHeld(Key key) const { return _keys.held[int(key)]; }
    bool WentDown(Key key) const { return _keys.wentDown[int(key)]; }
    const std::vector<Keystroke>& Keystrokes() const { return _keystrokes; }

    /// True for the first who asks in the frame in which Back (Escape, or the phone's own) went down.
    bool TakeBack();

    float Axis(NameId name) const;  // -1 to 1, mouse axes without bounds; 0 for an unknown name
    bool IsHeld(NameId button) const;
    bool WentDown(NameId button) const;
    /// Nobody who looks later knows of this press of a gamepad.
    void UseUp(NameId button);

    const Tilt& DeviceTilt() const { return _tilt; }
    void SwitchGyroscope(bool isOn);

    /// Stands in for missing sensors: the axes "Tilt X" and "Tilt Y" lean a device held at 45 degrees.
    void SimulateTilt(bool isOn);

    Vector2 ScreenSize() const { return _screenSize; }  // pixels
    const std::vector<AppNotice>& Notices() const { return _notices; }

    /// While locked the cursor is hidden and stays in the window, and the mouse is no finger.
    void LockCursor(bool isLocked) { _isCursorLocked = isLocked; }
    bool IsCursorLocked() const { return _isCursorLocked; }

    /// A text field asks for the keyboard of the phone.
    void WantText(bool isWanted) { _isTextWanted = isWanted; }
    bool IsTextWanted() const { return _isTextWanted; }

    void SetControls(const ControlMap& controls);

    // What the sources write: the window's events, or a test or journey.
    void FingerDown(std::int64_t finger, Vector2 position);
    void FingerMove(std::int64_t finger, Vector2 position);
    void FingerUp(std::int64_t finger, Vector2 position);
    void FingerCancel(std::int64_t finger);
    void MouseMove(Vector2 position, Vector2 movement);
    void MouseDown(MouseButton button);
    void MouseUp(MouseButton button);
    void TurnWheel(float notches);
    void KeyDown(Key key, bool isRepeat = false);
    void KeyUp(Key key);
    void TypeText(std::string_view text);
    void MoveGamepad(GamepadAxis axis, float value);
    void GamepadDown(GamepadButton button);
    void GamepadUp(GamepadButton button);
    void SetSensors(bool hasAccelerometer, bool hasGyroscope);
    void SenseAcceleration(Vector3 acceleration);
    void SenseRotation(Vector3 radiansPerSecond);
    void Notify(AppNotice notice);
    void Resize(Vector2 pixels);

    /// Takes over what has come in since. `seconds` of real time have passed.
    void BeginFrame(float seconds);
    void OnInput() override;  // the same with all that the source has, and tells the application what concerns it

private:
    enum class EventKind : std::uint8_t {
        FingerDown,
        FingerMove,
        FingerUp,
        FingerCancel,
        MouseMove,
        MouseDown,
        MouseUp,
        KeyDown,
        KeyUp,
        GamepadDown,
        GamepadUp,
        // What follows never has to wait.
        Wheel,
        Keystroke,
        GamepadAxis,
        Acceleration,
        Rotation,
        Notice,
        Resize
    };

    struct Event {
        EventKind kind;
        std::int64_t control = 0;  // the finger, key or button
        Vector3 value{0};
        Vector2 movement{0};
        std::string text{};

        bool IsOfSameControl(const Event& other) const;
    };

    /// Buttons that change at most once a frame.
    template <std::size_t N>
    struct ButtonStates {
        std::bitset<N> held, wentDown, changed;
        bool Set(std::size_t button, bool isDown);  // false: must wait for the next frame
        void BeginFrame() { wentDown.reset(), changed.reset(); }
    };

    struct Finger {
        std::int64_t source;
        float time;  // since its last change
    };

    bool Apply(const Event& event);  // false: must wait for the next frame
    bool ApplyFinger(EventKind kind, std::int64_t source, Vector2 position);
    bool ApplyMouseButton(MouseButton button, bool isDown);
    void CancelTouches();
    void ReleaseAll();
    void UpdateTouches(float seconds);
    void UpdateAxes(float seconds);
    float KeyAxis(const ControlMap::NamedAxis& axis, float value, float seconds) const;
    void UpdateAttitude(float seconds);
    void LeanSimulatedDevice(float seconds);

    std::unique_ptr<IInputSource> _source;
    std::vector<Event> _events, _waiting;
    std::vector<Touch> _touches;
    std::vector<Finger> _fingers;  // beside `_touches`
    Vector2 _pointer{0}, _mousePosition{0}, _mouseMovement{0};
    float _wheel = 0;
    ButtonStates<MostControls> _mouse;
    ButtonStates<MostControls> _keys;
    ButtonStates<MostControls> _gamepad;
    std::array<float, MostControls> _gamepadAxes{};
    std::vector<Keystroke> _keystrokes;
    bool _isBackFree = false;

    ControlMap _controls;
    std::vector<float> _keyAxes, _axes;  // beside `_controls.axes`

    Tilt _tilt;
    bool _isTiltSimulated = false;
    int _rotationEvents = 0;

    Vector2 _screenSize{1280, 720};
    std::vector<AppNotice> _notices;
    bool _isCursorLocked = false, _isTextWanted = false;
};

}  // namespace Kite
