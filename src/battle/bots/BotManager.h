#pragma once

#include "battle/BattleUnitsHolder.h"
#include "battle/IBotDifficulty.h"
#include "data/rooms/RoomManager.h"
#include "units/IEntitiesCreator.h"

namespace Corvane::Falvora {

class TimeManager;

inline namespace Battle {

class SpawnManager;

/// Brings the computer pilots that this client flies into the battle, again after every death, and says how good each
/// is. Online the server tells which they are; offline it is all of the room.
class BotManager : public Tracked, public IBotDifficulty {
public:
    // The player's rating.
    static constexpr int NOVICE_TO_MATCHMAKING_MMR = 200;  // below it he is helped
    static constexpr int EASY_MMR = 50;
    static constexpr int HARD_MMR = 500;

    BotManager(PlayerProfile& profile, BattleSettings& battleSettings, RoomManager& roomManager,
               IRoomNetworkManager& roomNetworkManager, IEntitiesCreator& entityCreator, BattleUnitsHolder& unitsHolder,
               SpawnManager& spawnManager, TimeManager& timer);

    /// By the player's rating, and by how he and that pilot have fared in this battle.
    float CalculateDifficultyOfBot(int botId) override;
    /// Who loses gets better, who wins gets worse.
    static float GetRealBotDifficulty(const BattleProfile& botProfile);

    bool IsBot(int userId) const { return _roomManager.GetPlayer(userId)->IsBot(); }
    /// This client flies him, whether he is in the air or waits for his next aircraft.
    bool BotHasUnits(int userId) const { return _units.Contains(userId); }
    /// A circle around the middle of the world; none before the battle's start.
    const std::vector<Ref<SceneObject>>& PatrolPoints() const { return _patrolPoints; }

    // For the tutorial.
    void SetSpawnsBlocked(bool blocked) { _spawnsBlocked = blocked; }
    /// Offline only: all computer pilots of the room.
    void ForceBotSpawns();
    /// It may lie beyond 0 to 1.
    void SetBotDifficultyOverride(int botId, float difficulty) { _botDifficultyOverride[botId] = difficulty; }
    void ClearBotDifficultyOverrides() { _botDifficultyOverride.Clear(); }

private:
    struct Bot {
        Ref<Unit> unit;   // none while he waits
        int request = 0;  // the one for his next aircraft; earlier ones no longer count
    };

    void OnBattleStart();
    void CreatePatrolPoints();
    void OnBotsListReceived(const std::shared_ptr<BotsData>& bots);
    bool IsListed(int botId) const;
    void TakeOver(int botId);
    void RequestSpawn(const BattleProfile& bot, int aircraftId, float delay);
    void SpawnUnit(int aircraftId, int botId, int team);
    void OnUnitCreated(Unit& unit);
    void Steer(Unit& unit);
    void LetGo(Unit& unit);
    void OnBotDestroyed(Unit& unit);
    void OnPlayerLeft(const RoomManager::ProfileRef& participant);
    float NoviceBonus(const BattleProfile* bot) const;

    RoomManager& _roomManager;
    IEntitiesCreator& _entityCreator;
    SpawnManager& _spawnManager;
    TimeManager& _timer;
    BattleUnitsHolder& _unitsHolder;
    BattleSettings& _battleSettings;
    PlayerProfile& _profile;

    Dictionary<int, Bot> _units;  // by user id
    int _requestCount = 0;
    std::vector<Ref<SceneObject>> _patrolPoints;
    Dictionary<int, float> _botDifficultyOverride;
    std::shared_ptr<BotsData> _currentBotData;
    bool _spawnsBlocked = false;
};

}  // namespace Battle
}  // namespace Corvane::Falvora
