#include "data/items/DynamicItemData.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace Corvane::Falvora::Model {

static void PutIntoItemList(std::vector<int>& list, int index, int value) {
    if (index < 0) return;
    if (index >= int(list.size())) list.resize(index + 1);
    list[index] = value;
}

DynamicItemData::DynamicItemData(std::shared_ptr<IStaticData> definition,
                                 std::shared_ptr<Model::RawProfileItemData> record)
    : Id(record->Id), Key(record->Key), StaticData(std::move(definition)) {
    Update(std::move(record));
}

void DynamicItemData::SetupDefault(std::shared_ptr<IStaticData> definition, int id) {
    Id = id;
    Key = definition->Key;
    StaticData = std::move(definition);
    for (int i = 0; i < int(StaticData->SlotIds.size()); i++) SetSlot(i, StaticData->SlotIds[i], 0);
    for (auto& [group, name] : StaticData->ParameterGroupNames) Upgrades[group] = 0;
}

void DynamicItemData::Update(std::shared_ptr<Model::RawProfileItemData> record) {
    RawProfileItemData = std::move(record);
    SetUpgrades(RawProfileItemData->Upgrades);
    SetSlots(RawProfileItemData->Slots);
    Equipped = RawProfileItemData->IsEquipped;
    EquippedAt = RawProfileItemData->EquippedAt;
    OnUpdated();
}

void DynamicItemData::SetUpgrades(const std::vector<int>& levels) {
    Upgrades.Clear();
    for (int i = 0; i < int(levels.size()); i++) Upgrades.Add(i, levels[i]);
}

void DynamicItemData::SetSlots(const std::vector<int>& contents) {
    Slots.Clear();
    size_t slotCount = StaticData->SlotIds.size();
    if (contents.size() > slotCount) {
        Log::Error(FormatText("{0} {1} has {2} slots, not {3}", StaticData->Name, Id, slotCount, contents.size()));
    }
    for (size_t i = 0; i < std::min(contents.size(), slotCount); i++) {
        SetSlot(int(i), StaticData->SlotIds[i], contents[i]);
    }
}

void DynamicItemData::SetSlot(int index, const std::string& slotId, int content) {
    Slots[slotId] = content;
    SlotIndexes[slotId] = index;
    SlotIds[index] = slotId;
}

Model::RawProfileItemData DynamicItemData::AsRawProfileItemData() const {
    Model::RawProfileItemData record;
    record.Id = Id;
    record.Key = Key;
    record.Count = RawProfileItemData ? RawProfileItemData->Count : 0;
    for (auto& [slotId, content] : Slots) {
        if (const int* index = SlotIndexes.Find(slotId)) PutIntoItemList(record.Slots, *index, content);
    }
    for (auto& [group, level] : Upgrades) PutIntoItemList(record.Upgrades, group, level);
    record.IsEquipped = Equipped;
    return record;
}

RawBattleItem DynamicItemData::AsRawBattleData() const {
    Model::RawProfileItemData record = AsRawProfileItemData();
    return {{Id, Key, 1}, std::move(record.Upgrades), std::move(record.Slots)};
}

void DynamicItemData::SetLockTo(const DynamicItemData& item) {
    if (!IsFreeForEquip()) {
        Log::Error(
            FormatText("Unable to lock {0} {1}. It is already locked to {2}.", StaticData->Name, Id, LockedTo()));
    } else if (RawProfileItemData) {
        RawProfileItemData->BelongsTo = item.Id;
    }
}

int DynamicItemData::SlotContent(const std::string& slotId, int missing) const {
    const int* content = Slots.Find(slotId);
    return content ? *content : missing;
}

int DynamicItemData::LevelOf(ParameterId parameter) const {
    const int* group = StaticData->GroupPerParameter.Find(parameter);
    const int* level = group ? Upgrades.Find(*group) : nullptr;
    return level ? *level : 0;
}

std::shared_ptr<AircraftData> AircraftData::DefaultSetup(std::shared_ptr<const AircraftStaticData> definition, int id,
                                                         int inventoryId) {
    auto data = DynamicItemData::DefaultSetup<AircraftData>(std::move(definition), id);
    if (data) data->InventoryId = inventoryId;
    return data;
}

std::shared_ptr<AircraftData> AircraftData::Clone() const {
    auto record = RawProfileItemData;
    if (!record) record = std::make_shared<Model::RawProfileItemData>(AsRawProfileItemData());
    return std::make_shared<AircraftData>(StaticData, record);
}

std::shared_ptr<WeaponData> WeaponData::Clone() const {
    return std::make_shared<WeaponData>(StaticData,
                                        std::make_shared<Model::RawProfileItemData>(AsRawProfileItemData()));
}

}  // namespace Corvane::Falvora::Model
