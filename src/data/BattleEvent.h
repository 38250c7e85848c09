#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Model {

/// What happens in a battle and is counted, in the server's numbers. There is no 0.
enum class BattleEvent {
    ScoreKill = 1,
    Assist,
    Death,
    Checkpoint,
    CannonKill,
    RocketKill,
    MissileKill,
    BombKill,
    SelfKill,
    MissileAvoided,
    Kill = 11,
    ScoreMothershipKill,
    MothershipDeath,
    StandartTeamDeathMatchWin,
    StandartTeamDeathMatchLose,
    FirstBlood,
    KillStreak2,
    KillStreak3,
    KillStreak4,
    KillStreak5,
    KillStreak6 = 21,
    AssistStreak2,
    AssistStreak3,
    AssistStreak4,
    AssistStreak5,
    CannonStreak1,
    CannonStreak2,
    CannonStreak3,
    CannonStreak4,
    CannonStreak5,
    MissileStreak1 = 31,
    MissileStreak2,
    MissileStreak3,
    MissileStreak4,
    MissileStreak5,
    CannonShooterKill,
    KillStreakKill,
    LowHitpointsKill,
    NecroKill,
    Revenge,
    FastKiller = 41,
    Survivor,
    TrapSuccess,
    MothershipCannonKill,
    MothershipKill,
    AirDefenceKill,
    DeathMatchWin,
    DeathMatchLose,
    UfoShotDown = 49
};

/// Seconds after which a streak of kills or assists begins anew, for clients and server alike.
inline constexpr float LongestStreakPause = 15;
/// Seconds until somebody who has been shot down is back. The server believes in no other death of his before that.
inline constexpr int RespawnPause = 5;

constexpr bool IsKillStreak(BattleEvent event) {
    return event >= BattleEvent::KillStreak2 && event <= BattleEvent::KillStreak6;
}

constexpr bool IsAssistStreak(BattleEvent event) {
    return event >= BattleEvent::AssistStreak2 && event <= BattleEvent::AssistStreak5;
}

}  // namespace Corvane::Falvora::Model
