#include "ui/menu/MenuInitializingPanel.h"

#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::UI {

void MenuInitializingPanel::StartGame() {
    _timeManager->StartTimer(TimerId::SceneInitialized);
    _stateManager->PreloadPanel(UiPanel::MainMenu);
    StartRoutine(OpenHub());
}

Routine MenuInitializingPanel::OpenHub() {
    co_await Seconds(WAIT_TIME);
    if (_tutorialService->HandleTutorialTrigger(TutorialTriggerType::StartMenuOverride, "")) co_return;
    _stateManager->ChangeState(UiPanel::MainMenu, UiStateSwitchMode::Instant);
}

}  // namespace Corvane::Falvora::UI
