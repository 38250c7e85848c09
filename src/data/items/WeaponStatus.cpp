/*
 * Moves ammunition from the storage to the clip, step by step or all at once. Weapons with
 * infinite ammo fill the clip and leave the storage alone.
 */
#include "data/items/WeaponStatus.h"

#include "core/extensions/NumberExtensions.h"

namespace Corvane::Falvora::Model {

void WeaponStatus::Reload() {
    if (Weapon->InfiniteAmmo()) {
        AmmoInClip = std::min(Weapon->ClipSize(), IntExtensions::SaturatedSum(AmmoInClip, Weapon->ReloadCount()));
    } else {
        // With a clip of 5 that holds 4, a step of 3 loads 1.
        TakeFromStorage(std::min(Weapon->ReloadCount(), Weapon->ClipSize() - AmmoInClip));
    }
}

void WeaponStatus::TotalReload() {
    if (Weapon->InfiniteAmmo()) {
        AmmoInClip = Weapon->ClipSize();
    } else {
        TakeFromStorage(Weapon->ClipSize() - AmmoInClip);
    }
}

void WeaponStatus::TakeFromStorage(int count) {
    // Not below 0, so an overfull clip gives nothing back to the storage.
    count = std::max(std::min(count, AmmoInStorage), 0);
    AmmoInClip += count;
    AmmoInStorage -= count;
}

int WeaponStatus::TotalAmmo() const {
    return IntExtensions::SaturatedSum(AmmoInClip, AmmoInStorage);
}

float WeaponStatus::ClipAmmoPercent() const {
    int clipSize = Weapon->ClipSize();
    return clipSize > 0 ? float(AmmoInClip) / float(clipSize) : 0;
}

}  // namespace Corvane::Falvora::Model
