#include "data/shop/InAppOffer.h"

namespace Corvane::Falvora::Model {

void InAppOffer::Describe(JsonRecord<InAppOffer>& json) {
    json.Field<&InAppOffer::Key>("key");
    json.Field<&InAppOffer::Rarity>("view_status");
    json.Field<&InAppOffer::InappId>("item_id");
    json.Field<&InAppOffer::Store>("gate_type");
    json.Field<&InAppOffer::Type>("type");
    json.Field<&InAppOffer::Value>("value");
    json.Field<&InAppOffer::Discount>("discount");
    json.Field<&InAppOffer::IsHit>("is_hit");
}

}  // namespace Corvane::Falvora::Model
