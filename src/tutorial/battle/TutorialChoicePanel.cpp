#include "tutorial/battle/TutorialChoicePanel.h"

#include <utility>

#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::Tutorial {

void TutorialChoicePanel::ClosePanel() {
    _stateManager->HideAdditionalPanel(Id, true);
}

void TutorialChoicePanel::Answer(ControlSettingType setting, float value) {
    ControlSettings::SaveSettingValue(setting, value);
    if (auto promise = std::exchange(_tutorialStepPromise, std::nullopt)) promise->Resolve();
    ClosePanel();
}

}  // namespace Corvane::Falvora::Tutorial
