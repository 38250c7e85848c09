#include "server/players/Player.h"

#include <algorithm>
#include <type_traits>

#include "server/wire/Json.h"

namespace Corvane::Falvora::Server {
namespace {

template <class Value>
concept StoredAsIs = std::is_arithmetic_v<Value> || std::is_same_v<Value, std::string> ||
                     std::is_same_v<Value, std::vector<int>> || std::is_same_v<Value, std::vector<std::string>> ||
                     std::is_same_v<Value, std::set<int>> || std::is_same_v<Value, std::set<std::string>>;

template <class Value>
concept MapByNumber = requires { typename Value::mapped_type; } &&
                      (std::is_same_v<typename Value::key_type, int> || std::is_enum_v<typename Value::key_type>);

template <class Visitor>
void VisitFields(OwnedItem& item, Visitor&& visit) {
    visit("id", item.id);
    visit("key", item.key);
    visit("count", item.count);
    visit("slots", item.slots);
    visit("upgrades", item.upgrades);
    visit("equipped", item.equipped);
    visit("equippedIn", item.equippedIn);
    visit("lockedOn", item.lockedOn);
}

template <class Visitor>
void VisitFields(QuestProgress& quest, Visitor&& visit) {
    visit("period", quest.period);
    visit("counters", quest.counters);
    visit("claimedTasks", quest.claimedTasks);
    visit("claimedSteps", quest.claimedSteps);
}

/// The one list of what is stored, for writing and for reading.
template <class Visitor>
void VisitFields(Player& player, Visitor&& visit) {
    visit("name", player.name);
    visit("nameColor", player.nameColor);
    visit("renames", player.renames);
    visit("recolors", player.recolors);
    visit("level", player.level);
    visit("experience", player.experience);
    visit("levelWaiting", player.levelWaiting);
    visit("rating", player.rating);
    visit("soft", player.soft);
    visit("hard", player.hard);
    visit("eventPoints", player.eventPoints);
    visit("enchantments", player.enchantments);
    visit("upgradePoints", player.upgradePoints);
    visit("premiumUntil", player.premiumUntil);
    visit("nextItem", player.nextItem);
    visit("items", player.items);
    visit("slotNames", player.slotNames);
    visit("upgradeNames", player.upgradeNames);
    visit("chests", player.chests);
    visit("freeChestAt", player.freeChestAt);
    visit("tutorialStep", player.tutorialStep);
    visit("progressMarker", player.progressMarker);
    visit("tutorialOffers", player.tutorialOffers);
    visit("lastVisit", player.lastVisit);
    visit("isNew", player.isNew);
    visit("battles", player.battles);
    visit("battleSeconds", player.battleSeconds);
    visit("battleEvents", player.battleEvents);
    visit("lastBattleReward", player.lastBattleReward);
    visit("today", player.today);
    visit("dailyDay", player.dailyDay);
    visit("dailyWaits", player.dailyWaits);
    visit("adTickets", player.adTickets);
    visit("adViews", player.adViews);
    visit("startedAdvert", player.startedAdvert);
    visit("sessionSeconds", player.sessionSeconds);
    visit("sessionCountedAt", player.sessionCountedAt);
    visit("sessionClaimed", player.sessionClaimed);
    visit("quests", player.quests);
    visit("news", player.news);
    visit("receipts", player.receipts);
    visit("boughtOffers", player.boughtOffers);
    visit("lastPayment", player.lastPayment);
}

template <class Value>
Json Store(Value& value) {
    if constexpr (StoredAsIs<Value>) {
        return value;
    } else {
        Json object = Json::object();
        if constexpr (MapByNumber<Value>) {
            for (auto& [key, element] : value) object[std::to_string(int(key))] = Store(element);
        } else {
            VisitFields(value, [&object](const char* name, auto& field) { object[name] = Store(field); });
        }
        return object;
    }
}

template <class Value>
void Restore(const Json& stored, Value& value) {
    if constexpr (StoredAsIs<Value>) {
        stored.get_to(value);
    } else if constexpr (MapByNumber<Value>) {
        for (const auto& [key, element] : stored.items())
            Restore(element, value[typename Value::key_type(std::stoi(key))]);
    } else {
        VisitFields(value, [&stored](const char* name, auto& field) {
            if (stored.contains(name)) Restore(stored[name], field);  // what is new keeps its default
        });
    }
}

}  // namespace

OwnedItem* Player::FindItem(int itemId) {
    const auto found = items.find(itemId);
    return found == items.end() ? nullptr : &found->second;
}

bool Player::Owns(int key) const {
    return std::any_of(items.begin(), items.end(), [key](const auto& item) { return item.second.key == key; });
}

std::string Player::ToText() const {
    Player copy = *this;
    return Store(copy).dump();
}

Player Player::FromText(int id, const std::string& text) {
    Player player;
    Restore(Json::parse(text), player);
    player.id = id;
    return player;
}

}  // namespace Corvane::Falvora::Server
