#pragma once

#include <vector>

#include "data/rewards/SessionReward.h"

namespace Corvane::Falvora::Model {

struct StaticGameData;

/// How far the player is on his schedule of rewards for playing time.
struct UserSessionReward {
    static void Describe(JsonRecord<UserSessionReward>& json);

    /// Seconds of play until now.
    int64_t ElapsedSeconds() const;
    /// The steps of his schedule. None if the game has no such schedule.
    std::vector<std::shared_ptr<SessionReward>> GetSessionRewards(const StaticGameData& data) const;
    /// The first that he hasn't received. None after the last.
    std::shared_ptr<SessionReward> GetCurrentSessionReward(const StaticGameData& data) const;

    int64_t StartedAt = 0;
    int64_t FinishedIn = 0;  // Unix seconds when the schedule starts anew
    int SecondsPassed = 0;   // seconds of play when the message came
    std::vector<int> RewardsReceived;
    int RewardKey = 0;               // of the schedule
    int64_t SessionStartedTime = 0;  // Unix seconds when the message came
};

}  // namespace Corvane::Falvora::Model
