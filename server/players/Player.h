#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "data/BattleEvent.h"

namespace Corvane::Falvora::Server {

/// One copy of an item. Where it sits is told by its parent's slots and by itself; both always agree.
struct OwnedItem {
    int id = 0;
    int key = 0;
    int count = 1;
    std::vector<int> slots;     // ids of what sits there, 0 for nothing
    std::vector<int> upgrades;  // level by upgrade group
    bool equipped = false;
    int equippedIn = 0;
    int lockedOn = 0;  // the aircraft that alone may carry it

    bool operator==(const OwnedItem&) const = default;
};

struct QuestProgress {
    std::int64_t period = 0;  // counters of another period count nothing
    std::map<int, int> counters;
    std::set<int> claimedTasks;
    std::set<int> claimedSteps;

    bool operator==(const QuestProgress&) const = default;
};

/// Everything the server keeps about a player.
struct Player {
    int id = 0;
    std::string name;
    std::string nameColor;
    int renames = 0;  // name changes left, given or bought
    int recolors = 0;

    int level = 1;
    int experience = 0;    // since the last level
    int levelWaiting = 0;  // the level whose reward he hasn't collected yet; 0: none
    int rating = 0;
    int soft = 0;
    int hard = 0;
    int eventPoints = 0;
    int enchantments = 0;
    std::map<int, int> upgradePoints;
    std::int64_t premiumUntil = 0;

    int nextItem = 1;
    std::map<int, OwnedItem> items;
    std::map<int, std::vector<std::string>> slotNames;     // by item key: what the slots of his items stand for
    std::map<int, std::vector<std::string>> upgradeNames;  // and the levels of their upgrades
    std::vector<int> chests;                               // keys, in the order in which they came
    std::int64_t freeChestAt = 0;

    int tutorialStep = 0;
    int progressMarker = 0;
    std::set<int> tutorialOffers;  // keys of those that he has bought
    std::int64_t lastVisit = 0;
    bool isNew = false;  // until he comes back after his first battles: what can wait isn't announced to him
    int battles = 0;
    int battleSeconds = 0;
    std::map<BattleEvent, int> battleEvents;
    std::map<int, int> lastBattleReward;  // reward type to amount, until an advert has raised it

    std::int64_t today = 0;   // the day that the following count for
    int dailyDay = 0;         // place in the calendar of daily rewards; negative until today's has begun
    bool dailyWaits = false;  // he hasn't collected it yet
    int adTickets = 0;
    std::map<int, int> adViews;
    int startedAdvert = 0;
    int sessionSeconds = 0;
    std::int64_t sessionCountedAt = 0;
    std::set<int> sessionClaimed;

    std::map<int, QuestProgress> quests;
    std::map<int, int> news;  // 1 read, 2 reward taken, 3 removed

    std::set<std::string> receipts;  // of the store, honoured in this turn; then they have a table of their own
    std::set<int> boughtOffers;      // special ones; they aren't made again
    std::int64_t lastPayment = 0;

    OwnedItem* FindItem(int itemId);
    bool Owns(int key) const;

    bool operator==(const Player&) const = default;
    std::string ToText() const;
    static Player FromText(int id, const std::string& text);
};

}  // namespace Corvane::Falvora::Server
