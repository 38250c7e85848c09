#include "ui/battle/awareness/DamageCompass.h"

#include "engine/scene/World.h"
#include "engine/ui/Rect.h"
#include "presentation/camera/PlayerCamera.h"
#include "ui/battle/awareness/DamageMarker.h"

namespace Corvane::Falvora::UI {

void DamageCompass::Describe(Type<DamageCompass>& type) {
    using Self = DamageCompass;
    type.Fields<&Self::_markerTemplate, &Self::_compasRect, &Self::_rearDamageMarker, &Self::_frontDamageMarker>();
}

void DamageCompass::Init(BattleUnitsHolder& unitsHolder, PlayerCamera& playerCamera) {
    _unitsHolder = &unitsHolder;
    _playerCamera = &playerCamera;
    unitsHolder.OnPlayerUpdated.Subscribe(this, &DamageCompass::OnPlayerUpdated);
    if (Unit* player = unitsHolder.Player()) OnPlayerUpdated(nullptr, *player);
}

void DamageCompass::OnPlayerUpdated(Unit* previous, Unit& current) {
    if (previous) previous->EventsManager().OnHit.Unsubscribe(this, &DamageCompass::OnHit);
    current.EventsManager().OnHit.Subscribe(this, &DamageCompass::OnHit);
}

void DamageCompass::OnHit(const HitRef& hit) {
    constexpr float Straight = 0.9f;
    Unit* shooter = _unitsHolder->GetUnit(hit->UnitId);  // a user may have several guns, far apart
    if (!shooter || shooter->UserId() != hit->AttackerId) shooter = _unitsHolder->GetAnyUnitOf(hit->AttackerId);
    if (!shooter && _unitsHolder->GetDeadUnitsById(hit->AttackerId).empty()) return;

    const Vector3 direction = _playerCamera->HingeTransform().DirectionToLocal(DirectionOf(*hit, shooter));
    if (direction.z > Straight || direction == ZeroVector) {
        _frontDamageTime = Time::Now() + DamageMarker::VISIBILITY_TIME;
    } else if (direction.z < -Straight) {
        _rearDamageTime = Time::Now() + DamageMarker::VISIBILITY_TIME;
    } else {
        GetDamageMarker(direction).SetupMarker(shooter, direction);
    }
}

/// Hits from other clients don't say from where they came.
Vector3 DamageCompass::DirectionOf(const HitData& hit, const Unit* shooter) const {
    const Unit* player = _unitsHolder->Player();
    const bool isSeenFromHere = player && shooter && shooter != player && !shooter->Data()->Status().IsDead;
    if (hit.FireDirection != ZeroVector || !isSeenFromHere) return hit.FireDirection;
    return Normalize(shooter->Object().Position() - player->Object().Position());
}

/// A cleared one is near to every direction.
DamageMarker& DamageCompass::GetDamageMarker(const Vector3& direction) {
    for (auto& marker : _markersList)
        if (AngleDegrees(marker->AttackDirection, direction) < MIN_ANGLE_DEGREES) return *marker;
    for (auto& marker : _markersList)
        if (!marker->CheckVisibility()) return *marker;

    _markersList.push_back(
        &GetWorld().Instantiate<DamageMarker>(_markerTemplate->Object(), {.parent = &_compasRect->Object()}));
    return *_markersList.back();
}

void DamageCompass::MoveMarkers() {
    for (auto& marker : _markersList)
        if (marker->CheckVisibility()) marker->Move();
    _frontDamageMarker->SetActive(Time::Now() < _frontDamageTime);
    _rearDamageMarker->SetActive(Time::Now() < _rearDamageTime);
}

}  // namespace Corvane::Falvora::UI
