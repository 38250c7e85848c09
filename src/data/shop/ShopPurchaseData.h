#pragma once

#include "data/shop/ShopOffer.h"

namespace Corvane::Falvora::Model {

/// The player has bought something for game currency.
struct ShopPurchaseData {
    static void Describe(JsonRecord<ShopPurchaseData>& json);

    int OfferId = 0;
    int Price = 0;
    ShopCurrency Currency = ShopCurrency::Soft;
    int ItemKey = 0;  // as the offer has it
    int OptionalValue = 0;
    int RequirementKey = 0;
    int ItemId = 0;  // of the new copy
};

}  // namespace Corvane::Falvora::Model
