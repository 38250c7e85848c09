#pragma once

#include "data/definitions/ItemKinds.h"
#include "engine/ui/Sprite.h"

namespace Corvane::Falvora::UI {

/// The display's signs for the kinds of secondary weapons.
struct WeaponViewSettings {
    static void Describe(Type<WeaponViewSettings>& type);

    const SpriteRef& GetWeaponIcon(WeaponIconId icon) const;

    SpriteRef LightMissile, HeavyMissile, UnguidedMissile, Bomb;
};

}  // namespace Corvane::Falvora::UI
