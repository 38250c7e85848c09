#include "ui/menu/progress/rewards/LevelupPanel.h"

#include "core/scene/SceneObjectUtils.h"
#include "data/StaticGameData.h"
#include "engine/ui/Text.h"
#include "services/analytics/AnalyticsService.h"

namespace Corvane::Falvora::UI {

void LevelupPanel::Describe(Type<LevelupPanel>& type) {
    using Self = LevelupPanel;
    type.Fields<&Self::_rewardItemsContent, &Self::_rewardItemReference, &Self::_level>();
}

void LevelupPanel::Init(PlayerProfile& profile, AnalyticsService& analytics, IStaticDataAccessor& staticGameData,
                        ShopViewSettings& shopViewSettings, TablesManager& tableManager,
                        RewardsManager& rewardsManager) {
    _profile = &profile;
    _analytics = &analytics;
    _staticGameData = &staticGameData;
    _shopViewSettings = &shopViewSettings;
    _tableManager = &tableManager;
    _rewardsManager = &rewardsManager;
}

void LevelupPanel::UpdatePanel(int level) {
    _level->SetText(std::to_string(level));
    const RewardList& rewards = _staticGameData->GameData()->GetLevel(level).Rewards;
    auto items =
        SceneObjectUtils::SetElementList(int(rewards.size()), _rewardItemsContent.Get(), _rewardItemReference.Get());
    for (std::size_t i = 0; i < rewards.size(); ++i)
        items[i]->Initialize(rewards[i], *_shopViewSettings, *_tableManager);
    _analytics->LevelUp(level, _profile->Hard(), _profile->Soft());
}

void LevelupPanel::OnLeft() {
    _profile->CollectLevel();
    _rewardsManager->ShowRewards();  // what has waited for this panel to close
}

}  // namespace Corvane::Falvora::UI
