#include "services/rewards/RewardsManager.h"

#include <algorithm>

#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::Services {

RewardsManager::RewardsManager(UIPopupsManager& popups, RewardsHolder& holder) : _popups(popups), _holder(holder) {
    _holder.OnRewardsReceived.Subscribe(this, &RewardsManager::ShowRewards);
}

void RewardsManager::ShowRewards() {
    if (_holder.PaddingRewards.empty() || !UiStateManager::ShowRewards()) return;
    RewardList rewards = _holder.PaddingRewards;
    std::erase_if(rewards, [this](const std::shared_ptr<Reward>& reward) { return IsTakenByFilter(*reward); });
    for (auto& filter : std::vector(_skipShowRewardFilters)) {
        if (filter) filter->OnRewardsFiltered();
    }
    _holder.PaddingRewards.clear();
    if (!rewards.empty()) ShowPopup(std::move(rewards));
}

void RewardsManager::ShowReward(const std::shared_ptr<Reward>& reward) {
    if (!std::ranges::count(_holder.PaddingRewards, reward)) ShowPopup({reward});
}

bool RewardsManager::IsTakenByFilter(const Reward& reward) const {
    return std::ranges::any_of(_skipShowRewardFilters, [&](const Ref<IRewardFilter>& filter) {
        return filter && filter->IsRewardValid(reward);
    });
}

void RewardsManager::ShowPopup(RewardList rewards) {
    PopupData popup;
    popup.Type = UiPanel::PopupReward;
    popup.Rewards = std::move(rewards);
    _popups.ShowPopup(std::move(popup));
}

}  // namespace Corvane::Falvora::Services
