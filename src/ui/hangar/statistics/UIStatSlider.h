#pragma once

#include "core/Namespaces.h"
#include "data/definitions/ParameterId.h"

namespace Corvane::Falvora::UI {

/// One statistic of an item: its name, its value, and a bar that glides there. What another item has more or less of it
/// stands behind the value and at the bar's end, in green or red.
class UIStatSlider : public Component {
public:
    static constexpr float VALUE_CHANGE_SPEED = 0.2f;  // seconds of smoothing
    static void Describe(Type<UIStatSlider>& type);

    /// For another statistic than before the bar grows from nothing.
    void Setup(ParameterId stat);
    void Setup(ParameterId stat, const std::string& paramName);
    /// A `compareTarget` of 0 is nothing to compare with. A value above the maximum fills the bar.
    void SetValue(float target, float maxValue, float compareTarget);
    ParameterId GetStatType() const { return _currentStatType; }

    void OnFrame() override;

private:
    struct Gliding {
        float shown = 0, target = 0;
        float speed = 0;

        void Advance();
    };

    void ShowBar();

    Ref<Slider> _slider;
    Ref<Image> _compareFiller;
    Ref<Text> _statName, _statValue;
    Color _positiveCompareColor, _negativeCompareColor;
    bool _postfixInName = false;  // else the unit stands behind the value

    float _currentMaxValue = 0;
    Gliding _currentValue, _compareValue;
    ParameterId _currentStatType = ParameterId::Undefined;
};

}  // namespace Corvane::Falvora::UI
