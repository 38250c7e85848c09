#pragma once

#include "server/Turn.h"

namespace Corvane::Falvora::Server {

/// An item that is worth having once: all that he gets for another is some gold.
bool HasAlready(const Turn& turn, const Json& reward);

/// Credits rewards, and tells of levels reached on the way. The caller ends with the profile.
void Grant(Turn& turn, const Json& reward);
void Grant(Turn& turn, const std::vector<Json>& rewards);
void TellRewards(Turn& turn, RewardSource source, const std::vector<Json>& rewards);

void Credit(int& balance, int amount);

std::int64_t DayOf(std::int64_t seconds);
/// Starts what counts by the day when a new one has come, and counts the time played.
void BeginDay(Turn& turn);

/// Whether the player's menu opens with news and events. A new player is spared that until he comes back.
bool IsGreeted(const Turn& turn);

// What follows waits until the player collects it. If he never does, it comes with the next of its kind.

namespace DailyReward {
/// Once a day, but never for who is still learning.
void Begin(Turn& turn);
void Tell(Turn& turn);
void Collect(Turn& turn);
}  // namespace DailyReward

namespace LevelReward {
void Begin(Turn& turn);
void Tell(Turn& turn);  // only if it waits
void Collect(Turn& turn);
}  // namespace LevelReward

/// Rewards for time played; the series begins anew every day.
namespace SessionReward {
void Start(Turn& turn);  // the player is here from now on
void Tell(Turn& turn);
void Claim(Turn& turn, int index);
}  // namespace SessionReward

}  // namespace Corvane::Falvora::Server
