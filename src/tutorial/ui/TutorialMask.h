#pragma once

#include "core/Namespaces.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Rect.h"

namespace Corvane::Falvora::Tutorial {

/// A window for fingers: what lies below it catches them everywhere but in its rectangle.
class TutorialMask : public Mask {
public:
    using Base = Mask;
    bool AllowsHit(Vector2 screenPoint) const override { return !Mask::AllowsHit(screenPoint); }
};

/// Keeps its rectangle on that of the container, wherever the objects between the two move.
class TutorialMaskImageController : public Component {
public:
    static void Describe(Type<TutorialMaskImageController>& type);
    void OnLateFrame() override;

private:
    Ref<Rect> _container;
};

}  // namespace Corvane::Falvora::Tutorial
