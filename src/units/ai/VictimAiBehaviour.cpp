/*
 * Picks the nearest of the missiles registered in the battle data and steers across its course.
 * The events subscribed to in the constructor keep that choice current even while another
 * behaviour flies, and activation searches afresh. When no missile is left, Update only marks the
 * work as done, which lowers the bid so that others can take over.
 */
#include "units/ai/VictimAiBehaviour.h"

#include "battle/projectiles/Projectile.h"
#include "engine/scene/Time.h"
#include "units/consumables/ConsumablesController.h"

namespace Corvane::Falvora::Units {

VictimAiBehaviour::VictimAiBehaviour(Unit& unit, IBotDifficulty& bots) : FlightAiBehaviour(unit, bots) {
    BattleData& battle = unit.Data()->Battle();
    battle.OnProjectileRegistrated.Subscribe(this, &VictimAiBehaviour::OnProjectileRegistrated);
    battle.OnProjectileUnregistrated.Subscribe(this, &VictimAiBehaviour::OnProjectileUnregistrated);
}

float VictimAiBehaviour::GetProfit() {
    if (IsEngaged()) return Never;
    const float threat = _unit.Data()->Battle().RegistratedMissiles().empty() ? 0 : MISSILE_THREAT_MODIFIER;
    // With a missile in the air the best pilot bids 250, and 290 once active; done and without
    // missiles he bids -60. At difficulty 0 the bid is always 0, so the worst pilot hardly reacts.
    return (threat + (_active ? CURRENTLY_ACTIVE_MODIFIER : 0) + (_done ? DONE_MODIFIER : 0)) * Difficulty();
}

void VictimAiBehaviour::OnActivate() {
    constexpr float Throttle = 0.5f;
    FlightAiBehaviour::OnActivate();
    SetEngine(Throttle);
    _active = true;
    _done = false;
    TakeNearestMissile();
}

void VictimAiBehaviour::OnDeactivate() {
    FlightAiBehaviour::OnDeactivate();
    _active = _done = false;
}

// ---- which missile ----

void VictimAiBehaviour::OnProjectileRegistrated(Projectile& projectile) {
    const float sqrDistance = SqrDistanceTo(projectile.Object().Position());
    // Both distances are taken now, not when the old missile was noticed. On a tie the old one
    // stays.
    if (_projectile && sqrDistance >= SqrDistanceTo(_projectile->Object().Position())) return;
    _projectile = &projectile;
    _sqrStartDistance = sqrDistance;
}

void VictimAiBehaviour::OnProjectileUnregistrated(Projectile& projectile) {
    if (_projectile.Get() == &projectile) TakeNearestMissile();
}

void VictimAiBehaviour::TakeNearestMissile() {
    // It must be emptied first: the handler below replaces a missile only by a nearer one, so the
    // old one could otherwise stay. Running the whole list through that handler leaves the
    // nearest, with its start distance measured anew.
    _projectile = nullptr;
    for (const Ref<Projectile>& missile : _unit.Data()->Battle().RegistratedMissiles())
        if (missile) OnProjectileRegistrated(*missile);
}

// ---- what he does about it ----

void VictimAiBehaviour::Update(float) {
    if (!_projectile) {
        // The mark stays until the next activation or deactivation. A missile that comes meanwhile
        // still lifts the bid to 190 times the difficulty.
        _done = true;
        return;
    }
    const float difficulty = Difficulty();
    TurnAway(difficulty);
    if (WantsFlares(difficulty)) _lastflaresUseTime = Time::Now();
    // The stored time is an exact copy of the clock, so the comparison holds until the clock moves
    // on, and then the trigger is released.
    Input().SetUseRocketTraps(*this, _lastflaresUseTime == Time::Now());  // through all steps of that frame
}

void VictimAiBehaviour::TurnAway(float difficulty) {
    constexpr float WorstErrorDegrees = 60, LookAhead = 100;
    const Vector3 missileWay = Normalize(_projectile->Velocity);
    const Vector3 ownWay = Flight().VelocityNormalized();
    // This is the part of his own course at right angles to the missile's, so he breaks to the
    // side to which he already leans.
    const Vector3 across = Normalize(ProjectOnPlane(ownWay, missileWay));
    // Turning about the missile's course keeps the attempt at right angles to it; a difficulty of
    // 0.5 puts it 30 degrees off. The blend below then leaves the worst pilot flying straight on.
    const Vector3 attempt = FromAxisDegrees(missileWay, (1 - difficulty) * WorstErrorDegrees) * across;
    Assistant().SetTarget(Transform().Position() + Lerp(ownWay, attempt, difficulty) * LookAhead);
}

bool VictimAiBehaviour::WantsFlares(float difficulty) const {
    constexpr float LeastDifficulty = 0.5f, SqrShareOfWayLeft = 0.4f;
    if (difficulty <= LeastDifficulty) return false;
    // The pause is 10 s at difficulty 0.6 and vanishes at 1.
    if (Time::Now() - _lastflaresUseTime < (1 - difficulty) * MAX_FLARES_INTERVAL) return false;
    // A share of 0.4 in squares is about 0.63 in distance: a missile noticed at 1000 m is answered
    // from 632 m on.
    if (SqrDistanceTo(_projectile->Object().Position()) >= SqrShareOfWayLeft * _sqrStartDistance) return false;
    const Consumable* flares = _unit.Parts().ConsumablesController->GetConsumable(ConsumableType::Flares);
    return flares && flares->IsReadyToUse();
}

}  // namespace Corvane::Falvora::Units
