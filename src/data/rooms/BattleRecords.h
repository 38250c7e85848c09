#pragma once

#include <memory>
#include <vector>

#include "data/BattleStatistics.h"
#include "data/rewards/Reward.h"

namespace Corvane::Falvora::Model {

/// Something that happened in the battle, told to the server and echoed by it to everybody in the room.
struct BattleEventData {
    static void Describe(JsonRecord<BattleEventData>& json);

    int Sender = 0;  // user who caused it
    int Target = 0;  // user whom it concerns; 0: nobody
    BattleEvent EventId = BattleEvent::ScoreKill;
};

enum class BattleOutcome { Defeat = 0, Victory = 1, Tie = 2 };

struct UserBattleResult {
    static void Describe(JsonRecord<UserBattleResult>& json);

    int UserId = 0;
    BattleStatistics Statistics;
    RewardList Rewards;
};

/// How a battle ended.
struct BattleResult {
    static void Describe(JsonRecord<BattleResult>& json);

    /// None, and an error in the log, if the battle tells nothing of that user.
    const UserBattleResult* GetBattleResultOf(int userId) const;

    BattleOutcome Outcome = BattleOutcome::Defeat;  // for the local player
    std::vector<std::shared_ptr<UserBattleResult>> UserResults;
};

/// A computer pilot that this client has to fly.
struct BotData {
    static void Describe(JsonRecord<BotData>& json);

    int Id = 0;  // as a user of the room
    float HealthBonus = 0;
    float ArmorBonus = 0;
    int DamageBonus = 0;
};

struct BotsData {
    static void Describe(JsonRecord<BotsData>& json);

    std::vector<BotData> Bots;
};

}  // namespace Corvane::Falvora::Model
