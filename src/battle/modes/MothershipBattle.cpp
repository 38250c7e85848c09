#include "battle/modes/MothershipBattle.h"

#include "data/rooms/DynamicServerStub.h"
#include "engine/anim/SplinePath.h"

namespace Corvane::Falvora::Battle {

MothershipBattle::MothershipBattle(MothershipTable& mothershipTable, StructureTable& structureTable,
                                   MothershipManager& routes, IEntitiesCreator& entityCreator,
                                   SpawnManager& spawnManager, RoomManager& roomManager, BattleUnitsHolder& unitsHolder,
                                   BattleSettings& battleSettings, PlayerProfile& playerProfile)
    : BattleLifecycleManager(battleSettings, unitsHolder, entityCreator, spawnManager, roomManager, playerProfile),
      _mothershipTable(mothershipTable),
      _structureTable(structureTable),
      _routes(routes),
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

/// The others show it where it is created until they hear how it moves along its route.
void MothershipBattle::CreateMothership(int team) {
    const auto owner = _roomManager.GetPlayer(_motherships.OwnerOf(team));
    const auto& item = owner->Motherships().at(0);
    if (_entityCreator.FindMadeOf(item)) return;
    const SplinePath& route = *_routes.GetRoute(team);
    Unit& unit = _entityCreator.CreateMothership(owner->Id(), 0, item, MothershipModel::FlyingFortressCarrier,
                                                 UnitControlType::MothershipBot, route.PointAt(0),
                                                 LookRotation(route.DirectionAt(0)));
    unit.Data()->Status().TeamId = team;
}

}  // namespace Corvane::Falvora::Battle
