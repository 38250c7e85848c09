#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/shop/InAppOffer.h"
#include "engine/platform/IStore.h"

namespace Corvane::Falvora::Model {

/// What the store asks for an offer.
struct IBillingMarketItem {
    int64_t PriceMicros = 0;  // a millionth of the currency
    double Price = 0;
    std::string CurrencyCode;  // three letters, ISO 4217
};

/// What is sold for real money: the game's catalogue with the store's prices.
class IBilling {
public:
    virtual ~IBilling() = default;
    /// Prices are known, and purchases possible, once the store is initialized.
    virtual IStore::State State() const = 0;

    virtual const std::vector<std::shared_ptr<const InAppOffer>>& Offers() const = 0;
    virtual bool HasMarketData(const std::string& inappId) const = 0;
    /// Nothing but zeros for what the store doesn't know.
    virtual IBillingMarketItem GetMarketData(const InAppOffer& offer) const = 0;

    /// Ends in one of the events, which name the `InappId`.
    virtual void Buy(const InAppOffer& offer, int userId) = 0;
    Event<const std::string&> OnInappSuccess;
    Event<const std::string&> OnInappError;  // also when the player changed his mind
};

/// Finds offers in the catalogue, and writes prices.
namespace BillingExtensions {

using OfferRef = std::shared_ptr<const InAppOffer>;

// These throw InvalidOperationError if the catalogue has no such offer.
OfferRef FindSpecialOffer(const IBilling& billing, int offerKey);
OfferRef FindDailyBenefit(const IBilling& billing, int offerKey);
OfferRef FindItemPackOffer(const IBilling& billing, int offerKey);

// These give none.
bool ContainsItemPackOffer(const IBilling& billing, int offerKey);
OfferRef TryGetDirectPurchaseOffer(const IBilling& billing, int packKey);
/// The smallest.
OfferRef FindFirstOfferOf(const IBilling& billing, InAppType type);
OfferRef FindOfferWithNearestPrice(const IBilling& billing, InAppType type, int price);

/// What one unit of that currency costs; 0 if it isn't sold.
float GetCourseOf(const IBilling& billing, InAppType type);

/// "4.99€"
std::string GetPriceLabel(const IBillingMarketItem& item);
/// `input` is a price that is already written.
std::string FormatWithCurrency(const IBillingMarketItem& item, std::string_view input);

}  // namespace BillingExtensions
}  // namespace Corvane::Falvora::Model
