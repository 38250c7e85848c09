/*
 * Maps an item copy's members to the server's field names, some of which differ from the members:
 * Key goes by item_key, EquippedAt by equipped_in and BelongsTo by locked_on.
 */
#include "data/items/RawProfileItemData.h"

namespace Corvane::Falvora::Model {

void RawProfileItemData::Describe(JsonRecord<RawProfileItemData>& json) {
    json.Field<&RawProfileItemData::Id>("id");
    json.Field<&RawProfileItemData::Key>("item_key");
    json.Field<&RawProfileItemData::Count>("count");
    json.Field<&RawProfileItemData::Slots>("slots");
    json.Field<&RawProfileItemData::Upgrades>("upgrades");
    json.Field<&RawProfileItemData::IsEquipped>("equipped");
    json.Field<&RawProfileItemData::EquippedAt>("equipped_in");
    json.Field<&RawProfileItemData::BelongsTo>("locked_on");
}

}  // namespace Corvane::Falvora::Model
