#include "ui/battle/controls/ThrolettePanel.h"

#include "core/settings/ControlSettings.h"
#include "engine/scene/World.h"
#include "ui/battle/controls/ScreenMirroring.h"

namespace Corvane::Falvora::UI {

void ThrolettePanel::Describe(Type<ThrolettePanel>& type) {
    using Self = ThrolettePanel;
    type.Fields<&Self::_throletteRectTransfrom, &Self::_throletteStick, &Self::_throletteLever,
                &Self::_throletteArrows>();
}

/// On the left if the stick is on the right.
void ThrolettePanel::OnCreate() {
    Base::OnCreate();
    if (IsStickOnTheRight()) MoveToLowerLeft(Rect::Of(Object()), 114);
}

void ThrolettePanel::OnStart() {
    const std::shared_ptr<Template> controls[] = {_throletteStick, _throletteLever, _throletteArrows};
    const int chosen = int(ControlSettings::GetSettingValue(ControlSettingType::Throlette));
    if (chosen < 0 || chosen >= int(std::size(controls))) return;
    GetWorld().Instantiate(*controls[chosen], {.parent = &_throletteRectTransfrom->Object()});
}

}  // namespace Corvane::Falvora::UI
