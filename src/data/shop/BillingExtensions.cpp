#include "data/shop/IBilling.h"
#include "engine/base/Errors.h"
#include "engine/base/Text.h"

namespace Corvane::Falvora::Model::BillingExtensions {

static OfferRef FindInAppOffer(const IBilling& billing, InAppType type, int value) {
    for (const OfferRef& offer : billing.Offers()) {
        if (offer->Type == type && offer->Value == value) return offer;
    }
    return nullptr;
}

static OfferRef NeedInAppOffer(const IBilling& billing, InAppType type, int value, std::string_view kind) {
    if (OfferRef offer = FindInAppOffer(billing, type, value)) return offer;
    throw InvalidOperationError(FormatText("{0} with key {1} not found.", kind, value));
}

OfferRef FindSpecialOffer(const IBilling& billing, int offerKey) {
    return NeedInAppOffer(billing, InAppType::Offer, offerKey, "Special offer");
}
OfferRef FindDailyBenefit(const IBilling& billing, int offerKey) {
    return NeedInAppOffer(billing, InAppType::DailyBenefit, offerKey, "Daily benefit");
}
OfferRef FindItemPackOffer(const IBilling& billing, int offerKey) {
    return NeedInAppOffer(billing, InAppType::ItemPack, offerKey, "ItemPack offer");
}

bool ContainsItemPackOffer(const IBilling& billing, int offerKey) {
    return FindInAppOffer(billing, InAppType::ItemPack, offerKey) != nullptr;
}
OfferRef TryGetDirectPurchaseOffer(const IBilling& billing, int packKey) {
    return FindInAppOffer(billing, InAppType::DirectPurchase, packKey);
}

OfferRef FindFirstOfferOf(const IBilling& billing, InAppType type) {
    OfferRef first;
    for (const OfferRef& offer : billing.Offers()) {
        if (offer->Type == type && (!first || offer->Value < first->Value)) first = offer;
    }
    return first;
}

OfferRef FindOfferWithNearestPrice(const IBilling& billing, InAppType type, int price) {
    auto distance = [price](const OfferRef& offer) { return std::abs(int64_t(offer->Value) - price); };
    OfferRef nearest;
    for (const OfferRef& offer : billing.Offers()) {
        if (offer->Type == type && (!nearest || distance(offer) <= distance(nearest))) nearest = offer;
    }
    return nearest;
}

float GetCourseOf(const IBilling& billing, InAppType type) {
    OfferRef offer = FindFirstOfferOf(billing, type);
    if (!offer || offer->Value == 0) return 0;
    return float(billing.GetMarketData(*offer).Price) / float(offer->Value);
}

std::string GetPriceLabel(const IBillingMarketItem& item) {
    return FormatWithCurrency(item, FixedText(float(item.PriceMicros) / 1000000, 2));
}

std::string FormatWithCurrency(const IBillingMarketItem& item, std::string_view input) {
    struct Sign {
        std::string_view code, before, after;
    };
    static constexpr Sign Signs[] = {{"JPY", "¥", ""}, {"GBP", "£", ""}, {"USD", "$", ""},  {"RUB", "", "₽"},
                                     {"KRW", "₩", ""}, {"EUR", "", "€"}, {"BRL", "R$ ", ""}};
    std::string text(input);
    for (const Sign& sign : Signs) {
        if (sign.code == item.CurrencyCode) return std::string(sign.before) + text + std::string(sign.after);
    }
    return text + " " + item.CurrencyCode;
}

}  // namespace Corvane::Falvora::Model::BillingExtensions
