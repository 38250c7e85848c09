#include "ui/battle/instruments/HorizontPanel.h"

#include "engine/ui/Rect.h"

namespace Corvane::Falvora::UI {

void HorizontPanel::Describe(Type<HorizontPanel>& type) {
    using Self = HorizontPanel;
    type.Fields<&Self::horizontContainer, &Self::horizontContainer2>();
}

Vector3 HorizontPanel::ProjectPointOnPlane(const Vector3& planeNormal, const Vector3& planePoint,
                                           const Vector3& point) {
    return planePoint + ProjectOnPlane(point - planePoint, planeNormal);
}

float HorizontPanel::SignedAngle(const Vector3& a, const Vector3& b, const Vector3& normal) {
    return Dot(Cross(normal, a), b) < 0 ? -AngleDegrees(a, b) : AngleDegrees(a, b);
}

void HorizontPanel::Follow(Unit& player) {
    constexpr float UnitsPerDegree = 5;
    const Vector3 forward = player.Object().Forward();
    const Vector3 levelRight = Cross(Axis::Up, forward);  // also of who flies upside down
    const float pitch = SignedAngle(forward, ProjectPointOnPlane(Axis::Up, ZeroVector, forward), levelRight);
    const float roll = SignedAngle(player.Object().Right(), levelRight, forward);

    horizontContainer2->SetAnchoredPosition({0, pitch * UnitsPerDegree});
    horizontContainer->Object().SetLocalRotation(FromAxisDegrees(Axis::Forward, roll));
}

}  // namespace Corvane::Falvora::UI
