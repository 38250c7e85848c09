#include "services/shop/ShopOfferMethods.h"

#include "core/UiPanel.h"

namespace Corvane::Falvora::Model {

static int64_t BalanceOf(const PlayerProfile& profile, ShopCurrency currency) {
    return currency == ShopCurrency::Hard ? profile.Hard() : profile.Soft();
}

void ShopOfferMethods::TryBuyOffer(const ShopOffer& offer, const PlayerProfile& profile, IPopups& popups,
                                   const ShopViewSettings& view, const Callback<ShopCurrency>& moveToBankCurrency,
                                   Callback<> onAgree, const std::string& itemName, int count,
                                   const std::string& header) {
    if (!profile.HasMoney(offer, count)) return moveToBankCurrency(offer.Currency);
    const int64_t price = int64_t{count} * offer.Price, balance = BalanceOf(profile, offer.Currency);
    Callback<> buyOnce(&profile, [=, &profile, onAgree = std::move(onAgree)] {
        // If he has paid for it since he was asked, then by an earlier press, whose answer was late or lost.
        if (price > 0 && BalanceOf(profile, offer.Currency) == balance - price) return;
        profile.HasMoney(offer, count) ? onAgree() : moveToBankCurrency(offer.Currency);
    });
    popups.Show(UiPanel::PopupSelection, header, view.GetShopRequestString(itemName, offer, count), buyOnce);
}

}  // namespace Corvane::Falvora::Model
