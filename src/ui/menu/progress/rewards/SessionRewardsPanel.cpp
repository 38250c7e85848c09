#include "ui/menu/progress/rewards/SessionRewardsPanel.h"

#include <algorithm>

#include "core/ServerUtcTime.h"
#include "core/scene/SceneObjectUtils.h"
#include "services/analytics/AnalyticsService.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::UI {

void SessionRewardsPanel::Describe(Type<SessionRewardsPanel>& type) {
    using Self = SessionRewardsPanel;
    type.Fields<&Self::_rewardsContainer, &Self::_sessionRewardItem, &Self::_timer, &Self::_noRewards>();
    type.Operations<&Self::GoBack>();
}

void SessionRewardsPanel::Init(PlayerProfile& profile, ShopViewSettings& viewSettings, TablesManager& tables,
                               IStaticDataAccessor& staticData, DynamicServer& server, IProfileManager& profileManager,
                               AnalyticsService& analytics) {
    _profile = &profile;
    _viewSettings = &viewSettings;
    _tables = &tables;
    _staticData = &staticData;
    _server = &server;
    _analytics = &analytics;
    profileManager.OnSessionRewardReceived.Subscribe(this, &SessionRewardsPanel::OnSessionRewardReceived);
    server.OnError.Subscribe(this, &SessionRewardsPanel::OnServerError);
}

void SessionRewardsPanel::Show(bool animated) {
    Base::Show(animated);
    Renew();
}

void SessionRewardsPanel::GoBack() {
    _updatePanel.Stop();
    _stateManager->GoBack();
}

void SessionRewardsPanel::Renew() {
    _waitingForResponse = false;
    InitializeRewards();
    _updatePanel.Stop();
    if (Shown()) _updatePanel = StartRoutine(KeepCurrent());
}

void SessionRewardsPanel::InitializeRewards() {
    const std::shared_ptr<UserSessionReward>& progress = _profile->UserSessionReward();
    if (!progress) return;
    _sessionReward = progress->GetCurrentSessionReward(*_staticData->GameData());
    _rewards = progress->GetSessionRewards(*_staticData->GameData());

    auto rows =
        SceneObjectUtils::SetElementList(int(_rewards.size()), _rewardsContainer.Get(), _sessionRewardItem.Get());
    _noRewards->SetActive(rows.empty());
    auto underWay = std::ranges::find_if(_rewards, [&](auto& reward) { return !reward->CheckReadiness(*progress); });
    for (int i = 0; i < int(rows.size()); ++i) {
        bool received = std::ranges::count(progress->RewardsReceived, i) > 0;
        bool current = _sessionReward && _sessionReward->Duration == _rewards[i]->Duration;
        rows[i]->Initialize(i, progress, _rewards[i], received, current, i == underWay - _rewards.begin(),
                            *_viewSettings, *_tables);
    }
}

Routine SessionRewardsPanel::KeepCurrent() {
    constexpr int64_t ShortestWait = 1, LongestWait = 10;  // seconds; the server's clock knows no smaller step
    while (_sessionReward) {
        int64_t secondsLeft = SessionRewardItem::SecondsLeft(*_profile->UserSessionReward(), *_sessionReward);
        co_await RealSeconds(float(std::clamp(secondsLeft, ShortestWait, LongestWait)));
        InitializeRewards();
    }
}

void SessionRewardsPanel::ReceiveItem(int index) {
    if (std::exchange(_waitingForResponse, true)) return;
    _analytics->LogSessionRewardTake(_rewards.at(index)->Duration);
    _server->ReceiveSessionReward(index);
}

/// What comes after the end, the hub asks for.
void SessionRewardsPanel::OnFrame() {
    if (!_profile->UserSessionReward()) return;
    int64_t secondsLeft = _profile->UserSessionReward()->FinishedIn - ServerUtcTime::Seconds();
    secondsLeft > 0 ? _timeLeft.Show(*_timer, secondsLeft) : _timeLeft.Clear(*_timer);
}

}  // namespace Corvane::Falvora::UI
