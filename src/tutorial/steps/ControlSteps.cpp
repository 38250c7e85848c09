#include "tutorial/steps/ControlSteps.h"

#include <utility>

#include "core/PromiseUtils.h"
#include "engine/scene/Time.h"
#include "tutorial/TutorialUtils.h"
#include "tutorial/battle/CameraShow.h"
#include "tutorial/battle/TutorialChoicePanel.h"
#include "tutorial/battle/UITutorial.h"
#include "ui/battle/controls/InputHandler.h"
#include "units/Unit.h"

namespace Corvane::Falvora::Tutorial {

static Promise Ask(UiStateManager& screens, UiPanel question) {
    if (!screens.IsPanelOpenedNow(question)) screens.ShowAdditionalPanel(question, true);
    return screens.GetPanel<TutorialChoicePanel>(question)->SelectControls();
}

static Ref<IInputController> LockControls(const BattleUnitsHolder& units) {
    if (!units.Player()) throw InvalidOperationError("Player is NULL!");
    Ref<IInputController> input = units.Player()->Parts().InputController;
    input->BlockMovement();
    return input;
}

static void UnlockControls(Ref<IInputController>& input) {
    if (auto locked = std::exchange(input, nullptr)) locked->SetDefaultRestrictions();
}

static void OverrideWithDefaults(bool isOn) {
    for (ControlSettingType type : EnumValues<ControlSettingType>())
        ControlSettings::Override(type, isOn ? std::optional(ControlSettings::GetDefaultValue(type)) : std::nullopt);
}

void SetupDefaultControlSettingsStep::Act() {
    OverrideWithDefaults(true);
}

void SetupDefaultControlSettingsStep::Dispose() {
    OverrideWithDefaults(false);
}

Promise SelectControlTypeStep::ExecuteStep() {
    return Ask(_uiStateManager, UiPanel::TutorialControlType);
}

Promise SelectControlMethodStep::ExecuteStep() {
    _inputController = LockControls(_battleUnitsHolder);
    TutorialUtils::ShowTutorialMessage(_uiStateManager, "Battle_Tutorial/TutorialStart", {});
    Time::SetScale(FrozenTimeScale);
    return Ask(_uiStateManager, UiPanel::TutorialControlMethod).Then(this, [this] { OnMethodSelected(); });
}

void SelectControlMethodStep::OnMethodSelected() {
    Time::SetScale(1);
    TutorialUtils::HideTutorialMessage();
    if (UITutorial::IsGyroActive()) _uiStateManager.HideAdditionalPanel(UiPanel::StickControl, false);
    if (_inputController) _inputController->Reinit();
    if (InputHandler::Instance) InputHandler::Instance->Reinit();
    UnlockControls(_inputController);
}

void SelectControlMethodStep::Dispose() {
    EndCallbacks();
    Time::SetScale(1);
    UnlockControls(_inputController);
}

Promise WaitTimeAndLockControlsStep::ExecuteStep() {
    _playerInputController = LockControls(_battleUnitsHolder);
    return PromiseUtils::WaitRealTimeWhenTimescaleNotZero(_waitTime).Then(this, [this] { Dispose(); });
}

void WaitTimeAndLockControlsStep::Dispose() {
    UnlockControls(_playerInputController);
}

}  // namespace Corvane::Falvora::Tutorial
