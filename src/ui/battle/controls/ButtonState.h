#pragma once

#include "core/Namespaces.h"
#include "engine/ui/PointerEvents.h"

namespace Corvane::Falvora::UI {

/// Knows whether a finger holds it.
class ButtonState : public Component, public IPointerPress {
public:
    static void Describe(Type<ButtonState>&) {}

    bool IsPressed() const { return _isPressed; }

    void OnPointerDown(const PointerEvent&) override { _isPressed = true; }
    void OnPointerUp(const PointerEvent&) override { _isPressed = false; }

private:
    bool _isPressed = false;
};

}  // namespace Corvane::Falvora::UI
