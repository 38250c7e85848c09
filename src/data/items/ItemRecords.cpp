/*
 * Ties the members of three records to their JSON field names: an item copy, a counter of upgrade
 * points, and an entry with a key, a name and group keys. The names must match those in the data.
 */
#include "data/items/RawProfileItemData.h"
#include "data/items/UpgradePointsCounter.h"
#include "data/tables/UpgradePoints.h"

namespace Corvane::Falvora::Model {

void RawProfileItemData::Describe(JsonRecord<RawProfileItemData>& json) {
    json.Field<&RawProfileItemData::Id>("id");
    json.Field<&RawProfileItemData::Key>("item_key");
    json.Field<&RawProfileItemData::Count>("count");
    json.Field<&RawProfileItemData::Slots>("slots");
    json.Field<&RawProfileItemData::Upgrades>("upgrades");
    json.Field<&RawProfileItemData::IsEquipped>("equipped");
    json.Field<&RawProfileItemData::EquippedAt>("equipped_in");
    // The name differs from the member's; both mean the item that this copy is locked to.
    json.Field<&RawProfileItemData::BelongsTo>("locked_on");
}

void UpgradePointsCounter::Describe(JsonRecord<UpgradePointsCounter>& json) {
    json.Field<&UpgradePointsCounter::GroupID>("upgrade_point_key");
    json.Field<&UpgradePointsCounter::Count>("count");
}

void UpgradePoints::Describe(JsonRecord<UpgradePoints>& json) {
    json.Field<&UpgradePoints::Key>("Key");
    json.Field<&UpgradePoints::Name>("Name");
    json.Field<&UpgradePoints::GroupKeys>("GroupKeys");
}

}  // namespace Corvane::Falvora::Model
