#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/items/DynamicItemData.h"

namespace Corvane::Falvora::Model {

template <class T>
using ItemList = std::vector<std::shared_ptr<T>>;

/// The owner's items of one kind, among which a model finds what its slots name. The model shares the list, so it also
/// finds what the owner gets later. None for copies that nobody owns.
template <class T>
using ItemSet = std::shared_ptr<const ItemList<T>>;

/// An item as the game handles it: its definition joined with the state of one copy. Models outlive the state, which
/// the owner replaces with every message of the server.
class ItemModel : public Tracked {
public:
    static constexpr std::string_view TRANSLATION_PREFIX = "Items/";

    ItemModel(const ItemModel&) = delete;
    ItemModel& operator=(const ItemModel&) = delete;

    const std::shared_ptr<IStaticData>& StaticData() const { return _staticData; }
    const std::shared_ptr<IDynamicData>& DynamicData() const { return _dynamicData; }

    int Id() const { return _dynamicData->Id; }
    int Key() const { return _staticData->Key; }
    int Group() const { return _staticData->Group; }
    const std::string& Name() const { return _staticData->Name; }
    /// What its visual model, icons and texts are called after.
    const std::string& ResourcesName() const { return _staticData->PrefabName; }
    std::string DescriptionKey() const { return ResourcesName() + "ShortDesc"; }
    std::string Description() const;

    bool Equipped() const { return _dynamicData->Equipped; }
    int EquippedAt() const { return _dynamicData->EquippedAt; }

    bool IsFreeForEquip() const { return _dynamicData->IsFreeForEquip(); }
    bool IsAvailableFor(const ItemModel& item) const { return _dynamicData->IsAvailableFor(*item._dynamicData); }
    bool BelongsTo(const ItemModel& item) const { return _dynamicData->BelongsTo(*item._dynamicData); }
    void SetLockTo(const ItemModel& item) { _dynamicData->SetLockTo(*item._dynamicData); }

    /// The levels of all upgrade groups together.
    int UpgradeLevel() const { return CalculateUpgradesLevel(); }
    int CalculateUpgradesLevel() const;
    /// Every group, as far as it goes.
    void SetUpgradesTo(int level);
    /// Only for this client; the server isn't told.
    void SetUpgradeLevel(int groupId, int level) { _dynamicData->Upgrades[groupId] = level; }
    int GetUpgradeLevel(int groupId) const;
    int GetUpgradeLevel(const std::string& groupName) const;
    int GetMaxUpgradeLevel(int groupId) const;
    int GetMaxUpgradeLevel(const std::string& groupName) const;

    /// At the item's level; 0 for what it hasn't.
    float GetValueById(ParameterId id) const;

    RawBattleItem AsRawBattleData() const { return _dynamicData->AsRawBattleData(); }

protected:
    ItemModel(std::shared_ptr<IStaticData> staticData, std::shared_ptr<DynamicItemData> dynamicData);

    template <class T>
    T GetValue(const Parameter<T>& parameter) const {
        return parameter.At(_dynamicData->LevelOf(parameter.Id));
    }
    const std::vector<int>& KeysAllowedIn(std::string_view slotId) const;
    int ContentOf(std::string_view slotId) const { return _dynamicData->SlotContent(std::string(slotId)); }

    /// The item of the set that sits in the slot.
    template <class T>
    std::shared_ptr<T> FindContent(const ItemSet<T>& set, const std::string& slotId) const {
        return FindById(set, _dynamicData->SlotContent(slotId, -1));
    }
    template <class T>
    static std::shared_ptr<T> FindById(const ItemSet<T>& set, int id) {
        if (!set) return nullptr;
        for (auto& item : *set) {
            if (item->Id() == id) return item;
        }
        return nullptr;
    }
    /// Puts an item, or none, into a slot. False if it was there before.
    template <class T>
    static bool Store(Dictionary<std::string, std::shared_ptr<T>>& slots, const std::string& slotId,
                      std::shared_ptr<T> item) {
        std::shared_ptr<T>* stored = slots.Find(slotId);
        if (stored && *stored == item) return false;
        slots[slotId] = std::move(item);
        return true;
    }

    void SetDynamicData(std::shared_ptr<DynamicItemData> data) { _dynamicData = std::move(data); }

private:
    std::shared_ptr<IStaticData> _staticData;
    std::shared_ptr<DynamicItemData> _dynamicData;
};

}  // namespace Corvane::Falvora::Model
