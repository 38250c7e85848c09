#include "ui/menu/PageBackdrop.h"

#include "engine/ui/PanelTween.h"

namespace Corvane::Falvora::UI {

void PageBackdrop::Init(UiStateManager& stateManager) {
    _stateManager = &stateManager;
    stateManager.OnStateChanging.Subscribe(this, &PageBackdrop::OnStateChanging);
    stateManager.OnStateChanged.Subscribe(this, &PageBackdrop::OnStateChanged);
}

/// The way from a page is as dark as the way to one: what comes next may lead on to another.
void PageBackdrop::OnStateChanging(UiPanel, UiPanel next) {
    const Ref<FullPage> last = std::exchange(_page, _stateManager->GetPanel(next).Object().GetBelow<FullPage>());
    _isInstant = !_stateManager->IsSwitching();
    SetShown(last || _page);
}

void PageBackdrop::OnStateChanged(UiPanel, UiPanel) {
    SetShown(_page && !_page->hasStage);
}

void PageBackdrop::SetShown(bool isShown) {
    auto& tween = *Get<PanelTween>();
    if (std::exchange(_isShown, isShown) != isShown) tween.Play();
    if (_isInstant) tween.JumpToEnd();
}

}  // namespace Corvane::Falvora::UI
