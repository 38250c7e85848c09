#pragma once

#include "core/Namespaces.h"
#include "engine/ui/PointerEvents.h"

namespace Corvane::Falvora::UI {

/// A button that counts as long as it is held.
class PushButton : public Component, public IPointerPress {
public:
    static void Describe(Type<PushButton>&) {}

    // Only when that has changed.
    Event<> OnPointedDown;
    Event<> OnPointedUp;

    bool Pressed() const { return _pressed; }
    /// Fingers change nothing: one that is pressed stays so.
    bool IsLocked = false;
    /// Also when locked.
    void ForceUnpressed();

    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override;

private:
    bool _pressed = false;
};

}  // namespace Corvane::Falvora::UI
