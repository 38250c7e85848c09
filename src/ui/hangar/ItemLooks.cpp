#include "ui/hangar/ItemLooks.h"

#include "data/tables/UpgradePoints.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Image.h"

namespace Corvane::Falvora::UI::ItemLooks {

void ShowRarity(Image& image, Rarity rarity, const SpriteRef& premium, const SpriteRef& legendary) {
    image.Object().SetActive(rarity != Rarity::Standart);
    image.SetSprite(rarity == Rarity::Legemdary ? legendary : premium);
}

void ShowCurrency(Image& image, ShopCurrency currency, const ShopViewSettings& settings) {
    bool isKnown = currency == ShopCurrency::Soft || currency == ShopCurrency::Hard;
    image.SetEnabled(isKnown);
    if (!isKnown) return Log::Error("Unexpected currency: " + EnumToText(currency));
    image.SetSprite(currency == ShopCurrency::Hard ? settings.HardCurrencySprite : settings.SoftCurrencySprite);
}

std::string RequiredLevelText(int level) {
    return FormatText(Translate("UILevelShort"), level);
}

std::string ShortDescriptionOf(const Weapon& weapon) {
    return weapon.Type() == WeaponType::Cannon ? Translate("Items/Canon") : weapon.Description();
}

std::string AsPoints(const std::string& text) {
    return std::string(UpgradePoints::UPGRADE_POINTS_COLOR) + text + "</color>";
}

std::string OwnedPointsText(int count) {
    return FormatText(Translate("UpgradePoints"), AsPoints(std::to_string(count)));
}

}  // namespace Corvane::Falvora::UI::ItemLooks
