#pragma once

#include "core/Namespaces.h"
#include "engine/ui/PointerEvents.h"

namespace Corvane::Falvora::UI {

/// Tells where on the screen a swipe over its scroll view begins and ends.
class OfferScrollDetector : public Component, public IPointerDrag {
public:
    Event<Vector2> OnDragBegan, OnDragEnded;

    void OnDragBegin(const PointerEvent& event) override { OnDragBegan(event.pressPosition); }
    void OnDrag(const PointerEvent&) override {}
    void OnDragEnd(const PointerEvent& event) override { OnDragEnded(event.position); }
};

}  // namespace Corvane::Falvora::UI
