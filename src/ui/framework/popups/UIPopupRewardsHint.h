#pragma once

#include "data/tables/TablesManager.h"
#include "ui/framework/ShopViewSettings.h"
#include "ui/framework/popups/UIPopupHint.h"

namespace Corvane::Falvora::UI {

class BaseRewardItem;

/// A hint's bubble that lists rewards.
class UIPopupRewardsHint : public UIPopupHint {
public:
    using Base = UIPopupHint;
    static void Describe(Type<UIPopupRewardsHint>& type);
    void Init(ShopViewSettings& shopViewSettings, TablesManager& tablesManager);

    void ShowHint(const RewardList& rewards, const Rect& hintButton, HintPosition hintPosition);

private:
    Ref<SceneObject> _rewardsContainer;
    Ref<BaseRewardItem> _rewardTemplate;
    ShopViewSettings* _shopViewSettings = nullptr;
    TablesManager* _tablesManager = nullptr;
};

}  // namespace Corvane::Falvora::UI
