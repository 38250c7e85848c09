#include "server/battles/Payment.h"

#include <algorithm>

#include "server/players/Quests.h"
#include "server/players/Rewards.h"
#include "server/players/Shop.h"

namespace Corvane::Falvora::Server {

std::vector<Json> RewardsFor(const Battle& battle, const Participant& participant, const Content& content,
                             std::int64_t now) {
    std::map<BattleEvent, int> events = participant.events;
    std::map<int, int> sums;
    // A tie is no event, but it must not pay less than a defeat.
    if (battle.OutcomeFor(participant) == Outcome::Tie)
        ++events[battle.settings.mode->teams ? BattleEvent::StandartTeamDeathMatchLose : BattleEvent::DeathMatchLose];
    for (const auto& [event, count] : events) {
        const auto rewards = content.eventRewards.find(event);
        if (rewards == content.eventRewards.end()) continue;
        for (const Json& reward : rewards->second)
            sums[reward["reward_type"].get<int>()] += reward["value"].get<int>() * count;
    }
    if (!Roulette::IsRunning(content, now)) sums.erase(int(RewardType::EventPoints));
    std::vector<Json> result;
    for (const auto& [type, amount] : sums) result.push_back({{"reward_type", type}, {"value", amount}, {"count", 0}});
    return result;
}

void Settle(Turn& turn, const Battle& battle, const Participant& participant, const std::vector<Json>& rewards,
            int secondsPlayed) {
    Player& player = turn.player;
    const auto has = [&participant](BattleEvent event) { return participant.events.contains(event); };
    const bool hasWon = has(BattleEvent::StandartTeamDeathMatchWin) || has(BattleEvent::DeathMatchWin);
    const bool hasLost = has(BattleEvent::StandartTeamDeathMatchLose) || has(BattleEvent::DeathMatchLose);
    const auto cohort = std::find_if(turn.content.rating.begin(), turn.content.rating.end(),
                                     [&](const RatingCohort& rates) { return player.rating < rates.below; });
    const RatingCohort& rates = cohort == turn.content.rating.end() ? turn.content.rating.back() : *cohort;
    if (hasWon || hasLost) {
        const std::vector<int>& points = hasWon ? rates.wins : rates.loses;
        const auto place = std::min(std::size_t(battle.PlacementOf(participant)), points.size() - 1);
        player.rating = std::max(player.rating + points[place], 0);
    }

    ++player.battles;
    player.battleSeconds += secondsPlayed;
    int streaks = 0;
    for (const auto& [event, count] : participant.events) {
        player.battleEvents[event] += count;
        // One of three has been one of two before, unless that was a mothership or a UFO, of which nobody tells.
        if (IsKillStreak(event)) streaks = std::max(streaks, count);
    }
    player.lastBattleReward.clear();
    for (const Json& reward : rewards) player.lastBattleReward[reward["reward_type"]] = reward["value"];

    Grant(turn, rewards);
    for (const char* quest : {"EnterPlayMatch", "PlayMatch"}) AdvanceQuests(turn, quest);
    if (hasWon) AdvanceQuests(turn, "WinMatch");
    AdvanceQuests(turn, "KillQuest", participant.Kills());
    AdvanceQuests(turn, "KillStreakQuest", streaks);
    const auto motherships = participant.events.find(BattleEvent::MothershipKill);
    if (motherships != participant.events.end()) AdvanceQuests(turn, "DestroyMothership", motherships->second);
    DailyReward::Begin(turn);
    DailyReward::Tell(turn);
    turn.TellProfile();
}

}  // namespace Corvane::Falvora::Server
