#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "data/BattleEvent.h"
#include "data/VessikRoomType.h"
#include "data/definitions/ItemGroup.h"
#include "data/rewards/RewardType.h"
#include "server/content/Lesson.h"
#include "server/wire/Json.h"

namespace Corvane::Falvora::Server {

inline constexpr std::int64_t SecondsPerDay = 86400;

namespace ItemGroup {
using namespace Model::ItemGroup;
bool IsWeapon(int group);
bool IsCosmetic(int group);
}  // namespace ItemGroup

enum class Currency { Soft = 0, Hard = 1 };

struct Slot {
    std::string id;
    std::vector<int> accepts;  // item keys, the plainest first
};

struct UpgradeStep {
    int price;
    double chance;
};

struct UpgradeGroup {
    std::string name;
    std::vector<UpgradeStep> steps;
};

struct Item {
    int key;
    int group;
    int level;
    int rarity;
    std::string name;
    std::vector<Slot> slots;
    std::vector<UpgradeGroup> upgrades;

    int SlotIndex(std::string_view id) const;  // -1 when there is none
};

/// Something on sale for game currency.
struct Offer {
    enum class Kind { Item, Chest, UpgradePoints, Service, EventPoints };
    int key;
    Kind kind;
    int price;
    Currency currency;
    int sells;  // key of the item, chest, currency or service
    int amount;
    int level;  // the player needs it to buy
    /// Makes it a hidden offer of the tutorial: it is sold once, and to nobody who has completed a later lesson.
    std::optional<Lesson> lesson = {};
};

struct Chest {
    int key;
    std::string name;
    std::vector<Json> contents;  // wire form, each with its chance in percent
};

struct Mode {
    VessikRoomType type;
    int level;
    std::vector<int> maps;
    bool teams;
    int players;  // 1: played alone, which takes no room here
    int seconds;
    int countToWin;
    std::map<BattleEvent, int> scores;
    int secondsToWin = 0;  // nobody has won sooner
};

struct Level {
    int experience;  // needed for the next one
    std::vector<Json> rewards;
};

struct RatingCohort {
    int below;
    std::vector<int> wins, loses;  // by placement within the team
};

struct SessionStep {
    int seconds;
    std::vector<Json> rewards;
};

struct Advert {
    int key;
    int tickets;
    int views;
    std::vector<Json> rewards;
};

struct QuestTask {
    /// What players can be asked to do. The client knows each by the same name, and where it leads.
    static constexpr std::string_view Kinds[] = {
        "EnterGame",         "GetSessionReward",   "PlayMatch",         "WinMatch",
        "KillQuest",         "KillStreakQuest",    "DestroyMothership", "BuyBank",
        "WatchAdds",         "UpgradePlanes",      "UpgradeCannon",     "UpgradeMissile",
        "OpenStandartChest", "OpenLegendaryChest", "OpenPremiumChest",  "EnterPlayMatch"};

    int key;
    std::string name;
    int goal;
    int score;
    std::vector<Json> rewards;
};

struct Quest {
    int key;
    std::string name;
    int days;  // after so many it starts anew
    std::vector<QuestTask> tasks;
    std::vector<std::vector<Json>> steps;  // what every twenty points bring
};

struct SeasonalEvent {
    std::string name;
    std::int64_t firstDay;  // days since 1970
    int everyDays, lastsDays;
    int spinPrice;
    std::vector<Json> wheel;
};

struct NewsEntry {
    int key;
    std::string title, text;
    std::int64_t date;
    bool forced;
    std::vector<Json> rewards;
};

struct SpecialOffer {
    int key;
    int level;
    std::vector<Json> rewards;
};

/// Something that isn't the same for all players, so that one can see what they like better.
struct Experiment {
    std::string name;
    std::vector<std::string> groups;  // one that stands here twice has twice as many players
};

struct NewPlayer {
    int soft, hard, eventPoints, enchantments, renames;
    std::map<int, int> points;
    std::vector<int> kits;
    int aircraft;
    std::map<std::string, int> weapons;  // by slot of the aircraft
    int trap;
    std::vector<int> chests;
    int level = 1;
    int rating = 0;          // decides how well the computer pilots of his first battles fly
    Lesson lastLesson = {};  // that counts as completed
    bool isNew = true;       // see Player
};

/// All that is authored: aircraft, weapons, prices, battles, rewards. Read once at the start
/// and never changed; part of it goes to the clients as it stands (the answers).
class Content {
public:
    /// Throws a ContentError that names file and field.
    static Content Load(const std::filesystem::path& folder);

    struct {
        Json project, items, shop, daily, payment, products, game;
    } answers;
    Json serverEntry;  // of the game configuration; the address is added at the start
    std::string oldestClient;

    std::map<int, Item> items;
    std::map<int, Json> bundles;  // by item key: the item as it is sold, with what sits in its slots
    std::map<int, Offer> offers;
    std::map<int, Chest> chests;
    std::map<int, std::vector<int>> pointGroups;  // upgrade currency: the item groups that it upgrades
    std::vector<Mode> modes;
    std::map<BattleEvent, std::vector<Json>> eventRewards;
    std::vector<RatingCohort> rating;
    std::vector<std::string> botNames;
    std::vector<Level> levels;  // the first is level 1
    std::vector<Json> daily;
    std::vector<SessionStep> session;
    std::vector<Advert> adverts;
    int ticketsPerDay = 0;
    std::vector<Quest> quests;
    SeasonalEvent event;
    std::vector<NewsEntry> news;
    std::vector<SpecialOffer> specialOffers;
    NewPlayer newPlayer;
    std::vector<Experiment> experiments;
    bool greets = true;  // the menu opens with what is new: the daily reward, urgent news, the event
    int freeChest = 0;
    int freeChestHours = 0;
    int duplicateHard = 0;  // paid for a won item that the player has already

    const Item& ItemOf(int key) const { return items.at(key); }
    const Mode* FindMode(VessikRoomType type) const;
    /// In their order. The client offers the kit that follows those it counts in the player's hangar.
    std::vector<int> KitsOnSale() const;
    const Level& LevelOf(int level) const { return levels.at(std::size_t(level) - 1); }
};

}  // namespace Corvane::Falvora::Server
