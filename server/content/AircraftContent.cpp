#include "server/content/AircraftContent.h"

#include "server/content/ItemCatalogue.h"
#include "server/content/ItemParameters.h"
#include "server/content/WeaponContent.h"

namespace Corvane::Falvora::Server {

static Json ReadAircraftParameters(const Field& aircraft) {
    Json parameters = {{"LocalizationRole", aircraft["role"].Text()},
                       {"ShortName", aircraft["short_name"].Text()},
                       {"Flag", aircraft["flag"].Integer(0, 7)},
                       {"RespawnCount", 0}};
    std::vector<std::string_view> names = {"Mass", "AfterburnerCoef", "LiftFullCoef", "SoundBarrier",
                                           "HalvingAltitude"};
    for (const std::string_view upgraded : ItemParameters::Of(ItemGroup::PLANES_KEY)) names.push_back(upgraded);
    const Field stats = aircraft["stats"];
    stats.AllowOnly(names);
    for (const std::string_view name : names)
        parameters[std::string(name)] = ItemParameters::Value(name, stats[name].Number(0.01));
    return parameters;
}

static void AddSkins(const Field& aircraft, const Price& price, ItemCatalogue& items) {
    const int level = aircraft["level"].Integer();
    for (const auto& [skin, key] : aircraft["skins"].Members()) {
        items.AddSkin(key, ItemCatalogue::ModelName(aircraft) + "_" + skin, level,
                      {price.amount * level, price.currency, price.level},
                      {{"LocalizationName", skin}, {"TargetIemKey", aircraft["key"].Integer()}});
    }
}

void LoadAircraft(const Field& file, const Price& skinPrice, const WeaponContent& weapons, ItemCatalogue& items) {
    std::map<std::string, std::vector<int>> skinsOf;
    for (const Field& aircraft : file["aircraft"].List()) {
        aircraft.AllowOnly({"key", "name", "short_name", "model", "level", "rarity", "role", "flag", "look", "stats",
                            "weapons", "skins", "skins_of", "price"});
        const int level = aircraft["level"].Integer(1, 3);
        std::vector<Slot> slots;
        for (const auto& [slot, kinds] : aircraft["weapons"].Members())
            slots.push_back({slot, weapons.KeysFor(kinds, level)});
        std::vector<int>& skins = skinsOf[aircraft["name"].Text()];
        if (aircraft.Has("skins_of")) {
            skins = skinsOf[aircraft["skins_of"].Text()];
        } else {
            for (const auto& [skin, key] : aircraft["skins"].Members()) skins.push_back(key.Integer(1));
        }
        slots.push_back({"Skin", skins});
        slots.push_back({"Label", items.KeysOf(ItemGroup::PLANE_LABEL_KEY)});
        slots.push_back({"Engine", items.KeysOf(ItemGroup::ENGINE_FIRE_KEY)});
        slots.push_back({"Trap", items.KeysOf(ItemGroup::TRAPS_KEY)});
        items.Add(aircraft, ItemGroup::PLANES_KEY, ReadAircraftParameters(aircraft), slots, "aircraft");
        if (!aircraft.Has("skins_of")) AddSkins(aircraft, skinPrice, items);
    }
}

}  // namespace Corvane::Falvora::Server
