#include "battle/spawning/SpawnManager.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/scene/World.h"
#include "flight/PhysicalAircraft.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora::Battle {

void SpawnManager::Describe(Type<SpawnManager>& type) {
    type.Fields<&SpawnManager::_mothershipSpawnPoints, &SpawnManager::_groundUnitSpawnPoints>();
}

void SpawnManager::Init(AnalyticsService& analytics, BattleSettings& battleSettings, TargetsManager& targets,
                        BattleLifecycleManager& battleLifecycleManager, IEntitiesCreator& entitiesManager,
                        AbTestsService& abTestsService, RoomManager& roomManager) {
    _analytics = &analytics;
    _battleSettings = &battleSettings;
    _targets = &targets;
    _battleLifecycleManager = &battleLifecycleManager;
    _entitiesCreator = &entitiesManager;
    _abTestsService = &abTestsService;
    _roomManager = &roomManager;
}

// ---- the map's points ----

void SpawnManager::OnCreate() {
    for (auto& child : Object().Children()) {
        auto* group = child->Get<SpawnGroup>();
        if (!group) continue;
        if (_spawnGroups.Contains(group->GameMode()))
            throw InvalidOperationError("Duplicate group for " + EnumToText(group->GameMode()) + " mode.");
        _spawnGroups.Add(group->GameMode(), group);
    }
}

void SpawnManager::Initialize() {
    const bool isForBeginners = _battleSettings->Mode == VessikRoomType::BeginnerTdm;
    const auto mode = isForBeginners ? VessikRoomType::TeamDeathMatch : _battleSettings->Mode;
    if (auto* group = _spawnGroups.Find(mode)) {
        _spawnPoints = (*group)->SpawnPoints();
        _mothershipSpawnPoints = (*group)->MothershipSpawnPoints();
        _groundUnitSpawnPoints = (*group)->GroundUnitSpawnPoints();
    } else {
        _spawnPoints = {&CreateDefaultPoint("DefaultSpawnPoint0", {0, 1000, 0}, 0),
                        &CreateDefaultPoint("DefaultSpawnPoint1", {0, 1000, 1000}, 1)};
    }
    _initialized = !_spawnPoints.empty();
    OnInitialized();
}

AircraftSpawnPoint& SpawnManager::CreateDefaultPoint(const std::string& name, const Vector3& position, int team) {
    SceneObject& object = GetWorld().Create(name);
    object.SetPosition(position);
    auto& point = object.Add<AircraftSpawnPoint>();
    point.SetTeam(team);
    point.initialSpeed = 150;
    point.initialEnginePower = 0.5f;
    return point;
}

AircraftSpawnPoint* SpawnManager::GetSpawnPoint(int team, std::size_t first) const {
    std::vector<AircraftSpawnPoint*> points;
    for (auto& point : _spawnPoints)
        if (team < 0 || point->Team() == team) points.push_back(point.Get());
    for (std::size_t i = 0; i < points.size(); ++i) {
        AircraftSpawnPoint* point = points[(first + i) % points.size()];
        if (IsFree(*point)) return point;
    }
    return nullptr;
}

/// Those who come at the same moment on different devices don't see each other yet: so each tries another point first,
/// by his place among the ids of his team. It is another one in each battle, and every minute.
std::size_t SpawnManager::FirstPointFor(int userId, int team) const {
    constexpr int Minute = 60;
    const auto isBefore = [&](int id) { return id > 0 && id < userId && _roomManager->GetPlayerTeam(id) == team; };
    return std::ranges::count_if(_roomManager->OnlinePlayersIDs(), isBefore) + std::size_t(_roomManager->BattleId()) +
           std::size_t(_roomManager->PassedSeconds() / Minute);
}

bool SpawnManager::IsFree(const SpawnPoint& point) const {
    if (std::ranges::count(_takenPoints, &point, &Ref<SpawnPoint>::Get) > 0) return false;
    const Vector3 position = point.Object().Position();
    return std::ranges::all_of(_targets->AllTargets(), [&](const Ref<Target>& target) {
        return LengthSquared(target->Position() - position) >= MAX_SQR_DISTANCE;
    });
}

// ---- aircraft ----

void SpawnManager::Spawn(int aircraftId, UnitControlType controlType, int userId, int teamId) {
    StartRoutine(SpawnWhenFree(aircraftId, controlType, userId, teamId));
}

Routine SpawnManager::SpawnWhenFree(int aircraftId, UnitControlType controlType, int userId, int teamId) {
    AircraftSpawnPoint* point = nullptr;
    while (!point) {
        co_await NextFrame();
        if (!_battleLifecycleManager->Running()) co_return;
        point = GetSpawnPoint(teamId, FirstPointFor(userId, teamId));
    }
    const bool isElsewhere = controlType == UnitControlType::AircraftUser && _playerSpawnPointOverride;
    const SceneObject& place = isElsewhere ? *_playerSpawnPointOverride : point->Object();
    const Ref<Unit> unit = &CreateAt(place, aircraftId, controlType, userId);
    SendIn(*unit, *point, teamId);

    // Until it has started as a target, nothing else would keep the next one from appearing inside of it.
    const Ref<SpawnPoint> taken = _takenPoints.emplace_back(point);
    while (!unit.IsDestroyed() && !unit->Initialized()) co_await NextFrame();
    co_await NextFrame();
    std::erase(_takenPoints, taken);
}

/// Up to so far from the point, to any side, all from one draw.
static Vector3 RandomPointNear(const Vector3& point, float distance) {
    const double draw = Random::Shared().Next();
    const auto angle = [draw](double factor) {
        const double turns = draw * factor;
        return float((turns - std::floor(turns)) * 360 - 180);
    };
    return point + FromEulerDegrees(angle(1000), angle(1000000), 0) * Axis::Forward * (float(draw) * distance);
}

Unit& SpawnManager::CreateAt(const SceneObject& place, int aircraftId, UnitControlType controlType, int userId) {
    if (_playerAircraftOverride && controlType == UnitControlType::AircraftUser) {
        return _entitiesCreator->CreateUnit(userId, _playerAircraftOverride, controlType, place.Position(),
                                            place.Rotation());
    }
    return _entitiesCreator->CreateUnit(userId, aircraftId, controlType, RandomPointNear(place.Position(), SPREAD),
                                        place.Rotation());
}

// ---- what belongs to the map ----

void SpawnManager::SpawnMothership(std::shared_ptr<Mothership> mothership, int level, UnitControlType controlType,
                                   int id, int team) {
    const auto found = std::ranges::find(_mothershipSpawnPoints, team, &SpawnPoint::Team);
    if (found == _mothershipSpawnPoints.end()) return;
    MothershipSpawnPoint& point = **found;
    Unit& unit = _entitiesCreator->CreateMothership(id, level, std::move(mothership), point.Model(), controlType,
                                                    point.Object().Position(), point.Object().Rotation());
    SendIn(unit, point, team);
}

void SpawnManager::SpawnAirDefence(std::shared_ptr<AirDefence> airDefence, int level, int id, int team) {
    const auto found = std::ranges::find(_groundUnitSpawnPoints, team, &SpawnPoint::Team);
    if (found == _groundUnitSpawnPoints.end()) return Log::Error("There is no spawn point for air defence");
    GroundUnitSpawnPoint& point = **found;
    _groundUnitSpawnPoints.erase(found);
    Unit& unit = _entitiesCreator->CreateAirDefence(id, std::move(airDefence), level, point.Object().Position(),
                                                    point.Object().Rotation());
    SendIn(unit, point, team);
}

std::vector<GroundUnitSpawnPoint*> SpawnManager::GetAllGroundUnitSpawnPointsFor(int team) const {
    std::vector<GroundUnitSpawnPoint*> points;
    for (auto& point : _groundUnitSpawnPoints)
        if (point->Team() == team) points.push_back(point.Get());
    return points;
}

// ---- all units ----

void SpawnManager::SendIn(Unit& unit, SpawnPoint& point, int team) {
    unit.Data()->Status().TeamId = team;
    StartRoutine(Arrive(&point, &unit));
}

/// The unit's model and controllers take some frames.
Routine SpawnManager::Arrive(Ref<SpawnPoint> point, Ref<Unit> unit) {
    while (!unit.IsDestroyed() && !unit->Initialized()) co_await NextFrame();
    if (unit.IsDestroyed()) co_return;
    if (unit->Data()->Status().isLocalPlayer) {
        FlightInput& input = unit->Doll()->Get<PhysicalAircraft>()->AircraftInput();
        input.SuperCasual = _abTestsService->UseSuperCasualControls();
        if (_battleSettings->LogFirstBattle) _analytics->LogFirstBattleEvent("fb_spawn");
    }
    unit->OnSpawn(*point);
    OnUnitSpawned(*unit, *point);
}

}  // namespace Corvane::Falvora::Battle
