#pragma once

#include "battle/BattleUnitsHolder.h"
#include "battle/events/KillType.h"
#include "core/Updater.h"
#include "data/rooms/RoomManager.h"
#include "data/tables/ChestsTable.h"
#include "data/tables/WeaponTable.h"
#include "services/analytics/AnalyticsReports.h"

namespace Corvane::Falvora {

inline namespace Services {
class BattlePerformanceMetrics;
}

inline namespace Utilities {
class PerformanceMetrics;
}

inline namespace Battle {

class BattleEventsCenter;
class BotManager;

/// Reports how one battle goes for the player: the steps of his very first one, each of his deaths, the result, and how
/// smoothly it ran. Who leaves early is reported when the battle's scene ends.
class BattleAnalyticsCenter : public Tracked, public IUpdatable {
public:
    static constexpr const char* NONE = "none";
    static constexpr float TIMER_LOG_PERIOD = 30;  // seconds between the timed steps of the first battle

    BattleAnalyticsCenter(BattleEventsCenter& battleEvents, BotManager& botManager, PlayerProfile& profile,
                          Updater& updater, RoomManager& room, BattleUnitsHolder& unitsHolder,
                          BattleSettings& battleSettings, AnalyticsService& analytics, ChestsTable& chests,
                          WeaponTable& weapons);
    void SetPeroformanceMetrics(BattlePerformanceMetrics& battlePerformance, PerformanceMetrics& perfrmanceMetrics);
    void Dispose();
    void Update(float deltaTime) override;

    std::string GetCauseOfDeath(const HitData& finalBlow) const;
    std::string GetChestsNames(const UserBattleResult* selfResults) const;

private:
    void OnPlayerUpdated(Unit* prev, Unit& current);
    void StopWatching(Unit& player);
    void OnPlayerSpawn(Unit&) { LogStep("fb_spawn"); }
    void OnPlayerOutgoingHit(const HitRef&) { LogStepOnce(_firstHit, "fb_first_damage"); }
    void OnProjectileCreated(Projectile& projectile);
    void OnKill(Unit& victim, int killerId, const std::vector<int>& assists, KillType type);
    void OnBattleFinished(const std::shared_ptr<BattleResult>& result);

    void LogStep(const std::string& step);
    void LogStepOnce(bool& isDue, const std::string& step);
    void LogDeath(Unit& victim);
    /// No result: the player has left.
    void LogResults(const BattleResult* result);
    void AddUpLives(FinishedBattle& report) const;
    int CountBots(const BattleResult* result) const;
    void LogPerformance();

    bool _firstShoot = true, _firstHit = true, _firstKill = true;  // still to be reported
    float _timer = 0;
    float _lastTimerLog = 0;

    AnalyticsService& _analytics;
    BattleSettings& _battleSettings;
    BattleUnitsHolder& _unitsHolder;
    BattleEventsCenter& _battleEvents;
    RoomManager& _room;
    PlayerProfile& _profile;
    BotManager& _botManager;
    ChestsTable& _chests;
    WeaponTable& _weapons;
    BattlePerformanceMetrics* _battlePerformance = nullptr;
    PerformanceMetrics* _performance = nullptr;
};

}  // namespace Battle
}  // namespace Corvane::Falvora
