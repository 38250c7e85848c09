#include "ui/battle/awareness/UIDamageCounterElement.h"

#include "core/extensions/NumberExtensions.h"
#include "engine/anim/Animator.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI {

void UIDamageCounterElement::Describe(Type<UIDamageCounterElement>& type) {
    using Self = UIDamageCounterElement;
    type.Fields<&Self::textField, &Self::textRectTranform, &Self::canvasGroup, &Self::animator, &Self::gravitySpeed>();
}

void UIDamageCounterElement::AddValue(int value) {
    static const NameId Trigger{"Trigger"};
    currentValue = IntExtensions::SaturatedSum(currentValue, value);
    currentGravity = 0;
    timeToLive = DEFAULT_TIME_TO_LIVE;
    textField->SetText(std::to_string(-int64_t{currentValue}));
    animator->SetTrigger(Trigger);
}

void UIDamageCounterElement::Advance(const HudProjection& projection) {
    timeToLive -= Time::Delta();
    if (attachObject) UpdatePosition(projection);
    canvasGroup->SetAlpha(_isBehind ? 0 : Clamp01(timeToLive));
}

void UIDamageCounterElement::UpdatePosition(const HudProjection& projection) {
    if (timeToLive < 1) currentGravity += gravitySpeed * Time::Delta() * timeToLive;
    const Vector3 target = projection.ToCanvas(attachObject->Position());
    _isBehind = target.z < 0;
    textRectTranform->SetAnchoredPosition(Vector2(target) + DEFAULT_POSITION + Vector2(0, currentGravity));
}

}  // namespace Corvane::Falvora::UI
