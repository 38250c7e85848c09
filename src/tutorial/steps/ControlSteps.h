#pragma once

#include "battle/BattleUnitsHolder.h"
#include "tutorial/ITutorialStep.h"
#include "ui/framework/UiStateManager.h"
#include "units/aircraft/IInputController.h"

/// Steps about how, and whether, the player steers.
namespace Corvane::Falvora::Tutorial {

/// The lessons are made for the default controls, which count until the sequence ends. What the player has set on this
/// device is kept for afterwards, and so is what he chooses meanwhile.
class SetupDefaultControlSettingsStep : public InstantStep<> {
public:
    void Act() override;
    void Dispose() override;
};

/// Done when he has chosen between assisted flight and direct control.
class SelectControlTypeStep : public ITutorialStep {
public:
    explicit SelectControlTypeStep(UiStateManager& uiStateManager) : _uiStateManager(uiStateManager) {}
    Promise ExecuteStep() override;

private:
    UiStateManager& _uiStateManager;
};

/// Holds the battle until he has chosen between the stick and tilting.
class SelectControlMethodStep : public Tracked, public ITutorialStep {
public:
    SelectControlMethodStep(UiStateManager& uiStateManager, BattleUnitsHolder& battleUnitsHolder)
        : _uiStateManager(uiStateManager), _battleUnitsHolder(battleUnitsHolder) {}
    Promise ExecuteStep() override;
    void Dispose() override;

private:
    void OnMethodSelected();

    UiStateManager& _uiStateManager;
    BattleUnitsHolder& _battleUnitsHolder;
    Ref<IInputController> _inputController;
};

/// He can't steer for so many real seconds; none pass while the game stands still.
class WaitTimeAndLockControlsStep : public Tracked, public ITutorialStep {
public:
    explicit WaitTimeAndLockControlsStep(BattleUnitsHolder& battleUnitsHolder)
        : _battleUnitsHolder(battleUnitsHolder) {}
    void Setup(float waitTime) { _waitTime = waitTime; }
    Promise ExecuteStep() override;
    void Dispose() override;

private:
    BattleUnitsHolder& _battleUnitsHolder;
    Ref<IInputController> _playerInputController;  // while it is locked
    float _waitTime = 0;
};

}  // namespace Corvane::Falvora::Tutorial
