#include "ui/battle/awareness/HudPointer.h"

#include "engine/anim/Animator.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Rect.h"

namespace Corvane::Falvora::UI {

void HudPointer::Describe(Type<HudPointer>& type) {
    using Self = HudPointer;
    type.Fields<&Self::_animator, &Self::_canvasGroup, &Self::_upright>();
}

void HudPointer::MoveTo(const HudPlace& place) {
    Rect::Of(Object()).SetAnchoredPosition(place.position);
    SetOnScreen(place.isOnScreen);
    SetAngle(place.angle);
    _distance = place.distance;
}

void HudPointer::SetOnScreen(bool onScreen) {
    static const NameId OffScreen{"OffScreen"};
    if (onScreen == _isOnScreen) return;
    _isOnScreen = onScreen;
    if (!_animator) return;
    _animator->SetBool(OffScreen, !onScreen);
    _animator->ShowNow();
}

void HudPointer::SetAngle(float angle) {
    if (angle == _angle) return;
    _angle = angle;
    const Quaternion turn = glm::angleAxis(angle - Pi / 2, Axis::Forward);
    Object().SetLocalRotation(turn);
    if (_upright) _upright->SetLocalRotation(glm::conjugate(turn));
}

float HudPointer::Width() const {
    return Rect::Of(Object()).Width();
}

}  // namespace Corvane::Falvora::UI
