#include "battle/modes/UfoService.h"

#include "data/StaticGameConfig.h"
#include "data/tables/AircraftTable.h"

namespace Corvane::Falvora::Battle {

UfoService::UfoService(RoomManager& roomManager, SpawnManager& spawnManager, TimeManager& time,
                       AircraftTable& aircraftTable, IEntitiesCreator& units, Updater& updater,
                       IStaticDataAccessor& server, AnalyticsService& analytics)
    : _roomManager(roomManager),
      _spawnManager(spawnManager),
      _time(time),
      _aircraftTable(aircraftTable),
      _units(units),
      _analytics(analytics),
      _spawnPeriod(int(server.GameConfig()->Project.UfoRespawnInterval)),
      _nextSpawnTime(time.Seconds() + _spawnPeriod) {
    updater.StartUpdate(this);
    _units.OnUnitCreated.Subscribe(this, &UfoService::OnUnitCreated);
    _roomManager.OnBattleStart.Subscribe(this, &UfoService::OnBattleStart);
    _roomManager.OnPlayerBecameMaster.Subscribe(this, &UfoService::OnBecameMaster);
    _roomManager.OnPlayerCeasedToBeMaster.Subscribe(this, &UfoService::OnCeasedToBeMaster);
}

bool UfoService::IsUfo(const Unit& unit) {
    return unit.AircraftData() && unit.AircraftData()->Profile()->Key() == UFO_ITEM_ID;
}

void UfoService::OnBattleStart() {
    const auto saucer = _aircraftTable.GetDefaultAircraft(UFO_ITEM_ID, {});
    saucer->SetUpgradesTo(_roomManager.GetNpcLevel());

    auto pilot = std::make_shared<RoomUserData>();
    pilot->Name = "Krampus";
    pilot->Level = 1;
    pilot->Id = UFO_FAKE_USER_ID;
    pilot->IsBot = true;
    pilot->Team = UFO_TEAM;
    pilot->IsActive = true;
    pilot->RawInventory.Items = pilot->RawInventory.RootItems = {saucer->AsRawBattleData()};
    _roomManager.RegisterFakeUser(pilot);
}

void UfoService::Update(float) {
    if (!_roomManager.IsMaster() || !_roomManager.Started() || !_units.Initialized()) return;
    if (_isSpawned || _time.Seconds() <= _nextSpawnTime) return;
    _isSpawned = true;
    constexpr int AircraftFromTable = -1;
    _spawnManager.Spawn(AircraftFromTable, UnitControlType::AircraftBot, UFO_FAKE_USER_ID, UFO_TEAM);
}

void UfoService::OnUnitCreated(Unit& unit) {
    if (!IsUfo(unit)) return;
    _currentUfo = &unit;
    _isSpawned = true;
    unit.EventsManager().OnDestroyed.Subscribe(this, &UfoService::OnUfoDestroyed);
}

void UfoService::OnUfoDestroyed(Unit& unit) {
    if (&unit != _currentUfo.Get()) return;
    _isSpawned = false;
    _nextSpawnTime = _time.Seconds() + _spawnPeriod;
    unit.EventsManager().OnDestroyed.Unsubscribe(this, &UfoService::OnUfoDestroyed);
    _currentUfo = nullptr;
    _analytics.LogUfoDown();
}

void UfoService::OnBecameMaster() {
    _nextSpawnTime = _time.Seconds() + _spawnPeriod + HandOverSeconds;
}

void UfoService::OnCeasedToBeMaster() {
    if (_currentUfo) _currentUfo->EventsManager().Destroy(*_currentUfo);
}

}  // namespace Corvane::Falvora::Battle
