#pragma once

#include "data/rewards/Reward.h"

namespace Corvane::Falvora::Model {

/// An item with its equipment as the shop offers it.
struct OfferData : OfferItem {
    static void Describe(JsonRecord<OfferData>& json);

    int RewardKey = 0;  // what shop offers call it
};

}  // namespace Corvane::Falvora::Model
