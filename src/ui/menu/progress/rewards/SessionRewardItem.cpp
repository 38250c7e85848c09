#include "ui/menu/progress/rewards/SessionRewardItem.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "ui/framework/RewardUiExtensions.h"
#include "ui/menu/progress/rewards/SessionRewardsPanel.h"

namespace Corvane::Falvora::UI {

static constexpr float ReceivedAlpha = 0.3f;
static constexpr float LeastProgressShown = 0.25f;

void SessionRewardItem::Describe(Type<SessionRewardItem>& type) {
    using Self = SessionRewardItem;
    type.Fields<&Self::_currency, &Self::_timer, &Self::_attention, &Self::_timerPanel, &Self::_receiveNotice,
                &Self::_current, &Self::_timeSlider, &Self::_canvas, &Self::_panel>();
    type.Operations<&Self::ReceiveItem>();
}

void SessionRewardItem::ShowReward(std::shared_ptr<UserSessionReward> progress, std::shared_ptr<SessionReward> reward,
                                   ShopViewSettings& viewSettings, TablesManager& tables) {
    _sessionReward = std::move(progress);
    _currentReward = std::move(reward);
    if (!_currentReward->Reward()) return;
    Initialize(_currentReward->Reward(), viewSettings, tables);
    RewardUiExtensions::SetCurrencySprite(_currency.Get(), *RewardData, viewSettings, tables);
}

void SessionRewardItem::Initialize(std::shared_ptr<UserSessionReward> progress, std::shared_ptr<SessionReward> reward,
                                   ShopViewSettings& viewSettings, TablesManager& tables) {
    ShowReward(std::move(progress), std::move(reward), viewSettings, tables);
    _attention->SetActive(false);
    _timerPanel->SetActive(true);
    _countTimer = true;
}

void SessionRewardItem::Initialize(int index, std::shared_ptr<UserSessionReward> progress,
                                   std::shared_ptr<SessionReward> reward, bool received, bool current,
                                   bool showProgress, ShopViewSettings& viewSettings, TablesManager& tables) {
    ShowReward(std::move(progress), std::move(reward), viewSettings, tables);
    _index = index;
    _countTimer = false;
    int64_t secondsLeft = SecondsLeft(*_sessionReward, *_currentReward);
    bool waits = !received && secondsLeft > 0;
    _current->SetActive(current);
    _receiveNotice->SetActive(received);
    _attention->SetActive(!received && !waits);
    _canvas->SetAlpha(received ? ReceivedAlpha : 1);
    _timerPanel->SetActive(waits);
    if (waits) ShowWaiting(secondsLeft, showProgress);
}

void SessionRewardItem::ShowWaiting(int64_t secondsLeft, bool showProgress) {
    _timer->SetText(Utility::GetLocalizedTimeMinutes(_currentReward->Duration));
    float share = 1 - float(secondsLeft) / float(_currentReward->Duration);
    _timeSlider->SetValue(showProgress && share >= LeastProgressShown ? share : 0);
}

void SessionRewardItem::ReceiveItem() {
    if (_panel) _panel->ReceiveItem(_index);
}

void SessionRewardItem::OnFrame() {
    if (!_countTimer) return;
    int64_t secondsLeft = SecondsLeft(*_sessionReward, *_currentReward);
    if (secondsLeft > 0) return _timeLeft.Show(*_timer, secondsLeft);
    _timeLeft.Clear(*_timer);
    _attention->SetActive(true);
    _timerPanel->SetActive(false);
    _countTimer = false;
}

}  // namespace Corvane::Falvora::UI
