#include "engine/ui/Control.h"

#include "engine/ui/CanvasGroup.h"

namespace Kite {

namespace {
constexpr Color PressedShade{0.78f, 0.78f, 0.78f, 1};
constexpr float SwitchedOffAlpha = 0.45f;
}  // namespace

void Control::Describe(Type<Control>& type) {
    type.Fields<&Control::_graphic>();
    type.Field<&Control::_isInteractable>("interactable");
}

bool Control::IsInteractable() const {
    return _isInteractable && IsEnabled() && CanvasGroup::AllowsControls(Object());
}

void Control::SetInteractable(bool isInteractable) {
    if (isInteractable == _isInteractable) return;
    _isInteractable = isInteractable;
    ShowState();
}

void Control::ShowState() {
    Rect::Of(Object()).Parts().dimming = _isInteractable ? 1 : SwitchedOffAlpha;
    Graphic* graphic = _graphic ? _graphic.Get() : Get<Graphic>();
    if (graphic) graphic->SetShade(_isPressed ? PressedShade : Color{});
}

void Control::OnPointerDown(const PointerEvent&) {
    if (!IsInteractable()) return;
    _isPressed = true;
    ShowState();
}

void Control::OnPointerUp(const PointerEvent&) {
    _isPressed = false;
    ShowState();
}

void Control::OnEnable() {
    ShowState();
}

void Control::OnDisable() {
    _isPressed = false;
    ShowState();
}

void Button::Describe(Type<Button>& type) {
    type.Fields<&Button::_click>();
}

void Button::Click() {
    if (!IsInteractable()) return;
    Ref<Button> self(this);
    _click();
    if (!self.IsDestroyed()) OnClick();
}

}  // namespace Kite
