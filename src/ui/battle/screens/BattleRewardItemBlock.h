#pragma once

#include "data/rewards/Reward.h"
#include "data/tables/TablesManager.h"
#include "ui/framework/ShopViewSettings.h"

namespace Corvane::Falvora::UI {

/// A chest, an item or another thing that a battle has brought.
class BattleRewardItemBlock : public Component {
public:
    static void Describe(Type<BattleRewardItemBlock>& type);
    void Init(ShopViewSettings& shopViewSettings, TablesManager& tables);

    void Setup(std::shared_ptr<Reward> reward);

private:
    void TryCompleteSetup();

    Ref<Text> _name, _amount;
    Ref<Image> _icon;
    std::shared_ptr<Reward> _reward;
    ShopViewSettings* _shopViewSettings = nullptr;
    TablesManager* _tables = nullptr;
};

}  // namespace Corvane::Falvora::UI
