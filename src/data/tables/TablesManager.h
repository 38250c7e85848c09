/*
 * Brings the item tables together behind one object, so that callers can get at a table or look up
 * an item of unknown kind. It holds references only: the mapper and the tables are created
 * elsewhere and must outlive it. It doesn't initialize them either, which has to happen before
 * keys are looked up.
 */
#pragma once

#include "data/tables/AircraftTable.h"
#include "data/tables/ChestsTable.h"
#include "data/tables/UpgradePointsTable.h"

namespace Corvane::Falvora::Services {

/// Finds the kind and the definition of any item key, and hands out the tables.
class TablesManager {
public:
    TablesManager(ItemKeyMapper& keyMapper, Services::KitTable& kitTable, Services::TrapTable& trapTable,
                  CosmeticsTable& cosmeticsTable, Services::StructureTable& structureTable,
                  Services::AirDefenceTable& airDefenceTable, Services::MothershipTable& mothershipTable,
                  Services::WeaponTable& weaponTable, AircraftTable& airctaftTable, Services::ChestsTable& chestTable,
                  Services::UpgradePointsTable& upgradePointsTable);

    // Ask only after the tables have registered their keys. A key asked for earlier counts as
    // known, and its registration then throws ArgumentError.
    TableId GetTableIdForItem(int key) const { return _keyMapper.GetTableIdForItem(key); }
    /// None, and an error in the log, if nobody knows the key.
    std::shared_ptr<const BaseStaticData> GetStaticDataForItem(int key) const;

    // The return types need "Services::" where a method has the same name as its class, because
    // inside this class the plain name means the method. The methods are const, yet the tables
    // they return can be changed.
    Services::TrapTable& TrapTable() const { return _trapTable; }
    CosmeticsTable& CosmeticTable() const { return _cosmeticsTable; }
    Services::StructureTable& StructureTable() const { return _structureTable; }
    Services::AirDefenceTable& AirDefenceTable() const { return _airDefenceTable; }
    Services::MothershipTable& MothershipTable() const { return _mothershipTable; }
    Services::WeaponTable& WeaponTable() const { return _weaponTable; }
    AircraftTable& AirctaftTable() const { return _airctaftTable; }
    Services::ChestsTable& ChestsTable() const { return _chestsTable; }
    Services::KitTable& KitTable() const { return _kitTable; }
    Services::UpgradePointsTable& UpgradePointsTable() const { return _upgradePointsTable; }

private:
    // Does the lookup for GetStaticDataForItem, which adds the log entry for a missing definition.
    std::shared_ptr<const BaseStaticData> FindStaticData(int key) const;

    ItemKeyMapper& _keyMapper;
    Services::KitTable& _kitTable;
    Services::TrapTable& _trapTable;
    CosmeticsTable& _cosmeticsTable;
    Services::StructureTable& _structureTable;
    Services::AirDefenceTable& _airDefenceTable;
    Services::MothershipTable& _mothershipTable;
    Services::WeaponTable& _weaponTable;
    AircraftTable& _airctaftTable;
    Services::ChestsTable& _chestsTable;
    Services::UpgradePointsTable& _upgradePointsTable;
};

}  // namespace Corvane::Falvora::Services
