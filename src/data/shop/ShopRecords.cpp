#include "data/shop/InAppOffer.h"
#include "data/shop/ShopOffer.h"
#include "data/shop/SpecialOffer.h"

namespace Corvane::Falvora::Model {

void ShopOffer::Describe(JsonRecord<ShopOffer>& json) {
    json.Field<&ShopOffer::Key>("key");
    json.Field<&ShopOffer::Price>("price");
    json.Field<&ShopOffer::ItemKey>("item_key");
    json.Field<&ShopOffer::ReferentItemKey>("opt_value");
    json.Field<&ShopOffer::RequiredKey>("required_key");
    json.Field<&ShopOffer::Currency>("price_type");
    json.Field<&ShopOffer::Discount>("discount");
    json.Field<&ShopOffer::RequiredLevel>("required_level");
    json.Field<&ShopOffer::IsNew>("is_new");
    json.Field<&ShopOffer::MaxPersonalDiscount>("max_personal_discount");
    json.Field<&ShopOffer::IsHidden>("hidden");
}

void StaticShopOffersData::Describe(JsonRecord<StaticShopOffersData>& json) {
    json.Field<&StaticShopOffersData::Chests>("chest");
    json.Field<&StaticShopOffersData::ChestOpenings>("chest_open");
    json.Field<&StaticShopOffersData::OtherOffers>("other").KeyPropertyName("item_key");
    json.Field<&StaticShopOffersData::UpgradePoints>("upgrade_point");
    json.Field<&StaticShopOffersData::ItemShopOffers>("item_object");
    json.Field<&StaticShopOffersData::EventPointsOffers>("event_money");
}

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

void SpecialOffer::Describe(JsonRecord<SpecialOffer>& json) {
    json.Field<&SpecialOffer::OfferId>("key");
    json.Field<&SpecialOffer::Rewards>("reward");
    json.Field<&SpecialOffer::ExpirationDateSeconds>("exp_date");
}

}  // namespace Corvane::Falvora::Model
