#include "data/shop/ShopOffer.h"

#include <cmath>

#include "data/shop/IBilling.h"
#include "data/shop/ShopCurrencyMethods.h"
#include "data/shop/SpecialOffer.h"
#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"

namespace Corvane::Falvora::Model {

int ShopOffer::PriceWithoutDiscount() const {
    if (!(Discount < 100)) return Price;
    float price = static_cast<float>(Price) * 100 / (100 - Discount);
    return std::abs(price) < 2147483648.0f ? static_cast<int>(price) : Price;
}

DateTime SpecialOffer::ExpirationDate() const {
    return DateTime::FromUnixSeconds(static_cast<double>(ExpirationDateSeconds)).ToLocal();
}

double SpecialOffer::GetPrice(const IBilling& billing) const {
    return billing.GetMarketData(*BillingExtensions::FindSpecialOffer(billing, OfferId)).Price;
}

int SpecialOffer::GetTypeOrtder() const {
    if (Rewards.empty()) return 3;
    switch (Rewards.front()->RewardType) {
        case RewardType::Hard:
            return 0;
        case RewardType::Chest:
            return 1;
        case RewardType::UpgradePoints:
            return 2;
        default:
            return 3;
    }
}

Color ShopCurrencyMethods::GetColor(ShopCurrency currency) {
    switch (currency) {
        case ShopCurrency::Hard:
            return {243 / 255.0f, 181 / 255.0f, 47 / 255.0f, 1};
        case ShopCurrency::Pvp:
            return {1, 0, 0, 1};
        default:
            return {1, 1, 1, 1};
    }
}

std::string ShopCurrencyMethods::ToCurrencyString(int value) {
    return value == 0 ? Translate("UIPurchaseFree") : FormatNumber(value, "# ##0");
}

}  // namespace Corvane::Falvora::Model
