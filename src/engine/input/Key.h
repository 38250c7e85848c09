#pragma once

#include <cstdint>

namespace Kite {

/// Keys by their place on the keyboard, called as on an English one, so that
/// W, A, S and D lie together everywhere. Plus (`Equals`) and minus are also found
/// where else a keyboard has them. Settings and journeys use these names.
// clang-format off
enum class Key : std::uint8_t {
    None,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Left, Right, Up, Down, Home, End, PageUp, PageDown, Insert, Delete,
    Escape, Enter, Tab, Backspace, Space,
    Minus, Equals, LeftBracket, RightBracket, Semicolon, Quote, Backquote, Comma, Period, Slash, Backslash,
    LeftShift, RightShift, LeftControl, RightControl, LeftAlt, RightAlt,
    Keypad0, Keypad1, Keypad2, Keypad3, Keypad4, Keypad5, Keypad6, Keypad7, Keypad8, Keypad9,
    KeypadPlus, KeypadMinus, KeypadEnter
};

enum class MouseButton : std::uint8_t { Left, Right, Middle };

enum class GamepadAxis : std::uint8_t { LeftX, LeftY, RightX, RightY, LeftTrigger, RightTrigger };

enum class GamepadButton : std::uint8_t {
    A, B, X, Y, Back, Guide, Start, LeftStick, RightStick, LeftShoulder, RightShoulder,
    PadUp, PadDown, PadLeft, PadRight
};
// clang-format on

/// Room for the state of every control of one of these kinds, whatever number a source or a file gives.
inline constexpr int MostControls = 256;

}  // namespace Kite
