#include "battle/path/PathFlightManager.h"

namespace Corvane::Falvora::Battle {

void PathFlightManager::Describe(Type<PathFlightManager>& type) {
    type.Fields<&PathFlightManager::_routes, &PathFlightManager::_distanceToHit>();
}

void PathFlightManager::OnCreate() {
    if (!_routes.empty()) PrefferedRoute = 0;
}

void PathFlightManager::RegisterUnit(Unit& unit, int routeIndex, int passed) {
    if (routeIndex < 0 || routeIndex >= std::ssize(_routes) || _routes[routeIndex]->Points.empty()) return;
    const Ref<PathFlightRoute>& route = _routes[routeIndex];
    const int count = int(route->Points.size());
    const Progress& progress = _registratedUsers[unit.UserId()] = {route, passed % count};
    if (!unit.Data()->Status().isLocalPlayer) return;
    for (int i = 0; i < count; ++i)
        route->Points[i]->SetState(i < passed ? PathPointState::Passed : PathPointState::Future);
    progress.Point().SetState(PathPointState::Current);
}

PathFlightPoint* PathFlightManager::GetActualPoint(int userId) const {
    const Progress* progress = _registratedUsers.Find(userId);
    return progress ? &progress->Point() : nullptr;
}

void PathFlightManager::OnFrame() {
    for (auto& [userId, progress] : _registratedUsers) {
        for (const Ref<Unit>& unit : _battleManager->GetUnitsById(userId)) {
            if (!unit || unit->Data()->Status().IsDead) continue;
            const Vector3 way = progress.Point().Transform().Position() - unit->Object().Position();
            if (LengthSquared(way) < _distanceToHit * _distanceToHit) Pass(*unit, progress);
        }
    }
}

void PathFlightManager::Pass(Unit& unit, Progress& progress) {
    const bool isShown = unit.Data()->Status().isLocalPlayer;
    if (isShown) progress.Point().SetState(PathPointState::Passed);
    OnUnitPassedPoint(unit, progress.Point());
    if (++progress.pointIndex == std::ssize(progress.route->Points)) progress.pointIndex = 0;
    if (isShown) progress.Point().SetState(PathPointState::Current);
}

}  // namespace Corvane::Falvora::Battle
