/*
 * Feeds the round's clock in each frame and chooses the score display by game mode. The mode is
 * read once, in OnCreate, so Init has to have set the room by then.
 */
#include "ui/battle/feeds/RoundInfoPanel.h"

#include "engine/ui/CanvasGroup.h"
#include "ui/battle/feeds/RoundInfoTimers.h"

namespace Corvane::Falvora::UI {

void RoundInfoPanel::Describe(Type<RoundInfoPanel>& type) {
    using Self = RoundInfoPanel;
    type.Fields<&Self::_canvas, &Self::_teamScores, &Self::_individualScores, &Self::_timers>();
}

void RoundInfoPanel::Init(RoomManager& roomManager) {
    _roomManager = &roomManager;
    roomManager.OnBattleFinished.Subscribe(this, &RoundInfoPanel::OnBattleFinished);
}

void RoundInfoPanel::OnCreate() {
    Base::OnCreate();
    SetScoresState();
}

// In a mode that is named in neither line, both score displays are off.
void RoundInfoPanel::SetScoresState() {
    const VessikRoomType mode = _roomManager->GameMode();
    _teamScores->SetActive(mode == VessikRoomType::TeamDeathMatch || mode == VessikRoomType::BeginnerTdm);
    _individualScores->SetActive(mode == VessikRoomType::DeathMatch);
}

void RoundInfoPanel::OnFrame() {
    _timers->UpdateLabels(_roomManager->RemainingSeconds(), _roomManager->Started());
}

void RoundInfoPanel::OnBattleFinished(const std::shared_ptr<BattleResult>&) {
    // Only the opacity changes; no object is deactivated and the timers aren't reset here.
    _canvas->SetAlpha(0);
}

}  // namespace Corvane::Falvora::UI
