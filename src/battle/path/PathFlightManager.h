#pragma once

#include "battle/BattleUnitsHolder.h"
#include "battle/path/PathFlightRoute.h"

namespace Corvane::Falvora::Battle {

/// The map's routes of checkpoints, and how far each user has come on his.
class PathFlightManager : public Component {
public:
    void Init(BattleUnitsHolder& unitsHolder) { _battleManager = &unitsHolder; }

    /// Its user has already passed so many of the route's checkpoints. Nobody flies a route that isn't there.
    void RegisterUnit(Unit& unit, int routeIndex, int passed = 0);
    /// The checkpoint that is next for him; none if he flies no route.
    PathFlightPoint* GetActualPoint(int userId) const;
    static PathFlightPoint& GetActualPoint(const PathFlightRoute& route, int pointIndex) {
        return *route.Points.at(pointIndex);
    }

    int PrefferedRoute = -1;  // the one for everybody; -1 if the map has none

    Event<Unit&, PathFlightPoint&> OnUnitPassedPoint;

    void OnCreate() override;
    void OnFrame() override;
    static void Describe(Type<PathFlightManager>& type);

private:
    struct Progress {
        Ref<PathFlightRoute> route;
        int pointIndex = 0;
        PathFlightPoint& Point() const { return GetActualPoint(*route, pointIndex); }
    };

    void Pass(Unit& unit, Progress& progress);

    std::vector<Ref<PathFlightRoute>> _routes;
    float _distanceToHit = 50;  // m
    BattleUnitsHolder* _battleManager = nullptr;
    Dictionary<int, Progress> _registratedUsers;  // by user id
};

}  // namespace Corvane::Falvora::Battle
