#include "server/content/GameContent.h"

#include <algorithm>

#include "server/content/ItemCatalogue.h"
#include "server/content/RewardReader.h"

namespace Corvane::Falvora::Server {

static NewPlayer ReadNewPlayer(const Field& field, const ItemCatalogue& items, const RewardReader& rewards) {
    NewPlayer player = {field["soft"].Integer(),
                        field["hard"].Integer(),
                        field["event_points"].Integer(),
                        field["enchantments"].Integer(),
                        field["renames"].Integer(),
                        {},
                        {},
                        items.ItemKey(field["aircraft"]["name"]),
                        {},
                        items.ItemKey(field["trap"]),
                        {}};
    player.rating = field["rating"].Integer();
    for (const auto& [name, count] : field["points"].Members())
        player.points[items.PointsKey(name, count)] = count.Integer();
    for (const Field& kit : field["kits"].List()) player.kits.push_back(items.ItemKey(kit));
    if (player.kits.empty()) field["kits"].Fail("needs a kit for the first aircraft");
    const Item& aircraft = items.ItemOf(player.aircraft);
    for (const auto& [slot, weapon] : field["aircraft"]["slots"].Members()) {
        const int index = aircraft.SlotIndex(slot);
        if (index < 0) weapon.Fail("is no slot of the " + aircraft.name);
        const std::vector<int>& accepts = aircraft.slots[std::size_t(index)].accepts;
        if (std::find(accepts.begin(), accepts.end(), items.ItemKey(weapon)) == accepts.end())
            weapon.Fail("doesn't fit this slot");
        player.weapons[slot] = items.ItemKey(weapon);
    }
    for (const Field& chest : field["chests"].List()) player.chests.push_back(rewards.ChestKey(chest));
    return player;
}

void LoadGame(const Field& file, const ItemCatalogue& items, const RewardReader& rewards, Content& content) {
    file.AllowOnly({"server", "project", "new_player", "experiments", "free_chest", "duplicate_hard"});
    const Field server = file["server"];
    content.oldestClient = server["oldest_client"].Text();
    content.serverEntry = {{"name", server["name"].Text()},
                           {"event", server["holiday"].Integer(0, 3)},
                           {"version", server["version"].Text()},
                           {"is_beta", false}};
    const Field project = file["project"];
    content.answers.project = {{"rich_country_currencies", project["rich_country_currencies"].Text()},
                               {"simplified_rate_us", project["simplified_rate_us"].Flag()},
                               {"default_control_flipdown", project["default_control_flipdown"].Flag()},
                               {"ufo_respawn_interval", project["ufo_respawn_interval"].Number(1)},
                               {"show_rate_us_after_tutorial", project["show_rate_us_after_tutorial"].Flag()}};
    for (const auto& [name, groups] : file["experiments"].Members()) {
        Experiment& experiment = content.experiments.emplace_back(name);
        for (const Field& group : groups.List()) experiment.groups.push_back(group.Text());
        if (experiment.groups.empty()) groups.Fail("needs a group");
    }
    content.freeChest = rewards.ChestKey(file["free_chest"]["name"]);
    content.freeChestHours = file["free_chest"]["hours"].Integer(1);
    content.duplicateHard = file["duplicate_hard"].Integer(1);
    content.newPlayer = ReadNewPlayer(file["new_player"], items, rewards);
}

}  // namespace Corvane::Falvora::Server
