#pragma once

#include <optional>
#include "data/items/Weapon.h"
#include "ui/framework/ShopViewSettings.h"

/// What the hangar's cards show alike.

namespace Corvane::Falvora::UI::ItemLooks {

/// An ordinary item has no such picture.
void ShowRarity(Image& image, Rarity rarity, const SpriteRef& premium, const SpriteRef& legendary);
/// One that isn't the game's money is logged and shows nothing.
void ShowCurrency(Image& image, ShopCurrency currency, const ShopViewSettings& settings);
/// "LVL 7"
std::string RequiredLevelText(int level);
std::string ShortDescriptionOf(const Weapon& weapon);
/// In the colour of upgrade points.
std::string AsPoints(const std::string& text);
/// "Upgrade points: 20"
std::string OwnedPointsText(int count);

}  // namespace Corvane::Falvora::UI::ItemLooks
