#pragma once

#include "battle/BattleLifecycleManager.h"
#include "battle/modes/SceneEntities.h"
#include "core/Updater.h"
#include "data/tables/EquipmentTables.h"

namespace Corvane::Falvora::Battle {

/// Two teams, each with a mothership that stays where it is and with air defence. Offline it ends the battle itself,
/// when the time is up or a team has the points.
class TeamDeathmatchBattle : public BattleLifecycleManager, public IUpdatable {
public:
    static constexpr int MOTHERSHIP_OWNER_0_ID = -10;
    static constexpr int MOTHERSHIP_OWNER_1_ID = -20;
    static constexpr int AIR_DEFENCE_OWNER_0_ID = -100;
    static constexpr int AIR_DEFENCE_OWNER_1_ID = -200;
    static constexpr float UPDATE_TICK = 0.5f;  // seconds from one look at clock and points to the next

    TeamDeathmatchBattle(MothershipTable& mothershipTable, StructureTable& structureTable,
                         AirDefenceTable& airDefenceTable, IEntitiesCreator& entityCreator, SpawnManager& spawnManager,
                         Updater& updater, RoomManager& roomManager, BattleUnitsHolder& unitsHolder,
                         BattleSettings& battleSettings, PlayerProfile& playerProfile);

    void Update(float deltaTime) override;

protected:
    void OnRoomReady() override;
    void UpdateSceneEntities() override;

private:
    void RegisterAirDefenceOwner(int team);
    void SpawnMothership(int team);
    void SpawnAirDefence(int team);
    void CheckOfflineEnd();
    int HighestTeamScore();

    MothershipTable& _mothershipTable;
    StructureTable& _structureTable;
    AirDefenceTable& _airDefenceTable;
    float _updateTimer = 0;
    SceneEntities _motherships, _airDefence;
    Dictionary<int, int> _teamResultsCache;  // points by team
};

}  // namespace Corvane::Falvora::Battle
