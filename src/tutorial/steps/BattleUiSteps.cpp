/*
 * Changes what the player sees and can press in battle: forced panels, messages, the menu's skip
 * prompt and the weapon buttons. The steps reach their controls by panel id and object name, and a
 * missing panel mostly ends in an ArgumentError that names it. Those with a lasting effect undo it
 * in Dispose, which some of them also call themselves before the sequence ends.
 */
#include "tutorial/steps/BattleUiSteps.h"

#include "core/scene/SceneUtility.h"
#include "engine/scene/Time.h"
#include "tutorial/StepParameters.h"
#include "ui/battle/controls/StickControlPanel.h"
#include "ui/battle/controls/WeaponSelectorButton.h"
#include "ui/battle/feeds/MessagePanel.h"
#include "ui/battle/screens/MenuPanel.h"

namespace Corvane::Falvora::Tutorial {

BattleUiStateManager& BattleScreens(UiStateManager& uiStateManager) {
    // The steps are handed the general manager; the cast fails if the current screens are not
    // those of a battle.
    auto* screens = dynamic_cast<BattleUiStateManager*>(&uiStateManager);
    if (!screens) throw ArgumentError("There is no _battleUiStateManager");
    return *screens;
}

template <class Panel = UiPanelBehaviour>
static Panel& NeedPanel(UiStateManager& screens, UiPanel id, const std::string& name) {
    // Asks first whether the panel exists, so that its absence is reported by name.
    Panel* panel = screens.HasPanel(id) ? screens.GetPanel<Panel>(id) : nullptr;
    if (!panel) throw ArgumentError("There is no " + name);
    return *panel;
}

static SceneObject& StatusPanelOf(UiStateManager& screens) {
    return NeedPanel(screens, UiPanel::Status, "statusPanel").Object();
}

// ---- panels ----

Promise SetupBattleUiStep::ExecuteStep() {
    using enum UiPanel;
    if (!_battleUiStateManager) return Promise::Rejected({"Exception", "BattleUiStateManager == null!", ""});
    // The result screen is about to come, and panels forced now would interfere with it.
    if (UiStateManager::NextState() == Dead) return Promise::Resolved();
    for (UiPanel panel :
         {Altitude,     Crosshair,  Health,    Horizont,    Markers,       Radar,    Scores,   Speed,
          Status,       Targets,    Throlette, BadgeLogger, DamageCounter, EventLog, FreeLook, MissileDetector,
          StickControl, CCTVCamera, RoundInfo, RespawnMenu, ViewControl,   Messages}) {
        // The panel's enum name is the parameter's key: "Radar" set to false forces the radar off,
        // while a panel without a parameter keeps its normal behaviour.
        const std::string key = EnumToText(panel);
        if (_stepData->HasParameter(key))
            _battleUiStateManager->SetPanelForcedState(panel, StepParameters(*_stepData).Bool(key.c_str()));
    }
    _battleUiStateManager->OnStateChanging.Subscribe(this, &SetupBattleUiStep::OnStateChanging);
    return Promise::Resolved();
}

/// What the result screen has forced off must stay so.
void SetupBattleUiStep::OnStateChanging(UiPanel from, UiPanel to) {
    // When he dies in a battle that is still running, the forced states are dropped.
    if (from == UiPanel::FreeFlightHud && to == UiPanel::Dead && !_roomManager.Finished()) Dispose();
}

void SetupBattleUiStep::Dispose() {
    if (_battleUiStateManager) _battleUiStateManager->ResetForcedStates();
}

void SetMessagesActiveStep::Act() {
    NeedPanel<MessagePanel>(_uiStateManager, UiPanel::Messages, "messagePanel").SetCommandsActive(_stateToSet);
}

// ---- skipping ----

void OverrideMenuStep::Act() {
    auto& menu = NeedPanel<MenuPanel>(*_uiStateManager, UiPanel::Menu, "menuPanel");
    if (_overrideActive) {
        menu.SetStateOverride({.TitleKey = OVERRIDE_TITLE,
                               .MessageKey = OVERRIDE_MESSAGE,
                               .ShowTutorialInfo = true,
                               .OnShow = {this, &OverrideMenuStep::OnPromptShown},
                               .OnExit = {this, &OverrideMenuStep::OnSkip},
                               .OnCancel = {this, &OverrideMenuStep::OnCancel}});
    } else {
        menu.RemoveStateOverride();
    }
}

void OverrideMenuStep::OnPromptShown() {
    // Looked up on first showing and kept, so that OnCancel and Dispose know whether there is a
    // stick to release.
    if (!_stickControl)
        _stickControl = &_uiStateManager->GetPanel<StickControlPanel>(UiPanel::StickControl)->StickControl();
    _stickControl->SetInteractible(false);
    // If the prompt is shown again while time stands still, the stored scale must survive. A
    // lesson at 0.5 stores 0.5 and stops; a second showing finds 0 and leaves 0.5 in place.
    if (Utility::TimescaleNotZero()) _cachedTimescale = Time::Scale();
    Time::SetScale(0);
}

void OverrideMenuStep::OnSkip() {
    _analyticsService.TutorialSkip();
    Dispose();
}

void OverrideMenuStep::OnCancel() {
    // Restores the scale only if time still stands, so that one set in the meantime is kept.
    if (!Utility::TimescaleNotZero()) Time::SetScale(_cachedTimescale);
    _cachedTimescale = 1;
    if (_stickControl) _stickControl->SetInteractible(true);
}

void OverrideMenuStep::Dispose() {
    if (_stickControl) _stickControl->SetInteractible(true);
    // Full speed, not the cached scale: a lesson's slow motion must not outlast the sequence.
    Time::SetScale(1);
}

// ---- weapons ----

void EnableMissileTrapsStep::Act() {
    SceneObject& flares = *StatusPanelOf(_battleUiStateManager).FindBelow("Flares");
    flares.SetActive(true);
    // MissileIncomingStep locks this same button at its end, so showing it alone would not make it
    // usable.
    flares.Get<PushButton>()->IsLocked = false;
}

void SelectWeaponStep::Act() {
    StatusPanelOf(_uiStateManager).GetBelow<WeaponSelectorButton>(true)->SelectWeaponInSlot(_slotId);
}

void SetFiringAvailableStep::Act() {
    _fireMissileButton =
        StatusPanelOf(_uiStateManager).FindBelow("Missiles")->FindBelow("FireButton")->Get<PushButton>();
    SetAvailable(_shouldBeAvailable);
}

void SetFiringAvailableStep::Dispose() {
    // Unlocks whatever Setup asked for, so that firing is never left blocked after the sequence.
    // Without an earlier Act there is no button and nothing to do.
    if (_fireMissileButton) SetAvailable(true);
    _fireMissileButton = nullptr;
}

void SetFiringAvailableStep::SetAvailable(bool isAvailable) {
    // Lets go of a press still held, so that it does not carry over into the new state.
    _fireMissileButton->ForceUnpressed();
    _fireMissileButton->IsLocked = !isAvailable;
}

}  // namespace Corvane::Falvora::Tutorial
