#pragma once

#include "ui/battle/awareness/HudProjection.h"

namespace Corvane::Falvora::UI {

/// Base of the signs that stand over something, and at the edge turn towards it. The animator's "OffScreen" gives them
/// their two looks.
class HudPointer : public Component {
public:
    static void Describe(Type<HudPointer>& type);

    void MoveTo(const HudPlace& place);
    void SetOnScreen(bool onScreen);
    /// Radians from the right; it is drawn pointing up.
    void SetAngle(float angle);

    bool IsOnScreen() const { return _isOnScreen; }
    float Angle() const { return _angle; }
    float Width() const;
    /// From the camera.
    float Distance() const { return _distance; }
    /// Where its labels would lie on those of another, this many metres count for it.
    virtual float Importance() const { return 0; }

protected:
    Ref<Animator> _animator;
    Ref<CanvasGroup> _canvasGroup;

private:
    Ref<SceneObject> _upright;  // its writing, which never turns; may be none
    bool _isOnScreen = true;
    float _angle = Pi / 2;
    float _distance = 0;
};

}  // namespace Corvane::Falvora::UI
