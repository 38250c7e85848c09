/*
 * Shows the saved control settings when the tab starts and writes each change straight back as a
 * number, with 1 for on and 0 for off. UpdateVisibility reads the saved settings, not the widgets,
 * so handlers that change the control method or the combining of gyro and stick save first and
 * update after.
 */
#include "ui/hangar/settings/UISettingsControls.h"

#include "engine/input/Input.h"
#include "ui/framework/widgets/SwitchToggle.h"
#include "ui/hangar/settings/UISettingsSlider.h"

namespace Corvane::Falvora::UI {

using ControlSettings::GetSettingValue;
using ControlSettings::SaveSettingValue;

void UISettingsControls::Describe(Type<UISettingsControls>& type) {
    using Self = UISettingsControls;
    type.Fields<&Self::_controlTypeToggles, &Self::_throletteToggles, &Self::_controlMethodToggles,
                &Self::_gyroRequiredObjects, &Self::_gyroOnlyObjects, &Self::_stickOnlyObjects, &Self::_sensivity,
                &Self::_gyroSensivity, &Self::_autoshooting, &Self::_fixedStick, &Self::_rightSide,
                &Self::_visibleStick, &Self::_inverseAxisX, &Self::_inverseAxisY, &Self::_flipManeuver,
                &Self::_gyroCombineWithStick>();
    type.Operations<&Self::OnControlTypeSettingsChanged, &Self::OnControlMethodChanged,
                    &Self::OnThroletteTypeSettingsChanged, &Self::OnAutoshootingSettingsChanged,
                    &Self::OnFixedStickSettingsChanged, &Self::OnRightSideSettingsChanged,
                    &Self::OnVisibleStickSettingsChanged, &Self::OnInverseAxisXSettingsChanged,
                    &Self::OnInverseAxisYSettingsChanged, &Self::OnFlipManeuverYSettingsChanged,
                    &Self::OnGyroCombineWithStickChanged>();
}

void UISettingsControls::OnStart() {
    using enum ControlSettingType;
    // The comparison serves as the index: a saved 0 turns on toggle 0, and other values turn on
    // toggle 1.
    ShowOption(_controlTypeToggles, GetSettingValue(ControlType) != 0);
    ShowOption(_throletteToggles, int(GetSettingValue(Throlette)));
    ShowOption(_controlMethodToggles, GetSettingValue(GyroControl) > 0);
    ShowSwitches();

    // The value goes in before the subscription, so showing it doesn't reach the handler and get
    // saved again.
    _sensivity->SetValue(GetSettingValue(Sensivity));
    _sensivity->OnSettingsChangedEvent.Subscribe(this, &UISettingsControls::OnSensivityChanged);
    _gyroSensivity->SetValue(GetSettingValue(GyroSensivity));
    _gyroSensivity->OnSettingsChangedEvent.Subscribe(this, &UISettingsControls::OnGyroSensivityChanged);
    UpdateVisibility();
}

void UISettingsControls::ShowSwitches() {
    using enum ControlSettingType;
    _autoshooting->SetOn(GetSettingValue(Autoshooting) != 0);
    _fixedStick->SetOn(GetSettingValue(FixedStick) != 0);
    _rightSide->SetOn(GetSettingValue(RightSideControl) != 0);
    _visibleStick->SetOn(GetSettingValue(VisibleStick) != 0);
    _inverseAxisX->SetOn(GetSettingValue(InverseAxisX) != 0);
    _inverseAxisY->SetOn(GetSettingValue(InverseAxisY) != 0);
    _flipManeuver->SetOn(GetSettingValue(FlipManeuver) != 0);
    _gyroCombineWithStick->SetOn(GetSettingValue(GyroCombineWithSticks) != 0);
}

// With an accelerometer, GyroControl 1 and GyroCombineWithSticks 0, the gyro objects show and the
// stick objects hide; with combining at 1 both show. Without an accelerometer the saved gyro
// choice doesn't count, so the stick objects show and the gyro ones hide. An object that stands in
// more than one list ends up as the last of these loops leaves it.
void UISettingsControls::UpdateVisibility() {
    bool feelsTilt = Input::Current().DeviceTilt().hasAccelerometer;
    bool usesGyro = feelsTilt && GetSettingValue(ControlSettingType::GyroControl) > 0;
    bool usesStick = !usesGyro || GetSettingValue(ControlSettingType::GyroCombineWithSticks) > 0;
    for (auto& object : _gyroRequiredObjects) object->SetActive(feelsTilt);
    for (auto& object : _gyroOnlyObjects) object->SetActive(usesGyro);
    for (auto& object : _stickOnlyObjects) object->SetActive(usesStick);
}

// The handlers of the switches get no value, so the state is read from the switch itself.
void UISettingsControls::Save(ControlSettingType type, const Ref<SwitchToggle>& toggle) {
    SaveSettingValue(type, toggle->IsOn() ? 1 : 0);
}

void UISettingsControls::OnControlTypeSettingsChanged(bool value) {
    SaveSettingValue(ControlSettingType::ControlType, value ? 1 : 0);
}

void UISettingsControls::OnControlMethodChanged(int value) {
    // Choosing the saved method again ends here, so the analytics hear of real changes only.
    if (value == int(GetSettingValue(ControlSettingType::GyroControl))) return;
    _analytics->LogGyroEnabled(value == 1);
    SaveSettingValue(ControlSettingType::GyroControl, float(value));
    // Must follow the save, or the objects would still be shown for the old method.
    UpdateVisibility();
}

void UISettingsControls::OnThroletteTypeSettingsChanged(int value) {
    // Kept as a float and cast back in OnStart, so a saved 2 turns on toggle 2 again.
    SaveSettingValue(ControlSettingType::Throlette, float(value));
}

void UISettingsControls::OnGyroCombineWithStickChanged() {
    Save(ControlSettingType::GyroCombineWithSticks, _gyroCombineWithStick);
    // Whether the stick objects show next to the gyro ones depends on the value just saved.
    UpdateVisibility();
}

void UISettingsControls::OnSensivityChanged(float value) {
    SaveSettingValue(ControlSettingType::Sensivity, value);
}

void UISettingsControls::OnGyroSensivityChanged(float value) {
    SaveSettingValue(ControlSettingType::GyroSensivity, value);
}

}  // namespace Corvane::Falvora::UI
