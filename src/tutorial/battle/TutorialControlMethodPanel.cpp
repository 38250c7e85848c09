#include "tutorial/battle/TutorialControlMethodPanel.h"

#include "engine/input/Input.h"

namespace Corvane::Falvora::Tutorial {

void TutorialControlMethodPanel::Describe(Type<TutorialControlMethodPanel>& type) {
    using Self = TutorialControlMethodPanel;
    type.Fields<&Self::_selectControlMethodContainer, &Self::_gyroCalibrateContainer>();
    type.Fields<&Self::_stickMark, &Self::_gyroMark, &Self::_noSensor>();
    type.Operations<&Self::SelectState, &Self::OnSelectControlMethod, &Self::SelectStick, &Self::SelectGyro>();
}

Promise TutorialControlMethodPanel::SelectControls() {
    SelectState(int(SelectionState::Stick));
    ShowCalibration(false);
    _noSensor->SetActive(!Input::Current().DeviceTilt().hasAccelerometer);
    return Base::SelectControls();
}

void TutorialControlMethodPanel::SelectState(int stateNumber) {
    _currentState = SelectionState(stateNumber);
    _stickMark->SetActive(_currentState == SelectionState::Stick);
    _gyroMark->SetActive(_currentState == SelectionState::Gyro);
}

void TutorialControlMethodPanel::OnSelectControlMethod() {
    _currentState == SelectionState::Gyro ? ShowCalibration(true) : SelectStick();
}

void TutorialControlMethodPanel::ShowCalibration(bool isShown) {
    _selectControlMethodContainer->SetActive(!isShown);
    _gyroCalibrateContainer->SetActive(isShown);
}

void TutorialControlMethodPanel::SelectStick() {
    Answer(ControlSettingType::GyroControl, 0);
    _analyticsService->TutorialPass(ANALYTICS_SELECT_STICK);
}

void TutorialControlMethodPanel::SelectGyro() {
    Answer(ControlSettingType::GyroControl, 1);
    _analyticsService->TutorialPass(ANALYTICS_SELECT_GYRO);
}

}  // namespace Corvane::Falvora::Tutorial
