#pragma once

#include "ui/menu/UIRewardItem.h"

namespace Corvane::Falvora::UI {

/// One day of the calendar of daily rewards, with its piece of the line that runs through all of them.
class DailyRewardItem : public UIRewardItem {
public:
    using Base = UIRewardItem;
    static void Describe(Type<DailyRewardItem>& type);

    /// Days count from 1.
    void SetDayInfo(int day, int currentDay);
    void SetAlpha(float alpha) override;

private:
    Ref<Text> _day;
    Ref<Image> _progressImage, _lightDot, _lightCircle;
    float _middleValue = 0.442f;  // so far the line reaches on the current day
    Ref<SceneObject> _complete;
    Color _completeColor{1, 1, 1, 1};
};

}  // namespace Corvane::Falvora::UI
