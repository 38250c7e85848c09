/*
 * Finds upgrade points by their own key or by an item group. Only the way from group to key is
 * stored here; the points themselves are read from the static data each time.
 */
#include "data/tables/UpgradePointsTable.h"

namespace Corvane::Falvora::Services {

void UpgradePointsTable::Initialize() {
    for (auto& [key, points] : _staticServer.UpgradePoints()) {
        // Assignment overwrites, so if two kinds of points list the same group, the later one
        // counts.
        for (int group : points->GroupKeys) _groupToPoints[group] = key;
    }
    SetInitialized();
}

std::shared_ptr<const UpgradePoints> UpgradePointsTable::GetPoints(int pointsId) const {
    return _staticServer.UpgradePoints().At(pointsId);
}

std::shared_ptr<const UpgradePoints> UpgradePointsTable::TryGetPoints(int pointsId) const {
    auto* points = _staticServer.UpgradePoints().Find(pointsId);
    return points ? *points : nullptr;
}

std::shared_ptr<const UpgradePoints> UpgradePointsTable::GetPointsByGroup(int itemGroupId) const {
    const int* key = _groupToPoints.Find(itemGroupId);
    // A group that isn't known gives null, and so does every group before Initialize.
    return key ? GetPoints(*key) : nullptr;
}

}  // namespace Corvane::Falvora::Services
