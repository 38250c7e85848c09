#pragma once

#include "ui/battle/awareness/sights/MissileCrosshairBase.h"

namespace Corvane::Falvora {
inline namespace UI {
class UiCustomElement;
}  // namespace UI
}  // namespace Corvane::Falvora

namespace Corvane::Falvora::UI {

/// The zone in which the missiles lock; red when they have.
class TrackingMissilesCrosshair : public MissileCrosshairBase {
public:
    using Base = MissileCrosshairBase;
    static void Describe(Type<TrackingMissilesCrosshair>& type);

    void OnLateFrame() override;

private:
    Ref<Image> mZoneRect;
    Ref<UiCustomElement> _customElement;
};

}  // namespace Corvane::Falvora::UI
