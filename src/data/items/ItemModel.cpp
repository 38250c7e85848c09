/*
 * Answers questions about one item by joining its fixed definition with the changing state of one
 * copy. Upgrade levels are read from the state, while prices, groups, greatest levels and allowed
 * slot keys come from the definition. Lookups that find nothing give 0 or an empty list, so
 * callers needn't test for missing entries.
 */
#include "data/items/ItemModel.h"

#include "core/extensions/NumberExtensions.h"
#include "engine/keeping/Localization.h"

namespace Corvane::Falvora::Model {

ItemModel::ItemModel(std::shared_ptr<IStaticData> staticData, std::shared_ptr<DynamicItemData> dynamicData)
    : _staticData(std::move(staticData)), _dynamicData(std::move(dynamicData)) {
    // Checks the members, since the parameters have been moved from by now.
    if (!_staticData || !_dynamicData) throw ArgumentError("An item needs a definition and a state");
}

std::string ItemModel::Description() const {
    return Translate(std::string(TRANSLATION_PREFIX) + DescriptionKey());
}

int ItemModel::CalculateUpgradesLevel() const {
    int sum = 0;
    for (auto& [group, level] : _dynamicData->Upgrades) sum = IntExtensions::SaturatedSum(sum, level);
    return sum;
}

void ItemModel::SetUpgradesTo(int level) {
    for (auto& [group, prices] : _staticData->UpgradePrices) {
        // The number of prices is the highest level: with 3 prices a wish for 5 gives 3, a wish
        // for 2 gives 2.
        SetUpgradeLevel(group, std::min(level, int(prices.size())));
    }
}

int ItemModel::GetUpgradeLevel(int groupId) const {
    const int* level = _dynamicData->Upgrades.Find(groupId);
    return level ? *level : 0;
}
int ItemModel::GetUpgradeLevel(const std::string& groupName) const {
    const int* group = _staticData->ParameterGroupIds.Find(groupName);
    return group ? GetUpgradeLevel(*group) : 0;
}

int ItemModel::GetMaxUpgradeLevel(int groupId) const {
    const std::string* name = _staticData->ParameterGroupNames.Find(groupId);
    return name ? GetMaxUpgradeLevel(*name) : 0;
}
int ItemModel::GetMaxUpgradeLevel(const std::string& groupName) const {
    const int* level = _staticData->ParameterMaxLevels.Find(groupName);
    return level ? *level : 0;
}

float ItemModel::GetValueById(ParameterId id) const {
    if (id == ParameterId::Undefined) return 0;
    auto parameter = _staticData->ParameterById.Find(id);
    return parameter ? (*parameter)->ValueAt(_dynamicData->LevelOf(id)) : 0;
}

const std::vector<int>& ItemModel::KeysAllowedIn(std::string_view slotId) const {
    // Static, so that the returned reference stays valid after the call.
    static const std::vector<int> Nothing;
    auto keys = _staticData->Slots.Find(std::string(slotId));
    return keys ? *keys : Nothing;
}

}  // namespace Corvane::Falvora::Model
