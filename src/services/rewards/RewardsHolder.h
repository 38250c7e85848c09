#pragma once

#include "core/Namespaces.h"
#include "data/rewards/Reward.h"

namespace Corvane::Falvora {

inline namespace Model {
struct BattleResult;
}

inline namespace Services {

class AnalyticsService;
class ICommonNetworkManager;
class PlayerProfile;
class RoomManager;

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

}  // namespace Services
}  // namespace Corvane::Falvora
