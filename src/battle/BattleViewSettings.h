#pragma once

#include <vector>

#include "battle/UiCustomElementColorPreset.h"
#include "battle/UiTargetViewSet.h"
#include "battle/WeaponViewSettings.h"

namespace Corvane::Falvora::Battle {

/// How battles look on the display, authored in "settings/BattleViewSettings".
class BattleViewSettings {
public:
    static void Describe(Type<BattleViewSettings>& type);

    UiTargetViewSet AirTargetSettings;
    UiTargetViewSet StaticTargetSettings;  ///< also waypoints
    UiTargetViewSet TurretTargetSettings;
    UI::WeaponViewSettings WeaponViewSettings;

    /// The player chooses one of them.
    std::vector<UiCustomElementColorPreset> HudPresets;

    /// Throws ArgumentOutOfRangeError if the player's choice isn't there.
    const UiCustomElementColorPreset& ChosenHudPreset() const;
};

}  // namespace Corvane::Falvora::Battle
