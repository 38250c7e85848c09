#pragma once

#include "data/definitions/BaseStaticData.h"
#include "data/definitions/ItemKinds.h"
#include "data/shop/ShopOffer.h"
#include "engine/base/Math.h"
#include "ui/framework/PictureList.h"

namespace Corvane::Falvora::UI {

/// The pictures and colours of everything that can be bought or won, authored in "settings/ShopViewSettings", and how
/// the game asks before a purchase.
class ShopViewSettings {
public:
    static constexpr const char* GOLD_COLOR = "<color='#f3b52f'>";  // of prices
    static constexpr const char* PLACEHOLDER_NAME = "Placeholder";
    static constexpr const char* UPGRADE_POINTS_CURRENCY_POSTFIX = "Currency";
    static constexpr const char* EVENT_PREFIX = "offer_events";  // in the purchase ids of event offers
    ShopViewSettings() = default;  // no aggregate, which the services' context would try to fill
    static void Describe(Type<ShopViewSettings>& type);

    // By name; without a picture of that name they give none, but where it says otherwise.
    /// An item, a currency or another reward. "Finch_Crimson" and "event_Finch" need no picture of their own: they
    /// take that of their second word. What has no picture gets a placeholder.
    SpriteRef GetShopIcon(const std::string& itemName) const;
    /// The offer's own, or else the item's.
    SpriteRef GetSpecialShopIcon(const std::string& offerName, const std::string& itemName) const;
    SpriteRef GetChestsIcon(const std::string& itemName) const;
    SpriteRef GetBadge(const std::string& badgeName) const { return Badges.Find(badgeName); }
    SpriteRef GetFlag(const std::string& itemName) const { return Flags.Find(itemName); }
    SpriteRef GetCosmetics(const std::string& itemName) const {
        return Cosmetics.Find(itemName, PictureList::Case::Counts);
    }
    SpriteRef GetOfferIcon(const std::string& itemName) const { return Offers.Find(itemName); }
    SpriteRef GetUpgradePointsIcon(const std::string& itemName) const { return UpgradePoints.Find(itemName); }
    SpriteRef GetUpgradePointsCurrencyIcon(const std::string& itemName) const {
        return UpgradePointCurrencyIcons.Find(itemName + UPGRADE_POINTS_CURRENCY_POSTFIX);
    }
    /// For "Guns", "Rockets" or "Planes"; larger packs have higher grades.
    SpriteRef GetUpgradePointsOfferIcon(const std::string& type, int grade) const;
    SpriteRef GetShopWeaponIcon(WeaponType weaponType) const;

    Color GetRarityColor(Rarity rarity) const;
    std::string GetCurrencyColorString(ShopCurrency currency, int64_t price) const;
    /// "credits" or "gold", to stand behind a number.
    std::string GetCurrencyName(ShopCurrency currency) const;
    std::string GetShopRequestString(const std::string& itemString, const ShopOffer& offer, int count = 1) const;

    PictureList Icons, Flags, Badges, Cosmetics, Chests, Offers, SpecialOffers, UpgradePoints,
        UpgradePointCurrencyIcons, AircraftUpgradeOffers, GunUpgradeOffers, RocketUpgradeOffers;
    SpriteRef HardCurrencySprite, SoftCurrencySprite, HardCurrencySpriteGray, SoftCurrencySpriteGray;
    SpriteRef LightMissile, HeavyMissile, MediumMissile, Cannon;
    Color Legendary, Premium, Unique;
};

}  // namespace Corvane::Falvora::UI
