#include "server/players/Profile.h"

#include <algorithm>

namespace Corvane::Falvora::Server {

Json RawItemOf(const OwnedItem& item) {
    return {{"id", item.id},
            {"item_key", item.key},
            {"count", item.count},
            {"slots", item.slots},
            {"upgrades", item.upgrades},
            {"equipped", item.equipped},
            {"equipped_in", item.equippedIn},
            {"locked_on", item.lockedOn}};
}

/// Each experiment divides every group of those before it alike.
static Json ExperimentsOf(int player, const Content& content) {
    Json experiments = Json::array();
    auto rest = std::size_t(player);
    for (const auto& [name, groups] : content.experiments) {
        experiments.push_back({{"name", name}, {"group", groups[rest % groups.size()]}});
        rest /= groups.size();
    }
    return experiments;
}

/// Of all his battles. A kill or assist of a streak has an event of its own, and is one all the same.
static Json StatisticsOf(const Player& player) {
    std::map<BattleEvent, int> counts = player.battleEvents;
    for (const auto& [event, count] : player.battleEvents) {
        if (IsKillStreak(event)) counts[BattleEvent::Kill] += count;
        if (IsAssistStreak(event)) counts[BattleEvent::Assist] += count;
    }
    Json statistics = Json::array();
    for (const auto& [event, count] : counts) statistics.push_back({{"key", event}, {"count", count}});
    return statistics;
}

Json ProfileOf(const Player& player, const Content& content, const std::vector<std::string>& services) {
    Json items = Json::array();
    for (const auto& [id, item] : player.items) items.push_back(RawItemOf(item));
    Json points = Json::array();
    for (const auto& [key, groups] : content.pointGroups) {
        const auto owned = player.upgradePoints.find(key);
        points.push_back(
            {{"upgrade_point_key", key}, {"count", owned == player.upgradePoints.end() ? 0 : owned->second}});
    }
    constexpr int ready = -1;
    Json chests = Json::array();
    for (const int key : player.chests) chests.push_back({{"key", key}, {"count", 1}, {"open_date", ready}});
    const int needed = content.LevelOf(player.level).experience;  // may have been more when he earned his

    return {
        {"username", player.name},
        {"level", player.level},
        {"id", player.id},
        {"soft_money", player.soft},
        {"hard_money", player.hard},
        {"enchantment_points", {{"points", player.enchantments}}},
        {"experience", std::min(player.experience, needed)},
        {"experience_needed", needed},
        {"mmr", player.rating},
        {"items", items},
        {"developer", false},
        {"statistic",
         {{"play_count", player.battles},
          {"play_room_seconds_count", player.battleSeconds},
          {"last_payment_date", player.lastPayment}}},
        {"event_statistic", StatisticsOf(player)},
        {"tutorial_step", player.tutorialStep},
        {"progress_marker", player.progressMarker},
        {"clan_id", 0},
        {"open_free_chest_at", player.freeChestAt},
        {"last_visit", player.lastVisit},
        {"chests",
         {{"unlimited", chests}, {"limited", Json::array()}, {"enchantment", Json::array()}, {"duel", Json::array()}}},
        {"linked_services", services},
        {"counters", {{"username_set", player.renames}, {"upgrade_points", points}}},
        {"premium_date", player.premiumUntil},
        {"experiments", ExperimentsOf(player.id, content)},
        {"event_money", player.eventPoints}};
}

void Inventory::Add(const OwnedItem& item, const Item& definition) {
    Json raw = Json::array({Json::array({item.id, item.key, 1}), item.upgrades, item.slots});
    if (definition.group == ItemGroup::PLANES_KEY) root.push_back(raw);
    items.push_back(std::move(raw));
}

Json Inventory::ToWire() const {
    return {{"items", items}, {"root", root}};
}

/// Those in his kits. Who has emptied these while a battle was sought flies another one, armed if he can.
static std::vector<const OwnedItem*> AircraftForBattle(const Player& player, const Content& content) {
    const auto isArmed = [&](const OwnedItem* aircraft) {
        return std::ranges::any_of(aircraft->slots, [&](int id) {
            return id != 0 && ItemGroup::IsWeapon(content.ItemOf(player.items.at(id).key).group);
        });
    };
    std::vector<const OwnedItem*> inKits, others;
    for (const auto& [id, item] : player.items)
        if (content.ItemOf(item.key).group == ItemGroup::PLANES_KEY)
            (item.equippedIn != 0 ? inKits : others).push_back(&item);
    if (!inKits.empty() || others.empty()) return inKits;
    const auto armed = std::ranges::find_if(others, isArmed);
    return {armed == others.end() ? others.front() : *armed};
}

Inventory BattleInventoryOf(const Player& player, const Content& content) {
    Inventory inventory;
    for (const OwnedItem* aircraft : AircraftForBattle(player, content)) {
        inventory.Add(*aircraft, content.ItemOf(aircraft->key));
        for (const int child : aircraft->slots) {
            if (child == 0) continue;
            const OwnedItem& weapon = player.items.at(child);
            inventory.Add(weapon, content.ItemOf(weapon.key));
            for (const int smoke : weapon.slots) {
                if (smoke != 0) inventory.Add(player.items.at(smoke), content.ItemOf(player.items.at(smoke).key));
            }
        }
    }
    for (const auto& [id, item] : player.items) {
        if (item.equippedIn == 0 && content.ItemOf(item.key).group == ItemGroup::TRAPS_KEY)
            inventory.Add(item, content.ItemOf(item.key));
    }
    return inventory;
}

}  // namespace Corvane::Falvora::Server
