#include "battle/TargetsManager.h"

#include <algorithm>
#include <limits>

#include "data/rooms/RoomManager.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora::Battle {

void TargetsManager::AddTarget(Target& target) {
    const int team = target.TeamId();
    EnemiesOf(team);
    _allTargets.push_back(&target);
    _targetsByTeam[team].push_back(&target);
    for (auto& [otherTeam, enemies] : _enemiesToTeam)
        if (otherTeam != team) enemies.push_back(&target);
    OnTargetAdded(target);
}

void TargetsManager::RemoveTarget(Target& target) {
    const Ref<Target> removed = &target;
    std::erase(_allTargets, removed);
    std::erase(_targetsByTeam[target.TeamId()], removed);
    for (auto& [otherTeam, enemies] : _enemiesToTeam) std::erase(enemies, removed);
    OnTargetRemoved(target);
}

/// Made by the first who belongs to the team or asks for its enemies: till then nobody belonged to it.
TargetsManager::TargetList& TargetsManager::EnemiesOf(int teamId) {
    TargetList* enemies = _enemiesToTeam.Find(teamId);
    return enemies ? *enemies : _enemiesToTeam.Add(teamId, _allTargets);
}

const TargetsManager::TargetList& TargetsManager::GetEnemiesToTeam(int teamId) {
    const TargetList& enemies = EnemiesOf(teamId);
    return _roomManager.TeamsEnabled() ? enemies : _allTargets;
}

const TargetsManager::TargetList& TargetsManager::GetEnemiesToTarget(const Target& target) {
    return GetEnemiesToTeam(target.TeamId());
}

const TargetsManager::TargetList& TargetsManager::GetAlliesToTarget(const Target& target) {
    return GetAlliesToTeam(target.TeamId());
}

Target* TargetsManager::GetNearestEnemyTo(const Target* target, std::span<const Ref<Target>> exceptions) {
    return target ? GetNearestEnemyTo(target->Position(), *target, exceptions) : nullptr;
}

Target* TargetsManager::GetNearestEnemyTo(const Vector3& point, const Target& target,
                                          std::span<const Ref<Target>> exceptions) {
    Target* nearest = nullptr;
    float nearestDistance = std::numeric_limits<float>::max();
    for (const Ref<Target>& enemy : GetEnemiesToTarget(target)) {
        if (enemy->IsDead() || enemy.Get() == &target) continue;
        if (std::find(exceptions.begin(), exceptions.end(), enemy) != exceptions.end()) continue;
        const float distance = LengthSquared(enemy->Position() - point);
        if (distance >= nearestDistance) continue;
        nearest = enemy.Get();
        nearestDistance = distance;
    }
    return nearest;
}

Target* TargetsManager::GetTargetById(int id) const {
    for (const Ref<Target>& target : _allTargets)
        if (target->Unit() && target->UserId() == id) return target.Get();
    return nullptr;
}

}  // namespace Corvane::Falvora::Battle
