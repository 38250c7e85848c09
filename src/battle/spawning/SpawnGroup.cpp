#include "battle/spawning/SpawnGroup.h"

namespace Corvane::Falvora::Battle {

void SpawnGroup::Describe(Type<SpawnGroup>& type) {
    type.Field<&SpawnGroup::_mode>("mode");
    type.Field<&SpawnGroup::_additionalPoints>("additionalPoints");
    type.Field<&SpawnGroup::_spawnPoints>("spawnPoints");
}

void SpawnGroup::OnValidate() {
    _spawnPoints.clear();
    for (AircraftSpawnPoint* point : Object().GetAllBelow<AircraftSpawnPoint>(true)) _spawnPoints.push_back(point);
    _spawnPoints.insert(_spawnPoints.end(), _additionalPoints.begin(), _additionalPoints.end());
}

void SpawnGroup::SetActive(bool state) {
    Object().SetActive(state);
    for (auto& point : _additionalPoints) point->Object().SetActive(state);
}

}  // namespace Corvane::Falvora::Battle
