#include "ui/hangar/statistics/UIStatSlider.h"

#include "data/DisplayTexts.h"
#include "data/ParameterIdMethods.h"
#include "engine/scene/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI {

static constexpr float SmallestRange = 0.01f;

void UIStatSlider::Describe(Type<UIStatSlider>& type) {
    using Self = UIStatSlider;
    type.Fields<&Self::_slider, &Self::_compareFiller, &Self::_statName, &Self::_statValue,
                &Self::_positiveCompareColor, &Self::_negativeCompareColor, &Self::_postfixInName>();
}

void UIStatSlider::Setup(ParameterId stat) {
    Setup(stat, ParameterIdMethods::GetLocalizedName(stat));
}

void UIStatSlider::Setup(ParameterId stat, const std::string& paramName) {
    if (std::exchange(_currentStatType, stat) != stat) _currentValue = _compareValue = {};
    std::string postfix = _postfixInName ? ParameterIdMethods::GetLocalizedPostfix(stat) : "";
    _statName->SetText(postfix.empty() ? paramName : paramName + " (" + postfix + ")");
}

void UIStatSlider::SetValue(float target, float maxValue, float compareTarget) {
    const bool compares = ParameterIdMethods::IsWorthComparing(_currentStatType, target, compareTarget);
    _currentMaxValue = maxValue;
    _currentValue.target = target;
    _compareValue.target = compares ? compareTarget : target;

    std::string text = Utility::GetWeaponStatString(target, _compareValue.target, _currentStatType);
    std::string postfix = _postfixInName ? "" : ParameterIdMethods::GetLocalizedPostfix(_currentStatType);
    if (!postfix.empty()) text = Utility::KeepLeftToRight(text) + " <color=orange>" + postfix + "</color>";
    _statValue->SetText(text);
    ShowBar();
}

void UIStatSlider::Gliding::Advance() {
    constexpr float UnseenShare = 0.0005f;
    shown = SmoothDamp(shown, target, speed, VALUE_CHANGE_SPEED, Time::Delta());
    if (std::abs(shown - target) <= UnseenShare * std::max(target, SmallestRange)) shown = target;
}

void UIStatSlider::OnFrame() {
    if (_currentValue.shown == _currentValue.target && _compareValue.shown == _compareValue.target) return;
    _currentValue.Advance();
    _compareValue.Advance();
    ShowBar();
}

void UIStatSlider::ShowBar() {
    // Only for the moment: what was shown of the item before must not shorten the bar of this one.
    float most = std::max({_currentMaxValue, _currentValue.shown, SmallestRange});
    _slider->SetRange(0, most);
    _slider->SetValue(_currentValue.shown);

    auto [from, to] = std::minmax(_currentValue.shown, _compareValue.shown);
    _compareFiller->GetRect().SetAnchors({from / most, 0}, {std::min(to / most, 1.0f), 1});
    const bool isLess = _compareValue.target < _currentValue.target;
    _compareFiller->SetColor(isLess == ParameterIdMethods::IsLessBetter(_currentStatType) ? _positiveCompareColor
                                                                                          : _negativeCompareColor);
}

}  // namespace Corvane::Falvora::UI
