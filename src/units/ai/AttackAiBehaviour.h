#pragma once

#include "units/ai/PursuitAiBehaviour.h"

namespace Corvane::Falvora::Units {

/// Chooses the most promising enemy, pursues him and fires. A poor pilot opens fire later and more seldom, prefers
/// other computer pilots and structures, and leaves people alone at the start of a battle. While the player's automatic
/// fire is on, all pilots' guns fire by themselves, too.
class AttackAiBehaviour : public PursuitAiBehaviour {
public:
    AttackAiBehaviour(Unit& unit, IBotDifficulty& bots, TargetsManager& targetsManager, RoomManager& roomManager)
        : PursuitAiBehaviour(unit, bots, targetsManager), _roomManager(roomManager) {}

    float GetProfit() override;
    void Update(float dt) override;
    void OnActivate() override;
    void OnDeactivate() override;

private:
    static constexpr float IGNORE_PLAYERS_TIME = 30;  // seconds, by the worst pilot
    static constexpr float DEFAULT_ATTACK_WEIGHT = 20;
    static constexpr float CURRENTLY_ACTIVE_WEIGHT = 10;
    static constexpr float NO_AMMO_WEIGHT = -300;
    static constexpr float LAST_SEEN_DEADLINE = 10;  // seconds

    void RefreshCurrentTarget();
    bool IsBetterThanCurrent(const Target& other) const;
    Target* SearchTarget() const;
    float GetPriority(const Target& candidate) const;
    bool IsBot(const Target& target) const;
    void RefreshSelectedWeapon();
    bool WantsCannon(float distance, float ease) const;
    bool WantsMissile(float distance, float ease) const;
    void SetFire(bool cannon, bool missiles);

    RoomManager& _roomManager;
    float _lastFireMissile = 0, _lastFireCannon = 0;
    int _frameOfTriggers = -1;  // in which he last decided whether to fire
    float _lastSeen = 0;        // when somebody was last in the gun's sight, or searched for
    float _lastTargetUpdate = 0;
    bool _active = false;
};

}  // namespace Corvane::Falvora::Units
