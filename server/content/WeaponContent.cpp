#include "server/content/WeaponContent.h"

#include <algorithm>
#include <sstream>

#include "server/content/ItemCatalogue.h"
#include "server/content/ItemParameters.h"

namespace Corvane::Falvora::Server {

WeaponContent::WeaponContent(const Field& file, const Field& equipment, ItemCatalogue& items)
    : _classes(file["classes"]), _items(items) {
    file.AllowOnly({"classes", "weapons"});
    std::vector<int> smokes;
    for (const Field& cosmetic : equipment["cosmetics"].List()) {
        if (cosmetic["kind"].Text() == "smoke") smokes.push_back(cosmetic["key"].Integer(1));
    }
    for (const Field& weapon : file["weapons"].List()) {
        weapon.AllowOnly({"key", "name", "class", "level", "rarity", "price", "stats", "fits", "model"});
        const Field weaponClass = _classes[weapon["class"].Text()];
        const int group = weaponClass["group"].Integer(1, 24);
        if (!ItemGroup::IsWeapon(group)) weaponClass["group"].Fail("is no group of weapons");
        const std::string plan = weaponClass["upgrades"].Text();
        const bool leavesSmoke = plan == "missile" || plan == "rocket";
        items.Add(weapon, group, ParametersOf(weapon, group),
                  leavesSmoke ? std::vector<Slot>{{"Smoke", smokes}} : std::vector<Slot>{}, plan);
        _keysOfKind[weapon.Text("fits", weaponClass["fits"].Text())].push_back(weapon["key"].Integer());
    }
}

/// What no upgrade changes, by the names that the client knows.
static void ReadFixed(const Field& fixed, Json& parameters) {
    fixed.AllowOnly({"Crosshair", "BattleUiIcon", "LaunchType", "GuidanceType", "InfiniteAmmo", "EnableCCTV",
                     "LockRequired", "AmmoMass", "Mass", "FullDrag", "Flag", "DescriptionTags"});
    parameters.update(fixed.Raw());
}

Json WeaponContent::ParametersOf(const Field& item, int group) const {
    const Field weaponClass = _classes[item["class"].Text()];
    Json parameters = Json::object();
    for (const Field& field : {weaponClass, item}) {
        if (field.Has("fixed")) ReadFixed(field["fixed"], parameters);
        if (field.Has("stats")) ItemParameters::Read(field["stats"], group, parameters);
    }
    return parameters;
}

std::vector<int> WeaponContent::KeysFor(const Field& kinds, int level) const {
    std::vector<int> keys;
    std::istringstream words(kinds.Text());
    for (std::string kind; words >> kind;) {
        const auto fitting = _keysOfKind.find(kind);
        if (fitting == _keysOfKind.end()) kinds.Fail("names the unknown weapon kind " + kind);
        for (const int key : fitting->second) {
            if (_items.ItemOf(key).level <= level) keys.push_back(key);
        }
    }
    std::sort(keys.begin(), keys.end(), [this](int left, int right) {
        const Item& a = _items.ItemOf(left);
        const Item& b = _items.ItemOf(right);
        if (a.rarity != b.rarity) return a.rarity < b.rarity;
        if (a.level != b.level) return a.level > b.level;
        const auto price = [prices = &_items.ItemPrices()](int key) {
            return prices->contains(key) ? prices->at(key).amount : 0;
        };
        return std::pair(price(left), left) < std::pair(price(right), right);
    });
    return keys;
}

}  // namespace Corvane::Falvora::Server
