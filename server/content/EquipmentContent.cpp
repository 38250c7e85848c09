#include "server/content/EquipmentContent.h"

#include "server/content/ItemCatalogue.h"
#include "server/content/ItemParameters.h"
#include "server/content/WeaponContent.h"

namespace Corvane::Falvora::Server {

/// What any item may have, and these.
static void AllowOnly(const Field& item, std::vector<std::string_view> own) {
    own.insert(own.end(), {"key", "name", "model", "level", "rarity", "price"});
    item.AllowOnly(own);
}

static void LoadMotherships(const Field& list, ItemCatalogue& items) {
    for (const Field& mothership : list.List()) {
        AllowOnly(mothership, {"turrets", "stats"});
        Json parameters = Json::object();
        ItemParameters::Read(mothership["stats"], ItemGroup::MOTHERSHIPS_KEY, parameters);
        std::vector<Slot> turrets;
        for (int turret = 1; turret <= mothership["turrets"].Integer(1, 9); ++turret)
            turrets.push_back({std::to_string(turret), items.KeysOf(ItemGroup::STRUCTURES_KEY)});
        items.Add(mothership, ItemGroup::MOTHERSHIPS_KEY, parameters, turrets, "mothership");
    }
}

static void LoadAirDefence(const Field& list, const WeaponContent& weapons, ItemCatalogue& items) {
    for (const Field& unit : list.List()) {
        AllowOnly(unit, {"class", "type", "azimuth", "elevation", "zenith", "stats", "fixed"});
        Json parameters = weapons.ParametersOf(unit, ItemGroup::AIR_DEFENCE_KEY);
        parameters["Type"] = unit["type"].Integer(0, 4);
        parameters["AzimuthAngle"] = unit["azimuth"].Number(0, 180);
        parameters["ElevationAngle"] = unit["elevation"].Number(0, 90);
        parameters["ZenithAngle"] = unit["zenith"].Number(0, 90);
        items.Add(unit, ItemGroup::AIR_DEFENCE_KEY, parameters, {}, "turret");
    }
}

static void LoadCosmetics(const Field& list, ItemCatalogue& items) {
    static const std::map<std::string, int> groups = {{"label", ItemGroup::PLANE_LABEL_KEY},
                                                      {"engine", ItemGroup::ENGINE_FIRE_KEY},
                                                      {"smoke", ItemGroup::ROCKET_SMOKE_KEY}};
    for (const Field& cosmetic : list.List()) {
        AllowOnly(cosmetic, {"kind"});
        const auto group = groups.find(cosmetic["kind"].Text());
        if (group == groups.end()) cosmetic["kind"].Fail("should be label, engine or smoke");
        items.Add(cosmetic, group->second, {{"LocalizationName", cosmetic["name"].Text()}});
    }
}

void LoadEquipment(const Field& file, const WeaponContent& weapons, ItemCatalogue& items) {
    file.AllowOnly({"traps", "motherships", "structures", "air_defence", "cosmetics", "skin_price", "kits"});
    for (const Field& trap : file["traps"].List()) {
        AllowOnly(trap, {"stats"});
        Json parameters = {{"LocalizationName", trap["name"].Text()}};
        ItemParameters::Read(trap["stats"], ItemGroup::TRAPS_KEY, parameters);
        items.Add(trap, ItemGroup::TRAPS_KEY, parameters, {}, "trap");
    }
    for (const Field& structure : file["structures"].List()) {
        AllowOnly(structure, {"class", "type", "stats", "fixed"});
        Json parameters = weapons.ParametersOf(structure, ItemGroup::STRUCTURES_KEY);
        parameters["Type"] = structure["type"].Integer(0, 4);
        items.Add(structure, ItemGroup::STRUCTURES_KEY, parameters, {}, "turret");
    }
    LoadMotherships(file["motherships"], items);
    LoadAirDefence(file["air_defence"], weapons, items);
    LoadCosmetics(file["cosmetics"], items);
}

void LoadKits(const Field& file, ItemCatalogue& items) {
    for (const Field& kit : file["kits"].List()) {
        AllowOnly(kit, {});
        items.Add(kit, ItemGroup::KITS_KEY, Json::object(), {{"Plane", items.KeysOf(ItemGroup::PLANES_KEY)}});
    }
}

}  // namespace Corvane::Falvora::Server
