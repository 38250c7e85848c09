#include "server/content/ContentRules.h"

#include <algorithm>
#include <ranges>
#include <set>

#include "server/content/Field.h"
#include "server/content/ItemParameters.h"

namespace Corvane::Falvora::Server {
namespace {

[[noreturn]] void Refuse(const std::string& file, const std::string& field, const std::string& complaint) {
    throw ContentError(file + ": " + field + ": " + complaint);
}

std::string FileOf(int group) {
    if (group == ItemGroup::PLANES_KEY || group == ItemGroup::PLANE_SKINS_KEY) return "aircraft.json";
    return ItemGroup::IsWeapon(group) ? "weapons.json" : "equipment.json";
}

/// Items that the client's own code asks for by key.
void CheckKeysInCode(const Content& content) {
    const auto expect = [&](std::initializer_list<int> keys, const char* what, auto&& fits) {
        for (const int key : keys) {
            const auto item = content.items.find(key);
            const std::string file = item == content.items.end() ? "aircraft.json, weapons.json, equipment.json"
                                                                 : FileOf(item->second.group);
            if (item == content.items.end() || !fits(item->second.group)) {
                Refuse(file, "key " + std::to_string(key), std::string("has to be ") + what);
            }
        }
    };
    const auto is = [](int group) { return [group](int other) { return other == group; }; };
    expect({21, 346, 282}, "an aircraft", is(ItemGroup::PLANES_KEY));
    expect({12, 276, 279, 347, 348, 349}, "a weapon", ItemGroup::IsWeapon);
    expect({20}, "a mothership", is(ItemGroup::MOTHERSHIPS_KEY));
    expect({19}, "a structure", is(ItemGroup::STRUCTURES_KEY));
    expect({271, 272}, "air defence", is(ItemGroup::AIR_DEFENCE_KEY));
    expect({29}, "a trap", is(ItemGroup::TRAPS_KEY));
    expect({18, 61, 62, 63, 64, 65, 66, 67, 68, 69, 70, 72, 73, 74, 108}, "a skin", is(ItemGroup::PLANE_SKINS_KEY));
}

void CheckItem(const Json& item) {
    const int group = item["group_key"];
    const std::string file = FileOf(group);
    const std::string name = item["name"];

    std::set<std::string> slots;
    for (const Json& slot : item.value("slots", Json::array())) {
        if (!slots.insert(slot["slot_id"]).second)
            Refuse(file, name + ".weapons", "names slot " + slot["slot_id"].get<std::string>() + " twice");
    }

    std::set<std::string, std::less<>> groups, upgraded;
    for (const Json& upgrade : item.value("upgrades", Json::array())) {
        std::string groupName = upgrade["name"];
        std::erase(groupName, ' ');
        if (!groups.insert(groupName).second) Refuse("upgrades.json", name + "." + groupName, "is there twice");
        for (std::size_t level = 0; level < upgrade["items"].size(); ++level) {
            if (upgrade["items"][level]["level"] != level + 1)
                Refuse("upgrades.json", groupName, "has a gap in its levels");
            for (const auto& [parameter, value] : upgrade["items"][level]["parameters"].items())
                upgraded.insert(parameter);
        }
    }
    // One outside every upgrade group counts nothing in the client's tables, and some read 0.
    for (const std::string_view parameter : ItemParameters::Of(group)) {
        if (!upgraded.contains(parameter))
            Refuse("upgrades.json", std::string(parameter), "is in no upgrade group of " + name);
    }
}

/// Both ways of naming a skin have to give the same text.
void CheckSkinNames(const Content& content) {
    std::map<int, std::string> models;
    for (const Json& item : content.answers.items["items"]) models[item["key"]] = item["game_model_name"];
    for (const Json& item : content.answers.items["items"]) {
        if (!ItemGroup::IsCosmetic(item["group_key"])) continue;
        const Json& parameters = item["custom_parameters"];
        const int aircraft = parameters.value("TargetIemKey", 0);
        const std::string expected =
            (aircraft > 0 ? models[aircraft] + "_" : "") + parameters["LocalizationName"].get<std::string>();
        if (item["game_model_name"] != expected)
            Refuse(FileOf(item["group_key"]), item["name"], "should have the model name " + expected);
    }
}

void CheckShop(const Content& content) {
    for (const char* name : {"StandartChest", "PremiumChest", "LegendaryChest", "TutorialChest"}) {
        const bool there = std::any_of(content.chests.begin(), content.chests.end(),
                                       [&](const auto& chest) { return chest.second.name == name; });
        if (!there) Refuse("shop.json", "chests", std::string("lacks the ") + name);
    }
    for (const int group : {1, 2, 3}) {
        const bool upgraded =
            std::any_of(content.pointGroups.begin(), content.pointGroups.end(), [&](const auto& points) {
                return std::find(points.second.begin(), points.second.end(), group) != points.second.end();
            });
        if (!upgraded) Refuse("upgrades.json", "points", "lack a currency for item group " + std::to_string(group));
    }

    const std::vector<int>& first = content.newPlayer.kits;
    const std::vector<int> kits = content.KitsOnSale();
    if (!std::ranges::equal(first, kits | std::views::take(first.size())))
        Refuse("game.json", "new_player.kits", "should be the first kits on sale, in their order");
    const auto isSoldInLesson = [&content](int kit) {
        return std::ranges::any_of(
            content.offers, [kit](const auto& entry) { return entry.second.lesson && entry.second.sells == kit; });
    };
    if (std::ranges::all_of(content.newPlayer.kits, isSoldInLesson))
        Refuse("shop.json", "tutorial_offers", "leave no kit for the first aircraft");
}

void CheckBattle(const Content& content) {
    for (const VessikRoomType type :
         {VessikRoomType::DeathMatch, VessikRoomType::TeamDeathMatch, VessikRoomType::BeginnerTdm}) {
        if (!content.FindMode(type)) Refuse("battle.json", "modes", "lack " + Kite::EnumToText(type));
    }
    if (content.FindMode(VessikRoomType::BeginnerTdm)->level > 1)
        Refuse("battle.json", "modes", "lack one for players of level 1");
    const Json& maps = content.answers.game["maps"];
    if (maps.empty()) Refuse("battle.json", "maps", "needs a map");
    for (std::size_t index = 0; index < maps.size(); ++index) {
        if (maps[index]["id"] != index + 1) Refuse("battle.json", "maps", "should be numbered from 1");
    }
    if (content.rating.empty()) Refuse("battle.json", "rating", "needs a cohort");
    for (const BattleEvent event : Kite::EnumValues<BattleEvent>())
        if (!content.eventRewards.contains(event)) Refuse("battle.json", "events", "lack " + Kite::EnumToText(event));
    const int players = std::max_element(content.modes.begin(), content.modes.end(), [](const Mode& a, const Mode& b) {
                            return a.players < b.players;
                        })->players;
    if (content.botNames.size() < std::size_t(players))
        Refuse("battle.json", "bots", "needs a name for every place in a battle");
}

}  // namespace

void CheckContentRules(const Content& content) {
    CheckKeysInCode(content);
    for (const Json& item : content.answers.items["items"]) CheckItem(item);
    CheckSkinNames(content);
    CheckShop(content);
    CheckBattle(content);
}

}  // namespace Corvane::Falvora::Server
