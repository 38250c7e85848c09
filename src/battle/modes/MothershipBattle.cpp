#include "battle/modes/MothershipBattle.h"

#include "data/rooms/DynamicServerStub.h"

namespace Corvane::Falvora::Battle {

MothershipBattle::MothershipBattle(MothershipTable& mothershipTable, StructureTable& structureTable,
                                   IEntitiesCreator& entityCreator, SpawnManager& spawnManager,
                                   RoomManager& roomManager, BattleUnitsHolder& unitsHolder,
                                   BattleSettings& battleSettings, PlayerProfile& playerProfile)
    : BattleLifecycleManager(battleSettings, unitsHolder, entityCreator, spawnManager, roomManager, playerProfile),
      _mothershipTable(mothershipTable),
      _structureTable(structureTable),
      _motherships({MOTHERSHIP_OWNER_0_ID, MOTHERSHIP_OWNER_1_ID}, unitsHolder, roomManager) {}

void MothershipBattle::OnRoomReady() {
    for (int team : SceneEntities::Teams) {
        _roomManager.RegisterFakeUser(DynamicServerStub::CreateMothershipPlayer(_motherships.OwnerOf(team), team,
                                                                                _mothershipTable, _structureTable));
    }
    BattleLifecycleManager::OnRoomReady();
}

void MothershipBattle::UpdateSceneEntities() {
    _motherships.AssignControl(UnitControlType::MothershipBot);
    if (!_roomManager.IsMaster()) return;
    for (int team : SceneEntities::Teams) CreateMothership(team);
}

/// Its route tells it where it is.
void MothershipBattle::CreateMothership(int team) {
    const auto owner = _roomManager.GetPlayer(_motherships.OwnerOf(team));
    const auto& item = owner->Motherships().at(0);
    if (_entityCreator.FindMadeOf(item)) return;
    Unit& unit = _entityCreator.CreateMothership(owner->Id(), 0, item, MothershipModel::FlyingFortressCarrier,
                                                 UnitControlType::MothershipBot, ZeroVector, NoRotation);
    unit.Data()->Status().TeamId = team;
}

}  // namespace Corvane::Falvora::Battle
