#pragma once

#include "data/rewards/Reward.h"

namespace Corvane::Falvora::Model {

struct UserSessionReward;

/// What the player gets for having played for so long today.
struct SessionReward {
    static void Describe(JsonRecord<SessionReward>& json);

    /// He has played long enough.
    bool CheckReadiness(const UserSessionReward& progress) const;
    /// The one that the menus show; none if there is none.
    std::shared_ptr<Model::Reward> Reward() const { return Rewards.empty() ? nullptr : Rewards.front(); }

    RewardList Rewards;
    int Duration = 0;  // seconds of play
};

/// A schedule of such rewards.
struct SessionRewardTemplate {
    static void Describe(JsonRecord<SessionRewardTemplate>& json);

    int Id = 0;
    int Key = 0;
    int Name = 0;
    std::vector<std::shared_ptr<SessionReward>> SessionRewards;
};

}  // namespace Corvane::Falvora::Model
