#include "ui/battle/awareness/sights/MissileCrosshairBase.h"

#include "engine/scene/World.h"
#include "engine/ui/Image.h"

namespace Corvane::Falvora::UI {

void MissileCrosshairBase::Describe(Type<MissileCrosshairBase>& type) {
    using Self = MissileCrosshairBase;
    type.Fields<&Self::mMissileReference, &Self::mMissileContainer>();
}

void MissileCrosshairBase::Setup(const std::shared_ptr<Model::Weapon>& weapon, Units::Unit& player) {
    Base::Setup(weapon, player);
    Clear();
    for (int i = 0; i < weapon->ClipSize(); i++) {
        auto& image =
            GetWorld().Instantiate<Image>(mMissileReference->Object(), {.parent = &mMissileContainer->Object()});
        image.Object().SetActive(true);
        mMissiles.push_back(&image);
        UpdateImage(i);
    }
}

void MissileCrosshairBase::Clear() {
    mMissileContainer->Object().DestroyChildren();
    mMissiles.clear();
}

void MissileCrosshairBase::UpdateImage(int index) {
    const auto place = std::size_t(index);
    const Model::WeaponStatus* status = WeaponStatus();
    float loaded = 0;
    if (status && place < status->ReloadTimers.size()) {
        const float left = status->ReloadTimers[place];
        loaded = left > 0 ? 1 - left / Weapon->ReloadPeriod() : 1;
    }
    mMissiles.at(place)->SetFillAmount(loaded);
}

void MissileCrosshairBase::OnLateFrame() {
    for (int i = 0; i < std::ssize(mMissiles); i++) UpdateImage(i);
}

}  // namespace Corvane::Falvora::UI
