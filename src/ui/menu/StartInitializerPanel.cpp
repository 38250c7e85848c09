#include "ui/menu/StartInitializerPanel.h"

namespace Corvane::Falvora::UI {

void StartInitializerPanel::StartGame() {
    if (_profile->LastVisit() == 0) _analytics->ReportProfileCreated(true);
    if (_tutorialService->HandleTutorialTrigger(TutorialTriggerType::StartGameOverride, "")) {
        _analytics->LoadingStep(AnalyticsLoadingStep::START_LOADING_TUTORIAL);
    } else {
        _analytics->LoadingStep(AnalyticsLoadingStep::START_LOADING_MENU);
        _sceneLoader->LoadMenu();
    }
}

}  // namespace Corvane::Falvora::UI
