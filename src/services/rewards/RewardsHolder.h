#pragma once

#include "data/profile/PlayerProfile.h"
#include "data/rooms/RoomManager.h"
#include "services/analytics/AnalyticsService.h"

namespace Corvane::Falvora::Services {

/// Collects what the player gets, wherever he is, until the menu has time to show it.
class RewardsHolder : public Tracked {
public:
    void Init(AnalyticsService& analytics, PlayerProfile& profile, RoomManager& roomManager,
              ICommonNetworkManager& server);

    /// Waiting to be shown, in the order of their arrival. Whoever shows them takes them out.
    RewardList PaddingRewards;
    void Forget(const RewardList& shown);

    /// Not for a battle's rewards: those wait for the menu.
    Event<> OnRewardsReceived;

private:
    void OnRewardReceived(const RewardList& rewards);
    void OnBattleFinished(const std::shared_ptr<BattleResult>& battleResult);

    AnalyticsService* _analytics = nullptr;
    PlayerProfile* _profile = nullptr;
};

}  // namespace Corvane::Falvora::Services
