#pragma once

#include "core/Namespaces.h"
#include "engine/ui/PointerEvents.h"

namespace Corvane::Falvora {

inline namespace Effects {
class HangarController;
}

inline namespace UI {

/// Shows the hangar's single item in the RawImage beside it, and lets the player spin it there.
class ItemViewImage : public Component, public IPointerPress {
public:
    void Init(HangarController& hangar) { _hangar = &hangar; }

    void OnStart() override;
    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override;

private:
    HangarController* _hangar = nullptr;
};

}  // namespace UI
}  // namespace Corvane::Falvora
