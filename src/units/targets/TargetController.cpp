#include "units/targets/TargetController.h"

#include <algorithm>
#include <limits>

#include "battle/BattleUnitsHolder.h"
#include "battle/TargetsManager.h"
#include "core/scene/GameLayers.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

namespace Corvane::Falvora::Units {

// ---- what the weapons can do ----

static bool IsGuided(const Weapon* weapon) {
    return weapon && weapon->Behaviour() == ProjectileBehaviourType::Missile;
}

float TargetController::RangeOf(const Weapon* weapon) {
    const bool isLimited = IsGuided(weapon) || (weapon && weapon->Behaviour() == ProjectileBehaviourType::Cannon);
    return isLimited ? weapon->Range() : std::numeric_limits<float>::max();
}

float TargetController::LockTimeOf(const Weapon* weapon) {
    constexpr float AtOnce = 0.00001f;
    return IsGuided(weapon) ? std::max(weapon->LockTime(), AtOnce) : AtOnce;
}

int TargetController::LockCountOf(const Weapon* weapon) {
    return IsGuided(weapon) ? weapon->LockCount() : 1;
}

float TargetController::LockConeOf(const Weapon* weapon) {
    constexpr float TenDegrees = 0.17453294f;
    return IsGuided(weapon) ? weapon->LockCone() : TenDegrees;
}

bool TargetController::IsInViewOfWeapon(const Weapon* weapon, const TargetInfo& target) const {
    return weapon && target.VisualAngle < LockConeOf(weapon);
}

// ---- following the battle ----

void TargetController::Init(TargetsManager& targetsManager, BattleUnitsHolder& battleUnitsHolder) {
    _targetsManager = &targetsManager;
    _battleUnitsHolder = &battleUnitsHolder;
}

void TargetController::OnUnitInitialized(Units::Unit&) {
    for (const Ref<Target>& target : _targetsManager->AllTargets()) AddTarget(*target);
    _targetsManager->OnTargetAdded.Subscribe(this, &TargetController::AddTarget);
    _targetsManager->OnTargetRemoved.Subscribe(this, &TargetController::RemoveTarget);
    Status().OnPrimaryWeaponSelected.Subscribe(this, &TargetController::OnPrimaryWeaponSelected);
    Status().OnSecondaryWeaponSelected.Subscribe(this, &TargetController::OnSecondaryWeaponSelected);
    OnSecondaryWeaponSelected(nullptr, Status().SecondaryWeapon());
}

void TargetController::AddTarget(Target& target) {
    const auto info = std::make_shared<TargetInfo>(&target);
    _allTargets.push_back(info);
    Unit()->EventsManager().AddTarget(info);
}

void TargetController::RemoveTarget(Target& target) {
    if (&target == ThisTarget()) return;
    const auto found = std::find_if(_allTargets.begin(), _allTargets.end(),
                                    [&](const TargetRef& info) { return info->Target() == &target; });
    if (found != _allTargets.end()) RemoveTargetInfo(*found);
}

void TargetController::RemoveTargetInfo(TargetRef info) {
    for (TargetList* list : {&_allTargets, &_lockingPrimary.targets, &_lockingSecondary.targets})
        std::erase(*list, info);
    if (Status().PrimaryWeaponTarget() == info) Status().SetPrimaryWeaponTarget(nullptr);
    if (Status().SecondaryWeaponTarget() == info) Status().SetSecondaryWeaponTarget(nullptr);
    Unit()->EventsManager().RemoveTarget(info);
}

void TargetController::Clear() {
    while (!_allTargets.empty()) RemoveTargetInfo(_allTargets.back());
}

void TargetController::OnPrimaryWeaponSelected(const StatusData::WeaponRef&, const StatusData::WeaponRef&) {
    ClearProgress(_lockingPrimary);
}

void TargetController::OnSecondaryWeaponSelected(const StatusData::WeaponRef&, const StatusData::WeaponRef& current) {
    ClearProgress(_lockingSecondary);
    _lockingSecondary.targets.clear();
    _canLockOnSecondary = IsGuided(current.get());
}

// ---- seeing ----

void TargetController::OnFrame() {
    if (_allTargets.empty()) return;
    if (_updateIndex >= _allTargets.size()) _updateIndex = 0;
    const Vector3 position = GetViewpoint();
    const TargetRef inTurn = _allTargets[_updateIndex++];
    UpdateTarget(inTurn, position);
    if (Status().PrimaryWeaponTarget() != inTurn) UpdateTarget(Status().PrimaryWeaponTarget(), position);
    if (Status().SecondaryWeaponTarget() != inTurn) UpdateTarget(Status().SecondaryWeaponTarget(), position);
    UpdateTargetLocks();
}

static bool IsBehindObstacle(const Target& target, const Vector3& from, const Vector3& toTarget) {
    constexpr float OwnBody = 10;  // m that the ray leaves out
    const float length = Length(toTarget) - OwnBody;
    if (length <= 0) return false;
    const Vector3 direction = Normalize(toTarget);
    return bool(Physics::Raycast(from + direction * OwnBody, direction, length, GameLayers::Solid, Triggers::Ignore,
                                 &target.Object()));
}

void TargetController::UpdateTarget(TargetRef info, const Vector3& position) {
    const Target* target = info ? info->Target() : nullptr;
    if (!target) return;
    const Vector3 toTarget = target->GetCenterPosition() - position;
    info->Obstacle = IsBehindObstacle(*target, position, toTarget);
    UpdateTargetVisibility(*info, toTarget);
    UpdateWeaponTargets(info);
    if (!IsEnemy(*target)) return;
    UpdateTargetLockingStatus(_lockingPrimary, info, WeaponLockCountPrimary());
    UpdateTargetLockingStatus(_lockingSecondary, info, _canLockOnSecondary ? WeaponLockCountSecondary() : 0);
}

void TargetController::UpdateTargetVisibility(TargetInfo& info, const Vector3& toTarget) const {
    info.VisualAngle = AngleDegrees(GetForwardDirection(), toTarget) * 0.017453292f;
    info.Distance = Length(toTarget);
    info.SetUnderCrosshairPrimary(info.Distance <= WeaponRangePrimary() &&
                                  IsInViewOfWeapon(Status().PrimaryWeapon().get(), info));
    const float range = WeaponRangeSecondary();
    info.SetUnderCrosshairSecondary(info.Distance <= range && IsInViewOfWeapon(Status().SecondaryWeapon().get(), info));
    info.UnderCrosshairSecondaryHalfRange = info.UnderCrosshairSecondary() && info.Distance <= range / 2;
}

/// What a weapon aims at from now on. On equal angles the present one stays.
static TargetController::TargetRef ChooseWeaponTarget(const TargetController::TargetRef& present,
                                                      const TargetController::TargetRef& seen, bool canBeAimedAt) {
    if (present == seen) return canBeAimedAt ? seen : nullptr;
    return canBeAimedAt && (!present || seen->VisualAngle < present->VisualAngle) ? seen : present;
}

void TargetController::UpdateWeaponTargets(const TargetRef& info) {
    const Target& target = *info->Target();
    const bool isOpen = !info->Obstacle && target.Alive() && !target.Hidden && IsEnemy(target);
    StatusData& status = Status();
    status.SetPrimaryWeaponTarget(
        ChooseWeaponTarget(status.PrimaryWeaponTarget(), info, isOpen && info->UnderCrosshairPrimary()));
    status.SetSecondaryWeaponTarget(
        ChooseWeaponTarget(status.SecondaryWeaponTarget(), info, isOpen && info->UnderCrosshairSecondary()));
}

/// What is no unit, such as a waypoint, is nobody's enemy.
bool TargetController::IsEnemy(const Target& target) const {
    return target.Unit() && !target.IsAllyTo(*Unit());
}

// ---- locking ----

/// First come, first served.
void TargetController::UpdateTargetLockingStatus(Locking& locking, const TargetRef& info, int places) {
    const bool isSeen = (*info.*locking.isUnderCrosshair)() && !info->Obstacle;
    if (!isSeen) {
        if (std::erase(locking.targets, info) > 0) (*info.*locking.clearProgress)();
    } else if (std::ssize(locking.targets) < places && std::ranges::count(locking.targets, info) == 0) {
        locking.targets.push_back(info);
    }
}

void TargetController::UpdateTargetLocks() {
    for (const TargetRef& info : _lockingPrimary.targets)
        info->LockTargetPrimary(Time::Delta() / WeaponLockTimePrimary());
    for (const TargetRef& info : _lockingSecondary.targets)
        info->LockTargetSecondary(Time::Delta() / WeaponLockTimeSecondary());
}

void TargetController::TryForceLockTarget(const TargetRef& info) {
    const Target* target = info ? info->Target() : nullptr;
    const Units::Unit* player = _battleUnitsHolder->Player();
    if (!target || !target->Unit() || !player || target->IsAllyTo(*player)) return;
    ForceLock(_lockingPrimary, info);
    if (_canLockOnSecondary) ForceLock(_lockingSecondary, info);
}

void TargetController::ForceLock(Locking& locking, const TargetRef& info) {
    if (std::ranges::count(locking.targets, info) > 0 || !(*info.*locking.isUnderCrosshair)()) return;
    ClearProgress(locking);
    locking.targets = {info};
}

void TargetController::ClearProgress(const Locking& locking) {
    for (const TargetRef& info : _allTargets) (*info.*locking.clearProgress)();
}

TargetController::TargetRef TargetController::GetAnyLockingTarget() const {
    if (!_lockingPrimary.targets.empty()) return _lockingPrimary.targets.front();
    return _lockingSecondary.targets.empty() ? nullptr : _lockingSecondary.targets.front();
}

TargetController::TargetRef TargetController::GetFirstLockedTarget() const {
    const auto found = std::ranges::find_if(_lockingSecondary.targets, &TargetInfo::IsLockedSecondary);
    return found == _lockingSecondary.targets.end() ? nullptr : *found;
}

bool TargetController::HasLockedSecondary(const Target* target) const {
    const auto isLocked = [&](const TargetRef& info) { return info->IsLockedSecondary() && info->Target() == target; };
    return std::ranges::any_of(_lockingSecondary.targets, isLocked);
}

TargetController::TargetList TargetController::GetLockedTargetsSecondary() const {
    TargetList locked;
    std::ranges::copy_if(_lockingSecondary.targets, std::back_inserter(locked), &TargetInfo::IsLockedSecondary);
    return locked;
}

int TargetController::GetLocketTargetsCountSecondary() const {
    return int(std::ranges::count_if(_lockingSecondary.targets, &TargetInfo::IsLockedSecondary));
}

int TargetController::GetLockedAndProgressTargetsCountSecondary() const {
    const auto hasBegun = [](const TargetRef& info) { return info->LockingProgressSecondary() > 0; };
    return int(std::ranges::count_if(_lockingSecondary.targets, hasBegun));
}

}  // namespace Corvane::Falvora::Units
