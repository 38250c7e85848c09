#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora {

/// Lets the player spin an item that a menu shows: by a finger, or by the mouse. Left alone it settles to its own spin.
class ScreenItemViewRotator {
public:
    /// Degrees a frame at full spin, and the share of it that an item has by itself.
    ScreenItemViewRotator(float rotationSpeed, float defaultRotationSpeed);

    /// Once a frame while the item is seen.
    void Rotate(SceneObject& transform);

    bool IsRectangleTouched = false;  // the player is dragging
    Vector2 MouseFakeAxis{0};         // stands in for a mouse that doesn't move

    Vector2 GetMouseAxis(float sensitivityX, float sensitivityY) const;

    /// A finger or the mouse is over the interface, or one of its elements is selected.
    static bool IsTouchUnderUi();

private:
    void StepTouch();
    void StepMouse();
    void Drag(const Vector3& target);
    void Settle();

    Vector3 _avgSpeed{0}, _avgSpeedRef{0};
    float _dpiFactor;
    float _rotationSpeed;
    Vector3 _defaultSpeed;
};

}  // namespace Corvane::Falvora
