#include "ui/framework/popups/UIPopupRewardsHint.h"

#include "core/scene/SceneObjectUtils.h"
#include "ui/framework/widgets/BaseRewardItem.h"

namespace Corvane::Falvora::UI {

void UIPopupRewardsHint::Describe(Type<UIPopupRewardsHint>& type) {
    type.Fields<&UIPopupRewardsHint::_rewardsContainer, &UIPopupRewardsHint::_rewardTemplate>();
}

void UIPopupRewardsHint::Init(ShopViewSettings& shopViewSettings, TablesManager& tablesManager) {
    _shopViewSettings = &shopViewSettings;
    _tablesManager = &tablesManager;
}

void UIPopupRewardsHint::ShowHint(const RewardList& rewards, const Rect& hintButton, HintPosition hintPosition) {
    auto items = SceneObjectUtils::SetElementList(int(rewards.size()), _rewardsContainer.Get(), _rewardTemplate.Get());
    for (size_t i = 0; i < rewards.size(); ++i) items[i]->Initialize(rewards[i], *_shopViewSettings, *_tablesManager);
    InitPosition(hintButton, hintPosition);
}

}  // namespace Corvane::Falvora::UI
