#pragma once

#include <vector>

#include "battle/UiCustomElementColorPreset.h"

namespace Corvane::Falvora::Battle {

/// How battles look on the display, authored in "settings/BattleViewSettings".
class BattleViewSettings {
public:
    static void Describe(Type<BattleViewSettings>& type) { type.Fields<&BattleViewSettings::HudPresets>(); }

    /// The player chooses one of them.
    std::vector<UiCustomElementColorPreset> HudPresets;

    /// Throws ArgumentOutOfRangeError if the player's choice isn't there.
    const UiCustomElementColorPreset& ChosenHudPreset() const;
};

}  // namespace Corvane::Falvora::Battle
