#include "ui/battle/screens/ObserverPanel.h"

#include "ui/battle/BattleUiStateManager.h"

namespace Corvane::Falvora::UI {

void ObserverPanel::Init(RoomManager& roomManager, ITutorialTriggers& tutorialService) {
    _roomManager = &roomManager;
    _tutorialService = &tutorialService;
}

void ObserverPanel::OnStart() {
    if (_roomManager->Started()) return OnBattleStart();
    _waitingGroup->SetActive(!_roomManager->Finished());
    _roomManager->OnBattleStart.Subscribe(this, &ObserverPanel::OnBattleStart);
}

void ObserverPanel::OnBattleStart() {
    _waitingGroup->SetActive(false);
    _tutorialService->HandleTutorialTrigger(TutorialTriggerType::BattleStarted, "");
    _roomManager->OnBattleStart.Unsubscribe(this, &ObserverPanel::OnBattleStart);
    if (std::exchange(_skipNextRespawnMenu, false)) return;
    dynamic_cast<BattleUiStateManager&>(*_stateManager).RequestState(UiPanel::Dead, UiStateSwitchMode::Instant);
}

}  // namespace Corvane::Falvora::UI
