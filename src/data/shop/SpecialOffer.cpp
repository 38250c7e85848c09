#include "data/shop/SpecialOffer.h"

#include "data/shop/IBilling.h"

namespace Corvane::Falvora::Model {

void SpecialOffer::Describe(JsonRecord<SpecialOffer>& json) {
    json.Field<&SpecialOffer::OfferId>("key");
    json.Field<&SpecialOffer::Rewards>("reward");
    json.Field<&SpecialOffer::ExpirationDateSeconds>("exp_date");
}

DateTime SpecialOffer::ExpirationDate() const {
    return DateTime::FromUnixSeconds(double(ExpirationDateSeconds)).ToLocal();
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

}  // namespace Corvane::Falvora::Model
