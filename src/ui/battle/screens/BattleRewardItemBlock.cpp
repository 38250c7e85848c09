#include "ui/battle/screens/BattleRewardItemBlock.h"

#include "data/rewards/RewardTypeMethods.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/RewardUiExtensions.h"

namespace Corvane::Falvora::UI {

void BattleRewardItemBlock::Describe(Type<BattleRewardItemBlock>& type) {
    using Self = BattleRewardItemBlock;
    type.Fields<&Self::_name, &Self::_amount, &Self::_icon>();
}

void BattleRewardItemBlock::Init(ShopViewSettings& shopViewSettings, TablesManager& tables) {
    _shopViewSettings = &shopViewSettings;
    _tables = &tables;
    TryCompleteSetup();
}

void BattleRewardItemBlock::Setup(std::shared_ptr<Reward> reward) {
    _reward = std::move(reward);
    TryCompleteSetup();
}

void BattleRewardItemBlock::TryCompleteSetup() {
    if (!_reward || !_tables) return;
    bool isPoints = _reward->RewardType == RewardType::UpgradePoints;  // whose plain term is a sentence of the hangar
    _name->SetText(Translate((isPoints ? "Rewards/" : "") + EnumToText(_reward->RewardType)));
    _amount->SetText(_reward->CountValue() > 1 ? std::to_string(_reward->CountValue()) : "");
    auto icon = RewardTypeMethods::GetIcon(_reward->RewardType, _reward->TypeValue(), *_shopViewSettings, *_tables);
    RewardUiExtensions::SetRewardIcon(*_icon, std::move(icon), *_shopViewSettings);
}

}  // namespace Corvane::Falvora::UI
