#include "ui/framework/ShopViewSettings.h"

#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"

namespace Corvane::Falvora::UI {

void ShopViewSettings::Describe(Type<ShopViewSettings>& type) {
    using Self = ShopViewSettings;
    type.Fields<&Self::Icons, &Self::Flags, &Self::Badges, &Self::Cosmetics, &Self::Chests, &Self::Offers,
                &Self::SpecialOffers, &Self::UpgradePoints, &Self::UpgradePointCurrencyIcons>();
    type.Fields<&Self::AircraftUpgradeOffers, &Self::GunUpgradeOffers, &Self::RocketUpgradeOffers>();
    type.Fields<&Self::HardCurrencySprite, &Self::SoftCurrencySprite, &Self::HardCurrencySpriteGray,
                &Self::SoftCurrencySpriteGray>();
    type.Fields<&Self::LightMissile, &Self::HeavyMissile, &Self::MediumMissile, &Self::Cannon>();
    type.Fields<&Self::Legendary, &Self::Premium, &Self::Unique>();
}

SpriteRef ShopViewSettings::GetShopIcon(const std::string& itemName) const {
    SpriteRef icon = Icons.Find(itemName);
    if (size_t split = itemName.find('_'); !icon && split != std::string::npos) {
        icon = Icons.Find(itemName.substr(split + 1));
    }
    return icon ? icon : Icons.Find(PLACEHOLDER_NAME);
}

SpriteRef ShopViewSettings::GetSpecialShopIcon(const std::string& offerName, const std::string& itemName) const {
    SpriteRef icon = SpecialOffers.Find(offerName);
    return icon ? icon : GetShopIcon(itemName);
}

SpriteRef ShopViewSettings::GetChestsIcon(const std::string& itemName) const {
    return Chests.Find(itemName == "TutorialChest" ? "StandartChest" : itemName);
}

SpriteRef ShopViewSettings::GetUpgradePointsOfferIcon(const std::string& type, int grade) const {
    if (type == "Guns") return GunUpgradeOffers.At(grade);
    if (type == "Rockets") return RocketUpgradeOffers.At(grade);
    if (type == "Planes") return AircraftUpgradeOffers.At(grade);
    return nullptr;
}

SpriteRef ShopViewSettings::GetShopWeaponIcon(WeaponType weaponType) const {
    switch (weaponType) {
        case WeaponType::Cannon:
            return Cannon;
        case WeaponType::Medium:
            return MediumMissile;
        case WeaponType::Heavy:
            return HeavyMissile;
        default:
            return LightMissile;
    }
}

Color ShopViewSettings::GetRarityColor(Rarity rarity) const {
    switch (rarity) {
        case Rarity::Premium:
            return Premium;
        case Rarity::Legemdary:
            return Legendary;
        case Rarity::Unique:
            return Unique;
        default:
            return {1, 1, 1, 1};
    }
}

static std::string InGold(const std::string& text) {
    return ShopViewSettings::GOLD_COLOR + text + "</color>";
}

std::string ShopViewSettings::GetCurrencyColorString(ShopCurrency currency, int64_t price) const {
    bool isMoney = currency == ShopCurrency::Soft || currency == ShopCurrency::Hard;
    return isMoney ? InGold(std::to_string(price)) : std::to_string(price);
}

std::string ShopViewSettings::GetCurrencyName(ShopCurrency currency) const {
    switch (currency) {
        case ShopCurrency::Soft:
            return InGold(Translate("UiSoftDeclension"));
        case ShopCurrency::Hard:
            return InGold(Translate("UiGoldDeclension"));
        default:
            return {};
    }
}

std::string ShopViewSettings::GetShopRequestString(const std::string& itemString, const ShopOffer& offer,
                                                   int count) const {
    return FormatText(Translate("UiBuyRequest"), itemString,
                      GetCurrencyColorString(offer.Currency, int64_t(count) * offer.Price),
                      GetCurrencyName(offer.Currency));
}

}  // namespace Corvane::Falvora::UI
