#include "services/shop/ShopOfferMethods.h"

#include "core/UiPanel.h"

namespace Corvane::Falvora::Model {

void ShopOfferMethods::TryBuyOffer(const ShopOffer& offer, const PlayerProfile& profile, IPopups& popups,
                                   const ShopViewSettings& view, const Callback<ShopCurrency>& moveToBankCurrency,
                                   Callback<> onAgree, const std::string& itemName, int count,
                                   const std::string& header) {
    if (!profile.HasMoney(offer, count)) return moveToBankCurrency(offer.Currency);
    popups.Show(UiPanel::PopupSelection, header, view.GetShopRequestString(itemName, offer, count), std::move(onAgree));
}

}  // namespace Corvane::Falvora::Model
