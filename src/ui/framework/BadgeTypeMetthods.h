#pragma once

#include <string>

#include "data/BattleEvent.h"
#include "engine/ui/Sprite.h"

/// What the badges of battle events are called.
namespace Corvane::Falvora::UI::BadgeTypeMetthods {

/// Of its picture among the shop's view settings, and in its terms.
std::string GetName(BattleEvent badge);
std::string GetBadgeLocalizedName(BattleEvent badge);
std::string GetBadgeLocalizedDescription(BattleEvent badge);
/// Always none: GetName leads to the picture.
inline SpriteRef GetBadgeIcon(BattleEvent) {
    return nullptr;
}

}  // namespace Corvane::Falvora::UI::BadgeTypeMetthods
