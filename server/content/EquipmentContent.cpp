#include "server/content/EquipmentContent.h"

#include "server/content/ItemCatalogue.h"
#include "server/content/ItemParameters.h"
#include "server/content/WeaponContent.h"

namespace Corvane::Falvora::Server {

static void LoadMotherships(const Field& list, ItemCatalogue& items) {
    for (const Field& mothership : list.List()) {
        Json parameters = Json::object();
        ItemParameters::Read(mothership["stats"], ItemGroup::Mothership, parameters);
        std::vector<Slot> turrets;
        for (int turret = 1; turret <= mothership["turrets"].Integer(1, 9); ++turret)
            turrets.push_back({std::to_string(turret), items.KeysOf(ItemGroup::Structure)});
        items.Add(mothership, ItemGroup::Mothership, parameters, turrets, "mothership");
    }
}

static void LoadAirDefence(const Field& list, const WeaponContent& weapons, ItemCatalogue& items) {
    for (const Field& unit : list.List()) {
        Json parameters = weapons.ParametersOf(unit, ItemGroup::AirDefence);
        parameters["Type"] = unit["type"].Integer(0, 4);
        parameters["AzimuthAngle"] = unit["azimuth"].Number(0, 180);
        parameters["ElevationAngle"] = unit["elevation"].Number(0, 90);
        parameters["ZenithAngle"] = unit["zenith"].Number(0, 90);
        items.Add(unit, ItemGroup::AirDefence, parameters, {}, "turret");
    }
}

static void LoadCosmetics(const Field& list, ItemCatalogue& items) {
    static const std::map<std::string, int> groups = {
        {"label", ItemGroup::Label}, {"engine", ItemGroup::EngineFire}, {"smoke", ItemGroup::RocketSmoke}};
    for (const Field& cosmetic : list.List()) {
        const auto group = groups.find(cosmetic["kind"].Text());
        if (group == groups.end()) cosmetic["kind"].Fail("should be label, engine or smoke");
        items.Add(cosmetic, group->second, {{"LocalizationName", cosmetic["name"].Text()}});
    }
}

void LoadEquipment(const Field& file, const WeaponContent& weapons, ItemCatalogue& items) {
    file.AllowOnly({"traps", "motherships", "structures", "air_defence", "cosmetics", "skin_price", "kits"});
    for (const Field& trap : file["traps"].List()) {
        Json parameters = {{"LocalizationName", trap["name"].Text()}};
        ItemParameters::Read(trap["stats"], ItemGroup::Trap, parameters);
        items.Add(trap, ItemGroup::Trap, parameters, {}, "trap");
    }
    for (const Field& structure : file["structures"].List()) {
        Json parameters = weapons.ParametersOf(structure, ItemGroup::Structure);
        parameters["Type"] = structure["type"].Integer(0, 4);
        items.Add(structure, ItemGroup::Structure, parameters, {}, "turret");
    }
    LoadMotherships(file["motherships"], items);
    LoadAirDefence(file["air_defence"], weapons, items);
    LoadCosmetics(file["cosmetics"], items);
}

void LoadKits(const Field& file, ItemCatalogue& items) {
    for (const Field& kit : file["kits"].List())
        items.Add(kit, ItemGroup::Kit, Json::object(), {{"Plane", items.KeysOf(ItemGroup::Aircraft)}});
}

}  // namespace Corvane::Falvora::Server
