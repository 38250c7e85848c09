#include "services/rewards/RewardsHolder.h"

#include "data/GameServerInterfaces.h"
#include "data/profile/PlayerProfile.h"
#include "data/rooms/BattleRecords.h"
#include "data/rooms/RoomManager.h"
#include "services/analytics/AnalyticsService.h"

#include <algorithm>

namespace Corvane::Falvora::Services {

void RewardsHolder::Init(AnalyticsService& analytics, PlayerProfile& profile, RoomManager& roomManager,
                         ICommonNetworkManager& server) {
    _analytics = &analytics;
    _profile = &profile;
    roomManager.OnBattleFinished.Subscribe(this, &RewardsHolder::OnBattleFinished);
    server.OnRewardReceived.Subscribe(this, &RewardsHolder::OnRewardReceived);
}

void RewardsHolder::Forget(const RewardList& shown) {
    std::erase_if(PaddingRewards, [&](auto& reward) { return std::ranges::count(shown, reward) > 0; });
}

void RewardsHolder::OnRewardReceived(const RewardList& rewards) {
    PaddingRewards.insert(PaddingRewards.end(), rewards.begin(), rewards.end());
    for (auto& reward : rewards) _analytics->ReportReward(*reward);
    OnRewardsReceived();
}

void RewardsHolder::OnBattleFinished(const std::shared_ptr<BattleResult>& battleResult) {
    for (auto& result : battleResult->UserResults) {
        if (result->UserId != _profile->Id()) continue;
        PaddingRewards.insert(PaddingRewards.end(), result->Rewards.begin(), result->Rewards.end());
        return;
    }
}

}  // namespace Corvane::Falvora::Services
