/*
 * Finds the definition of an item when only its key is known. The mapper tells which table the key
 * belongs to, and that table is then asked for the definition, which is returned as the common
 * base type. Nothing is cached here, so the answer follows what the mapper and the tables hold at
 * the time of the call.
 */
#include "data/tables/TablesManager.h"

#include "engine/base/Log.h"

namespace Corvane::Falvora::Services {

TablesManager::TablesManager(ItemKeyMapper& keyMapper, Services::KitTable& kitTable, Services::TrapTable& trapTable,
                             CosmeticsTable& cosmeticsTable, Services::StructureTable& structureTable,
                             Services::AirDefenceTable& airDefenceTable, Services::MothershipTable& mothershipTable,
                             Services::WeaponTable& weaponTable, AircraftTable& airctaftTable,
                             Services::ChestsTable& chestTable, Services::UpgradePointsTable& upgradePointsTable)
    : _keyMapper(keyMapper),
      _kitTable(kitTable),
      _trapTable(trapTable),
      _cosmeticsTable(cosmeticsTable),
      _structureTable(structureTable),
      _airDefenceTable(airDefenceTable),
      _mothershipTable(mothershipTable),
      _weaponTable(weaponTable),
      _airctaftTable(airctaftTable),
      _chestsTable(chestTable),
      _upgradePointsTable(upgradePointsTable) {}

std::shared_ptr<const BaseStaticData> TablesManager::GetStaticDataForItem(int key) const {
    auto definition = FindStaticData(key);
    // For a key that the mapper puts in no table this is the second log entry, after the one about
    // the table id. For a key that its table can't find it is the only one.
    if (!definition) ReportMissingItem(key);
    return definition;
}

std::shared_ptr<const BaseStaticData> TablesManager::FindStaticData(int key) const {
    TableId tableId = GetTableIdForItem(key);
    // There is no default case, so compilers that check switches over enums can point out a new
    // TableId that isn't handled.
    switch (tableId) {
        case TableId::Aircrafts:
            return _airctaftTable.GetStaticData(key);
        case TableId::Weapons:
            return _weaponTable.GetStaticData(key);
        case TableId::Motherships:
            return _mothershipTable.GetStaticData(key);
        case TableId::Structures:
            return _structureTable.GetStaticData(key);
        case TableId::AirDefence:
            return _airDefenceTable.GetStaticData(key);
        case TableId::Cosmetics:
            return _cosmeticsTable.GetStaticData(key);
        case TableId::Traps:
            return _trapTable.GetStaticData(key);
        case TableId::Kits:
            return _kitTable.GetStaticData(key);
        // Leaves the switch to reach the error below, as does a value without a case.
        case TableId::None:
            break;
    }
    Log::Error("Unexpected table id: " + EnumToText(tableId));
    return nullptr;
}

}  // namespace Corvane::Falvora::Services
