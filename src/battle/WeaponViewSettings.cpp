#include "battle/WeaponViewSettings.h"

namespace Corvane::Falvora::UI {

void WeaponViewSettings::Describe(Type<WeaponViewSettings>& type) {
    using Self = WeaponViewSettings;
    type.Fields<&Self::LightMissile, &Self::HeavyMissile, &Self::UnguidedMissile, &Self::Bomb>();
}

const SpriteRef& WeaponViewSettings::GetWeaponIcon(WeaponIconId icon) const {
    switch (icon) {
        case WeaponIconId::HeavyMissile:
            return HeavyMissile;
        case WeaponIconId::Bomb:
            return Bomb;
        case WeaponIconId::Unguided:
            return UnguidedMissile;
        default:
            return LightMissile;
    }
}

}  // namespace Corvane::Falvora::UI
