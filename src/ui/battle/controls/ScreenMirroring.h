#pragma once

#include "core/settings/ControlSettings.h"
#include "engine/ui/Rect.h"

namespace Corvane::Falvora {
inline namespace UI {

/// Then throttle and weapons are on the left.
inline bool IsStickOnTheRight() {
    return ControlSettings::GetSettingValue(ControlSettingType::RightSideControl) == 1;
}

inline void MoveToLowerLeft(Kite::Rect& rect, float fromEdge) {
    rect.SetAnchors(Kite::Vector2(0), Kite::Vector2(0));
    rect.SetPivot(Kite::Vector2(0));
    rect.SetAnchoredPosition({fromEdge, 0});
}

/// To the other side of its anchor.
inline void ReflectOnAnchor(Kite::Rect& rect) {
    rect.SetAnchoredPosition(rect.AnchoredPosition() * Kite::Vector2(-1, 1));
}

/// Shows an object from behind. A text within one that is turned over reads right again.
inline void TurnOver(Kite::SceneObject& object) {
    object.SetLocalRotation(Kite::Quaternion(0, 0, 1, 0) * glm::conjugate(object.LocalRotation()));
}

/// Moves a rectangle that hangs on the screen by its anchors to the other side.
inline void ReflectOnScreen(Kite::Rect& rect) {
    const Kite::Vector2 min = rect.AnchorMin(), max = rect.AnchorMax();
    rect.SetAnchors({1 - max.x, min.y}, {1 - min.x, max.y});
    rect.SetPivot(Kite::Vector2(0.5f));
    rect.SetAnchoredPosition(Kite::Vector2(0));
}

}  // namespace UI
}  // namespace Corvane::Falvora
