/*
 * Fills one line of the kill log. The victim goes through the Setup of the base line, and the
 * killer's name and the weapon's icon are added here, each name in the colour of its own side.
 */
#include "ui/battle/feeds/KillLogLine.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextMarkup.h"
#include "ui/framework/RewardUiExtensions.h"
#include "ui/framework/UiConstants.h"

namespace Corvane::Falvora::UI {

static Color SideColor(bool isAlly) {
    return isAlly ? UiConstants::BlueColor() : UiConstants::RedColor();
}

void KillLogLine::Describe(Type<KillLogLine>& type) {
    type.Fields<&KillLogLine::_killer, &KillLogLine::_killIcon>();
}

void KillLogLine::Setup(const std::string& killer, SpriteRef weapon, const std::string& victim, bool killerIsAlly,
                        bool victumIsAlly) {
    Base::Setup(EscapeMarks(victim), SideColor(victumIsAlly));
    _killer->SetText(EscapeMarks(killer));
    _killer->SetColor(SideColor(killerIsAlly));
    // An empty killer hides his label. It is set both ways, so a line set up again with a name
    // gets the label back.
    _killer->Object().SetActive(!killer.empty());
    RewardUiExtensions::SetSpriteOrNothing(*_killIcon, std::move(weapon));
}

}  // namespace Corvane::Falvora::UI
