#pragma once

#include <memory>
#include <vector>

#include "core/json/JsonRecord.h"

namespace Corvane::Falvora::Model {

enum class ShopCurrency { Soft = 0, Hard = 1, Pvp = 2 };

enum class OtherOfferType {
    EnergyReset = 0,
    Clan = 1,
    QuestReplacement = 2,
    ChangeName = 3,
    ChangeNameColor = 4,
    ContractSlotIncrease = 5
};

/// Something on sale for game currency.
struct ShopOffer {
    static void Describe(JsonRecord<ShopOffer>& json);

    /// What it would cost without `Discount`.
    int PriceWithoutDiscount() const;
    /// How many of the item are sold, or for how long.
    int ItemsAmount() const { return ReferentItemKey; }
    int RentMinutes() const { return ReferentItemKey; }

    int Key = 0;
    int Price = 0;
    int ItemKey = 0;  // of the offered contents (ShopOfferTable), the chest or the upgrade points
    int ReferentItemKey = 0;
    int RequiredKey = 0;
    ShopCurrency Currency = ShopCurrency::Soft;
    float Discount = 0;  // percent
    int RequiredLevel = 0;
    bool IsNew = false;
    int MaxPersonalDiscount = 0;
    bool IsHidden = false;  // not listed in the shop
};

/// All that the server sells.
struct StaticShopOffersData {
    using OfferList = std::vector<std::shared_ptr<const ShopOffer>>;

    static void Describe(JsonRecord<StaticShopOffersData>& json);

    OfferList Chests;
    OfferList ChestOpenings;
    Dictionary<OtherOfferType, std::shared_ptr<const ShopOffer>> OtherOffers;
    OfferList UpgradePoints;
    OfferList ItemShopOffers;
    OfferList EventPointsOffers;
};

}  // namespace Corvane::Falvora::Model
