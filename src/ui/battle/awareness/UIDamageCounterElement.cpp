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

void UIDamageCounterElement::Setup(SceneObject& objectToAttach, int value) {
    Setup(objectToAttach, "");
    AddValue(value);
}

void UIDamageCounterElement::Setup(SceneObject& objectToAttach, std::string_view text) {
    attachObject = &objectToAttach;
    currentValue = 0;
    SetText(text);
    ResetLiveParams();
}

void UIDamageCounterElement::AddValue(int value) {
    currentValue = IntExtensions::SaturatedSum(currentValue, value);
    SetText(std::to_string(-int64_t{currentValue}));
}

void UIDamageCounterElement::SetText(std::string_view text) {
    textField->SetText(text);
}

void UIDamageCounterElement::SetColor(const Color& color) {
    textField->SetColor(color);
}

void UIDamageCounterElement::ResetLiveParams() {
    currentGravity = 0;
    timeToLive = DEFAULT_TIME_TO_LIVE;
}

void UIDamageCounterElement::PlayAnimation() {
    static const NameId Trigger{"Trigger"};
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
