#include "ui/hangar/settings/UISettingsSlider.h"

#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI {

void UISettingsSlider::Describe(Type<UISettingsSlider>& type) {
    type.Fields<&UISettingsSlider::_slider, &UISettingsSlider::_valueText>();
    type.Operations<&UISettingsSlider::OnSettingsChanged>();
}

void UISettingsSlider::SetValue(float value) {
    _slider->SetValueSilently(value);
    OnSettingsChanged();
}

void UISettingsSlider::OnSettingsChanged() {
    _valueText->SetText(std::to_string(int(RoundHalfToEven(_slider->Value() * 100))) + "%");
    OnSettingsChangedEvent(_slider->Value());
}

}  // namespace Corvane::Falvora::UI
