#include "ui/battle/awareness/DamageMarker.h"

#include "engine/scene/Time.h"
#include "engine/ui/Rect.h"
#include "units/Unit.h"

namespace Corvane::Falvora::UI {

void DamageMarker::Describe(Type<DamageMarker>& type) {
    using Self = DamageMarker;
    type.Fields<&Self::_rectTransform, &Self::_markers>();
}

void DamageMarker::SetupMarker(Unit* shootingUnit, const Vector3& attackDirection) {
    AttackDirection = attackDirection;
    ShootingUnit = shootingUnit;
    if (!_lastUpdateTime) ShowAt(CalculateUIAngleDegrees(attackDirection));
    _lastUpdateTime = Time::Now();
    Object().SetActive(true);
}

bool DamageMarker::CheckVisibility() {
    if (_lastUpdateTime && Time::Now() - *_lastUpdateTime >= VISIBILITY_TIME) Clear();
    return _lastUpdateTime.has_value();
}

void DamageMarker::Move() {
    ShowAt(SmoothDampDegrees(_degrees, CalculateUIAngleDegrees(AttackDirection), _angularVelocity, MOVEMENT_TIME,
                             Time::Delta()));
}

void DamageMarker::Clear() {
    AttackDirection = ZeroVector;
    ShootingUnit = nullptr;
    _lastUpdateTime.reset();
    _angularVelocity = 0;
    Object().SetActive(false);
}

void DamageMarker::ShowAt(float degrees) {
    _degrees = degrees;
    _rectTransform->Object().SetLocalRotation(FromAxisDegrees(Axis::Forward, degrees));
    ActivateMarker(GetMarkerIndex(AngleDegrees(AttackDirection, Axis::Forward)));
}

void DamageMarker::ActivateMarker(int number) {
    for (int i = 0; auto& marker : _markers) marker->SetActive(i++ == number);
}

int DamageMarker::GetMarkerIndex(float angleDegrees) {
    constexpr int Bands = 5;
    return std::min(int(angleDegrees / (180 / Bands)), Bands - 1);
}

float DamageMarker::CalculateUIAngleDegrees(const Vector3& attackDirection) {
    return std::atan2(attackDirection.y, attackDirection.x) * DegreesPerRadian - 90;
}

}  // namespace Corvane::Falvora::UI
