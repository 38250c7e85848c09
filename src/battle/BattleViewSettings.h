#pragma once

#include <vector>

#include "battle/UiCustomElementColorPreset.h"
#include "battle/UiTargetViewSet.h"
#include "battle/WeaponViewSettings.h"
#include "battle/events/KillType.h"
#include "engine/scene/Template.h"
#include "ui/framework/ShopViewSettings.h"

namespace Corvane::Falvora::Battle {

/// How battles look on the display, authored in "settings/BattleViewSettings".
class BattleViewSettings {
public:
    static void Describe(Type<BattleViewSettings>& type);

    UiTargetViewSet AirTargetSettings;
    UiTargetViewSet StaticTargetSettings;  // also waypoints
    UiTargetViewSet TurretTargetSettings;
    UI::WeaponViewSettings WeaponViewSettings;

    /// The player chooses one of them.
    std::vector<UiCustomElementColorPreset> HudPresets;
    std::shared_ptr<UI::ShopViewSettings> ShopViewSettings;
    std::shared_ptr<Template> RocketTrapTemplate;  // a decoy flare
    std::vector<SpriteRef> BattleEventIcons;       // named like the kinds of kills
    Color VictoryColor, DefeatColor;

    /// The usual one, also from then on, if the stored choice isn't there.
    const UiCustomElementColorPreset& ChosenHudPreset() const;
    /// What the list of kills shows between the two names; none if there is no such picture.
    SpriteRef GetEventLogIcon(KillType type) const;
};

}  // namespace Corvane::Falvora::Battle
