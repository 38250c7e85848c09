#pragma once

#include "server/Turn.h"

namespace Corvane::Falvora::Server {

/// Why a reward comes: what the client's popup says.
enum class RewardSource { Administrator = 1, Advertisement = 2, Inapp = 3, LevelUp = 5 };

/// Credits rewards, and tells of levels reached on the way. The caller ends with the profile.
void Grant(Turn& turn, const Json& reward);
void Grant(Turn& turn, const std::vector<Json>& rewards);
void TellRewards(Turn& turn, RewardSource source, const std::vector<Json>& rewards);

void Credit(int& balance, int amount);

std::int64_t DayOf(std::int64_t seconds);
/// Starts what counts by the day when a new one has come, and counts the time played.
void BeginDay(Turn& turn);

namespace DailyReward {
/// At the day's first sign-in.
void Credit(Turn& turn);
}  // namespace DailyReward

/// Rewards for time played; the series begins anew every day.
namespace SessionReward {
void Start(Turn& turn);  ///< the player is here from now on
void Tell(Turn& turn);
void Claim(Turn& turn, int index);
}  // namespace SessionReward

}  // namespace Corvane::Falvora::Server
