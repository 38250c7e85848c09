#pragma once

#include "services/rewards/IRewardFilter.h"
#include "services/rewards/RewardsHolder.h"
#include "ui/framework/popups/UIPopupsManager.h"

namespace Corvane::Falvora::Services {

/// Shows the player in the menu what he has got since he was last here.
class RewardsManager : public Tracked {
public:
    RewardsManager(UIPopupsManager& popups, RewardsHolder& holder);

    /// All that is pending, in one popup. While the menu is busy with other news, it waits for the next call.
    void ShowRewards();
    /// This one at once, unless it is pending anyway.
    void ShowReward(const std::shared_ptr<Reward>& reward);

    void RegisterRewardPopupFilter(IRewardFilter& filter) { _skipShowRewardFilters.push_back(&filter); }
    void UnregisterRewardPopupFilter(IRewardFilter& filter) { std::erase(_skipShowRewardFilters, Ref(&filter)); }

private:
    bool IsTakenByFilter(const Reward& reward) const;
    void ShowPopup(RewardList rewards);

    UIPopupsManager& _popups;
    RewardsHolder& _holder;
    std::vector<Ref<IRewardFilter>> _skipShowRewardFilters;
};

}  // namespace Corvane::Falvora::Services
