#pragma once

#include "core/Namespaces.h"
#include "ui/battle/controls/ScreenMirroring.h"

namespace Corvane::Falvora::UI {

/// Moves its rectangle to the other side of its parent if the weapons' buttons are there.
class ChangesSides : public Component {
public:
    void OnStart() override {
        if (!IsStickOnTheRight()) return;
        Rect& rect = Rect::Of(Object());
        const Vector2 position = rect.AnchoredPosition(), pivot = rect.Pivot();
        ReflectOnScreen(rect);
        rect.SetPivot({1 - pivot.x, pivot.y});
        rect.SetAnchoredPosition({-position.x, position.y});
    }
};

}  // namespace Corvane::Falvora::UI
