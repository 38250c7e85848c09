#pragma once

#include "engine/ui/Rect.h"
#include "ui/battle/awareness/HudProjection.h"
#include "ui/battle/awareness/sights/CrosshairBase.h"

namespace Corvane::Falvora::UI {

/// Where rockets go. It moves twice as far as its aim, so its parent has half the size.
class UnguidedMissileCrosshair : public CrosshairBase {
public:
    using Base = CrosshairBase;

    void OnLateFrame() override {
        constexpr float AimDistance = 1000;  // metres
        if (!Unit()) return;
        const HudProjection projection(*_camera, *this, HudProjection::Middle::WholePixel);
        const Vector3 aim = projection.ToCanvas(Ahead(AimDistance));
        HudProjection::ShowIfAhead(Rect::Of(Object()), aim);
        EaseTo(Rect::Of(Object()), 2.0f * aim);
    }
};

}  // namespace Corvane::Falvora::UI
