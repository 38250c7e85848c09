#include "battle/spawning/SpawnGroup.h"

namespace Corvane::Falvora::Battle {

void SpawnGroup::Describe(Type<SpawnGroup>& type) {
    type.Fields<&SpawnGroup::_mode, &SpawnGroup::_additionalPoints, &SpawnGroup::_spawnPoints,
                &SpawnGroup::_mothershipSpawnPoints, &SpawnGroup::_groundUnitSpawnPoints>();
}

template <class Point>
static std::vector<Ref<Point>> PointsBelow(const SceneObject& object) {
    const std::vector<Point*> points = object.GetAllBelow<Point>(true);
    return {points.begin(), points.end()};
}

void SpawnGroup::OnValidate() {
    _mothershipSpawnPoints = PointsBelow<MothershipSpawnPoint>(Object());
    _groundUnitSpawnPoints = PointsBelow<GroundUnitSpawnPoint>(Object());
    _spawnPoints = PointsBelow<AircraftSpawnPoint>(Object());
    _spawnPoints.insert(_spawnPoints.end(), _additionalPoints.begin(), _additionalPoints.end());
}

void SpawnGroup::SetActive(bool state) {
    Object().SetActive(state);
    for (auto& point : _additionalPoints) point->Object().SetActive(state);
}

}  // namespace Corvane::Falvora::Battle
