/*
 * Builds the texts and tiles that the offer views share. Both prices go through PriceTimes, which
 * scales the store's price. The discount label and the old price take the same capped percentage,
 * so they agree. Countdown remembers the seconds it last wrote and touches the text only when they
 * differ.
 */
#include "ui/menu/store/OfferViews.h"

#include <algorithm>

#include "core/ServerUtcTime.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI::OfferViews {

static int PercentOff(const InAppOffer& product) {
    // Keeps the divisor in OldPrice at 1 or more.
    constexpr int most = 99;
    return std::min(product.Discount, most);
}

static std::string PriceTimes(float factor, const InAppOffer& product, const IBilling& billing) {
    if (!billing.HasMarketData(product.InappId)) return "ERR";
    IBillingMarketItem market = billing.GetMarketData(product);
    return BillingExtensions::FormatWithCurrency(market, FixedText(float(market.Price) * factor, 2));
}

RewardList Tiles(const SpecialOffer& offer, const TablesManager& tables) {
    RewardList tiles = offer.Rewards;
    for (auto& weapon : OffersFilterMethods::MountedWeapons(offer, tables)) tiles.push_back(weapon);
    return tiles;
}

std::string Title(const InAppOffer& product) {
    // An id without a dot is taken whole, since substr then gets npos.
    std::string term = "Offers/Name_" + product.InappId.substr(0, product.InappId.find('.'));
    const std::string* name = Localization::Current().Find(term);
    return name && !name->empty() ? *name : Translate("SpecialOffer");
}

std::string Price(const InAppOffer& product, const IBilling& billing) {
    return PriceTimes(1, product, billing);
}

std::string OldPrice(const InAppOffer& product, const IBilling& billing) {
    // A discount of 75 gives 100 / 25, so the old price is 4 times the current one.
    return PriceTimes(100.0f / float(100 - PercentOff(product)), product, billing);
}

std::string Discount(const InAppOffer& product) {
    return FormatText("-{0}%", PercentOff(product));
}

int64_t Countdown::Show(Text& text, int step) {
    // Rounds down: with a step of 60, 125 seconds become 120. The step must not be 0.
    int64_t seconds = std::max<int64_t>(int64_t((_end - ServerUtcTime::Now()).TotalSeconds()), 0) / step * step;
    // Start empties _secondsLeft, and an empty optional equals no number, so the first call after
    // it writes.
    if (std::exchange(_secondsLeft, seconds) != seconds)
        text.SetText(Utility::GetLocalizedTimeString(seconds, _timeString.Clear(), 0).ToString());
    return seconds;
}

}  // namespace Corvane::Falvora::UI::OfferViews
