#include "ui/framework/widgets/UIButtonShortcut.h"

#include "engine/input/Input.h"
#include "engine/ui/Control.h"
#include "engine/ui/Rect.h"
#include "engine/ui/UserInterface.h"

namespace Corvane::Falvora::UI {

void UIButtonShortcut::Describe(Type<UIButtonShortcut>& type) {
    type.Fields<&UIButtonShortcut::_control>();
    type.RunsAt(FrameOrder::TouchControls);  // before the aircraft, which fires with the same controls
}

void UIButtonShortcut::OnFrame() {
    Input& input = Input::Current();
    _isPressed = input.WentDown(_control) && IsUncovered();
    if (_isPressed) input.UseUp(_control);
}

void UIButtonShortcut::OnLateFrame() {
    if (std::exchange(_isPressed, false)) Get<Button>()->Click();
}

bool UIButtonShortcut::IsUncovered() const {
    const SceneObject* hit = UserInterface::Of(GetWorld()).HitAt(Get<Rect>()->ScreenCenter());
    return hit && hit->IsChildOf(Object());
}

}  // namespace Corvane::Falvora::UI
