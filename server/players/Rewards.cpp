#include "server/players/Rewards.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "server/players/Board.h"
#include "server/players/Hangar.h"
#include "server/players/Quests.h"
#include "server/players/Shop.h"

namespace Corvane::Falvora::Server {
namespace {

void GainExperience(Turn& turn, int amount) {
    Player& player = turn.player;
    Credit(player.experience, amount);
    while (player.experience >= turn.content.LevelOf(player.level).experience) {
        if (player.level == int(turn.content.levels.size())) {
            player.experience = turn.content.LevelOf(player.level).experience;
            return;
        }
        player.experience -= turn.content.LevelOf(player.level).experience;
        ++player.level;
        LevelReward::Begin(turn);
        const bool hasOffers = std::ranges::count(turn.content.specialOffers, player.level, &SpecialOffer::level) > 0;
        if (hasOffers) Shop::TellPersonalOffers(turn);  // he may be in the menu, whose hub shows them
    }
}

bool IsSecondCopy(const Turn& turn, const Json& bundle) {
    const int key = bundle["item_object_key"];
    return !ItemGroup::IsWeapon(turn.content.ItemOf(key).group) && turn.player.Owns(key);
}

void GrantItem(Turn& turn, const Json& bundle) {
    for (int count = bundle["count"]; count > 0; --count) {
        if (IsSecondCopy(turn, bundle)) {
            Credit(turn.player.hard, turn.content.duplicateHard);
        } else {
            AddBundle(turn, bundle);
        }
    }
}

const Json& DailyRewardOf(const Turn& turn) {
    return turn.content.daily[std::size_t(std::abs(turn.player.dailyDay)) - 1];
}

}  // namespace

void Credit(int& balance, int amount) {
    balance = int(std::clamp<std::int64_t>(std::int64_t{balance} + amount, 0, std::numeric_limits<int>::max()));
}

bool HasAlready(const Turn& turn, const Json& reward) {
    return reward["reward_type"] == RewardType::Item && IsSecondCopy(turn, reward["meta"]);
}

void Grant(Turn& turn, const Json& reward) {
    Player& player = turn.player;
    const int value = reward["value"];
    const int count = reward["count"];
    switch (reward["reward_type"].get<RewardType>()) {
        case RewardType::Soft:
            return Credit(player.soft, value);
        case RewardType::Hard:
            return Credit(player.hard, value);
        case RewardType::EventPoints:
            return Credit(player.eventPoints, value);
        case RewardType::Experience:
            return GainExperience(turn, value);
        case RewardType::UpgradePoints:
            return Credit(player.upgradePoints[value], count);
        case RewardType::Premium:
            player.premiumUntil = std::max(player.premiumUntil, turn.now) + count * SecondsPerDay;
            return;
        case RewardType::Chest:
            player.chests.insert(player.chests.end(), std::size_t(count), value);
            return;
        case RewardType::Item:
            return GrantItem(turn, reward["meta"]);
        default:
            return;  // RewardMultiply has a meaning only with the battle that it raises; the others nobody gives here
    }
}

void Grant(Turn& turn, const std::vector<Json>& rewards) {
    for (const Json& reward : rewards) Grant(turn, reward);
}

void TellRewards(Turn& turn, RewardSource source, const std::vector<Json>& rewards) {
    turn.Tell("UserRewards", {{"action_type", int(source)}, {"rewards", rewards}});
}

std::int64_t DayOf(std::int64_t seconds) {
    return seconds / SecondsPerDay;
}

void BeginDay(Turn& turn) {
    Player& player = turn.player;
    if (player.sessionCountedAt != 0) {
        player.sessionSeconds += int(std::clamp<std::int64_t>(turn.now - player.sessionCountedAt, 0, SecondsPerDay));
        player.sessionCountedAt = turn.now;
    }
    player.freeChestAt = std::min(player.freeChestAt, turn.now + turn.content.freeChestHours * 3600);
    // A clock that is put back by hours brings no day again, but one that was days ahead has taken none from him.
    const std::int64_t today = DayOf(turn.now);
    if (player.today == today || player.today == today + 1) return;
    player.today = today;
    player.adTickets = turn.content.ticketsPerDay;
    player.adViews.clear();
    player.sessionSeconds = 0;
    player.sessionClaimed.clear();
    player.dailyDay = -std::abs(player.dailyDay);  // the next reward is due
    const bool isHere = player.sessionCountedAt != 0;
    if (!isHere) return;
    AdvanceQuests(turn, "EnterGame");
    Adverts::Tell(turn);
    Roulette::TellPeriod(turn);
}

bool IsGreeted(const Turn& turn) {
    return turn.content.greets && !turn.player.isNew;
}

void DailyReward::Begin(Turn& turn) {
    constexpr int battlesToLearn = 2;
    Player& player = turn.player;
    const bool isLearning = player.isNew && player.battles < battlesToLearn;
    if (isLearning || player.dailyDay > 0 || turn.content.daily.empty()) return;
    if (player.dailyWaits) TellRewards(turn, RewardSource::Administrator, {DailyRewardOf(turn)});
    Collect(turn);
    player.dailyDay = -player.dailyDay % int(turn.content.daily.size()) + 1;
    player.dailyWaits = true;
    if (!turn.content.greets) Collect(turn);
}

void DailyReward::Tell(Turn& turn) {
    turn.Tell("DailyBonus", turn.player.dailyWaits ? turn.player.dailyDay : 0);
}

void DailyReward::Collect(Turn& turn) {
    if (std::exchange(turn.player.dailyWaits, false)) Grant(turn, DailyRewardOf(turn));
}

static void PayLevel(Turn& turn, int level) {
    if (level == 0) return;
    const std::vector<Json>& rewards = turn.content.LevelOf(level).rewards;
    Grant(turn, rewards);
    TellRewards(turn, RewardSource::LevelUp, rewards);
}

/// The new one waits before the former is paid, which may bring yet another level.
void LevelReward::Begin(Turn& turn) {
    PayLevel(turn, std::exchange(turn.player.levelWaiting, turn.player.level));
    Tell(turn);
}

void LevelReward::Tell(Turn& turn) {
    const Player& player = turn.player;
    if (player.levelWaiting == 0) return;
    turn.Tell("LevelUp", {{"level", player.level},
                          {"experience", player.experience},
                          {"experience_needed", turn.content.LevelOf(player.level).experience}});
}

void LevelReward::Collect(Turn& turn) {
    PayLevel(turn, std::exchange(turn.player.levelWaiting, 0));
}

void SessionReward::Start(Turn& turn) {
    turn.player.sessionCountedAt = turn.now;
}

void SessionReward::Tell(Turn& turn) {
    const Player& player = turn.player;
    turn.Tell("SessionReward", {{"started_at", turn.now - player.sessionSeconds},
                                {"finished_in", (DayOf(turn.now) + 1) * SecondsPerDay},
                                {"seconds_passed", player.sessionSeconds},
                                {"reward_received_idx", player.sessionClaimed},
                                {"session_reward_key", 1}});
}

void SessionReward::Claim(Turn& turn, int index) {
    const std::vector<SessionStep>& steps = turn.content.session;
    const bool known = index >= 0 && index < int(steps.size());
    if (!known || turn.player.sessionClaimed.contains(index) ||
        turn.player.sessionSeconds < steps[std::size_t(index)].seconds) {
        throw Refusal(VessikError::QuestRewardError, "This session reward isn't ready");
    }
    const std::vector<Json>& rewards = steps[std::size_t(index)].rewards;
    turn.player.sessionClaimed.insert(index);
    Grant(turn, rewards);
    AdvanceQuests(turn, "GetSessionReward");
    TellRewards(turn, RewardSource::Administrator, rewards);
    Tell(turn);
    turn.TellProfile();
}

}  // namespace Corvane::Falvora::Server
