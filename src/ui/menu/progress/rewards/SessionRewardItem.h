#pragma once

#include "data/rewards/UserSessionReward.h"
#include "ui/framework/popups/HintPosition.h"
#include "ui/framework/widgets/BaseRewardItem.h"
#include "ui/menu/progress/TimeLeftText.h"

namespace Corvane::Falvora::UI {

class SessionRewardsPanel;

/// A reward for time in the game: a row of their panel, or the notice on the hub that counts down to the next one.
class SessionRewardItem : public BaseRewardItem {
public:
    using Base = BaseRewardItem;
    static void Describe(Type<SessionRewardItem>& type);

    /// Until the reward is ready; 0 or less from then on.
    static int64_t SecondsLeft(const UserSessionReward& progress, const SessionReward& reward) {
        return reward.Duration - progress.ElapsedSeconds();
    }

    using BaseRewardItem::Initialize;
    /// As the notice.
    void Initialize(std::shared_ptr<UserSessionReward> progress, std::shared_ptr<SessionReward> reward,
                    ShopViewSettings& viewSettings, TablesManager& tables);
    /// As a row.
    void Initialize(int index, std::shared_ptr<UserSessionReward> progress, std::shared_ptr<SessionReward> reward,
                    bool received, bool current, bool showProgress, ShopViewSettings& viewSettings,
                    TablesManager& tables);

    void ReceiveItem();
    using BaseRewardItem::ShowHint;
    void ShowHint() override { ShowHint(HintPosition::Right); }

    void OnFrame() override;

private:
    void ShowReward(std::shared_ptr<UserSessionReward> progress, std::shared_ptr<SessionReward> reward,
                    ShopViewSettings& viewSettings, TablesManager& tables);
    void ShowWaiting(int64_t secondsLeft, bool showProgress);

    Ref<Image> _currency;
    Ref<Text> _timer;
    Ref<SceneObject> _attention, _timerPanel;
    // Of rows only.
    Ref<SceneObject> _receiveNotice, _current;
    Ref<Slider> _timeSlider;
    Ref<CanvasGroup> _canvas;
    Ref<SessionRewardsPanel> _panel;

    std::shared_ptr<UserSessionReward> _sessionReward;
    std::shared_ptr<SessionReward> _currentReward;
    TimeLeftText _timeLeft;
    bool _countTimer = false;
    int _index = 0;
};

}  // namespace Corvane::Falvora::UI
