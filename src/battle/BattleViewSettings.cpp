#include "battle/BattleViewSettings.h"

#include <algorithm>

#include "core/settings/GraphicSettings.h"
#include "engine/base/Log.h"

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
    constexpr auto Setting = GraphicSettingsType::HUDColor;
    const int chosen = GraphicSettings::GetSettingValue(Setting), usual = GraphicSettings::GetDefaultValue(Setting);
    if (chosen >= 0 && chosen < int(HudPresets.size())) return HudPresets[std::size_t(chosen)];
    Log::Error("There is no colour " + std::to_string(chosen) + " for the display; it takes the usual one");
    GraphicSettings::SaveSettingValue(Setting, usual);  // once for all of its parts
    return HudPresets.at(std::size_t(usual));
}

}  // namespace Corvane::Falvora::Battle
