#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/definitions/AircraftStaticData.h"
#include "data/definitions/EquipmentStaticData.h"
#include "data/definitions/WeaponStaticData.h"
#include "data/items/RawProfileItemData.h"

namespace Corvane::Falvora::Model {

/// The state of one copy of an item: what sits in its slots, how far it is upgraded, where it is equipped.
/// Copies made for shops and previews have the id -1 and no server record.
class DynamicItemData {
public:
    DynamicItemData() = default;
    DynamicItemData(std::shared_ptr<IStaticData> definition, std::shared_ptr<Model::RawProfileItemData> record);
    virtual ~DynamicItemData() = default;

    /// Empty slots, nothing upgraded. None without a definition.
    template <class T = DynamicItemData>
    static std::shared_ptr<T> DefaultSetup(std::shared_ptr<IStaticData> definition, int id) {
        if (!definition) return nullptr;
        auto data = std::make_shared<T>();
        data->SetupDefault(std::move(definition), id);
        return data;
    }

    void Update(std::shared_ptr<Model::RawProfileItemData> record);
    /// Levels by upgrade group.
    void SetUpgrades(const std::vector<int>& levels);
    /// Contents in the order of the definition's slots.
    void SetSlots(const std::vector<int>& contents);

    Model::RawProfileItemData AsRawProfileItemData() const;
    RawBattleItem AsRawBattleData() const;

    /// A weapon is locked to the aircraft that carries it.
    bool IsAvailableFor(const DynamicItemData& item) const { return BelongsTo(item) || IsFreeForEquip(); }
    bool BelongsTo(const DynamicItemData& item) const { return LockedTo() == item.Id; }
    bool IsFreeForEquip() const { return LockedTo() == 0; }
    /// Only for this client; the server has to be told, too. Refused if the item is locked already.
    void SetLockTo(const DynamicItemData& item);

    /// Id of the item in that slot, 0 for none; `missing` if there is no such slot.
    int SlotContent(const std::string& slotId, int missing = 0) const;
    /// 0 for what has no upgrade group.
    int LevelOf(ParameterId parameter) const;

    int Id = 0;
    int Key = 0;
    Dictionary<int, int> Upgrades;  // upgrade group: level
    bool Equipped = false;
    int EquippedAt = 0;                  // id of the kit or aircraft in whose slot it sits
    Dictionary<std::string, int> Slots;  // slot id: id of the item there, 0 for none
    Dictionary<std::string, int> SlotIndexes;
    Dictionary<int, std::string> SlotIds;  // the other way round

    /// A server record was applied.
    Event<> OnUpdated;

    std::shared_ptr<IStaticData> StaticData;
    std::shared_ptr<Model::RawProfileItemData> RawProfileItemData;

private:
    void SetupDefault(std::shared_ptr<IStaticData> definition, int id);
    void SetSlot(int index, const std::string& slotId, int content);
    int LockedTo() const { return RawProfileItemData ? RawProfileItemData->BelongsTo : 0; }
};

/// What the menus know of a copy: its id and its upgrades.
using IDynamicData = DynamicItemData;

class AircraftData : public DynamicItemData {
public:
    using DynamicItemData::DynamicItemData;
    static std::shared_ptr<AircraftData> DefaultSetup(std::shared_ptr<const AircraftStaticData> definition, int id,
                                                      int inventoryId = 0);
    /// As the server knows it, without what was changed here. (It knows nothing of default copies: these stay as they
    /// are.)
    std::shared_ptr<AircraftData> Clone() const;

    int InventoryId = 0;  // only in battles, and only if the server sends one
};

class WeaponData : public DynamicItemData {
public:
    using DynamicItemData::DynamicItemData;
    static std::shared_ptr<WeaponData> DefaultSetup(std::shared_ptr<const WeaponStaticData> definition, int id) {
        return DynamicItemData::DefaultSetup<WeaponData>(std::move(definition), id);
    }
    /// As it is now, but locked to nothing.
    std::shared_ptr<WeaponData> Clone() const;
};

class StructureData : public WeaponData {
public:
    using WeaponData::WeaponData;
    static std::shared_ptr<StructureData> DefaultSetup(std::shared_ptr<const StructureStaticData> definition, int id) {
        return DynamicItemData::DefaultSetup<StructureData>(std::move(definition), id);
    }
};

class AirDefenceData : public WeaponData {
public:
    using WeaponData::WeaponData;
    static std::shared_ptr<AirDefenceData> DefaultSetup(std::shared_ptr<const AirDefenceStaticData> definition,
                                                        int id) {
        return DynamicItemData::DefaultSetup<AirDefenceData>(std::move(definition), id);
    }
};

class TrapData : public DynamicItemData {
public:
    using DynamicItemData::DynamicItemData;
    static std::shared_ptr<TrapData> DefaultSetup(std::shared_ptr<const TrapStaticData> definition, int id) {
        return DynamicItemData::DefaultSetup<TrapData>(std::move(definition), id);
    }
};

class MothershipData : public DynamicItemData {
public:
    using DynamicItemData::DynamicItemData;
    static std::shared_ptr<MothershipData> DefaultSetup(std::shared_ptr<const MothershipStaticData> definition,
                                                        int id) {
        return DynamicItemData::DefaultSetup<MothershipData>(std::move(definition), id);
    }
};

}  // namespace Corvane::Falvora::Model
