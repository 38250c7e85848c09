#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"

namespace Kite {

/// Rules a whole subtree: how opaque it is, whether its controls work, whether fingers see it.
class CanvasGroup : public Component, public IHitFilter {
public:
    static void Describe(Type<CanvasGroup>& type);

    float Alpha() const { return _alpha; }
    void SetAlpha(float alpha);

    bool isInteractable = true;  // buttons, toggles and the like react
    bool blocksPointers = true;  // off: fingers reach what lies behind

    /// What can't be seen can't be touched either.
    bool AllowsHit(Vector2) const override { return blocksPointers && _alpha > 0; }
    /// Whether all groups at and above the object let its controls work.
    static bool AllowsControls(const SceneObject& object);

    void OnEnable() override;
    void OnDisable() override;

private:
    float _alpha = 1;
};

/// Cuts off what lies below it: along the shape of its own graphic, or without one along its rectangle.
class Mask : public Component, public IHitFilter {
public:
    static void Describe(Type<Mask>& type);

    bool showsGraphic = true;

    bool AllowsHit(Vector2 screenPoint) const override;

    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace Kite
