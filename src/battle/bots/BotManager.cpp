#include "battle/bots/BotManager.h"

#include <algorithm>
#include <numbers>

#include "battle/entities/NetworkRoles.h"
#include "battle/entities/TaurelEntityGuarantor.h"
#include "battle/spawning/SpawnManager.h"
#include "data/TimeManager.h"
#include "data/rooms/DynamicServerStub.h"
#include "engine/base/Random.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora::Battle {

BotManager::BotManager(PlayerProfile& profile, BattleSettings& battleSettings, RoomManager& roomManager,
                       IRoomNetworkManager& roomNetworkManager, IEntitiesCreator& entityCreator,
                       BattleUnitsHolder& unitsHolder, SpawnManager& spawnManager, TimeManager& timer)
    : _roomManager(roomManager),
      _entityCreator(entityCreator),
      _spawnManager(spawnManager),
      _timer(timer),
      _unitsHolder(unitsHolder),
      _battleSettings(battleSettings),
      _profile(profile) {
    _entityCreator.OnUnitCreated.Subscribe(this, &BotManager::OnUnitCreated);
    roomNetworkManager.OnBotsListReceived.Subscribe(this, &BotManager::OnBotsListReceived);
    _roomManager.OnPlayerLeft.Subscribe(this, &BotManager::OnPlayerLeft);
    if (_roomManager.Started()) {
        OnBattleStart();
    } else {
        _roomManager.OnBattleStart.Subscribe(this, &BotManager::OnBattleStart);
    }
}

void BotManager::OnBattleStart() {
    _roomManager.OnBattleStart.Unsubscribe(this, &BotManager::OnBattleStart);
    CreatePatrolPoints();
    if (!_battleSettings.Online) {
        ForceBotSpawns();
    } else if (_currentBotData) {
        OnBotsListReceived(_currentBotData);  // it may have come too early
    }
}

void BotManager::CreatePatrolPoints() {
    constexpr int Count = 12;
    constexpr float Radius = 2000, Height = 1400, Tilt = 200;  // m
    for (int i = 0; i < Count; ++i) {
        const float angle = 2 * std::numbers::pi_v<float> * float(i) / Count;
        SceneObject& point = World::Current().Create("AiPatrolPoint " + std::to_string(i + 1));
        point.SetPosition({Radius * std::cos(angle), Height + Tilt * std::sin(angle), Radius * std::sin(angle)});
        _patrolPoints.push_back(&point);
    }
}

// ---- whom this client flies ----

void BotManager::ForceBotSpawns() {
    if (!_battleSettings.Online) OnBotsListReceived(DynamicServerStub::GetBotsList(_roomManager.AllProfiles()));
}

void BotManager::OnBotsListReceived(const std::shared_ptr<BotsData>& bots) {
    if (_spawnsBlocked) return;
    _currentBotData = bots;
    for (const BotData& bot : bots->Bots)
        if (!BotHasUnits(bot.Id)) TakeOver(bot.Id);

    std::vector<int> dropped;
    for (auto& [botId, bot] : _units)
        if (!IsListed(botId)) dropped.push_back(botId);
    for (int botId : dropped) {
        const Ref<Unit> unit = _units.Find(botId)->unit;
        _units.Remove(botId);
        if (unit) LetGo(*unit);
    }
}

bool BotManager::IsListed(int botId) const {
    return _currentBotData && std::ranges::count(_currentBotData->Bots, botId, &BotData::Id) > 0;
}

void BotManager::TakeOver(int botId) {
    const auto bot = _roomManager.TryGetPlayer(botId);
    if (!bot || bot->Aircrafts().empty()) return;
    if (Unit* flying = _unitsHolder.GetAnyUnitOf(botId)) return Steer(*flying);
    RequestSpawn(*bot, Random::Shared().Element(bot->Aircrafts())->Id(), _roomManager.RespawnTime());
}

void BotManager::OnPlayerLeft(const RoomManager::ProfileRef& participant) {
    const Bot* bot = _units.Find(participant->Id());
    if (!bot) return;
    if (const Ref<Unit> unit = bot->unit) {
        unit->EventsManager().OnDestroyed.Unsubscribe(this, &BotManager::OnBotDestroyed);
        unit->EventsManager().Destroy(*unit);
    }
    _units.Remove(participant->Id());
}

// ---- their aircraft ----

void BotManager::RequestSpawn(const BattleProfile& bot, int aircraftId, float delay) {
    const int request = ++_requestCount;
    _units[bot.Id()] = {nullptr, request};
    _timer.SetAnonymFor(delay, {this, [this, request, aircraftId, botId = bot.Id(), team = bot.Team()] {
                                    const Bot* waiting = _units.Find(botId);
                                    if (waiting && waiting->request == request) SpawnUnit(aircraftId, botId, team);
                                }});
}

void BotManager::SpawnUnit(int aircraftId, int botId, int team) {
    if (_roomManager.Started() && !_entityCreator.Initialized()) {
        constexpr float AskAgain = 0.5f;  // seconds; the battle link doesn't stand yet
        RequestSpawn(*_roomManager.GetPlayer(botId), aircraftId, AskAgain);
    } else if (_roomManager.Started()) {
        _spawnManager.Spawn(aircraftId, UnitControlType::AircraftBot, botId, team);
    } else {
        _units.Remove(botId);
    }
}

void BotManager::OnUnitCreated(Unit& unit) {
    const bool isFlownHere = unit.Data()->Status().controlType == UnitControlType::AircraftBot;
    const bool hasLeftMeanwhile = isFlownHere && !_roomManager.OnlinePlayersIDs().contains(unit.UserId());
    if (hasLeftMeanwhile) return unit.EventsManager().Destroy(unit);
    if (_units.Contains(unit.UserId())) return Steer(unit);
    const bool isDroppedMeanwhile = isFlownHere && unit.UserId() > 0;  // nobody lists the UFO
    if (isDroppedMeanwhile) LetGo(unit);
}

/// Either his new aircraft, or the one that he flew under the last master.
void BotManager::Steer(Unit& unit) {
    _units[unit.UserId()] = {&unit};
    unit.EventsManager().OnDestroyed.Unsubscribe(this, &BotManager::OnBotDestroyed);
    unit.EventsManager().OnDestroyed.Subscribe(this, &BotManager::OnBotDestroyed);
    if (unit.Data()->Status().IsUnderControl) return;
    // Only the last master knows where he came into the battle, and outnumbered pilots flee there.
    SpawnPoint* home = unit.SpawnedAt() ? nullptr : _spawnManager.GetSpawnPoint(unit.TeamId());
    if (home) unit.OnSpawn(*home);  // which nobody hears, as he isn't flown here yet
    ChangeControl(unit, UnitControlType::AircraftBot, true);
}

/// Another client flies him from now on, if he is on the battle link at all.
void BotManager::LetGo(Unit& unit) {
    unit.EventsManager().OnDestroyed.Unsubscribe(this, &BotManager::OnBotDestroyed);
    if (unit.Get<TaurelEntityGuarantor>()) ChangeControl(unit, UnitControlType::AircraftRemote, false);
}

void BotManager::OnBotDestroyed(Unit& unit) {
    unit.EventsManager().OnDestroyed.Unsubscribe(this, &BotManager::OnBotDestroyed);
    const Bot* known = _units.Find(unit.UserId());
    const bool hasAnother = known && known->unit.Get() != &unit;  // so the server has ended this one
    if (hasAnother || !IsListed(unit.UserId())) return;
    const auto bot = _roomManager.GetPlayer(unit.UserId());
    const int chosen = std::clamp(bot->ActiveItem(), 0, int(bot->Aircrafts().size()) - 1);
    RequestSpawn(*bot, bot->Aircrafts()[chosen]->Id(), _roomManager.RespawnTime());
}

// ---- how good they are ----

float BotManager::GetRealBotDifficulty(const BattleProfile& botProfile) {
    constexpr float Step = 0.2f;
    return Step * float(botProfile.DeathCount()) - Step * float(botProfile.KillCount());
}

float BotManager::CalculateDifficultyOfBot(int botId) {
    using enum VessikRoomType;
    const VessikRoomType mode = _battleSettings.Mode;
    if (mode == WeaponTesting || mode == PathFlight || mode == InitialTutorial || botId == _profile.Id()) return 1;
    if (const float* fixed = _botDifficultyOverride.Find(botId)) return *fixed;

    const float byRating = Clamp01(float(_profile.Mmr() - EASY_MMR) / (HARD_MMR - EASY_MMR));
    const auto bot = _roomManager.TryGetPlayer(botId);
    if (_profile.Mmr() < NOVICE_TO_MATCHMAKING_MMR) return Clamp01(byRating + NoviceBonus(bot.get()));
    if (botId < 1) return byRating;
    return bot ? Clamp01(byRating + GetRealBotDifficulty(*bot)) : 1;
}

/// A novice gets better teammates, and everybody eases off when he dies.
float BotManager::NoviceBonus(const BattleProfile* bot) const {
    constexpr float ForTeammates = 0.6f, WidestSwing = 1.3f, ForEachDeath = -0.24f, ForEachKill = 0.15f;
    const float weakness = float(NOVICE_TO_MATCHMAKING_MMR - _profile.Mmr()) / NOVICE_TO_MATCHMAKING_MMR;
    const auto player = _roomManager.GetPlayer();

    float bonus = 0;
    if (bot) {
        const float swing = std::max(0.0f, WidestSwing - weakness);
        bonus = std::clamp(GetRealBotDifficulty(*bot), -swing, swing);
        if (bot->Team() == player->Team()) bonus += ForTeammates * weakness;
    }
    return bonus + ForEachDeath * float(player->DeathCount()) + ForEachKill * float(player->KillCount());
}

}  // namespace Corvane::Falvora::Battle
