#pragma once

#include <string>

#include "data/definitions/ItemKinds.h"
#include "engine/base/Math.h"

/// How the menus show rarities.
namespace Corvane::Falvora::Model::RatityMethods {

std::string GetLocalizedString(Rarity rarity);
Color GetTextColor(Rarity rarity);
Color GetSpriteColor(Rarity rarity);
Color GetSpriteColorChests(Rarity rarity);

}  // namespace Corvane::Falvora::Model::RatityMethods
