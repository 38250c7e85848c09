#include "data/items/WeaponStatus.h"

namespace Corvane::Falvora::Model {

void WeaponStatus::Reload() {
    if (Weapon->InfiniteAmmo()) {
        AmmoInClip = std::min(Weapon->ClipSize(), AmmoInClip + Weapon->ReloadCount());
    } else {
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
    count = std::min(count, AmmoInStorage);
    AmmoInClip += count;
    AmmoInStorage -= count;
}

float WeaponStatus::ClipAmmoPercent() const {
    int clipSize = Weapon->ClipSize();
    return clipSize > 0 ? static_cast<float>(AmmoInClip) / static_cast<float>(clipSize) : 0;
}

}  // namespace Corvane::Falvora::Model
