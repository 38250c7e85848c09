#include "ui/menu/PageBackdrop.h"

#include "engine/ui/PanelTween.h"

namespace Corvane::Falvora::UI {

void PageBackdrop::Init(UiStateManager& stateManager) {
    _stateManager = &stateManager;
    stateManager.OnStateChanging.Subscribe(this, &PageBackdrop::OnStateChanging);
    stateManager.OnStateChanged.Subscribe(this, [this](UiPanel, UiPanel next) { ShowFor(next); });
}

void PageBackdrop::OnStateChanging(UiPanel, UiPanel next) {
    if (next != UiPanel::Chest) ShowFor(next);  // the scene changes only as that one opens
}

void PageBackdrop::ShowFor(UiPanel next) {
    bool isNeeded = _stateManager->GetPanel(next).Object().GetBelow<FullPage>();
    if (isNeeded == _isShown) return;
    _isShown = isNeeded;
    auto& tween = *Get<PanelTween>();
    tween.Play();
    if (!_stateManager->IsSwitching()) tween.JumpToEnd();  // the panels change at once, too
}

}  // namespace Corvane::Falvora::UI
