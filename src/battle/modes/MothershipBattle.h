#pragma once

#include "battle/BattleLifecycleManager.h"
#include "battle/modes/SceneEntities.h"
#include "data/tables/EquipmentTables.h"
#include "units/motherships/MothershipManager.h"

namespace Corvane::Falvora::Battle {

/// Two teams, each with a flying fortress that follows its route across the map.
class MothershipBattle : public BattleLifecycleManager {
public:
    static constexpr int MOTHERSHIP_OWNER_0_ID = -1;
    static constexpr int MOTHERSHIP_OWNER_1_ID = -2;

    MothershipBattle(MothershipTable& mothershipTable, StructureTable& structureTable, MothershipManager& routes,
                     IEntitiesCreator& entityCreator, SpawnManager& spawnManager, RoomManager& roomManager,
                     BattleUnitsHolder& unitsHolder, BattleSettings& battleSettings, PlayerProfile& playerProfile);

protected:
    void OnRoomReady() override;
    void UpdateSceneEntities() override;

private:
    void CreateMothership(int team);

    MothershipTable& _mothershipTable;
    StructureTable& _structureTable;
    MothershipManager& _routes;
    SceneEntities _motherships;
};

}  // namespace Corvane::Falvora::Battle
