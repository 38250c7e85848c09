#include "ui/battle/awareness/sights/TrackingMissilesCrosshair.h"

#include "core/scene/SceneObjectUtils.h"
#include "engine/ui/Image.h"
#include "presentation/camera/PlayerCamera.h"
#include "ui/battle/awareness/HudProjection.h"
#include "ui/battle/awareness/UiCustomElement.h"
#include "units/targets/TargetController.h"

namespace Corvane::Falvora::UI {

void TrackingMissilesCrosshair::Describe(Type<TrackingMissilesCrosshair>& type) {
    using Self = TrackingMissilesCrosshair;
    type.Fields<&Self::mZoneRect, &Self::_customElement>();
}

void TrackingMissilesCrosshair::OnLateFrame() {
    constexpr float AimDistance = 100;  // metres
    Base::OnLateFrame();
    if (!Weapon || !Unit()) return;

    const HudProjection projection(*_camera, *this, HudProjection::Middle::WholePixel);
    const Vector3 aim = projection.ToCanvas(Ahead(AimDistance));
    EaseTo(mZoneRect->GetRect(), aim);
    const float scale = 2 - projection.View().fieldOfView / PlayerCamera::DEFAULT_FOV;
    SceneObjectUtils::SetLocalScaleFast(mZoneRect->Object(), {scale, scale, 1});
    const float diameter = 2 * projection.Reach(Weapon->LockCone());  // as it is seen, thus with that scale
    mZoneRect->GetRect().SetSizeDelta(Vector2(diameter / scale));

    const bool isLocked = TargetControl() && TargetControl()->GetFirstLockedTarget();
    Color color = isLocked ? Color{1, 0, 0} : _customElement->Preset().MainColor;
    color.a = aim.z >= 0 ? 1 : 0;
    mZoneRect->SetColor(color);
}

}  // namespace Corvane::Falvora::UI
