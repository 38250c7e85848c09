#include "data/rewards/SessionReward.h"

#include "data/rewards/UserSessionReward.h"

namespace Corvane::Falvora::Model {

void SessionReward::Describe(JsonRecord<SessionReward>& json) {
    json.Field<&SessionReward::Rewards>("reward");
    json.Field<&SessionReward::Duration>("duration");
}

void SessionRewardTemplate::Describe(JsonRecord<SessionRewardTemplate>& json) {
    json.Field<&SessionRewardTemplate::Id>("id");
    json.Field<&SessionRewardTemplate::Key>("key");
    json.Field<&SessionRewardTemplate::Name>("name");
    json.Field<&SessionRewardTemplate::SessionRewards>("rewards");
}

bool SessionReward::CheckReadiness(const UserSessionReward& progress) const {
    return progress.ElapsedSeconds() >= Duration;
}

}  // namespace Corvane::Falvora::Model
