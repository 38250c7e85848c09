/*
 * Completes an item definition whose plain fields have been read already: it derives weapon and
 * cosmetics kinds from the group and reads slots and upgrades. Upgrade data comes by group, then
 * level, then parameter, and is turned around so that each parameter holds its own values, chances
 * and prices by level. The dynamic type of the definition decides which steps run, and the weapon
 * kind is set before the upgrades because the name of an upgrade group depends on it. Some
 * mismatches are only logged, while a thrown error fails the whole item.
 */
#include "data/definitions/StaticItemParser.h"

#include "data/definitions/AircraftStaticData.h"
#include "data/definitions/EquipmentStaticData.h"
#include "data/definitions/ItemGroup.h"
#include "data/definitions/WeaponStaticData.h"
#include "engine/base/Log.h"

namespace Corvane::Falvora::Model {

namespace {

/// More than any item has; a level beyond it is a mistake in the data.
constexpr int HighestUpgradeLevel = 1000;

struct WeaponGroup {
    int key;
    WeaponType type;
    ProjectileBehaviourType behaviour;
};

// Holds no structures or air defence, as `SetWeaponKind` deals with those groups before it
// searches here. Each key occurs once, so the order doesn't matter.
constexpr WeaponGroup WeaponGroups[] = {
    {ItemGroup::CANNONS_KEY, WeaponType::Cannon, ProjectileBehaviourType::Cannon},
    {ItemGroup::MISSILES_S_KEY, WeaponType::Special, ProjectileBehaviourType::Missile},
    {ItemGroup::BOMBS_S_KEY, WeaponType::Special, ProjectileBehaviourType::Bomb},
    {ItemGroup::ROCKET_S_KEY, WeaponType::Special, ProjectileBehaviourType::Rocket},
    {ItemGroup::MISSILES_L_KEY, WeaponType::Light, ProjectileBehaviourType::Missile},
    {ItemGroup::BOMBS_L_KEY, WeaponType::Light, ProjectileBehaviourType::Bomb},
    {ItemGroup::ROCKET_L_KEY, WeaponType::Light, ProjectileBehaviourType::Rocket},
    {ItemGroup::MISSILES_M_KEY, WeaponType::Medium, ProjectileBehaviourType::Missile},
    {ItemGroup::BOMBS_M_KEY, WeaponType::Medium, ProjectileBehaviourType::Bomb},
    {ItemGroup::ROCKET_M_KEY, WeaponType::Medium, ProjectileBehaviourType::Rocket},
    {ItemGroup::MISSILES_H_KEY, WeaponType::Heavy, ProjectileBehaviourType::Missile},
    {ItemGroup::BOMBS_H_KEY, WeaponType::Heavy, ProjectileBehaviourType::Bomb},
    {ItemGroup::ROCKET_H_KEY, WeaponType::Heavy, ProjectileBehaviourType::Rocket},
};

void SetWeaponKind(WeaponStaticData& weapon) {
    if (weapon.Group == ItemGroup::STRUCTURES_KEY || weapon.Group == ItemGroup::AIR_DEFENCE_KEY) {
        // The type of these groups comes from the data and the behaviour follows from it: whatever
        // isn't a cannon counts as a missile.
        bool isCannon = weapon.Type == WeaponType::Cannon;
        weapon.Behaviour = isCannon ? ProjectileBehaviourType::Cannon : ProjectileBehaviourType::Missile;
        return;
    }
    for (const WeaponGroup& group : WeaponGroups) {
        if (group.key != weapon.Group) continue;
        weapon.Type = group.type;
        weapon.Behaviour = group.behaviour;
        return;
    }
    // Only logged: the weapon keeps the type and behaviour it had, and its slots and upgrades are
    // still read.
    Log::Error("Unexpected rocket group: " + std::to_string(weapon.Group));
}

void SetCosmeticsKind(CosmeticsStaticData& cosmetics) {
    switch (cosmetics.Group) {
        case ItemGroup::PLANE_SKINS_KEY:
            cosmetics.Type = CosmeticsType::PlaneSkin;
            break;
        case ItemGroup::ENGINE_FIRE_KEY:
            cosmetics.Type = CosmeticsType::EngineFire;
            break;
        case ItemGroup::ROCKET_SMOKE_KEY:
            cosmetics.Type = CosmeticsType::RocketSmoke;
            break;
        case ItemGroup::PLANE_LABEL_KEY:
            cosmetics.Type = CosmeticsType::PlaneLabel;
            break;
        default:
            Log::Error("Unexpected cosmetics group: " + std::to_string(cosmetics.Group));
    }
}

// `SlotIds` keeps the order in which the server lists the slots, `Slots` the item keys that fit. A
// slot id that comes twice is refused by `Add`.
void ParseSlots(const Json& item, BaseStaticData& result) {
    for (const Json& slot : item["slots"].Items()) {
        std::string slotId = slot["slot_id"].Text();
        std::vector<int>& keys = result.Slots.Add(slotId, {});
        result.SlotIds.push_back(slotId);
        for (const Json& key : slot["object_keys"].Items()) keys.push_back(key.Int());
    }
}

BaseParameter* FindDeclaredParameter(const BaseStaticData& definition, ParameterId id) {
    for (BaseParameter* parameter : definition.DeclaredParameters) {
        if (parameter->Id == id) return parameter;
    }
    return nullptr;
}

struct UpgradeStep {
    int level;
    float chance;
    int price;
};

/// `levelCount` is that of the whole group.
void InitParameter(BaseStaticData& result, BaseParameter& parameter, const Json& baseValue, const Json& value,
                   int levelCount, const UpgradeStep& step) {
    // Being empty marks the first time that a parameter is met. With five levels in the group it
    // then gets six values, number 0 from the base values, and five chances and prices.
    if (parameter.IsEmpty()) {
        parameter.SetSteps(levelCount);
        parameter.ReadValue(0, baseValue);
        result.ParameterById[parameter.Id] = &parameter;
    }
    // Happens when the levels have gaps: of three entries with levels 1, 2 and 4, the last finds
    // only three steps, and storing it would go past the arrays.
    if (step.level > parameter.Steps()) {
        Log::Error(result.Name + " has no level " + std::to_string(step.level) + " of " + EnumToText(parameter.Id));
        return;
    }
    parameter.UpgradeChances[step.level - 1] = step.chance;
    parameter.UpgradePrices[step.level - 1] = step.price;
    parameter.ReadValue(step.level, value);
}

// Spaces are dropped, so "Fire Rate" would be stored as "FireRate". Cannons get a name of their
// own for "Mobility", which is why the weapon's type must be known by now.
std::string UpgradeGroupName(const Json& group, const BaseStaticData& item) {
    std::string name = group["name"].Text();
    std::erase(name, ' ');
    auto* weapon = dynamic_cast<const WeaponStaticData*>(&item);
    bool isCannon = weapon && weapon->Type == WeaponType::Cannon;
    return isCannon && name == "Mobility" ? "CannonMobility" : name;
}

void ParseUpgradeGroup(BaseStaticData& result, const Json& group, int groupIndex, const Json& baseValues) {
    std::string name = UpgradeGroupName(group, result);
    int levelCount = int(group["items"].Items().size());
    std::vector<ParameterId>& parameterIds = result.ParametersPerGroup.Add(groupIndex, {});
    result.ParameterGroupNames.Add(groupIndex, name);
    result.ParameterGroupIds.Add(name, groupIndex);
    result.ParameterMaxLevels.Add(name, levelCount);
    // This, `prices` and `parameterIds` refer into dictionaries, and stay valid because the loop
    // below adds no entries to those.
    std::vector<float>& chances = result.UpgradeChances[groupIndex];
    std::vector<int>& prices = result.UpgradePrices[groupIndex];

    for (const Json& entry : group["items"].Items()) {
        UpgradeStep step{entry["level"].Int(), entry["chance"].Float(), entry["count"].Int()};
        // Checked before the arrays grow: a level below 1 would index before their start, and a
        // huge one would claim memory to match.
        if (step.level < 1 || step.level > HighestUpgradeLevel) {
            Log::Error(result.Name + " can't have an upgrade level " + std::to_string(step.level));
            continue;
        }
        // The levels may come in any order. If level 3 comes first, the arrays grow to 3 with
        // zeros for levels 1 and 2, and a later level 1 doesn't shrink them.
        size_t entryCount = std::max(prices.size(), size_t(step.level));
        chances.resize(entryCount);
        prices.resize(entryCount);
        prices[step.level - 1] = step.price;

        for (const auto& [key, value] : entry["parameters"].Members()) {
            auto id = EnumFromText<ParameterId>(key);
            if (!id) {
                Log::Error("Unexpected parameter id: " + key);
                return;
            }
            BaseParameter* parameter = FindDeclaredParameter(result, *id);
            if (!parameter) {
                Log::Error(result.Name + " can't have a parameter " + key);
                continue;
            }
            // A parameter belongs to the first group that names it and is listed there once,
            // however many levels carry it.
            if (!result.GroupPerParameter.Contains(*id)) {
                parameterIds.push_back(*id);
                result.GroupPerParameter.Add(*id, groupIndex);
            }
            InitParameter(result, *parameter, baseValues[key], value, levelCount, step);
        }
    }
}

void ParseUpgrades(const Json& item, BaseStaticData& result) {
    const Json& baseValues = item["custom_parameters"];
    int groupIndex = 0;
    for (const Json& group : item["upgrades"].Items()) ParseUpgradeGroup(result, group, groupIndex++, baseValues);

    // Has to follow the groups, since a parameter that is still empty here is one that no group
    // has filled. Those marked `IfUpgraded` stay empty and out of `ParameterById`, so the item
    // counts as not having them.
    for (BaseParameter* parameter : result.DeclaredParameters) {
        if (!parameter->IsEmpty() || parameter->Presence == ParameterPresence::IfUpgraded) continue;
        parameter->SetSteps(1);
        parameter->ReadValue(0, baseValues[EnumToText(parameter->Id)]);
        result.ParameterById.Add(parameter->Id, parameter);
    }
}

// Traps get no slots, kits no upgrades and cosmetics neither; structures and air defence are taken
// as weapons.
void CompleteItem(const Json& node, BaseStaticData* item) {
    if (dynamic_cast<AircraftStaticData*>(item) || dynamic_cast<MothershipStaticData*>(item)) {
        ParseSlots(node, *item);
        ParseUpgrades(node, *item);
    } else if (auto* weapon = dynamic_cast<WeaponStaticData*>(item)) {
        SetWeaponKind(*weapon);
        ParseSlots(node, *item);
        ParseUpgrades(node, *item);
    } else if (auto* cosmetics = dynamic_cast<CosmeticsStaticData*>(item)) {
        SetCosmeticsKind(*cosmetics);
    } else if (dynamic_cast<TrapStaticData*>(item)) {
        ParseUpgrades(node, *item);
    } else if (dynamic_cast<KitStaticData*>(item)) {
        ParseSlots(node, *item);
    } else {
        Log::Error("Unexpected node for Corvane.Falvora.Model.IStaticData");
    }
}

}  // namespace

void StaticItemParser::DeserializeExtended(const Json& node, const std::shared_ptr<BaseStaticData>& result) const {
    try {
        CompleteItem(node, result.get());
    } catch (const Error& error) {
        // Thrown anew with the item's name, since the inner message alone needn't tell which item
        // couldn't be read.
        throw InvalidOperationError("Item " + result->Name + " can't be read: " + error.what());
    }
}

}  // namespace Corvane::Falvora::Model
