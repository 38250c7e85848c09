#include "data/shop/ShopPurchaseData.h"

namespace Corvane::Falvora::Model {

void ShopPurchaseData::Describe(JsonRecord<ShopPurchaseData>& json) {
    json.Field<&ShopPurchaseData::OfferId>("key");
    json.Field<&ShopPurchaseData::Price>("price");
    json.Field<&ShopPurchaseData::Currency>("price_type");
    json.Field<&ShopPurchaseData::ItemKey>("item_key");
    json.Field<&ShopPurchaseData::OptionalValue>("opt_value");
    json.Field<&ShopPurchaseData::RequirementKey>("required_key");
    json.Field<&ShopPurchaseData::ItemId>("created_item_id");
}

}  // namespace Corvane::Falvora::Model
