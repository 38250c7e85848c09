#include "engine/ui/CanvasGroup.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Rect.h"

namespace Kite {

void CanvasGroup::Describe(Type<CanvasGroup>& type) {
    type.Fields<&CanvasGroup::_alpha>();
    type.Field<&CanvasGroup::isInteractable>("interactable");
    type.Field<&CanvasGroup::blocksPointers>("blocksPointers");
}

void CanvasGroup::SetAlpha(float alpha) {
    _alpha = std::isfinite(alpha) ? std::clamp(alpha, 0.0f, 1.0f) : 0;
}

bool CanvasGroup::AllowsControls(const SceneObject& object) {
    for (const SceneObject* at = &object; at; at = at->Parent()) {
        auto* group = at->Get<CanvasGroup>();
        if (group && group->IsEnabled() && !group->isInteractable) return false;
    }
    return true;
}

void CanvasGroup::OnEnable() {
    Rect::Of(Object()).Parts().group = this;
}

void CanvasGroup::OnDisable() {
    auto* rect = Get<Rect>();
    if (rect && rect->Parts().group == this) rect->Parts().group = nullptr;
}

void Mask::Describe(Type<Mask>& type) {
    type.Fields<&Mask::showsGraphic>();
}

bool Mask::AllowsHit(Vector2 screenPoint) const {
    auto* rect = Get<Rect>();
    return !rect || rect->Contains(screenPoint);
}

void Mask::OnEnable() {
    Rect::Of(Object()).Parts().mask = this;
}

void Mask::OnDisable() {
    auto* rect = Get<Rect>();
    if (rect && rect->Parts().mask == this) rect->Parts().mask = nullptr;
}

}  // namespace Kite
