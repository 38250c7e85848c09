#include "data/rewards/UserSessionReward.h"

#include <algorithm>

#include "core/ServerUtcTime.h"
#include "data/StaticGameData.h"

namespace Corvane::Falvora::Model {

void UserSessionReward::Describe(JsonRecord<UserSessionReward>& json) {
    json.Field<&UserSessionReward::StartedAt>("started_at");
    json.Field<&UserSessionReward::FinishedIn>("finished_in");
    json.Field<&UserSessionReward::SecondsPassed>("seconds_passed");
    json.Field<&UserSessionReward::RewardsReceived>("reward_received_idx");
    json.Field<&UserSessionReward::RewardKey>("session_reward_key");
}

int64_t UserSessionReward::ElapsedSeconds() const {
    return SecondsPassed + (ServerUtcTime::Seconds() - SessionStartedTime);
}

std::vector<std::shared_ptr<SessionReward>> UserSessionReward::GetSessionRewards(const StaticGameData& data) const {
    for (auto& schedule : data.SessionRewards) {
        if (schedule.Key == RewardKey) return schedule.SessionRewards;
    }
    return {};
}

std::shared_ptr<SessionReward> UserSessionReward::GetCurrentSessionReward(const StaticGameData& data) const {
    auto rewards = GetSessionRewards(data);
    if (RewardsReceived.size() >= rewards.size()) return nullptr;
    for (size_t i = 0; i < rewards.size(); i++) {
        if (std::ranges::find(RewardsReceived, int(i)) == RewardsReceived.end()) return rewards[i];
    }
    return nullptr;
}

}  // namespace Corvane::Falvora::Model
