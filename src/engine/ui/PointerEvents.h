#pragma once

#include "engine/base/Math.h"

namespace Kite {

/// A finger on the interface. Places are screen pixels, y up.
struct PointerEvent {
    int touchId = 0;
    Vector2 position{0};
    Vector2 pressPosition{0};  // where it went down
    Vector2 movement{0};       // in this frame
};

// Components take part by deriving from these. An event goes to the object that was
// hit or else to the nearest one above it that has a taker for it.

/// The finger went down here, and later it came up again: wherever it is then, and also
/// when the object has been hidden meanwhile.
class IPointerPress {
public:
    virtual ~IPointerPress() = default;
    virtual void OnPointerDown(const PointerEvent& event) = 0;
    virtual void OnPointerUp(const PointerEvent& event) = 0;
};

/// Down and up on the same object, without a drag in between. The second tap of a double
/// tap clicks nothing that the first one has brought up in its place.
class IPointerClick {
public:
    virtual ~IPointerClick() = default;
    virtual void OnPointerClick(const PointerEvent& event) = 0;
};

/// The finger has moved off, or was lifted.
class IPointerLeave {
public:
    virtual ~IPointerLeave() = default;
    virtual void OnPointerLeave(const PointerEvent& event) = 0;
};

/// The finger moves with the object held. Its clicks go to nobody then.
class IPointerDrag {
public:
    virtual ~IPointerDrag() = default;
    /// A finger went down on it, perhaps on a button in it. True if it was moving: then the finger presses nothing.
    virtual bool Stop() { return false; }
    virtual void OnDragBegin(const PointerEvent& event) = 0;
    virtual void OnDrag(const PointerEvent& event) = 0;
    virtual void OnDragEnd(const PointerEvent& event) = 0;
};

/// The mouse's wheel was turned over it: notches away from the hand.
class IPointerWheel {
public:
    virtual ~IPointerWheel() = default;
    virtual void OnPointerWheel(float notches) = 0;
};

/// May veto that fingers meet its object and all below.
class IHitFilter {
public:
    virtual ~IHitFilter() = default;
    virtual bool AllowsHit(Vector2 screenPoint) const = 0;
};

}  // namespace Kite
