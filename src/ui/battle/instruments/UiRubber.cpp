#include "ui/battle/instruments/UiRubber.h"

#include "core/settings/ControlSettings.h"
#include "engine/ui/Image.h"

namespace Corvane::Falvora::UI {

void UiRubber::Describe(Type<UiRubber>& type) {
    using Self = UiRubber;
    type.Fields<&Self::_lineRenderer, &Self::_offset>();
}

void UiRubber::Follow(Unit& player) {
    if (std::exchange(_settingsVersion, ControlSettings::Version) != ControlSettings::Version)
        _isAssisted = ControlSettings::GetSettingValue(ControlSettingType::ControlType) == 0;
    if (!_isAssisted) return Object().SetActive(false);

    Rect::Of(Object()).SetAnchoredPosition(-Vector2(_offset));
    _lineRenderer->SetPoints(Vector2(0), EaseToFlightPath(player) + Vector2(_offset));
}

}  // namespace Corvane::Falvora::UI
