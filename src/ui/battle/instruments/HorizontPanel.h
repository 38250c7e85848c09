#pragma once

#include "ui/battle/instruments/PlayerPanel.h"

namespace Corvane::Falvora::UI {

/// The artificial horizon.
class HorizontPanel : public PlayerPanel {
public:
    using Base = PlayerPanel;
    static void Describe(Type<HorizontPanel>& type);

    static Vector3 ProjectPointOnPlane(const Vector3& planeNormal, const Vector3& planePoint, const Vector3& point);
    /// Degrees from `a` to `b` around the normal.
    static float SignedAngle(const Vector3& a, const Vector3& b, const Vector3& normal);

protected:
    void Follow(Unit& player) override;

private:
    Ref<Rect> horizontContainer;   // turns with the roll
    Ref<Rect> horizontContainer2;  // moves with the pitch
};

}  // namespace Corvane::Falvora::UI
