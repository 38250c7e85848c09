#include "battle/BattleViewSettings.h"

#include <algorithm>

#include "core/settings/GraphicSettings.h"
#include "engine/base/Errors.h"

namespace Corvane::Falvora::Battle {

void BattleViewSettings::Describe(Type<BattleViewSettings>& type) {
    using Self = BattleViewSettings;
    type.Fields<&Self::AirTargetSettings, &Self::StaticTargetSettings, &Self::TurretTargetSettings>();
    type.Fields<&Self::HudPresets, &Self::WeaponViewSettings>();
    type.Fields<&Self::ShopViewSettings, &Self::RocketTrapTemplate, &Self::BattleEventIcons, &Self::VictoryColor,
                &Self::DefeatColor>();
}

SpriteRef BattleViewSettings::GetEventLogIcon(KillType type) const {
    const auto found = std::ranges::find(BattleEventIcons, EnumToText(type), &Sprite::name);
    return found == BattleEventIcons.end() ? nullptr : *found;
}

const UiCustomElementColorPreset& BattleViewSettings::ChosenHudPreset() const {
    const int chosen = GraphicSettings::GetSettingValue(GraphicSettingsType::HUDColor);
    if (chosen < 0 || chosen >= static_cast<int>(HudPresets.size()))
        throw ArgumentOutOfRangeError("HUDColor", std::to_string(chosen));
    return HudPresets[static_cast<std::size_t>(chosen)];
}

}  // namespace Corvane::Falvora::Battle
