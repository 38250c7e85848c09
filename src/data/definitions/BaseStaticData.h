#pragma once

#include <string>
#include <vector>

#include "core/json/JsonRecord.h"
#include "data/definitions/ItemKinds.h"
#include "data/definitions/Parameter.h"

namespace Corvane::Falvora::Model {

/// What the server's static data says about one item key: names, model, slots, upgrades and parameters.
/// Made once at the start and never changed afterwards, so all share it as std::shared_ptr<const ...>.
///
/// Upgrade groups are numbered from 0 in the order in which the server lists them.
struct BaseStaticData {
    BaseStaticData() = default;
    BaseStaticData(const BaseStaticData&) = delete;
    BaseStaticData& operator=(const BaseStaticData&) = delete;
    virtual ~BaseStaticData() = default;
    static void Describe(JsonRecord<BaseStaticData>& json);

    int Key = 0;    // unique over all kinds
    int Group = 0;  // ItemGroup
    std::string Name;
    std::string PrefabName;  // of the visual model, icons and texts
    int Tier = 0;
    std::string NameKey;  // term of the name, may be empty
    Model::Rarity Rarity = Model::Rarity::Standart;

    Dictionary<std::string, std::vector<int>> Slots;  // slot id: the item keys that fit there
    std::vector<std::string> SlotIds;

    Dictionary<int, std::vector<ParameterId>> ParametersPerGroup;
    Dictionary<int, std::vector<float>> UpgradeChances;  // only the length counts; see Parameter for the chances
    Dictionary<int, std::vector<int>> UpgradePrices;     // entry n - 1: price of level n
    Dictionary<int, std::string> ParameterGroupNames;
    Dictionary<std::string, int> ParameterGroupIds;
    Dictionary<std::string, int> ParameterMaxLevels;
    Dictionary<ParameterId, int> GroupPerParameter;
    /// The parameters that the item has.
    Dictionary<ParameterId, const BaseParameter*> ParameterById;

    /// Those that an item of this kind may have.
    ParameterList DeclaredParameters;
};

/// The view that item models keep.
using IStaticData = const BaseStaticData;

}  // namespace Corvane::Falvora::Model
