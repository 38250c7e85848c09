#include "ui/menu/UIRewardItem.h"

#include "data/rewards/RewardTypeMethods.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/RewardUiExtensions.h"

namespace Corvane::Falvora::UI {

void UIRewardItem::Describe(Type<UIRewardItem>& type) {
    using Self = UIRewardItem;
    type.Fields<&Self::_glow, &Self::_nameText, &Self::_currency, &Self::_selection, &Self::_legendaryBackground,
                &Self::_premiumBackground>();
    type.Inject<&Self::InitRewardItem>();
}

void UIRewardItem::InitRewardItem(TablesManager& tablesManager, ShopViewSettings& shopView) {
    _tablesManager = &tablesManager;
    _shopView = &shopView;
}

void UIRewardItem::Initialize(std::shared_ptr<Reward> userReward, ShopViewSettings& shopViewSettings,
                              TablesManager& tableManager) {
    Base::Initialize(userReward, shopViewSettings, tableManager);
    RewardType type = userReward->RewardType;
    _nameText->SetText(RewardTypeMethods::GetLocalizedName(type, userReward->TypeValue(), tableManager));
    SetGlowSprite(RewardTypeMethods::GetRarity(type, userReward->TypeValue(), tableManager));
    RewardUiExtensions::SetCurrencySprite(_currency.Get(), *userReward, shopViewSettings, tableManager);
    _userReward = std::move(userReward);
}

void UIRewardItem::Initialize(std::shared_ptr<Reward> userReward, ShopViewSettings& shopViewSettings,
                              TablesManager& tableManager, RewardType rewardType, SpriteRef icon) {
    Base::Initialize(userReward, shopViewSettings, tableManager, std::move(icon));
    RewardUiExtensions::SetCurrencySprite(_currency.Get(), *userReward, shopViewSettings, tableManager);
    Rarity rarity = RewardTypeMethods::GetRarity(rewardType, userReward->TypeValue(), tableManager);
    _nameText->SetText(RewardTypeMethods::GetLocalizedName(rewardType, userReward->TypeValue(), tableManager));
    SetGlowSprite(rarity);
    _userReward = std::move(userReward);
    _glow->Object().SetActive(rarity != Rarity::Standart);
}

void UIRewardItem::Initialize(std::shared_ptr<Reward> userReward, SpriteRef icon) {
    RewardData = _userReward = std::move(userReward);
    SetGlowSprite(RewardTypeMethods::GetRarity(_userReward->RewardType, _userReward->TypeValue(), *_tablesManager));
    SetSprite(std::move(icon));
}

void UIRewardItem::SetGlowSprite(Rarity rarity) {
    bool isPremium = rarity == Rarity::Premium || rarity == Rarity::Unique;
    bool isLegendary = rarity == Rarity::Legemdary;
    SpriteRef glow = isPremium ? _premiumBackground : isLegendary ? _legendaryBackground : nullptr;
    RewardUiExtensions::SetSpriteOrNothing(*_glow, std::move(glow));
}

void UIRewardItem::SetAlpha(float alpha) {
    Base::SetAlpha(alpha);
    _nameText->SetAlpha(alpha);
    _glow->SetAlpha(alpha);
}

void UIRewardItem::Select(bool isSelected) {
    _selection->SetActive(isSelected);
}

}  // namespace Corvane::Falvora::UI
