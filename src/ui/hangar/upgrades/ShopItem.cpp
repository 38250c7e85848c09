#include "ui/hangar/upgrades/ShopItem.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI {

void ShopItem::Describe(Type<ShopItem>& type) {
    type.Fields<&ShopItem::_icon, &ShopItem::_countText>();
}

void ShopItem::Initialize(std::shared_ptr<const ShopOffer> offer) {
    SetOffer(std::move(offer));
    _countText->SetText(std::to_string(Count == 0 && _offer ? _offer->ItemsAmount() : Count));
}

void ShopItemUpgradePoints::Initialize(std::shared_ptr<const ShopOffer> offer, const std::string& groupName,
                                       int count) {
    Count = count;
    Object().SetName("Pack" + std::to_string(count));
    ShopItem::Initialize(std::move(offer));
    _icon->SetSprite(_viewSettings->GetUpgradePointsCurrencyIcon(groupName));
}

}  // namespace Corvane::Falvora::UI
