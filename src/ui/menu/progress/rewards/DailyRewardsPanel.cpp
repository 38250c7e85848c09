#include "ui/menu/progress/rewards/DailyRewardsPanel.h"

#include <utility>

#include "core/scene/SceneObjectUtils.h"
#include "data/rewards/DailyReward.h"
#include "engine/scene/World.h"
#include "engine/ui/Rect.h"

namespace Corvane::Falvora::UI {

void DailyRewardsPanel::Describe(Type<DailyRewardsPanel>& type) {
    using Self = DailyRewardsPanel;
    type.Fields<&Self::_rewardItemsContent, &Self::_rewardItemsScroll, &Self::_dailyRewardItemReference>();
}

void DailyRewardsPanel::Init(IStaticDataAccessor& staticServer, ShopViewSettings& shopViewSettings,
                             TablesManager& tablesManager, PlayerProfile& playerProfile, RewardsManager& rewardsManager,
                             IProfileManager& profileManager) {
    _staticServer = &staticServer;
    _shopViewSettings = &shopViewSettings;
    _tablesManager = &tablesManager;
    _playerProfile = &playerProfile;
    _rewardsManager = &rewardsManager;
    profileManager.OnDailyBonus.Subscribe(this, &DailyRewardsPanel::OnDailyBonus);
}

void DailyRewardsPanel::Show(bool animated) {
    Base::Show(animated);
    UpdatePanel();
}

/// The panel may stand open overnight. The server then gives him this day's reward by itself, and offers the next.
void DailyRewardsPanel::OnDailyBonus() {
    const int day = _playerProfile->DailyRewardDay();
    if (Shown() && day != 0 && day != _today) UpdatePanel();
}

void DailyRewardsPanel::UpdatePanel() {
    const auto& rewards = _staticServer->DailyRewards();
    _today = _playerProfile->DailyRewardDay();
    _currentReward = nullptr;
    _rewardItemsContent->Object().DestroyChildren();
    for (int day = 1; day <= int(rewards.size()); ++day) {
        auto reward = std::make_shared<Reward>(*rewards[day - 1]);
        auto& item = GetWorld().Instantiate<DailyRewardItem>(_dailyRewardItemReference->Object(),
                                                             {.parent = &_rewardItemsContent->Object()});
        item.Initialize(reward, *_shopViewSettings, *_tablesManager);
        item.Object().SetActive(true);
        item.SetDayInfo(day, _today);
        if (day != _today) continue;
        _currentReward = reward;
        StartRoutine(KeepInView(item.Get<Rect>()));
    }
}

/// Whenever the screen's size changes, too.
Routine DailyRewardsPanel::KeepInView(Ref<Rect> day) {
    for (float width = 0;;) {
        co_await EndOfFrame();
        if (!day) co_return;
        const float now = _rewardItemsScroll->Width();
        if (std::exchange(width, now) != now) BringIntoView(*day);
    }
}

void DailyRewardsPanel::BringIntoView(const Rect& day) {
    _rewardItemsScroll->LayOutNow();
    const SceneObject& view = _rewardItemsScroll->Object();
    Vector2 way(view.PointToLocal(_rewardItemsContent->Object().Position()) -
                view.PointToLocal(day.Object().Position()));
    _rewardItemsContent->SetAnchoredPosition({way.x + day.Width() / 2, way.y});
    _rewardItemsScroll->LayOutNow();
}

void DailyRewardsPanel::OnLeft() {
    _playerProfile->CollectDaily(_today);
    _rewardsManager->ShowRewards();  // what has waited for this panel to close
    if (_currentReward) _rewardsManager->ShowReward(_currentReward);
}

}  // namespace Corvane::Falvora::UI
