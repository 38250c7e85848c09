#include "ui/battle/controls/ViewStick.h"

#include "engine/ui/CanvasGroup.h"
#include "ui/battle/controls/ScreenMirroring.h"
#include "ui/framework/UiStateManager.h"
#include "units/aircraft/IInputController.h"

namespace Corvane::Falvora::UI {

void ViewStick::Describe(Type<ViewStick>& type) {
    type.Fields<&ViewStick::_viewStick, &ViewStick::_buttonCanvas, &ViewStick::_stickCanvas>();
    type.Operations<&ViewStick::OnClick>();
    type.RunsAt(FrameOrder::TouchControls + 1);  // after the stick
}

void ViewStick::OnStart() {
    if (_stateManager && _stateManager->HasPanel(UiPanel::Status))
        _statusPanelCanvas = _stateManager->GetPanel(UiPanel::Status).Get<CanvasGroup>();
    if (IsStickOnTheRight()) MoveToTheLeft();
}

/// The button keeps its distance from the edge, and so from the throttle, which changes sides too.
void ViewStick::MoveToTheLeft() {
    _viewStick->ReflectByY();
    Rect& button = Rect::Of(_buttonCanvas->Object());
    const Vector2 position = button.AnchoredPosition();
    ReflectOnScreen(button);
    button.SetAnchoredPosition({-position.x, position.y});
}

void ViewStick::SetupStick(bool visible) {
    _buttonCanvas->SetAlpha(visible ? 0 : 1);
    _stickCanvas->SetAlpha(visible ? 1 : 0);
    _viewStick->SetInteractible(visible);
    if (_statusPanelCanvas) _statusPanelCanvas->SetAlpha(visible ? 0 : 1);
}

void ViewStick::OnFrame() {
    Unit* player = _battleManager->Player();
    if (!player) return;
    if (IInputController* input = player->Parts().InputController.Get())
        input->SetView(*this, _viewStick->ControlValue);
    const bool isTouching = _viewStick->IsTouching();
    if (isTouching != stickState) SetupStick(isTouching);
    stickState = isTouching;
}

}  // namespace Corvane::Falvora::UI
