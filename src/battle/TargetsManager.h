#pragma once

#include <span>
#include <vector>

#include "core/Namespaces.h"
#include "engine/base/Dictionary.h"
#include "engine/base/Math.h"

namespace Corvane::Falvora {

inline namespace Services {
class RoomManager;
}

inline namespace Units {
class Target;
}

inline namespace Battle {

/// Everything in the battle that can be aimed at, by team.
class TargetsManager {
public:
    using TargetList = std::vector<Ref<Target>>;

    explicit TargetsManager(RoomManager& room) : _roomManager(room) {}

    // Each target does this for itself.
    void AddTarget(Target& target);
    void RemoveTarget(Target& target);

    /// In the order in which they came.
    const TargetList& AllTargets() const { return _allTargets; }
    int TargetsCount() const { return int(_allTargets.size()); }
    /// In a battle without teams everybody, the asking target included.
    const TargetList& GetEnemiesToTeam(int teamId);
    const TargetList& GetEnemiesToTarget(const Target& target);
    /// The asking target included.
    const TargetList& GetAlliesToTeam(int teamId) { return _targetsByTeam[teamId]; }
    const TargetList& GetAlliesToTarget(const Target& target);
    /// None if nobody is left. The dead don't count, nor do the exceptions.
    Target* GetNearestEnemyTo(const Target* target, std::span<const Ref<Target>> exceptions = {});
    Target* GetNearestEnemyTo(const Vector3& point, const Target& target, std::span<const Ref<Target>> exceptions = {});
    /// The first of that user, or none.
    Target* GetTargetById(int id) const;

    Event<Target&> OnTargetAdded;
    Event<Target&> OnTargetRemoved;

private:
    TargetList& EnemiesOf(int teamId);

    TargetList _allTargets;
    Dictionary<int, TargetList> _targetsByTeam;
    Dictionary<int, TargetList> _enemiesToTeam;
    RoomManager& _roomManager;
};

}  // namespace Battle
}  // namespace Corvane::Falvora
