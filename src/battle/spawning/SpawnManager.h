#pragma once

#include "battle/BattleLifecycleManager.h"
#include "battle/TargetsManager.h"
#include "battle/spawning/SpawnGroup.h"
#include "core/Initializable.h"
#include "data/BattleSettings.h"
#include "services/analytics/AnalyticsService.h"
#include "services/application/AbTestsService.h"
#include "units/IEntitiesCreator.h"

namespace Corvane::Falvora::Battle {

/// Brings units into the battle at the map's spawn points. Its object holds a `SpawnGroup` for each game mode.
class SpawnManager : public Component, public Initializable {
public:
    void Init(AnalyticsService& analytics, BattleSettings& battleSettings, TargetsManager& targets,
              BattleLifecycleManager& battleLifecycleManager, IEntitiesCreator& entitiesManager,
              AbTestsService& abTestsService, RoomManager& roomManager);
    /// Takes the points of the battle's mode. Without a spawn point it isn't `Initialized`.
    void Initialize() override;

    /// One of the user's aircraft, as soon as there is a free point; nothing any more once the battle is over.
    void Spawn(int aircraftId, UnitControlType controlType, int userId, int teamId);
    /// The first point of that team with nobody near it, from that place in their order on and round to it; or none. A
    /// negative team may use all.
    AircraftSpawnPoint* GetSpawnPoint(int team, std::size_t first = 0) const;

    /// At the team's first point for one; nothing if there is none.
    void SpawnMothership(std::shared_ptr<Mothership> mothership, int level, UnitControlType controlType, int id,
                         int team);
    /// At the first of the team's points on the ground that is left. Each serves once.
    void SpawnAirDefence(std::shared_ptr<AirDefence> airDefence, int level, int id, int team);
    std::vector<GroundUnitSpawnPoint*> GetAllGroundUnitSpawnPointsFor(int team) const;

    // The tutorial may say what the player flies and where he begins.
    void OverridePlayerAircraft(std::shared_ptr<Aircraft> newAircraft) { _playerAircraftOverride = newAircraft; }
    void RemovePlayerAircraftOverride() { _playerAircraftOverride = nullptr; }
    bool HasAircraftOverride() const { return _playerAircraftOverride != nullptr; }
    void OverridePlayerSpawnPoint(SceneObject& place) { _playerSpawnPointOverride = &place; }
    void RemovePlayerSpawnPointOverride() { _playerSpawnPointOverride = nullptr; }

    Event<Unit&, SpawnPoint&> OnUnitSpawned;

    void OnCreate() override;
    static void Describe(Type<SpawnManager>& type);

private:
    static constexpr float MAX_SQR_DISTANCE = 250000;  // of 500 m
    static constexpr float SPREAD = 100;               // m around the point

    AircraftSpawnPoint& CreateDefaultPoint(const std::string& name, const Vector3& position, int team);
    bool IsFree(const SpawnPoint& point) const;
    std::size_t FirstPointFor(int userId, int team) const;
    Routine SpawnWhenFree(int aircraftId, UnitControlType controlType, int userId, int teamId);
    Unit& CreateAt(const SceneObject& place, int aircraftId, UnitControlType controlType, int userId);
    void SendIn(Unit& unit, SpawnPoint& point, int team);
    Routine Arrive(Ref<SpawnPoint> point, Ref<Unit> unit);

    std::vector<Ref<AircraftSpawnPoint>> _spawnPoints;
    std::vector<Ref<MothershipSpawnPoint>> _mothershipSpawnPoints;
    std::vector<Ref<GroundUnitSpawnPoint>> _groundUnitSpawnPoints;  // those that are still empty
    std::vector<Ref<SpawnPoint>> _takenPoints;                      // by aircraft that are still loading
    Dictionary<VessikRoomType, Ref<SpawnGroup>> _spawnGroups;
    TargetsManager* _targets = nullptr;
    IEntitiesCreator* _entitiesCreator = nullptr;
    BattleSettings* _battleSettings = nullptr;
    BattleLifecycleManager* _battleLifecycleManager = nullptr;
    AnalyticsService* _analytics = nullptr;
    AbTestsService* _abTestsService = nullptr;
    RoomManager* _roomManager = nullptr;
    std::shared_ptr<Aircraft> _playerAircraftOverride;
    Ref<SceneObject> _playerSpawnPointOverride;
};

}  // namespace Corvane::Falvora::Battle
