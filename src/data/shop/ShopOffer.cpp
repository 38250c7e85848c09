#include "data/shop/ShopOffer.h"

#include <cmath>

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

int ShopOffer::PriceWithoutDiscount() const {
    if (!(Discount < 100)) return Price;
    float price = float(Price) * 100 / (100 - Discount);
    return std::abs(price) < 2147483648.0f ? int(price) : Price;
}

}  // namespace Corvane::Falvora::Model
