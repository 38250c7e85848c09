#pragma once

#include "battle/BattleUnitsHolder.h"
#include "core/ICoroutineRunner.h"
#include "data/rooms/RoomManager.h"
#include "tutorial/ITutorialStep.h"
#include "ui/battle/BattleUiStateManager.h"
#include "ui/battle/screens/ScoresPanel.h"

namespace Corvane::Falvora::Tutorial {

/// Shows the player something for a few seconds, and asks nothing of him.
class BriefingStep : public Tracked, public ITutorialStep {
public:
    Promise ExecuteStep() override;
    /// One that is cut short gives back time and camera, and takes its words away.
    void Dispose() override;

protected:
    BriefingStep(ICoroutineRunner& coroutineRunner, UiStateManager& uiStateManager);

    virtual Routine Brief() = 0;
    void Say(const std::string& term);

    Ref<BattleUiStateManager> _battleUiStateManager;
    Ref<Unit> _player;  // to whom the camera returns

private:
    Routine Run(Promise done);

    ICoroutineRunner& _coroutineRunner;
    RoutineHandle _routine;
};

/// The camera flies over to where he is repaired and rearmed.
class ShowAmmoRefillStep : public BriefingStep {
public:
    ShowAmmoRefillStep(ICoroutineRunner& coroutineRunner, UiStateManager& uiStateManager,
                       BattleUnitsHolder& battleUnitsHolder);

private:
    Routine Brief() override;
};

/// The camera flies over to the enemy's ship. Without one there is nothing to tell.
class ShowEnemyMothershipStep : public BriefingStep {
public:
    ShowEnemyMothershipStep(ICoroutineRunner& coroutineRunner, BattleUnitsHolder& battleUnitsHolder,
                            UiStateManager& uiStateManager);
    Promise ExecuteStep() override;

private:
    Routine Brief() override;
    Unit* GetMothershipUnit() const;

    BattleUnitsHolder& _battleUnitsHolder;
};

/// Points at the scores. Its words stay, and the scoreboard stays shut, until a later step says otherwise.
class ShowVictoryPointsStep : public BriefingStep {
public:
    ShowVictoryPointsStep(ICoroutineRunner& coroutineRunner, UiStateManager& uiStateManager)
        : BriefingStep(coroutineRunner, uiStateManager) {}
    void Dispose() override;

private:
    Routine Brief() override;

    Ref<ScoresPanel> _scoresPanel;
};

/// What he has to do in this mode.
class ShowMissionObjectiveStep : public BriefingStep {
public:
    ShowMissionObjectiveStep(ICoroutineRunner& coroutineRunner, UiStateManager& uiStateManager,
                             RoomManager& roomManager)
        : BriefingStep(coroutineRunner, uiStateManager), _roomManager(roomManager) {}

private:
    Routine Brief() override;

    RoomManager& _roomManager;
};

}  // namespace Corvane::Falvora::Tutorial
