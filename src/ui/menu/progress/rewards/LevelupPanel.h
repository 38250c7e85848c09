#pragma once

#include "data/IStaticDataAccessor.h"
#include "data/profile/PlayerProfile.h"
#include "services/rewards/RewardsManager.h"
#include "ui/menu/UIRewardItem.h"
#include "ui/menu/progress/ArrivalPanel.h"

namespace Corvane::Falvora::UI {

/// Tells the player his new level and what it brings. He gets it when he leaves.
class LevelupPanel : public ArrivalPanel {
public:
    using Base = ArrivalPanel;
    static void Describe(Type<LevelupPanel>& type);
    void Init(PlayerProfile& profile, AnalyticsService& analytics, IStaticDataAccessor& staticGameData,
              ShopViewSettings& shopViewSettings, TablesManager& tableManager, RewardsManager& rewardsManager);

    /// Throws InvalidOperationError if the game has no such level.
    void UpdatePanel(int level);

private:
    void OnLeft() override;

    Ref<SceneObject> _rewardItemsContent;
    Ref<UIRewardItem> _rewardItemReference;
    Ref<Text> _level;

    PlayerProfile* _profile = nullptr;
    AnalyticsService* _analytics = nullptr;
    IStaticDataAccessor* _staticGameData = nullptr;
    ShopViewSettings* _shopViewSettings = nullptr;
    TablesManager* _tableManager = nullptr;
    RewardsManager* _rewardsManager = nullptr;
};

}  // namespace Corvane::Falvora::UI
