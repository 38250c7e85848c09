#pragma once

#include <memory>
#include <string>

#include "core/IPopups.h"
#include "data/shop/ShopOffer.h"

namespace Corvane::Falvora::Model::ShopOfferMethods {

/// Asks the player whether he wants the offer, and buys it. If he can't pay for it, he goes to the bank instead.
/// `onPurchase` stays subscribed to the item shop's purchases until its owner takes it back.
template <class PlayerProfile, class ShopViewSettings, class ItemShopManager>
void TryBuyOffer(std::shared_ptr<const ShopOffer> offer, const PlayerProfile& profile, IPopups& popupsManager,
                 ShopViewSettings& viewSettings, ItemShopManager& itemShopManager,
                 Callback<ShopCurrency> moveToBankCurrency,
                 typename decltype(ItemShopManager::OnShopPurchase)::Handler onPurchase, Callback<> onPurchaseCancelled,
                 const std::string& itemName) {
    if (!profile.HasMoney(*offer)) return moveToBankCurrency(offer->Currency);
    auto buy = [offer, onPurchase, &itemShopManager] {
        itemShopManager.OnShopPurchase.Subscribe(onPurchase);
        itemShopManager.BuyOffer(*offer);
    };
    popupsManager.Show(UiPanel::PopupSelection, "", viewSettings.GetShopRequestString(itemName, *offer),
                       {&itemShopManager, buy}, std::move(onPurchaseCancelled));
}

}  // namespace Corvane::Falvora::Model::ShopOfferMethods
