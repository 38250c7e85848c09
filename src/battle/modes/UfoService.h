#pragma once

#include "battle/spawning/SpawnManager.h"
#include "core/Updater.h"
#include "data/TimeManager.h"

namespace Corvane::Falvora::Battle {

/// At New Year an unarmed flying saucer crosses the battle, on nobody's side. The master client flies it, and sends a
/// new one some time after it has gone.
class UfoService : public Tracked, public IUpdatable {
public:
    static constexpr int UFO_ITEM_ID = 282;
    static constexpr int UFO_FAKE_USER_ID = -300;
    static constexpr int UFO_TEAM = 2;

    UfoService(RoomManager& roomManager, SpawnManager& spawnManager, TimeManager& time, AircraftTable& aircraftTable,
               IEntitiesCreator& units, Updater& updater, IStaticDataAccessor& server, AnalyticsService& analytics);

    static bool IsUfo(const Unit& unit);

    void Update(float deltaTime) override;

private:
    static constexpr int HandOverSeconds = 4;  // that a new master waits longer

    void OnBattleStart();
    void OnUnitCreated(Unit& unit);
    void OnUfoDestroyed(Unit& unit);
    void OnBecameMaster();
    void OnCeasedToBeMaster();

    RoomManager& _roomManager;
    SpawnManager& _spawnManager;
    TimeManager& _time;
    AircraftTable& _aircraftTable;
    IEntitiesCreator& _units;
    AnalyticsService& _analytics;
    int _spawnPeriod;             // seconds
    std::int64_t _nextSpawnTime;  // Unix seconds
    Ref<Unit> _currentUfo;
    bool _isSpawned = false;  // or on its way
};

}  // namespace Corvane::Falvora::Battle
