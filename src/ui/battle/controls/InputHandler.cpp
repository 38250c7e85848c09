#include "ui/battle/controls/InputHandler.h"

#include "core/scene/SceneObjectUtils.h"
#include "core/settings/ControlSettings.h"
#include "ui/battle/controls/ScreenMirroring.h"
#include "units/aircraft/IInputController.h"

namespace Corvane::Falvora::UI {

void InputHandler::Describe(Type<InputHandler>& type) {
    using Self = InputHandler;
    type.Fields<&Self::_stick, &Self::_leftYaw, &Self::_rightYaw, &Self::_background, &Self::_yawButtonsRect>();
    type.RunsAt(FrameOrder::TouchControls + 1);  // after the stick
}

void InputHandler::OnCreate() {
    if (!Instance) Instance = this;
}

void InputHandler::Reinit() {
    const auto isOn = [](ControlSettingType type) { return ControlSettings::GetSettingValue(type) == 1; };
    _fixedStick = isOn(ControlSettingType::FixedStick);
    _visibleStick = isOn(ControlSettingType::VisibleStick);
    _inversionX = isOn(ControlSettingType::InverseAxisX);
    _inversionY = isOn(ControlSettingType::InverseAxisY);
    _rightSide = isOn(ControlSettingType::RightSideControl);

    _stick->SetFixedStick(_fixedStick);
    const bool hasTilt = ControlSettings::GetSettingValue(ControlSettingType::GyroControl) != 0;
    _stick->SetEnabled(!hasTilt || isOn(ControlSettingType::GyroCombineWithSticks));
    if (_rightSide && !_isMirrored) {
        _stick->ReflectByY();
        ReflectOnScreen(*_yawButtonsRect);
        _isMirrored = true;
    }
}

void InputHandler::OnFrame() {
    const bool showsStick = _visibleStick && IsEnabled;
    _stick->SetStickVisible(showsStick);
    SceneObjectUtils::SetActiveFast(_background.Get(), showsStick);  // a fixed stick alone would leave it standing
    if (!IsEnabled) return;
    Unit* player = _battleManager->Player();
    IInputController* input = player ? player->Parts().InputController.Get() : nullptr;
    if (!input) return;
    const Vector2 value = _stick->ControlValue;
    input->SetRoll(*this, _inversionX ? -value.x : value.x);
    input->SetPitch(*this, _inversionY ? -value.y : value.y);
    input->SetYaw(*this, Yaw());
}

float InputHandler::Yaw() const {
    return float(_rightYaw->IsPressed()) - float(_leftYaw->IsPressed());
}

}  // namespace Corvane::Falvora::UI
