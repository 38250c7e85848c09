#include "engine/input/ControlMap.h"

namespace Kite {

ControlMap::Stick ControlMap::Stick::Parse(std::string_view text) {
    bool isTurned = text.starts_with('-');
    auto axis = EnumFromText<GamepadAxis>(isTurned ? text.substr(1) : text);
    if (!axis) throw ArgumentError("\"" + std::string(text) + "\" is not one of " + EnumNameList<GamepadAxis>());
    return {*axis, isTurned ? -1.0f : 1.0f};
}

void ControlMap::NamedAxis::Describe(Type<NamedAxis>& type) {
    type.Fields<&NamedAxis::name, &NamedAxis::less, &NamedAxis::more, &NamedAxis::gamepad, &NamedAxis::rise,
                &NamedAxis::fall, &NamedAxis::deadZone, &NamedAxis::mouse, &NamedAxis::scale>();
}

void ControlMap::NamedButton::Describe(Type<NamedButton>& type) {
    type.Fields<&NamedButton::name, &NamedButton::keys, &NamedButton::gamepad, &NamedButton::mouse>();
}

void ControlMap::Describe(Type<ControlMap>& type) {
    type.Field<&ControlMap::axes>("Axis");
    type.Field<&ControlMap::buttons>("Button");
}

}  // namespace Kite
