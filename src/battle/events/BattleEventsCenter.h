#pragma once

#include <optional>
#include <set>
#include <vector>

#include "battle/BattleUnitsHolder.h"
#include "battle/events/KillType.h"
#include "data/rooms/RoomManager.h"
#include "data/tables/EquipmentTables.h"
#include "data/tables/ItemKeyMapper.h"
#include "data/tables/WeaponTable.h"

namespace Corvane::Falvora::Battle {

class BotManager;
class PathFlightManager;
class PathFlightPoint;

/// Turns what happens in a battle into the events that count: kills, assists, streaks and the like. Of each, one client
/// tells the server: mostly he who flies the victim. Statistics change only when an event comes back, offline at once.
class BattleEventsCenter : public Tracked {
public:
    static constexpr float CANNON_FIRING_TIME = 3;  // seconds for which one who has hit counts as shooting
    static constexpr float STREAK_RESET_TIME = Model::LongestStreakPause;

    void Init(BattleUnitsHolder& unitsHolder, PlayerProfile& profile, ItemKeyMapper& keyMapper,
              StructureTable& structureTable, AirDefenceTable& airDefenceTable, WeaponTable& weaponTable,
              PathFlightManager& pathFlightManager, BotManager& botsManager, RoomManager& roomManager,
              IBattleEventsSyncronizer& dynamicServer);

    /// Of that one unit, not of its user.
    int GetKillsCount(const Unit& unit) const { return GetKillsCount(unit.Data()); }
    int GetKillsCount(const std::shared_ptr<UnitData>& unit) const;
    // The player's kills since his last death.
    int SelfCannonStreak() const { return _selfCannonStreak; }
    int SelfMissileStreak() const { return _selfMissileStreak; }

    /// Every death, on every client: the victim, the killer's id, the ids of all others who have hit it.
    Event<Unit&, int, const std::vector<int>&, KillType> OnKill;
    /// An event has come back and is counted for that participant.
    Event<const RoomManager::ProfileRef&, BattleEvent> OnPlayerEvent;

private:
    struct KillWeaponInfo {
        std::shared_ptr<const WeaponStaticData> Weapon;  // none for a collision and the like
        Model::TableId TableId = Model::TableId::None;
        int WeaponKey = 0;

        bool KilledByWeapon() const { return WeaponKey > 0; }
        std::optional<ProjectileBehaviourType> Behaviour() const;
    };

    class PlayerStreakInfo {
    public:
        int KillStreak = 0, AssistStreak = 0;

        void OnKill() { Continue(KillStreak, _lastKillTime); }
        void OnAssist() { Continue(AssistStreak, _lastAssistTime); }
        void OnUnitDeath() { KillStreak = AssistStreak = 0; }

    private:
        static void Continue(int& streak, float& lastTime);
        float _lastKillTime = 0, _lastAssistTime = 0;
    };

    /// All that is known of one death.
    struct Death {
        Unit& victim;
        int victimId, killerId;
        std::shared_ptr<UnitData> killer;  // its unit may be gone; none if it hasn't reached this game
        std::vector<int> assists;
        KillWeaponInfo weapon;

        bool IsSelfKill() const { return victimId == killerId; }
        /// Motherships count, too.
        bool IsOfAircraft() const { return victim.AircraftData() || victim.MothershipData(); }
        KillType Type() const;
    };

    void Send(BattleEvent event, int source);
    void Send(BattleEvent event, int source, int target);
    bool IsEnabled(BattleEvent event) const;
    bool IsFlownHere(const Unit& unit) const;
    void OnBattleEvent(const std::shared_ptr<BattleEventData>& data);

    void OnUnitAdded(Unit& unit);
    void OnUnitDie(Unit& victim);
    void ProcessDeath(const Death& death);
    Death Examine(Unit& victim) const;
    std::shared_ptr<UnitData> LastUnitOf(int userId) const;
    KillWeaponInfo FindWeapon(int key) const;
    float LastCannonHitTime(Unit& shooter) const;

    void UpdateStreaks(const Death& death);
    void ContinueSelfStreak(int& streak, BattleEvent first);
    /// True if the victim had shot down his killer before.
    bool UpdateRevengeTable(const Death& death);
    void SendBasicKillEvents(const Death& death);
    void SendConditionalKillEvents(const Death& death);
    void SendWeaponKillEvent(const Death& death);
    bool HasAnybodyKilled() const;
    void CheckFirstBlood(const Death& death);
    void SendStructureKillEvents(const Death& death);

    void OnProjectileCreated(Projectile& projectile);
    void OnProjectileRemoved(Projectile& projectile);
    void OnProjectileTargetChanged(Projectile& projectile, Target* previous, Target* current);
    void OnUnitPassedPoint(Unit& unit, PathFlightPoint& point);
    void OnBattleFinished(const std::shared_ptr<BattleResult>& result);

    Dictionary<int, int> _luredMissiles;          // away from each user since his last reward for it
    bool _firstBlood = true;                      // is still to be had
    int _firstKiller = 0;                         // as the server has counted; 0: none yet, or before the player came
    std::set<std::pair<int, int>> _revengeTable;  // killer and victim, until the victim has paid him back
    Dictionary<std::shared_ptr<UnitData>, int> _killsCount;
    Dictionary<int, PlayerStreakInfo> _streakInfo;  // by user id
    int _selfCannonStreak = 0, _selfMissileStreak = 0;

    IBattleEventsSyncronizer* _network = nullptr;
    RoomManager* _roomManager = nullptr;
    BotManager* _botsManager = nullptr;
    WeaponTable* _weaponTable = nullptr;
    StructureTable* _structureTable = nullptr;
    AirDefenceTable* _airDefenceTable = nullptr;
    ItemKeyMapper* _keyMapper = nullptr;
    PlayerProfile* _profile = nullptr;
    BattleUnitsHolder* _unitsHolder = nullptr;
};

}  // namespace Corvane::Falvora::Battle
