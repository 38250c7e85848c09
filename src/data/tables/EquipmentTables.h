/*
 * Declares the tables that turn definitions into models for six kinds of equipment. They share
 * ItemTable, which looks up definitions, registers keys and builds the models. Methods that take a
 * state wrap it as it is, while those for defaults make a fresh state first. Initialize must run
 * once on each table before anything asks the shared mapper about its keys.
 */
#pragma once

#include "data/items/AirDefence.h"
#include "data/items/Kit.h"
#include "data/items/Mothership.h"
#include "data/tables/ItemTable.h"

namespace Corvane::Falvora::Services {

class StructureTable : public ItemTable<StructureStaticData> {
public:
    StructureTable(IStaticDataAccessor& staticData, ItemKeyMapper& mapper);

    std::shared_ptr<Structure> GetStructure(std::shared_ptr<StructureData> data) const;
    // The caller gives the id, which lets a mothership number its structures one after another.
    std::shared_ptr<Structure> GetDefaultStructure(int key, int id) const;
};

class AirDefenceTable : public ItemTable<AirDefenceStaticData> {
public:
    AirDefenceTable(IStaticDataAccessor& staticData, ItemKeyMapper& mapper);

    std::shared_ptr<AirDefence> GetAirDefence(std::shared_ptr<AirDefenceData> data) const;
    std::shared_ptr<AirDefence> GetDefaultAirDefence(int key, int id) const;
};

class MothershipTable : public ItemTable<MothershipStaticData> {
public:
    MothershipTable(IStaticDataAccessor& staticData, StructureTable& structures, ItemKeyMapper& mapper);

    /// With the first gun that fits into each slot. The guns have the ids after that of the mothership.
    std::shared_ptr<Mothership> GetDefaultMothership(const DefinitionRef& definition, int id) const;
    std::shared_ptr<Mothership> GetDefaultMothership(int key, int id) const;

private:
    // Makes the models for the slots. It is held by reference and must outlive this table.
    StructureTable& _structures;
};

class CosmeticsTable : public ItemTable<CosmeticsStaticData> {
public:
    CosmeticsTable(IStaticDataAccessor& staticData, ItemKeyMapper& mapper);

    std::shared_ptr<Cosmetic> GetCosmetics(std::shared_ptr<DynamicItemData> data) const;
    std::shared_ptr<Cosmetic> GetDefaultCosmetics(int key) const;
    // For callers that have the definition already, which saves the lookup by key that MakeState
    // does.
    std::shared_ptr<Cosmetic> GetDefaultCosmetics(const DefinitionRef& definition) const;
    ItemList<Cosmetic> GetAllCosmetics(CosmeticsType type) const;
    /// Throws KeyNotFoundError if there is no such cosmetic.
    CosmeticsType GetCosmeticType(int key) const;

private:
    // Called by Initialize for each definition, right after its key is registered.
    void OnRegistered(const DefinitionRef& definition) override;

    // Filled by OnRegistered, so it stays empty until Initialize has run.
    Dictionary<CosmeticsType, std::vector<DefinitionRef>> _cosmeticsPerType;
};

class TrapTable : public ItemTable<TrapStaticData> {
public:
    TrapTable(IStaticDataAccessor& staticData, ItemKeyMapper& mapper);

    std::shared_ptr<Trap> GetTrap(std::shared_ptr<TrapData> data) const;
    /// A negative key stands for the trap that everybody has.
    std::shared_ptr<Trap> GetDefaultTrap(int key) const;
};

class KitTable : public ItemTable<KitStaticData> {
public:
    KitTable(IStaticDataAccessor& staticData, ItemKeyMapper& mapper);

    // The set goes straight to the kit's constructor. A null state gives no model.
    std::shared_ptr<Kit> GetKit(std::shared_ptr<DynamicItemData> data, ItemSet<Aircraft> aircraftSet) const;
    // Passes null in place of the aircraft set.
    std::shared_ptr<Kit> GetDefaultKit(int key) const;
};

}  // namespace Corvane::Falvora::Services
