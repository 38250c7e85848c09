#pragma once

#include "data/VessikRoomType.h"
#include "units/ai/FlightAiBehaviour.h"

namespace Corvane::Falvora::Units {

/// Flies from one waypoint to any other while there is nothing better to do; on the weapon range always.
class PatrolAiBehaviour : public FlightAiBehaviour {
public:
    using Waypoints = std::vector<Ref<SceneObject>>;

    PatrolAiBehaviour(Unit& unit, IBotDifficulty& bots, Waypoints waypoints, VessikRoomType mode)
        : FlightAiBehaviour(unit, bots), _waypoints(std::move(waypoints)), _mode(mode) {}

    float GetProfit() override;
    void Update(float dt) override;
    void OnActivate() override;

private:
    static constexpr float DEFAULT_PATROL_WEIGHT = 10;
    static constexpr float POW2_DISTANCE = 2500;  // within 50 m a waypoint is reached

    bool IsAhead(const Ref<SceneObject>& waypoint) const;
    void PickWaypoint();

    Waypoints _waypoints;
    Ref<SceneObject> _target;
    VessikRoomType _mode;
};

}  // namespace Corvane::Falvora::Units
