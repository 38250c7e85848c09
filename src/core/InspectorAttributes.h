#pragma once

#include <optional>
#include <string>
#include <utility>

#include "core/Namespaces.h"

// Notes on a component's fields, for a tool that shows them to whoever authors a scene. The game reads none of them.

namespace Corvane::Falvora {

enum class CustomMessageType { None, Info, Warning, Error };

/// A message beside the field, and a colour behind it.
class BaseCustomInspectorAttribute {
public:
    explicit BaseCustomInspectorAttribute(std::string message = {}, CustomMessageType type = CustomMessageType::None,
                                          std::optional<Color> color = {})
        : Message(std::move(message)), MessageType(type), PropertyBackgroundColor(color) {}

    std::string Message;
    CustomMessageType MessageType;
    std::optional<Color> PropertyBackgroundColor;

protected:
    ~BaseCustomInspectorAttribute() = default;
};

/// The field is shown, but can't be changed.
class ReadOnlyInspectorAttribute : public BaseCustomInspectorAttribute {
public:
    using BaseCustomInspectorAttribute::BaseCustomInspectorAttribute;
};

/// The field should no longer be used; the message says what replaces it.
class ObsoleteInspectorAttribute : public ReadOnlyInspectorAttribute {
public:
    explicit ObsoleteInspectorAttribute(std::string message)
        : ReadOnlyInspectorAttribute(std::move(message), CustomMessageType::Error, Color{1, 0, 0, 1}) {}
};

}  // namespace Corvane::Falvora
