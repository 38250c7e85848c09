#pragma once

#include <string>

#include "core/Namespaces.h"
#include "core/settings/GraphicSettings.h"
#include "engine/platform/IAnalytics.h"

namespace Corvane::Falvora::Services {

/// How smoothly a battle ran.
struct BattlePerformance {
    int UniqueBattleId = 0;  // of the room

    // Frames a second.
    int FpsAverage = 0;
    int FpsMedian = 0;
    int FpsLowQuartile = 0;
    float FpsSpikesAmount = 0;  // a minute

    // Of the battle link, in milliseconds.
    int PingAverage = 0;
    int PingMax = 0;
    float ConnectionLagAmount = 0;  // a minute

    GraphicsLevelType GraphicsLevel = GraphicsLevelType::Low;
    bool PostProcessEnabled = false;
    bool VsyncEnabled = false;
};

/// A battle that is over, as the local player saw it.
struct FinishedBattle {
    /// As all partners name them.
    AnalyticsValues AsValues() const;

    int RoomBattleId = 0;
    bool FirstBattle = false;
    std::string Map;
    std::string Mode;
    int Duration = 0;  // seconds
    std::string FinishReason;
    int Assists = 0;
    int Kills = 0;
    int Deaths = 0;
    int Team = 0;
    int JoinTime = 0;
    int BotsCount = 0;
    float Difficulty = 0;
    float OutgoingDamage = 0;
    float IncomingDamage = 0;
    float MothershipDamage = 0;
    std::string OwnedAircrafts;
    std::string UsedAircrafts;
    std::string Result;
    int SoftReward = 0;
    int ExpReward = 0;
    std::string ChestReward;
};

/// The local player's aircraft was shot down.
struct PlayerDeath {
    int BattleId = 0;
    std::string Weapons;
    std::string Damages;  // of each weapon
    std::string CannonName;
    std::string AircraftName;
    float IncomingDamage = 0;
    float OutgoingDamageTotal = 0;
    float OutgoingDamageCannon = 0;
    float LifeTime = 0;  // seconds
    int KillsCount = 0;
    std::string DeathReason;
    int KillTime = 0;
    int BotsCount = 0;
    int PlayersCount = 0;
};

}  // namespace Corvane::Falvora::Services
