#include "battle/modes/TeamDeathmatchBattle.h"

#include "battle/spawning/SpawnManager.h"
#include "core/extensions/NumberExtensions.h"
#include "data/rooms/DynamicServerStub.h"

namespace Corvane::Falvora::Battle {

TeamDeathmatchBattle::TeamDeathmatchBattle(MothershipTable& mothershipTable, StructureTable& structureTable,
                                           AirDefenceTable& airDefenceTable, IEntitiesCreator& entityCreator,
                                           SpawnManager& spawnManager, Updater& updater, RoomManager& roomManager,
                                           BattleUnitsHolder& unitsHolder, BattleSettings& battleSettings,
                                           PlayerProfile& playerProfile)
    : BattleLifecycleManager(battleSettings, unitsHolder, entityCreator, spawnManager, roomManager, playerProfile),
      _mothershipTable(mothershipTable),
      _structureTable(structureTable),
      _airDefenceTable(airDefenceTable),
      _motherships({MOTHERSHIP_OWNER_0_ID, MOTHERSHIP_OWNER_1_ID}, unitsHolder, roomManager),
      _airDefence({AIR_DEFENCE_OWNER_0_ID, AIR_DEFENCE_OWNER_1_ID}, unitsHolder, roomManager) {
    updater.StartUpdate(this);
}

// ---- motherships and air defence ----

void TeamDeathmatchBattle::OnRoomReady() {
    for (int team : SceneEntities::Teams) {
        _roomManager.RegisterFakeUser(DynamicServerStub::CreateMothershipPlayer(_motherships.OwnerOf(team), team,
                                                                                _mothershipTable, _structureTable));
    }
    for (int team : SceneEntities::Teams) RegisterAirDefenceOwner(team);
    BattleLifecycleManager::OnRoomReady();
}

void TeamDeathmatchBattle::RegisterAirDefenceOwner(int team) {
    std::vector<int> keys;
    for (const GroundUnitSpawnPoint* point : _spawnManager.GetAllGroundUnitSpawnPointsFor(team))
        keys.push_back(point->AirDefenceKey);
    _roomManager.RegisterFakeUser(
        DynamicServerStub::CreateAirDefencePlayer(_airDefence.OwnerOf(team), team, _airDefenceTable, keys));
}

void TeamDeathmatchBattle::UpdateSceneEntities() {
    if (_roomManager.MasterClient() == RoomManager::UNDEFINED_MASTER_CLIENT || _spawnsBlocked) return;

    _motherships.AssignControl(UnitControlType::MothershipStatic);
    _airDefence.AssignControl();
    if (!_roomManager.IsMaster()) return;
    for (int team : SceneEntities::Teams) {
        SpawnMothership(team);
        SpawnAirDefence(team);
    }
}

void TeamDeathmatchBattle::SpawnMothership(int team) {
    const auto owner = _roomManager.GetPlayer(_motherships.OwnerOf(team));
    const auto& item = owner->Motherships().at(0);
    if (_entityCreator.FindMadeOf(item)) return;
    _spawnManager.SpawnMothership(item, _roomManager.GetNpcLevel(), UnitControlType::MothershipStatic, owner->Id(),
                                  team);
}

void TeamDeathmatchBattle::SpawnAirDefence(int team) {
    const auto owner = _roomManager.GetPlayer(_airDefence.OwnerOf(team));
    const auto& items = owner->AirDefences();
    if (!items.empty() && _entityCreator.FindMadeOf(items.front())) return;  // they are made together
    for (auto& item : items) _spawnManager.SpawnAirDefence(item, _roomManager.GetNpcLevel(), owner->Id(), team);
}

// ---- the end ----

void TeamDeathmatchBattle::Update(float deltaTime) {
    _updateTimer += deltaTime;
    if (_updateTimer < UPDATE_TICK) return;
    _updateTimer -= UPDATE_TICK;
    CheckOfflineEnd();
}

void TeamDeathmatchBattle::CheckOfflineEnd() {
    if (_battleSettings.Online || !_roomManager.Started()) return;
    if (_roomManager.RemainingSeconds() <= 0 || HighestTeamScore() >= _roomManager.GetCountToWin())
        _roomManager.FinishOffline();
}

int TeamDeathmatchBattle::HighestTeamScore() {
    for (auto& [team, total] : _teamResultsCache) total = 0;
    int highest = 0;
    for (auto& participant : _roomManager.AllProfiles()) {
        int& total = _teamResultsCache[participant->Team()];
        total = IntExtensions::SaturatedSum(total, _roomManager.GetPlayerScore(*participant));
        highest = std::max(highest, total);
    }
    return highest;
}

}  // namespace Corvane::Falvora::Battle
