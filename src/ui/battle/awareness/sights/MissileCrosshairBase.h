#pragma once

#include "ui/battle/awareness/sights/CrosshairBase.h"

namespace Corvane::Falvora::UI {

/// Base of the sights with a picture for each place in the clip, which fills as that place reloads.
class MissileCrosshairBase : public CrosshairBase {
public:
    using Base = CrosshairBase;
    static void Describe(Type<MissileCrosshairBase>& type);

    void Setup(const std::shared_ptr<Model::Weapon>& weapon, Units::Unit& player) override;
    void Clear() override;
    void UpdateImage(int index);

    void OnLateFrame() override;

private:
    Ref<Image> mMissileReference;
    Ref<Rect> mMissileContainer;
    std::vector<Ref<Image>> mMissiles;
};

}  // namespace Corvane::Falvora::UI
