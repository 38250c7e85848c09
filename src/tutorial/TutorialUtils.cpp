#include "tutorial/TutorialUtils.h"

#include <utility>

#include "tutorial/ui/TutorialMessagePanel.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::Tutorial::TutorialUtils {

namespace {

struct LastMessage {
    Ref<UiStateManager> stateManager;  // on which it was opened
};

TutorialMessagePanel& PanelOf(UiStateManager& stateManager) {
    return *stateManager.GetPanel<TutorialMessagePanel>(UiPanel::TutorialMessage);
}

TutorialMessagePanel& Open(UiStateManager& stateManager) {
    World::Own<LastMessage>().stateManager = &stateManager;
    stateManager.ShowAdditionalPanel(UiPanel::TutorialMessage, true);
    return PanelOf(stateManager);
}

bool IsOpenOn(const Ref<UiStateManager>& stateManager) {
    return stateManager && !stateManager->Object().IsDestroyed() &&
           stateManager->IsPanelOpenedNow(UiPanel::TutorialMessage);
}

}  // namespace

void ShowTutorialMessage(UiStateManager& stateManager, const std::string& localizationKey,
                         const std::vector<std::string>& formatArgs) {
    Open(stateManager).ShowAnimatedMessage(localizationKey, formatArgs);
}

void ShowTutorialMessageWithLocker(UiStateManager& stateManager, const std::string& localizationKey,
                                   const std::string& buttonId, const TutorialMaskData& maskData,
                                   const std::vector<std::string>& formatArgs) {
    Rect* target = buttonId.empty() ? nullptr : GetTargetButtonForTutorial(stateManager, buttonId);
    if (!target && !buttonId.empty()) throw InvalidOperationError("Button is null for id " + buttonId + "!");
    Open(stateManager).ShowMessageWithLocker(localizationKey, target, maskData, formatArgs);
}

void HideTutorialMessage() {
    Ref<UiStateManager> stateManager = std::exchange(World::Own<LastMessage>().stateManager, {});
    if (IsOpenOn(stateManager)) stateManager->HideAdditionalPanel(UiPanel::TutorialMessage, true);
}

void HideTutorialMarker() {
    const Ref<UiStateManager>& stateManager = World::Own<LastMessage>().stateManager;
    if (IsOpenOn(stateManager)) PanelOf(*stateManager).HideTutorialMarker();
}

}  // namespace Corvane::Falvora::Tutorial::TutorialUtils
