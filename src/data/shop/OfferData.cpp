#include "data/shop/OfferData.h"

namespace Corvane::Falvora::Model {

void OfferData::Describe(JsonRecord<OfferData>& json) {
    json.Inherit<OfferItem>();
    json.Field<&OfferData::RewardKey>("key");
}

}  // namespace Corvane::Falvora::Model
