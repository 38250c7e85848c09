#include "engine/input/DeviceInput.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

namespace Kite {

namespace {

constexpr std::pair<SDL_Scancode, Key> SingleKeys[] = {
    {SDL_SCANCODE_0, Key::Digit0},
    {SDL_SCANCODE_KP_0, Key::Keypad0},
    {SDL_SCANCODE_LEFT, Key::Left},
    {SDL_SCANCODE_RIGHT, Key::Right},
    {SDL_SCANCODE_UP, Key::Up},
    {SDL_SCANCODE_DOWN, Key::Down},
    {SDL_SCANCODE_HOME, Key::Home},
    {SDL_SCANCODE_END, Key::End},
    {SDL_SCANCODE_PAGEUP, Key::PageUp},
    {SDL_SCANCODE_PAGEDOWN, Key::PageDown},
    {SDL_SCANCODE_INSERT, Key::Insert},
    {SDL_SCANCODE_DELETE, Key::Delete},
    {SDL_SCANCODE_ESCAPE, Key::Escape},
    {SDL_SCANCODE_AC_BACK, Key::Escape},  // the phone's own
    {SDL_SCANCODE_RETURN, Key::Enter},
    {SDL_SCANCODE_TAB, Key::Tab},
    {SDL_SCANCODE_BACKSPACE, Key::Backspace},
    {SDL_SCANCODE_SPACE, Key::Space},
    {SDL_SCANCODE_MINUS, Key::Minus},
    {SDL_SCANCODE_EQUALS, Key::Equals},
    {SDL_SCANCODE_LEFTBRACKET, Key::LeftBracket},
    {SDL_SCANCODE_RIGHTBRACKET, Key::RightBracket},
    {SDL_SCANCODE_SEMICOLON, Key::Semicolon},
    {SDL_SCANCODE_APOSTROPHE, Key::Quote},
    {SDL_SCANCODE_GRAVE, Key::Backquote},
    {SDL_SCANCODE_COMMA, Key::Comma},
    {SDL_SCANCODE_PERIOD, Key::Period},
    {SDL_SCANCODE_SLASH, Key::Slash},
    {SDL_SCANCODE_BACKSLASH, Key::Backslash},
    {SDL_SCANCODE_LSHIFT, Key::LeftShift},
    {SDL_SCANCODE_RSHIFT, Key::RightShift},
    {SDL_SCANCODE_LCTRL, Key::LeftControl},
    {SDL_SCANCODE_RCTRL, Key::RightControl},
    {SDL_SCANCODE_LALT, Key::LeftAlt},
    {SDL_SCANCODE_RALT, Key::RightAlt},
    {SDL_SCANCODE_KP_PLUS, Key::KeypadPlus},
    {SDL_SCANCODE_KP_MINUS, Key::KeypadMinus},
    {SDL_SCANCODE_KP_ENTER, Key::KeypadEnter},
};

Key KeyOf(const SDL_Keysym& pressed) {
    const SDL_Scancode code = pressed.scancode;
    if (code >= SDL_SCANCODE_A && code <= SDL_SCANCODE_Z) return Key(int(Key::A) + code - SDL_SCANCODE_A);
    if (code >= SDL_SCANCODE_1 && code <= SDL_SCANCODE_9) return Key(int(Key::Digit1) + code - SDL_SCANCODE_1);
    if (code >= SDL_SCANCODE_F1 && code <= SDL_SCANCODE_F12) return Key(int(Key::F1) + code - SDL_SCANCODE_F1);
    if (code >= SDL_SCANCODE_KP_1 && code <= SDL_SCANCODE_KP_9)
        return Key(int(Key::Keypad1) + code - SDL_SCANCODE_KP_1);
    if (pressed.sym == SDLK_MINUS) return Key::Minus;
    if (pressed.sym == SDLK_PLUS || pressed.sym == SDLK_EQUALS) return Key::Equals;
    for (auto [single, key] : SingleKeys) {
        if (single == code) return key;
    }
    return Key::None;
}

bool AsksForFullScreen(const SDL_Keysym& key) {
    return key.scancode == SDL_SCANCODE_F11 || (key.scancode == SDL_SCANCODE_RETURN && key.mod & KMOD_ALT);
}

/// Sensors report in the axes of the device; the game wants those of the screen as it is turned.
Vector3 ToScreenAxes(const float* data) {
    switch (SDL_GetDisplayOrientation(0)) {
        case SDL_ORIENTATION_LANDSCAPE:
            return {-data[1], data[0], data[2]};
        case SDL_ORIENTATION_LANDSCAPE_FLIPPED:
            return {data[1], -data[0], data[2]};
        case SDL_ORIENTATION_PORTRAIT_FLIPPED:
            return {-data[0], -data[1], data[2]};
        default:
            return {data[0], data[1], data[2]};
    }
}

}  // namespace

struct DeviceInput::Devices {
    std::vector<SDL_GameController*> gamepads;
    std::vector<SDL_Sensor*> sensors;
    bool hasAccelerometer = false, hasGyroscope = false;
    bool isKnown = false;  // `Input` has heard of the sensors
    bool isCursorLocked = false;
    bool isTextWanted = false;
    bool wasMaximized = false;  // before it filled the screen
    Vector2 windowSize{1};      // what the mouse is measured in; the screen may have more pixels

    ~Devices() {
        for (SDL_GameController* gamepad : gamepads) SDL_GameControllerClose(gamepad);
        for (SDL_Sensor* sensor : sensors) SDL_SensorClose(sensor);
        SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER | SDL_INIT_SENSOR);
    }

    void Handle(const SDL_Event& event, Input& input);
    void HandleWindow(const SDL_WindowEvent& event, Input& input);
    void Measure(std::uint32_t windowId, Input& input);
    void SwitchFullScreen(SDL_Window* window);
    void RemoveGamepad(SDL_JoystickID id);
    float Furthest(SDL_GameControllerAxis axis) const;

    Vector2 ToScreen(float x, float y, const Input& input) const {
        Vector2 scale = input.ScreenSize() / windowSize;
        return {x * scale.x, input.ScreenSize().y - y * scale.y};
    }

    /// It may have rested while the window opened or changed its size.
    void PlaceMouse(int x, int y, Input& input) const {
        input.MouseMove(ToScreen(float(x), float(y), input), Vector2(0));
    }
};

DeviceInput::DeviceInput() : _devices(std::make_unique<Devices>()) {
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // a touch is no click, and a click becomes a finger in `Input`
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
    SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER | SDL_INIT_SENSOR);  // either may be missing
    SDL_StopTextInput();

    for (int i = 0; i < SDL_NumSensors(); ++i) {
        SDL_SensorType type = SDL_SensorGetDeviceType(i);
        if (type != SDL_SENSOR_ACCEL && type != SDL_SENSOR_GYRO) continue;
        if (SDL_Sensor* sensor = SDL_SensorOpen(i)) {
            _devices->sensors.push_back(sensor);
            (type == SDL_SENSOR_ACCEL ? _devices->hasAccelerometer : _devices->hasGyroscope) = true;
        }
    }
}

DeviceInput::~DeviceInput() = default;

void DeviceInput::Poll(Input& input) {
    if (!std::exchange(_devices->isKnown, true)) {
        input.SetSensors(_devices->hasAccelerometer, _devices->hasGyroscope);
    }
    if (input.IsCursorLocked() != _devices->isCursorLocked) {
        _devices->isCursorLocked = input.IsCursorLocked();
        SDL_SetRelativeMouseMode(_devices->isCursorLocked ? SDL_TRUE : SDL_FALSE);
    }
    if (input.IsTextWanted() != _devices->isTextWanted) {
        _devices->isTextWanted = input.IsTextWanted();
        _devices->isTextWanted ? SDL_StartTextInput() : SDL_StopTextInput();
    }
    SDL_Event event;
    while (SDL_PollEvent(&event)) _devices->Handle(event, input);
}

void DeviceInput::Devices::Handle(const SDL_Event& event, Input& input) {
    const SDL_TouchFingerEvent& finger = event.tfinger;
    auto fingerPosition = [&] { return Vector2(finger.x, 1 - finger.y) * input.ScreenSize(); };
    switch (event.type) {
        case SDL_QUIT:
            return input.Notify(AppNotice::Quit);
        case SDL_APP_WILLENTERBACKGROUND:
            return input.Notify(AppNotice::Paused);
        case SDL_APP_DIDENTERFOREGROUND:
            return input.Notify(AppNotice::Resumed);
        case SDL_WINDOWEVENT:
            return HandleWindow(event.window, input);

        case SDL_FINGERDOWN:
            return input.FingerDown(finger.fingerId, fingerPosition());
        case SDL_FINGERMOTION:
            return input.FingerMove(finger.fingerId, fingerPosition());
        case SDL_FINGERUP:
            return input.FingerUp(finger.fingerId, fingerPosition());

        case SDL_MOUSEMOTION:
            return input.MouseMove(ToScreen(float(event.motion.x), float(event.motion.y), input),
                                   Vector2(event.motion.xrel, -event.motion.yrel) * input.ScreenSize() / windowSize);
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP: {
            MouseButton button = event.button.button == SDL_BUTTON_LEFT    ? MouseButton::Left
                                 : event.button.button == SDL_BUTTON_RIGHT ? MouseButton::Right
                                                                           : MouseButton::Middle;
            PlaceMouse(event.button.x, event.button.y, input);
            return event.type == SDL_MOUSEBUTTONDOWN ? input.MouseDown(button) : input.MouseUp(button);
        }
        case SDL_MOUSEWHEEL:
            PlaceMouse(event.wheel.mouseX, event.wheel.mouseY, input);
            return input.TurnWheel(event.wheel.preciseY);

        case SDL_KEYDOWN:
        case SDL_KEYUP: {
            if (event.type == SDL_KEYDOWN && AsksForFullScreen(event.key.keysym)) {
                if (!event.key.repeat) SwitchFullScreen(SDL_GetWindowFromID(event.key.windowID));
                return;
            }
            Key key = KeyOf(event.key.keysym);
            if (key == Key::None) return;
            return event.type == SDL_KEYDOWN ? input.KeyDown(key, event.key.repeat != 0) : input.KeyUp(key);
        }
        case SDL_TEXTINPUT:
            return input.TypeText(event.text.text);

        case SDL_CONTROLLERDEVICEADDED:
            if (SDL_GameController* gamepad = SDL_GameControllerOpen(event.cdevice.which)) gamepads.push_back(gamepad);
            return;
        case SDL_CONTROLLERDEVICEREMOVED:
            return RemoveGamepad(event.cdevice.which);
        case SDL_CONTROLLERAXISMOTION:
            return input.MoveGamepad(GamepadAxis(event.caxis.axis), Furthest(SDL_GameControllerAxis(event.caxis.axis)));
        case SDL_CONTROLLERBUTTONDOWN:
        case SDL_CONTROLLERBUTTONUP: {
            GamepadButton button = GamepadButton(event.cbutton.button);  // both count in the same order
            return event.type == SDL_CONTROLLERBUTTONDOWN ? input.GamepadDown(button) : input.GamepadUp(button);
        }

        case SDL_SENSORUPDATE:
            switch (SDL_SensorGetType(SDL_SensorFromInstanceID(event.sensor.which))) {
                case SDL_SENSOR_ACCEL:  // at rest it reports the push that holds it up
                    return input.SenseAcceleration(ToScreenAxes(event.sensor.data) / -SDL_STANDARD_GRAVITY);
                case SDL_SENSOR_GYRO:
                    return input.SenseRotation(ToScreenAxes(event.sensor.data));
                default:
                    return;
            }
    }
}

void DeviceInput::Devices::HandleWindow(const SDL_WindowEvent& event, Input& input) {
    switch (event.event) {
        case SDL_WINDOWEVENT_SHOWN:
        case SDL_WINDOWEVENT_SIZE_CHANGED:
            return Measure(event.windowID, input);
        case SDL_WINDOWEVENT_FOCUS_LOST:
            return input.Notify(AppNotice::FocusLost);
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            for (int axis = 0; axis < SDL_CONTROLLER_AXIS_MAX; ++axis) {  // a stick at its end sends nothing by itself
                input.MoveGamepad(GamepadAxis(axis), Furthest(SDL_GameControllerAxis(axis)));
            }
            return input.Notify(AppNotice::FocusGained);
    }
}

void DeviceInput::Devices::Measure(std::uint32_t windowId, Input& input) {
    SDL_Window* window = SDL_GetWindowFromID(windowId);
    if (!window) return;
    int width = 0, height = 0;
    SDL_GetWindowSize(window, &width, &height);
    windowSize = Vector2(std::max(width, 1), std::max(height, 1));
    SDL_GetWindowSizeInPixels(window, &width, &height);
    if (width > 0 && height > 0) input.Resize(Vector2(width, height));
}

void DeviceInput::Devices::SwitchFullScreen(SDL_Window* window) {
    const Uint32 flags = SDL_GetWindowFlags(window);
    const bool isFull = flags & SDL_WINDOW_FULLSCREEN;
    SDL_SetWindowFullscreen(window, isFull ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
    if (isFull && wasMaximized) SDL_MaximizeWindow(window);
    wasMaximized = !isFull && flags & SDL_WINDOW_MAXIMIZED;
}

void DeviceInput::Devices::RemoveGamepad(SDL_JoystickID id) {
    SDL_GameController* gamepad = SDL_GameControllerFromInstanceID(id);
    if (std::erase(gamepads, gamepad) > 0) SDL_GameControllerClose(gamepad);
}

/// Of all gamepads, since one that lies on the table may tremble.
float DeviceInput::Devices::Furthest(SDL_GameControllerAxis axis) const {
    float furthest = 0;
    for (SDL_GameController* gamepad : gamepads) {
        const float value = float(SDL_GameControllerGetAxis(gamepad, axis)) / 32767.0f;
        if (std::abs(value) > std::abs(furthest)) furthest = value;
    }
    return furthest;
}

}  // namespace Kite
