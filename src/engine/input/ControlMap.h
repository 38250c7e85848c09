#pragma once

#include <string_view>
#include <vector>

#include "engine/base/NameId.h"
#include "engine/input/Key.h"
#include "engine/scene/Type.h"

namespace Kite {

/// Which keys, gamepad controls and mouse movements feed the named axes and
/// buttons that the game reads. Authored in "settings/Controls":
///
///     <Axis name="Yaw" less="Q" more="E" gamepad="RightX" rise="3" fall="4"/>
///     <Axis name="Throttle" less="PageDown" more="PageUp" gamepad="-LeftTrigger, RightTrigger"/>
///     <Axis name="Mouse X" mouse="X" scale="0.1"/>
///     <Button name="Cannon" keys="Space" gamepad="RightShoulder" mouse="Right"/>
struct ControlMap {
    enum class MouseMotion { None, X, Y, Wheel };

    /// A part of a gamepad, perhaps turned round: "LeftY" or "-LeftY".
    struct Stick {
        GamepadAxis axis = GamepadAxis::LeftX;
        float sign = 1;
        static Stick Parse(std::string_view text);
    };

    struct NamedAxis {
        NameId name;
        std::vector<Key> less, more;
        std::vector<Stick> gamepad;
        float rise = 0;          // how fast a key moves the value, a second; 0: at once
        float fall = 0;          // how fast it returns
        float deadZone = 0.15f;  // of the gamepad's sticks
        MouseMotion mouse = MouseMotion::None;
        float scale = 1;  // the value for one pixel, or one notch of the wheel
        static void Describe(Type<NamedAxis>& type);
    };

    struct NamedButton {
        NameId name;
        std::vector<Key> keys;
        std::vector<GamepadButton> gamepad;
        std::vector<MouseButton> mouse;
        static void Describe(Type<NamedButton>& type);
    };

    std::vector<NamedAxis> axes;
    std::vector<NamedButton> buttons;
    static void Describe(Type<ControlMap>& type);
};

}  // namespace Kite
