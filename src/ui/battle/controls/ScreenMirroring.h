#pragma once

#include "engine/ui/Rect.h"

namespace Corvane::Falvora {
inline namespace UI {

/// Moves a rectangle that hangs on the screen by its anchors to the other side.
inline void ReflectOnScreen(Kite::Rect& rect) {
    const Kite::Vector2 min = rect.AnchorMin(), max = rect.AnchorMax();
    rect.SetAnchors({1 - max.x, min.y}, {1 - min.x, max.y});
    rect.SetPivot(Kite::Vector2(0.5f));
    rect.SetAnchoredPosition(Kite::Vector2(0));
}

}  // namespace UI
}  // namespace Corvane::Falvora
