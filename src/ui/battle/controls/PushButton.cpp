#include "ui/battle/controls/PushButton.h"

namespace Corvane::Falvora::UI {

void PushButton::OnPointerDown(const PointerEvent&) {
    if (IsLocked) return;
    if (!_pressed) OnPointedDown();
    _pressed = true;
}

void PushButton::OnPointerUp(const PointerEvent&) {
    if (IsLocked) return;
    if (_pressed) OnPointedUp();
    _pressed = false;
}

void PushButton::ForceUnpressed() {
    const bool wasPressed = std::exchange(_pressed, false);
    if (wasPressed) OnPointedUp();
}

}  // namespace Corvane::Falvora::UI
