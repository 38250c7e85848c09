#pragma once

#include "ui/battle/instruments/PlayerPanel.h"

namespace Corvane::Falvora {
inline namespace UI {
class UiCustomElement;
}  // namespace UI
}  // namespace Corvane::Falvora

namespace Corvane::Falvora::UI {

/// Base of the instruments with a number and a scale, which take the danger colour when the number is too low.
class ScalePanel : public PlayerPanel {
public:
    using Base = PlayerPanel;
    static void Describe(Type<ScalePanel>& type);

    void OnStart() override;

protected:
    explicit ScalePanel(float scaleEnd) : _scaleEnd(scaleEnd) {}
    void ShowValue(int value, bool isDangerous);

private:
    Ref<Text> _label;
    std::vector<Ref<Graphic>> _graphics;  // coloured like the label
    Ref<Slider> _slider;
    Ref<UiCustomElement> _customElement;
    float _scaleEnd;
};

}  // namespace Corvane::Falvora::UI
