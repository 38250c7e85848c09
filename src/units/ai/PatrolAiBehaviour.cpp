/*
 * Keeps one waypoint as the goal and draws another at random when it is reached. The low fixed bid
 * lets more urgent behaviours win, except in weapon testing.
 */
#include "units/ai/PatrolAiBehaviour.h"

#include "engine/base/Random.h"

namespace Corvane::Falvora::Units {

float PatrolAiBehaviour::GetProfit() {
    return _mode == VessikRoomType::WeaponTesting ? Always : DEFAULT_PATROL_WEIGHT;
}

void PatrolAiBehaviour::OnActivate() {
    constexpr float Throttle = 0.5f;
    FlightAiBehaviour::OnActivate();
    // Forgotten first, because PickWaypoint leaves the old one in place when it finds no
    // candidate.
    _target = nullptr;
    SetEngine(Throttle);
    PickWaypoint();
}

void PatrolAiBehaviour::Update(float) {
    if (!IsAhead(_target)) PickWaypoint();
    Assistant().SetTarget(_target.Get());
}

bool PatrolAiBehaviour::IsAhead(const Ref<SceneObject>& waypoint) const {
    return waypoint && SqrDistanceTo(waypoint->Position()) > POW2_DISTANCE;
}

void PatrolAiBehaviour::PickWaypoint() {
    Waypoints candidates;
    for (const Ref<SceneObject>& waypoint : _waypoints)
        if (IsAhead(waypoint)) candidates.push_back(waypoint);
    // The waypoint just reached is no candidate, being too near. If all are too near, the old goal
    // stays and the next step tries again.
    if (!candidates.empty()) _target = Random::Shared().Element(candidates);
}

}  // namespace Corvane::Falvora::Units
