#include "units/ai/AttackAiBehaviour.h"

#include "units/inventory/UnitInventory.h"
#include "units/targets/TargetInfo.h"

namespace Corvane::Falvora::Units {

static bool IsAlive(const Target* target) {
    return target && !target->IsDead();
}

float AttackAiBehaviour::GetProfit() {
    const Target* lastAimedAt = Status().LastActualTarget() ? Status().LastActualTarget()->Target() : nullptr;
    if (!IsAlive(lastAimedAt) && !SearchTarget()) return Never;
    return DEFAULT_ATTACK_WEIGHT + (_active ? CURRENTLY_ACTIVE_WEIGHT : 0) + (Status().HasAmmo() ? 0 : NO_AMMO_WEIGHT);
}

void AttackAiBehaviour::OnActivate() {
    RefreshCurrentTarget();
    _active = true;
}

void AttackAiBehaviour::OnDeactivate() {
    PursuitAiBehaviour::OnDeactivate();
    _active = false;
}

void AttackAiBehaviour::Update(float) {
    RefreshCurrentTarget();
    RefreshSelectedWeapon();
    const Target* target = Status().PreferredTarget.Get();
    if (!IsAlive(target)) return SetFire(false, false);

    FollowCurrentTarget();
    // Weapons look at their triggers once a frame: a later step of a slow frame must not let go of them unseen.
    if (std::exchange(_frameOfTriggers, Time::FrameCount()) == Time::FrameCount()) return;
    const float distance = Distance(target->Position(), Transform().Position());
    const float ease = 1 - Difficulty();
    SetFire(WantsCannon(distance, ease), WantsMissile(distance, ease));
}

// ---- whom ----

/// He stays with a living enemy until another one is in his gun's sight, or nobody has been there for long.
void AttackAiBehaviour::RefreshCurrentTarget() {
    StatusData& status = Status();
    const float now = Time::Now();
    Target* next = status.PrimaryWeaponTarget() ? status.PrimaryWeaponTarget()->Target() : nullptr;
    if (next) _lastSeen = now;
    const bool hasNobody = !IsAlive(next) && !IsAlive(status.PreferredTarget.Get());
    if (hasNobody || now - _lastSeen > LAST_SEEN_DEADLINE) {
        next = SearchTarget();
        _lastSeen = now;
    }
    if (!IsAlive(next) || next == status.PreferredTarget.Get() || !IsBetterThanCurrent(*next)) return;
    status.PreferredTarget = next;
    _lastTargetUpdate = now;
}

bool AttackAiBehaviour::IsBetterThanCurrent(const Target& other) const {
    constexpr float ClearlyBetter = 1.2f,
                    Loyalty = 10;  // seconds for which he takes no other than a clearly better one
    const Target* current = Status().PreferredTarget.Get();
    return !IsAlive(current) || Time::Now() - _lastTargetUpdate > Loyalty ||
           GetPriority(other) > ClearlyBetter * std::max(GetPriority(*current), 0.0f);
}

/// The most promising one; none if nobody is worth it.
Target* AttackAiBehaviour::SearchTarget() const {
    const bool sparesPeople = float(_roomManager.PassedSeconds()) < (1 - Difficulty()) * IGNORE_PLAYERS_TIME;
    Target* best = nullptr;
    float bestPriority = 0;
    for (const Ref<Target>& candidate : _targetsManager.GetEnemiesToTarget(SelfTarget())) {
        if (candidate.Get() == &SelfTarget() || !candidate->Unit()) continue;
        if (sparesPeople && candidate->UserId() > 0 && !IsBot(*candidate)) continue;
        const float priority = GetPriority(*candidate);
        if (priority <= bestPriority) continue;
        best = candidate.Get();
        bestPriority = priority;
    }
    return best;
}

bool AttackAiBehaviour::IsBot(const Target& target) const {
    const auto owner = _roomManager.TryGetPlayer(target.UserId());
    return owner && owner->IsBot();
}

float AttackAiBehaviour::GetPriority(const Target& candidate) const {
    constexpr float Weight = 15, StructureWeight = 10, ShipWeight = 3.5f, UfoWeight = -10;
    constexpr int UfoTeam = 2;
    const float difficulty = Difficulty();
    const float range = Status().SecondaryWeapon() ? Status().SecondaryWeapon()->Range() : 0;
    const float nearness = Clamp01(range * range / std::max(SqrDistanceTo(candidate.Position()), 1.0f));
    const float escort = candidate.Unit()->Data()->Status().DangerValue;

    float priority = Weight * ((IsBot(candidate) ? 1 - difficulty : 0) + Keenness(difficulty) * nearness - escort);
    const bool isOfShip = candidate.Type() == TargetType::Structure || candidate.Type() == TargetType::Static;
    if (isOfShip && _roomManager.GameMode() == VessikRoomType::Mothership) {
        priority += ShipWeight;  // that is what the battle is about
    } else if (candidate.Type() == TargetType::Structure) {
        priority += (0.5f - difficulty) * StructureWeight;
    }
    if (candidate.TeamId() == UfoTeam) priority += UfoWeight;
    return priority;
}

// ---- with what ----

/// Rockets against structures, missiles against all else and when the rockets are gone. It goes by whom he is after:
/// what a weapon sees changes with the weapon, and he would go on changing it.
void AttackAiBehaviour::RefreshSelectedWeapon() {
    using enum ProjectileBehaviourType;
    const StatusData& status = Status();
    const Target* target = status.PreferredTarget.Get();
    const ProjectileBehaviourType wanted = target && target->Type() == TargetType::Structure ? Rocket : Missile;

    const StatusData::WeaponRef& selected = status.SecondaryWeapon();
    if (selected && selected->Behaviour() == wanted && (*status.WeaponStatus.Find(selected))->HaveAmmo()) return;

    const StatusData::WeaponRef* choice = nullptr;
    for (const StatusData::WeaponRef& weapon : status.Weapons) {
        if ((*status.WeaponStatus.Find(weapon))->TotalAmmo() <= 0) continue;
        if (weapon->Behaviour() == wanted || weapon->Behaviour() == Missile) choice = &weapon;
        if (weapon->Behaviour() == wanted) break;
    }
    // Selecting the same one again would start its lock anew in every step.
    if (choice && *choice != selected) _unit.Parts().Inventory->SelectSecondaryWeapon(*choice);
}

bool AttackAiBehaviour::WantsCannon(float distance, float ease) const {
    constexpr float RangeLost = 0.5f, DelayAdded = 2;  // by the worst pilot
    const Weapon* cannon = Status().PrimaryWeapon().get();
    return cannon && Status().PrimaryWeaponTarget() && distance <= cannon->Range() * (1 - RangeLost * ease) &&
           Time::Now() - _lastFireCannon >= cannon->FireDelay() * (1 + DelayAdded * ease);
}

/// Nothing but a missile can lock on; a rocket flies where the nose points. He can't aim bombs.
static bool IsAimed(const Weapon& weapon, const TargetInfo& target) {
    constexpr float RocketAim = 2 / DegreesPerRadian;
    switch (weapon.Behaviour()) {
        case ProjectileBehaviourType::Missile:
            return target.IsLockedSecondary();
        case ProjectileBehaviourType::Rocket:
            return target.VisualAngle <= RocketAim;
        default:
            return false;
    }
}

bool AttackAiBehaviour::WantsMissile(float distance, float ease) const {
    constexpr float RocketRange = 2500;
    constexpr float RangeLost = 0.25f, DelayAdded = 2.5f;  // by the worst pilot
    const Weapon* weapon = Status().SecondaryWeapon().get();
    const TargetInfo* target = Status().SecondaryWeaponTarget().get();
    if (!weapon || !target || !IsAimed(*weapon, *target)) return false;
    const float range = weapon->Behaviour() == ProjectileBehaviourType::Missile ? weapon->Range() : RocketRange;
    return distance <= range * (1 - RangeLost * ease) &&
           Time::Now() - _lastFireMissile >= weapon->FireDelay() * (1 + DelayAdded * ease);
}

void AttackAiBehaviour::SetFire(bool cannon, bool missiles) {
    Input().SetFireCannon(*this, cannon);
    Input().SetFireMissiles(*this, missiles);
    if (cannon) _lastFireCannon = Time::Now();
    if (missiles) _lastFireMissile = Time::Now();
}

}  // namespace Corvane::Falvora::Units
