#pragma once

#include <vector>

#include "battle/spawning/SpawnPoint.h"
#include "data/VessikRoomType.h"

namespace Corvane::Falvora::Battle {

/// The spawn points of one game mode: all below its object, and further ones from elsewhere on the map.
class SpawnGroup : public Component {
public:
    VessikRoomType GameMode() const { return _mode; }
    const std::vector<Ref<AircraftSpawnPoint>>& SpawnPoints() const { return _spawnPoints; }
    const std::vector<Ref<MothershipSpawnPoint>>& MothershipSpawnPoints() const { return _mothershipSpawnPoints; }
    const std::vector<Ref<GroundUnitSpawnPoint>>& GroundUnitSpawnPoints() const { return _groundUnitSpawnPoints; }
    void SetActive(bool state);

    void OnValidate() override;
    static void Describe(Type<SpawnGroup>& type);

private:
    VessikRoomType _mode = VessikRoomType::All;
    std::vector<Ref<AircraftSpawnPoint>> _additionalPoints;
    std::vector<Ref<AircraftSpawnPoint>> _spawnPoints;
    std::vector<Ref<MothershipSpawnPoint>> _mothershipSpawnPoints;
    std::vector<Ref<GroundUnitSpawnPoint>> _groundUnitSpawnPoints;
};

}  // namespace Corvane::Falvora::Battle
