#pragma once

#include "engine/ui/PointerEvents.h"
#include "ui/battle/controls/StickControl.h"

namespace Corvane::Falvora::UI {

/// While a finger presses it, the stick takes no other one.
class ForbidStickControl : public Component, public IPointerPress {
public:
    static void Describe(Type<ForbidStickControl>& type) { type.Fields<&ForbidStickControl::_stickControl>(); }

    void OnPointerDown(const PointerEvent&) override { SetInteractible(false); }
    void OnPointerUp(const PointerEvent&) override { SetInteractible(true); }

private:
    void SetInteractible(bool interactible) {
        if (_stickControl) _stickControl->SetInteractible(interactible);
    }

    Ref<StickControl> _stickControl;
};

}  // namespace Corvane::Falvora::UI
