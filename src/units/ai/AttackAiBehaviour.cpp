#include "units/ai/AttackAiBehaviour.h"

#include "units/inventory/UnitInventory.h"
#include "units/targets/TargetInfo.h"

namespace Corvane::Falvora::Units {

static bool IsAlive(const Target* target) {
    return target && !target->IsDead();
}

float AttackAiBehaviour::GetProfit() {
    if (!IsAlive(LastAimedAt()) && !SearchTarget()) return Never;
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

Target* AttackAiBehaviour::LastAimedAt() const {
    return Status().LastActualTarget() ? Status().LastActualTarget()->Target() : nullptr;
}

void AttackAiBehaviour::RefreshCurrentTarget() {
    constexpr float ClearlyBetter = 1.2f,
                    Loyalty = 10;  // seconds for which he takes no other than a clearly better one
    StatusData& status = Status();
    const float now = Time::Now();

    Target* target = LastAimedAt();
    if (target && status.PrimaryWeaponTarget() && status.PrimaryWeaponTarget()->Target() == target) _lastSeen = now;
    const bool hasNobody = !IsAlive(target) && !IsAlive(status.PreferredTarget.Get());
    if (hasNobody || now - _lastSeen > LAST_SEEN_DEADLINE) target = SearchTarget();
    if (target == status.PreferredTarget.Get()) return;

    const bool isLoyal =
        _lastTargetPriority * ClearlyBetter >= _currentTargetPriority && now - _lastTargetUpdate <= Loyalty;
    const bool isAdrift =
        hasNobody && !IsAlive(Assistant().CurrentTarget());  // he would circle where the last one fell
    if (isLoyal && !isAdrift) return;
    _lastTargetPriority = std::exchange(_currentTargetPriority, 0);
    _lastTargetUpdate = now;
    status.PreferredTarget = target;
}

Target* AttackAiBehaviour::SearchTarget() {
    _lastSeen = Time::Now();
    const float difficulty = Difficulty();
    const bool sparesPeople = float(_roomManager.PassedSeconds()) < (1 - difficulty) * IGNORE_PLAYERS_TIME;

    Target* best = nullptr;
    _currentTargetPriority = 0;
    for (const Ref<Target>& candidate : _targetsManager.GetEnemiesToTarget(SelfTarget())) {
        if (candidate.Get() == &SelfTarget() || !candidate->Unit()) continue;
        const auto owner = _roomManager.TryGetPlayer(candidate->UserId());
        const bool isBot = owner && owner->IsBot();
        if (sparesPeople && candidate->UserId() > 0 && !isBot) continue;
        const float priority = GetPriority(*candidate, isBot, difficulty);
        if (priority <= _currentTargetPriority) continue;
        best = candidate.Get();
        _currentTargetPriority = priority;
    }
    return best;
}

float AttackAiBehaviour::GetPriority(const Target& candidate, bool isBot, float difficulty) const {
    constexpr float Weight = 15, StructureWeight = 10, UfoWeight = -10;
    constexpr int UfoTeam = 2;
    const float range = Status().SecondaryWeapon() ? Status().SecondaryWeapon()->Range() : 0;
    const float nearness = Clamp01(range * range / std::max(SqrDistanceTo(candidate.Position()), 1.0f));
    const float escort = candidate.Unit()->Data()->Status().DangerValue;

    float priority = Weight * ((isBot ? 1 - difficulty : 0) + Keenness(difficulty) * nearness - escort);
    if (candidate.Type() == TargetType::Structure) priority += (0.5f - difficulty) * StructureWeight;
    if (candidate.TeamId() == UfoTeam) priority += UfoWeight;
    return priority;
}

// ---- with what ----

/// Rockets against structures, missiles against all else and when the rockets are gone.
void AttackAiBehaviour::RefreshSelectedWeapon() {
    using enum ProjectileBehaviourType;
    const StatusData& status = Status();
    const Target* target = status.SecondaryWeaponTarget() ? status.SecondaryWeaponTarget()->Target() : nullptr;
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

bool AttackAiBehaviour::WantsMissile(float distance, float ease) const {
    constexpr float UnguidedRange = 2500;
    constexpr float RangeLost = 0.25f, DelayAdded = 2.5f;  // by the worst pilot
    const Weapon* weapon = Status().SecondaryWeapon().get();
    const TargetInfo* target = Status().SecondaryWeaponTarget().get();
    if (!weapon || !target || !target->IsLockedSecondary()) return false;
    const float range = weapon->Behaviour() == ProjectileBehaviourType::Missile ? weapon->Range() : UnguidedRange;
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
