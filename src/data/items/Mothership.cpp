/*
 * Fills the weapon slots of a mothership with structures and packs the result for battle. Update
 * looks up what the state names; a structure set by hand replaces an entry until the next Update,
 * and goes into the battle data on request.
 */
#include "data/items/Mothership.h"

#include "data/items/ItemSlotIds.h"

namespace Corvane::Falvora::Model {

Mothership::Mothership(std::shared_ptr<const MothershipStaticData> staticData,
                       std::shared_ptr<MothershipData> dynamicData, ItemSet<Structure> structuresSet)
    : ItemModel(std::move(staticData), std::move(dynamicData)), _structuresSet(std::move(structuresSet)) {
    DynamicData()->OnUpdated.Subscribe(this, &Mothership::Update);
    Update();
}

void Mothership::Update() {
    for (const std::string& slotId : StaticData()->SlotIds) {
        if (ItemSlotIds::IsWeaponSlot(slotId)) Store(Structures, slotId, GetStructure(slotId));
    }
}

void Mothership::SetTemporaryStructure(std::shared_ptr<Structure> structure, const std::string& slotId) {
    Structures.At(slotId) = std::move(structure);
}

RawBattleItem Mothership::AsRawBattleData(bool userTemporaryStructures) const {
    RawBattleItem data = ItemModel::AsRawBattleData();
    if (!userTemporaryStructures) return data;
    for (auto& [slotId, structure] : Structures) {
        const int* index = DynamicData()->Slots.Contains(slotId) ? SlotIndexes().Find(slotId) : nullptr;
        // List 2 holds the slot contents by index; slots without a structure keep the id from the
        // state.
        if (structure && index) data[2][*index] = structure->Id();
    }
    return data;
}

}  // namespace Corvane::Falvora::Model
