#include "units/targets/Target.h"

#include "battle/TargetsManager.h"
#include "engine/physics/Collider.h"
#include "presentation/dolls/DollDataHolder.h"

namespace Corvane::Falvora::Units {

void Target::Init(TargetsManager& battleManager, RoomManager& roomManager, PlayerProfile& player) {
    _targetsManager = &battleManager;
    _roomManager = &roomManager;
    _player = &player;
}

void Target::Describe(Kite::Type<Target>& type) {
    type.Field<&Target::Hidden>("hidden");
    type.Fields<&Target::_isRegistered>();
}

void Target::OnStart() {
    if (Unit()) {
        Unit()->EventsManager().OnDie.Subscribe(this, &Target::OnDie);
        Unit()->EventsManager().OnHit.Subscribe(this, &Target::OnHit);
    }
    if (_isRegistered) _targetsManager->AddTarget(*this);
}

void Target::OnDestroy() {
    if (_isRegistered && IsStarted()) _targetsManager->RemoveTarget(*this);
}

void Target::OnHit(const HitRef& hit) {
    if (hit->AttackerId == _player->Id()) _lastTimeHitByCurrentPlayer = Time::Now();
}

bool Target::IsAllyTo(const Units::Unit& unit) const {
    return &unit == Unit() || _roomManager->AreAllies(unit.UserId(), UserId());
}

Vector3 Target::GetCenterPosition() const {
    const Kite::Collider* collider = Collider();
    return collider ? collider->WorldBounds().center : Position();
}

Kite::Collider* Target::Collider() const {
    return Unit() && Unit()->Doll() ? Unit()->DataHolder().Collider() : nullptr;
}

}  // namespace Corvane::Falvora::Units
