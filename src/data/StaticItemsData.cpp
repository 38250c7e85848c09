#include "data/StaticItemsData.h"

#include "core/json/JsonMappingExtension.h"
#include "data/definitions/ItemGroup.h"
#include "data/definitions/StaticItemParser.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace Corvane::Falvora::Model {

template <class T>
static void AddDefinition(StaticItemsData::List<T>& list, const Json& item) {
    auto definition = JsonMappingExtension::DeserializeExtended<std::shared_ptr<T>, StaticItemParser>(item);
    if (definition) list.push_back(std::move(definition));
}

StaticItemsData::StaticItemsData(const Json& data) {
    for (const Json& item : JsonMapping::NeedArray(data["items"])) AddItem(item);
    for (const Json& points : JsonMapping::NeedArray(data["upgrade_points"])) {
        Log::Information(points.ToString());
        auto kind = JsonMappingExtension::Deserialize<std::shared_ptr<Model::UpgradePoints>>(points);
        if (!kind) throw ArgumentError("A kind of upgrade points is empty");
        UpgradePoints.push_back(std::move(kind));
    }
}

void StaticItemsData::AddItem(const Json& item) {
    int group = item["group_key"].Int();
    switch (group) {
        case ItemGroup::PLANES_KEY:
            return AddDefinition(Planes, item);
        case ItemGroup::CANNONS_KEY:
            return AddDefinition(Guns, item);
        case ItemGroup::MISSILES_S_KEY:
        case ItemGroup::MISSILES_L_KEY:
        case ItemGroup::MISSILES_M_KEY:
        case ItemGroup::MISSILES_H_KEY:
            return AddDefinition(Missiles, item);
        case ItemGroup::BOMBS_S_KEY:
        case ItemGroup::BOMBS_L_KEY:
        case ItemGroup::BOMBS_M_KEY:
        case ItemGroup::BOMBS_H_KEY:
            return AddDefinition(Bombs, item);
        case ItemGroup::ROCKET_S_KEY:
        case ItemGroup::ROCKET_L_KEY:
        case ItemGroup::ROCKET_M_KEY:
        case ItemGroup::ROCKET_H_KEY:
            return AddDefinition(Rockets, item);
        case ItemGroup::PLANE_SKINS_KEY:
        case ItemGroup::ENGINE_FIRE_KEY:
        case ItemGroup::ROCKET_SMOKE_KEY:
        case ItemGroup::PLANE_LABEL_KEY:
            return AddDefinition(Cosmetics, item);
        case ItemGroup::STRUCTURES_KEY:
            return AddDefinition(Structures, item);
        case ItemGroup::MOTHERSHIPS_KEY:
            return AddDefinition(Motherships, item);
        case ItemGroup::TRAPS_KEY:
            return AddDefinition(Traps, item);
        case ItemGroup::KITS_KEY:
            return AddDefinition(Kits, item);
        case ItemGroup::AIR_DEFENCE_KEY:
            return AddDefinition(AirDefence, item);
        default:
            Log::Error(FormatText("Unexpected group key: {0}", group));
    }
}

}  // namespace Corvane::Falvora::Model
