#include "ui/battle/controls/StickControlPanel.h"

#include "core/settings/ControlSettings.h"
#include "engine/ui/Rect.h"

namespace Corvane::Falvora::UI {

void StickControlPanel::Describe(Type<StickControlPanel>& type) {
    type.Fields<&StickControlPanel::_stick, &StickControlPanel::_yawButtons>();
}

void StickControlPanel::OnStart() {
    _isProMode = ControlSettings::GetSettingValue(ControlSettingType::ControlType) > 0;
    _stick->SetSlideMode(false);
    SetYawButtonsActive(_isProMode);
}

void StickControlPanel::SetYawButtonsActive(bool value) {
    _yawButtons->Object().SetActive(value);
}

}  // namespace Corvane::Falvora::UI
