#pragma once

#include "data/items/Structure.h"

namespace Corvane::Falvora::Model {

/// A flying fortress with the guns that stand on it.
class Mothership : public ItemModel {
public:
    Mothership(std::shared_ptr<const MothershipStaticData> staticData, std::shared_ptr<MothershipData> dynamicData,
               ItemSet<Structure> structuresSet = nullptr);

    /// Finds out anew what the slots hold.
    void Update();
    std::shared_ptr<Structure> GetStructure(const std::string& slotId) const {
        return FindContent(_structuresSet, slotId);
    }
    /// The slot must be one of `Structures`.
    void SetTemporaryStructure(std::shared_ptr<Structure> structure, const std::string& slotId);

    /// With the structures that were put in temporarily, if wanted.
    RawBattleItem AsRawBattleData(bool userTemporaryStructures) const;

    int Hitpoints() const { return GetValue(Definition().Hitpoints); }
    int CannonsCount() const { return GetValue(Definition().CannonsCount); }
    std::string PrefabPath() const { return "Dolls/Carriers/" + ResourcesName(); }
    const Dictionary<std::string, int>& SlotIndexes() const { return DynamicData()->SlotIndexes; }
    const Dictionary<int, std::string>& SlotIds() const { return DynamicData()->SlotIds; }

    /// By slot; an entry may be none.
    Dictionary<std::string, std::shared_ptr<Structure>> Structures;
    int Level = 0;  // in a battle

private:
    const MothershipStaticData& Definition() const { return static_cast<const MothershipStaticData&>(*StaticData()); }

    ItemSet<Structure> _structuresSet;
};

}  // namespace Corvane::Falvora::Model
