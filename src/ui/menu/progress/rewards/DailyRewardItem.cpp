#include "ui/menu/progress/rewards/DailyRewardItem.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI {

static constexpr float OtherDaysAlpha = 0.3f;

void DailyRewardItem::Describe(Type<DailyRewardItem>& type) {
    using Self = DailyRewardItem;
    type.Fields<&Self::_day, &Self::_progressImage, &Self::_lightDot, &Self::_lightCircle, &Self::_middleValue,
                &Self::_complete, &Self::_completeColor>();
}

void DailyRewardItem::SetDayInfo(int day, int currentDay) {
    bool isFirst = day == 1, isToday = day == currentDay;
    bool isPast = !isToday && (isFirst || day < currentDay);
    // The line begins in the middle of the first day.
    float fill = isPast ? (isFirst ? 0.5f : 1) : isToday && !isFirst ? _middleValue : 0;
    _progressImage->SetFill(FillWay::Horizontal, isFirst && isPast ? 1 : 0);
    _progressImage->SetFillAmount(fill);

    _day->SetText(std::to_string(day));
    if (isPast) _day->SetColor(_completeColor);
    _lightDot->Object().SetActive(isPast || isToday);
    _lightCircle->Object().SetActive(isToday);
    Select(isToday);
    _complete->SetActive(isPast);
    SetAlpha(isToday ? 1 : OtherDaysAlpha);
}

void DailyRewardItem::SetAlpha(float alpha) {
    Base::SetAlpha(alpha);
    _day->SetAlpha(alpha);
}

}  // namespace Corvane::Falvora::UI
