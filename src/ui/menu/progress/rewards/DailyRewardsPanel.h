#pragma once

#include "data/GameServerInterfaces.h"
#include "data/IStaticDataAccessor.h"
#include "data/profile/PlayerProfile.h"
#include "services/rewards/RewardsManager.h"
#include "ui/menu/progress/ArrivalPanel.h"
#include "ui/menu/progress/rewards/DailyRewardItem.h"

namespace Corvane::Falvora::UI {

/// The calendar of daily rewards. The player gets today's when he leaves.
class DailyRewardsPanel : public ArrivalPanel {
public:
    using Base = ArrivalPanel;
    static void Describe(Type<DailyRewardsPanel>& type);
    void Init(IStaticDataAccessor& staticServer, ShopViewSettings& shopViewSettings, TablesManager& tablesManager,
              PlayerProfile& playerProfile, RewardsManager& rewardsManager, IProfileManager& profileManager);

    void Show(bool animated) override;

private:
    void OnDailyBonus();
    void UpdatePanel();
    Routine KeepInView(Ref<Rect> day);
    void BringIntoView(const Rect& day);
    void OnLeft() override;

    Ref<Rect> _rewardItemsContent, _rewardItemsScroll;
    Ref<DailyRewardItem> _dailyRewardItemReference;

    int _today = 0;
    std::shared_ptr<Reward> _currentReward;  // none on a day that the calendar doesn't have
    IStaticDataAccessor* _staticServer = nullptr;
    ShopViewSettings* _shopViewSettings = nullptr;
    TablesManager* _tablesManager = nullptr;
    PlayerProfile* _playerProfile = nullptr;
    RewardsManager* _rewardsManager = nullptr;
};

}  // namespace Corvane::Falvora::UI
