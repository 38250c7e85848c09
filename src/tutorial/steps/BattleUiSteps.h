#pragma once

#include <string>

#include "data/rooms/RoomManager.h"
#include "services/analytics/AnalyticsService.h"
#include "tutorial/ITutorialStep.h"
#include "tutorial/TutorialData.h"
#include "ui/battle/BattleUiStateManager.h"
#include "ui/battle/controls/PushButton.h"
#include "ui/battle/controls/StickControl.h"

/// Steps that say what of the battle's display the player sees and may use.
namespace Corvane::Falvora::Tutorial {

/// Throws ArgumentError outside of a battle.
BattleUiStateManager& BattleScreens(UiStateManager& uiStateManager);

/// Keeps panels shown or hidden until the sequence ends: each parameter names one, and says True or False.
/// The player's death ends that early, and while he is dead it doesn't begin: buttons that are kept on would lie over
/// the choice of his next aircraft.
class SetupBattleUiStep : public Tracked, public ITutorialStep {
public:
    SetupBattleUiStep(UiStateManager& uiStateManager, RoomManager& roomManager)
        : _battleUiStateManager(&BattleScreens(uiStateManager)), _roomManager(roomManager) {}
    void Setup(const TutorialStepData& stepData) { _stepData = &stepData; }
    Promise ExecuteStep() override;
    /// Also frees what other steps have forced.
    void Dispose() override;

private:
    void OnStateChanging(UiPanel from, UiPanel to);

    Ref<BattleUiStateManager> _battleUiStateManager;
    RoomManager& _roomManager;
    const TutorialStepData* _stepData = nullptr;  // the script outlives its steps
};

/// The way out of the battle asks whether to skip the lessons, and pauses the game for that; or no longer.
class OverrideMenuStep : public Tracked, public InstantStep<> {
public:
    static constexpr const char* OVERRIDE_TITLE = "Battle_Tutorial/SkipTutorialTitle";
    static constexpr const char* OVERRIDE_MESSAGE = "Battle_Tutorial/SkipTutorialDesc";

    OverrideMenuStep(AnalyticsService& analyticsService, UiStateManager& uiStateManager)
        : _analyticsService(analyticsService), _uiStateManager(&uiStateManager) {}
    void Setup(bool isActive) { _overrideActive = isActive; }
    void Act() override;
    void Dispose() override;

private:
    void OnPromptShown();
    void OnSkip();
    void OnCancel();

    AnalyticsService& _analyticsService;
    Ref<UiStateManager> _uiStateManager;
    Ref<StickControl> _stickControl;
    bool _overrideActive = false;
    float _cachedTimescale = 1;
};

/// Shows and unlocks the button of the flares.
class EnableMissileTrapsStep : public InstantStep<> {
public:
    explicit EnableMissileTrapsStep(UiStateManager& uiStateManager)
        : _battleUiStateManager(BattleScreens(uiStateManager)) {}
    void Act() override;

private:
    BattleUiStateManager& _battleUiStateManager;
};

/// Whether the aircraft's computer writes its warnings.
class SetMessagesActiveStep : public InstantStep<> {
public:
    explicit SetMessagesActiveStep(UiStateManager& uiStateManager) : _uiStateManager(uiStateManager) {}
    void Setup(bool stateToSet) { _stateToSet = stateToSet; }
    void Act() override;

private:
    UiStateManager& _uiStateManager;
    bool _stateToSet = false;
};

class SelectWeaponStep : public InstantStep<> {
public:
    explicit SelectWeaponStep(UiStateManager& uiStateManager) : _uiStateManager(uiStateManager) {}
    void Setup(std::string slotId) { _slotId = std::move(slotId); }
    void Act() override;

private:
    UiStateManager& _uiStateManager;
    std::string _slotId;
};

/// Locks or unlocks the button of the missiles, until the sequence ends.
class SetFiringAvailableStep : public InstantStep<> {
public:
    explicit SetFiringAvailableStep(UiStateManager& uiStateManager) : _uiStateManager(uiStateManager) {}
    void Setup(bool shouldBeAvailable) { _shouldBeAvailable = shouldBeAvailable; }
    void Act() override;
    void Dispose() override;

private:
    void SetAvailable(bool isAvailable);

    UiStateManager& _uiStateManager;
    Ref<PushButton> _fireMissileButton;
    bool _shouldBeAvailable = false;
};

}  // namespace Corvane::Falvora::Tutorial
