#include "server/players/Board.h"

#include <algorithm>

#include "server/players/Quests.h"
#include "server/players/Rewards.h"

namespace Corvane::Falvora::Server {
namespace {

const Advert& ExpectAdvert(const Turn& turn, int key) {
    for (const Advert& advert : turn.content.adverts) {
        if (advert.key == key) return advert;
    }
    throw Refusal(VessikError::AdvertisingNotStarted, "There is no such advert");
}

/// A battle's reward raised by so many percent, once.
std::vector<Json> RaisedBattleReward(Player& player, int percent) {
    std::vector<Json> rewards;
    for (const auto& [type, amount] : player.lastBattleReward) {
        if (const int more = amount * percent / 100; more > 0)
            rewards.push_back({{"reward_type", type}, {"value", more}, {"count", 0}});
    }
    player.lastBattleReward.clear();
    return rewards;
}

enum NewsStatus { Unread = 0, WasRead = 1, RewardTaken = 2, Removed = 3 };

int StatusOf(const Turn& turn, const NewsEntry& entry) {
    const auto status = turn.player.news.find(entry.key);
    return status == turn.player.news.end() ? Unread : status->second;
}

const NewsEntry& ExpectEntry(const Turn& turn, int key) {
    for (const NewsEntry& entry : turn.content.news) {
        if (entry.key == key && StatusOf(turn, entry) != Removed) return entry;
    }
    throw Refusal(VessikError::InvalidMessageFormat, "There is no such news");
}

Json EntryOf(const Turn& turn, const NewsEntry& entry, bool whole) {
    Json json = {{"key", entry.key},
                 {"title", entry.title},
                 {"created_at", entry.date},
                 {"has_rewards", !entry.rewards.empty()},
                 {"status", StatusOf(turn, entry)}};
    if (whole) {
        json["text"] = entry.text;
        json["rewards"] = entry.rewards;
    }
    return json;
}

void SetAtLeast(Turn& turn, int key, int status) {
    int& present = turn.player.news[key];
    present = std::max(present, status);
}

}  // namespace

void Adverts::Tell(Turn& turn) {
    Json adverts = Json::array();
    for (const auto& [key, views] : turn.player.adViews) {
        adverts.push_back({{"key", key}, {"watched", views}, {"last_date", turn.now}});
    }
    turn.Tell("UpdateAds", {{"tickets", turn.player.adTickets}, {"ads", adverts}});
}

void Adverts::Start(Turn& turn, int key) {
    const Advert& advert = ExpectAdvert(turn, key);
    if (turn.player.adTickets < advert.tickets || turn.player.adViews[key] >= advert.views) {
        throw Refusal(VessikError::AdvertisingMaxViews, "No more of these adverts today");
    }
    turn.player.startedAdvert = key;
    turn.Tell("AdWatch", {{"key", key}});
}

void Adverts::Finish(Turn& turn, int key, int rewardType, int rewardValue) {
    const Advert& advert = ExpectAdvert(turn, key);
    const auto chosen = std::find_if(advert.rewards.begin(), advert.rewards.end(), [&](const Json& reward) {
        return reward["reward_type"] == rewardType && reward["value"] == rewardValue;
    });
    if (turn.player.startedAdvert != key || chosen == advert.rewards.end()) {
        throw Refusal(VessikError::AdvertisingNotStarted, "This advert wasn't started");
    }
    turn.player.startedAdvert = 0;
    turn.player.adTickets = std::max(turn.player.adTickets - advert.tickets, 0);
    ++turn.player.adViews[key];

    std::vector<Json> rewards{*chosen};
    if (chosen->at("reward_type") == int(RewardType::RewardMultiply)) {
        rewards = RaisedBattleReward(turn.player, rewardValue);
    }
    Grant(turn, rewards);
    AdvanceQuests(turn, "WatchAdds");
    TellRewards(turn, RewardSource::Advertisement, rewards);
    Tell(turn);
    turn.TellProfile();
}

void News::TellStatus(Turn& turn) {
    int total = 0, unread = 0, notTaken = 0;
    for (const NewsEntry& entry : turn.content.news) {
        const int status = StatusOf(turn, entry);
        if (status == Removed) continue;
        ++total;
        unread += status == Unread;
        notTaken += !entry.rewards.empty() && status < RewardTaken;
    }
    turn.Tell("NewsStatusBoard", {{"total", total}, {"unread", unread}, {"not_taken", notTaken}});
}

void News::TellForced(Turn& turn) {
    if (!IsGreeted(turn)) return;
    for (const NewsEntry& entry : turn.content.news) {
        if (entry.forced && StatusOf(turn, entry) == Unread) {
            return turn.Tell("ForceNewsNotification", Json::array({EntryOf(turn, entry, true)}));
        }
    }
}

void News::TellPage(Turn& turn, int perPage, int page) {
    std::vector<const NewsEntry*> entries;
    for (const NewsEntry& entry : turn.content.news) {
        if (StatusOf(turn, entry) != Removed) entries.push_back(&entry);
    }
    std::sort(entries.begin(), entries.end(), [](const NewsEntry* a, const NewsEntry* b) { return a->date > b->date; });

    const std::size_t size = std::size_t(std::clamp(perPage, 1, 100));
    const std::size_t first = std::size_t(std::clamp(page, 1, 1000) - 1) * size;
    Json items = Json::array();
    for (std::size_t index = first; index < std::min(first + size, entries.size()); ++index) {
        items.push_back(EntryOf(turn, *entries[index], false));
    }
    turn.Tell("NewsPage", {{"items", items}});
}

void News::Read(Turn& turn, int key) {
    const NewsEntry& entry = ExpectEntry(turn, key);
    SetAtLeast(turn, key, WasRead);
    turn.Tell("GetAndMarkAsRead", EntryOf(turn, entry, true));
}

void News::MarkAsRead(Turn& turn, int key) {
    ExpectEntry(turn, key);
    SetAtLeast(turn, key, WasRead);
    TellStatus(turn);
}

void News::TakeReward(Turn& turn, int key) {
    const NewsEntry& entry = ExpectEntry(turn, key);
    if (entry.rewards.empty() || StatusOf(turn, entry) >= RewardTaken)
        throw Refusal(VessikError::QuestRewardError, "This news has no reward for you");
    SetAtLeast(turn, key, RewardTaken);
    Grant(turn, entry.rewards);
    TellRewards(turn, RewardSource::Administrator, entry.rewards);
    TellStatus(turn);
    turn.TellProfile();
}

void News::Remove(Turn& turn, const std::vector<int>& keys) {
    for (const int key : keys) {
        const NewsEntry& entry = ExpectEntry(turn, key);
        // A reward that nobody has taken yet stays on the board.
        if (entry.rewards.empty() || StatusOf(turn, entry) == RewardTaken) SetAtLeast(turn, key, Removed);
    }
    TellStatus(turn);
}

}  // namespace Corvane::Falvora::Server
