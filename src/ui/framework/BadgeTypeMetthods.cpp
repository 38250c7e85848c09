#include "ui/framework/BadgeTypeMetthods.h"

#include "engine/keeping/Localization.h"

namespace Corvane::Falvora::UI::BadgeTypeMetthods {

std::string GetName(BattleEvent badge) {
    return EnumToText(badge);
}

std::string GetBadgeLocalizedName(BattleEvent badge) {
    return Translate("Badges/" + GetName(badge));
}

std::string GetBadgeLocalizedDescription(BattleEvent badge) {
    return Translate("Badges/" + GetName(badge) + "Desc");
}

}  // namespace Corvane::Falvora::UI::BadgeTypeMetthods
