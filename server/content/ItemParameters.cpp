#include "server/content/ItemParameters.h"

#include <cmath>
#include <set>

#include "server/content/Content.h"
#include "server/content/Field.h"

namespace Corvane::Falvora::Server {

std::vector<std::string_view> ItemParameters::Of(int group) {
    if (group == ItemGroup::PLANES_KEY) {
        return {"Hitpoints",  "Fuel",       "FuelRegen", "FuelSpend",        "RadarRange",
                "Visibility", "RadarPower", "Speed",     "EngineThrustForce"};
    }
    if (group == ItemGroup::MOTHERSHIPS_KEY) return {"Hitpoints", "CannonsCount"};
    if (group == ItemGroup::TRAPS_KEY) return {"Count", "Chance", "ReloadPeriod"};
    if (group == ItemGroup::KITS_KEY || ItemGroup::IsCosmetic(group)) return {};
    std::vector<std::string_view> weapon = {
        "Speed",        "Range",      "OptimalRange", "Overheat",  "Cooling",   "MinDamage",    "MaxDamage",
        "DamageRadius", "HitRadius",  "Impulse",      "Mobility",  "FireDelay", "ReloadPeriod", "LockTime",
        "LockCone",     "TimeToLive", "ReloadCount",  "AmmoCount", "ClipSize",  "LockCount",    "Accuracy"};
    if (!ItemGroup::IsWeapon(group)) weapon.push_back("Hitpoints");  // it stands somewhere
    return weapon;
}

Json ItemParameters::Value(std::string_view parameter, double value) {
    static const std::set<std::string_view> wholeNumbers = {"Hitpoints", "RadarRange",   "ReloadCount",
                                                            "AmmoCount", "ClipSize",     "LockCount",
                                                            "Accuracy",  "CannonsCount", "Count"};
    if (wholeNumbers.contains(parameter)) return int(std::lround(value));
    return std::round(value * 10000) / 10000;
}

void ItemParameters::Read(const Field& stats, int group, Json& parameters) {
    stats.AllowOnly(Of(group));
    for (const auto& [name, value] : stats.Members()) parameters[name] = Value(name, value.Number(0));
}

}  // namespace Corvane::Falvora::Server
