#include "ui/menu/PageBackdrop.h"

#include "engine/ui/PanelTween.h"

namespace Corvane::Falvora::UI {

void PageBackdrop::Init(UiStateManager& stateManager) {
    _stateManager = &stateManager;
    stateManager.OnStateChanging.Subscribe(this, &PageBackdrop::OnStateChanging);
}

void PageBackdrop::OnStateChanging(UiPanel, UiPanel next) {
    bool isNeeded = _stateManager->GetPanel(next).Object().GetBelow<FullPage>();
    if (isNeeded == _isShown) return;
    _isShown = isNeeded;
    auto& tween = *Get<PanelTween>();
    tween.Play();
    if (!_stateManager->IsSwitching()) tween.JumpToEnd();  // the panels change at once, too
}

}  // namespace Corvane::Falvora::UI
