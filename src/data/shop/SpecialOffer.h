#pragma once

#include <vector>

#include "data/rewards/Reward.h"
#include "engine/base/DateTime.h"

namespace Corvane::Falvora::Model {

class IBilling;

/// An offer that the server makes to this player for a limited time.
class SpecialOffer {
public:
    static void Describe(JsonRecord<SpecialOffer>& json);

    /// In local time.
    DateTime ExpirationDate() const;
    /// What the store asks for it. Throws if the catalogue lacks it.
    double GetPrice(const IBilling& billing) const;
    /// Where the menus show it: the lower, the earlier.
    int GetTypeOrtder() const;

    int OfferId = 0;
    RewardList Rewards;
    int64_t ExpirationDateSeconds = 0;  // Unix time
};

}  // namespace Corvane::Falvora::Model
