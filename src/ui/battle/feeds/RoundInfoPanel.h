#pragma once

#include "data/rooms/RoomManager.h"
#include "ui/framework/UiPanelBehaviour.h"

namespace Corvane::Falvora::UI {

class RoundInfoTimers;

/// How the round stands, at the top of the display: its clock, and in the modes that have them the scores.
class RoundInfoPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<RoundInfoPanel>& type);
    void Init(RoomManager& roomManager);

    void OnCreate() override;
    void OnFrame() override;

private:
    void SetScoresState();
    void OnBattleFinished(const std::shared_ptr<BattleResult>&);

    Ref<CanvasGroup> _canvas;
    Ref<SceneObject> _teamScores, _individualScores;
    Ref<RoundInfoTimers> _timers;
    RoomManager* _roomManager = nullptr;
};

}  // namespace Corvane::Falvora::UI
