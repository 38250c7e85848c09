#include "ui/menu/MainMenuUi.h"

#include "core/extensions/SceneExtensions.h"
#include "engine/input/Input.h"
#include "engine/keeping/Localization.h"

namespace Corvane::Falvora::UI {

void MainMenuUi::Init(RewardsManager& rewardsManager, ITutorialProgress& tutorialService) {
    _rewardsManager = &rewardsManager;
    _tutorialService = &tutorialService;
}

void MainMenuUi::OnValidate() {
    if (!_stateManager) _stateManager = Get<MainMenuUiStateManager>();
}

Routine MainMenuUi::ShowPopups() {
    while (_stateManager->CurrentState() != UiPanel::MainMenu) co_await NextFrame();
    if (_tutorialService->IsTutorialCompleted()) _rewardsManager->ShowRewards();
}

void MainMenuUiPopupExit::Describe(Type<MainMenuUiPopupExit>& type) {
    type.Fields<&MainMenuUiPopupExit::_stateManager>();
    type.RunsAt(FrameOrder::FramePump - 1);  // whatever else wants the key is asked first, but for popups
}

void MainMenuUiPopupExit::Init(UIPopupsManager& popups, PlayerProfile& profile, ITutorialProgress& tutorialService) {
    _popups = &popups;
    _profile = &profile;
    _tutorialService = &tutorialService;
}

void MainMenuUiPopupExit::OnValidate() {
    if (!_stateManager) _stateManager = Get<MainMenuUiStateManager>();
}

void MainMenuUiPopupExit::OnFrame() {
    if (_popups->AnyActivePopups() || _stateManager->IsSwitching() || !Input::Current().TakeBack()) return;
    if (_stateManager->CurrentState() == UiPanel::MainMenu) return AskToExit();
    _popups->ReadyToExit = false;
    if (_profile->Initialized() && _tutorialService->IsTutorialCompleted()) _stateManager->GoBack();
}

void MainMenuUiPopupExit::AskToExit() {
    _popups->ShowPopup({.Header = Translate("MessageExitHeader"),
                        .Text = Translate("MessageExit"),
                        .Type = UiPanel::PopupSelection,
                        .OnAgree = {this, &MainMenuUiPopupExit::OnExit},
                        .CustomPriority = UiPanelPriority::TutorialTop});
    _popups->ReadyToExit = true;
}

void MainMenuUiPopupExit::OnExit() {
    GlobalExtensions::Quit();
}

}  // namespace Corvane::Falvora::UI
