#include "ui/battle/instruments/ScalePanel.h"

#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/battle/awareness/UiCustomElement.h"

namespace Corvane::Falvora::UI {

void ScalePanel::Describe(Type<ScalePanel>& type) {
    using Self = ScalePanel;
    type.Fields<&Self::_label, &Self::_graphics, &Self::_slider, &Self::_customElement>();
}

void ScalePanel::OnStart() {
    _slider->SetRange(0, _scaleEnd);
}

void ScalePanel::ShowValue(int value, bool isDangerous) {
    _label->SetText(std::to_string(value));
    _slider->SetValue(float(value));

    const UiCustomElementColorPreset& preset = _customElement->Preset();
    const Color color = isDangerous ? preset.DangerColor : preset.MainColor;
    if (color == _label->GetColor()) return;
    _label->SetColor(color);
    UiCustomElementMethods::ToColor(_graphics, color);
}

}  // namespace Corvane::Falvora::UI
