/*
 * Makes models of structures, air defences, motherships, cosmetics, traps and kits from their
 * static definitions. A default model takes two steps: MakeState turns a key into a starting
 * state, then MakeItem finds the definition by the state's key and joins the two. Motherships also
 * get structures for their slots, and cosmetics are grouped by type while their keys are
 * registered. Both of these rely on Initialize having run on the tables concerned.
 */
#include "data/tables/EquipmentTables.h"

namespace Corvane::Falvora::Services {

// The member pointer picks the accessor's table that Definitions() reads on each call, and the
// table id is what Initialize registers every key under.
StructureTable::StructureTable(IStaticDataAccessor& staticData, ItemKeyMapper& mapper)
    : ItemTable(staticData, &IStaticDataAccessor::Structures, mapper, TableId::Structures) {}

std::shared_ptr<Structure> StructureTable::GetStructure(std::shared_ptr<StructureData> data) const {
    return MakeItem<Structure>(std::move(data));
}
std::shared_ptr<Structure> StructureTable::GetDefaultStructure(int key, int id) const {
    return GetStructure(MakeState<StructureData>(key, id));
}

AirDefenceTable::AirDefenceTable(IStaticDataAccessor& staticData, ItemKeyMapper& mapper)
    : ItemTable(staticData, &IStaticDataAccessor::AirDefence, mapper, TableId::AirDefence) {}

std::shared_ptr<AirDefence> AirDefenceTable::GetAirDefence(std::shared_ptr<AirDefenceData> data) const {
    return MakeItem<Model::AirDefence>(std::move(data));
}
std::shared_ptr<AirDefence> AirDefenceTable::GetDefaultAirDefence(int key, int id) const {
    return GetAirDefence(MakeState<AirDefenceData>(key, id));
}

MothershipTable::MothershipTable(IStaticDataAccessor& staticData, StructureTable& structures, ItemKeyMapper& mapper)
    : ItemTable(staticData, &IStaticDataAccessor::Motherships, mapper, TableId::Motherships), _structures(structures) {}

std::shared_ptr<Mothership> MothershipTable::GetDefaultMothership(const DefinitionRef& definition, int id) const {
    auto mothership = MakeItem<Mothership>(MothershipData::DefaultSetup(definition, id));
    if (!mothership) return nullptr;
    // Only a filled slot uses up an id: with id 5 and three slots, the second of them without
    // keys, the structures get 6 and 7.
    int structureId = id + 1;
    for (auto& [slotId, keys] : definition->Slots) {
        // The first key alone decides, so a slot that starts with another kind of item is left out
        // even if a structure follows. The mapper can tell only after the structure table has
        // registered its keys.
        if (keys.empty() || _mapper.GetTableIdForItem(keys.front()) != TableId::Structures) continue;
        mothership->Structures[slotId] = _structures.GetDefaultStructure(keys.front(), structureId++);
    }
    return mothership;
}
std::shared_ptr<Mothership> MothershipTable::GetDefaultMothership(int key, int id) const {
    DefinitionRef definition = GetStaticData(key);
    if (!definition) ReportMissingItem(key);
    return GetDefaultMothership(definition, id);
}

CosmeticsTable::CosmeticsTable(IStaticDataAccessor& staticData, ItemKeyMapper& mapper)
    : ItemTable(staticData, &IStaticDataAccessor::Cosmetics, mapper, TableId::Cosmetics) {}

// Keeps the order in which Initialize goes through the definitions, and GetAllCosmetics returns
// them in that order.
void CosmeticsTable::OnRegistered(const DefinitionRef& definition) {
    _cosmeticsPerType[definition->Type].push_back(definition);
}

std::shared_ptr<Cosmetic> CosmeticsTable::GetCosmetics(std::shared_ptr<DynamicItemData> data) const {
    return MakeItem<Cosmetic>(std::move(data));
}
std::shared_ptr<Cosmetic> CosmeticsTable::GetDefaultCosmetics(int key) const {
    return GetCosmetics(MakeState<DynamicItemData>(key));
}
std::shared_ptr<Cosmetic> CosmeticsTable::GetDefaultCosmetics(const DefinitionRef& definition) const {
    return GetCosmetics(DynamicItemData::DefaultSetup(definition, DefaultItemId));
}

// Makes new models on each call. The list is empty for a type without cosmetics, and for all types
// before Initialize.
ItemList<Cosmetic> CosmeticsTable::GetAllCosmetics(CosmeticsType type) const {
    ItemList<Cosmetic> cosmetics;
    if (auto definitions = _cosmeticsPerType.Find(type)) {
        for (const DefinitionRef& definition : *definitions) cosmetics.push_back(GetDefaultCosmetics(definition));
    }
    return cosmetics;
}

// Reads the definition itself, so it makes no model and doesn't depend on Initialize.
CosmeticsType CosmeticsTable::GetCosmeticType(int key) const {
    return Definitions().At(key)->Type;
}

TrapTable::TrapTable(IStaticDataAccessor& staticData, ItemKeyMapper& mapper)
    : ItemTable(staticData, &IStaticDataAccessor::Traps, mapper, TableId::Traps) {}

std::shared_ptr<Trap> TrapTable::GetTrap(std::shared_ptr<TrapData> data) const {
    return MakeItem<Trap>(std::move(data));
}

std::shared_ptr<Trap> TrapTable::GetDefaultTrap(int key) const {
    // Takes the first key above 0 in the table's order: if that order is 0, 7, 9, then -1 becomes
    // 7. Key 0 itself is not replaced.
    if (key < 0) {
        for (auto& [firstKey, definition] : Definitions()) {
            if (firstKey <= 0) continue;
            key = firstKey;
            break;
        }
    }
    return GetTrap(MakeState<TrapData>(key));
}

KitTable::KitTable(IStaticDataAccessor& staticData, ItemKeyMapper& mapper)
    : ItemTable(staticData, &IStaticDataAccessor::Kits, mapper, TableId::Kits) {}

std::shared_ptr<Kit> KitTable::GetKit(std::shared_ptr<DynamicItemData> data, ItemSet<Aircraft> aircraftSet) const {
    return MakeItem<Kit>(std::move(data), std::move(aircraftSet));
}
std::shared_ptr<Kit> KitTable::GetDefaultKit(int key) const {
    return GetKit(MakeState<DynamicItemData>(key), nullptr);
}

}  // namespace Corvane::Falvora::Services
