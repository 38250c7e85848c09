#pragma once

#include <gtest/gtest.h>

#include "data/IStaticDataAccessor.h"
#include "data/StaticGameConfig.h"
#include "data/StaticGameData.h"
#include "data/StaticItemsData.h"
#include "data/shop/InAppOffer.h"
#include "data/shop/ShopOffer.h"
#include "data/tables/TablesManager.h"
#include "engine/base/Log.h"

namespace Corvane::Falvora {

/// A small catalogue: an aircraft that carries two weapons, a skin and a trap, a mothership with two guns, a
/// unit on the ground, and a kit.
inline constexpr const char* TestCatalogue = R"({"items": [
    {"key": 1, "group_key": 1, "name": "Finch", "game_model_name": "Finch", "level": 1,
     "custom_parameters": {"LocalizationRole": "RoleFighter", "ShortName": "FN", "Flag": 2, "Mass": 9000,
         "RespawnCount": 3, "AfterburnerCoef": 1.5, "LiftFullCoef": 46, "SoundBarrier": 0.5, "HalvingAltitude": 7000,
         "Hitpoints": 1000, "Fuel": 100, "FuelSpend": 14, "FuelRegen": 6, "RadarRange": 6000, "Speed": 200,
         "EngineThrustForce": 68000},
     "slots": [{"slot_id": "Cannon", "object_keys": [2]}, {"slot_id": "Skin", "object_keys": [4]},
               {"slot_id": "1", "object_keys": [3, 2]}, {"slot_id": "Trap", "object_keys": [5]},
               {"slot_id": "2"}],
     "upgrades": [
        {"name": "Body Work", "items": [
            {"level": 1, "chance": 1, "count": 5, "parameters": {"Hitpoints": 1100, "Fuel": 110}},
            {"level": 2, "chance": 0.5, "count": 9, "parameters": {"Hitpoints": 1300, "Fuel": 120}}]},
        {"name": "Radar", "items": [{"level": 1, "chance": 1, "count": 4, "parameters": {"RadarRange": 7000.9}}]}]},
    {"key": 2, "group_key": 2, "name": "Hail", "game_model_name": "Hail", "level": 1,
     "custom_parameters": {"MinDamage": 10, "MaxDamage": 20, "FireDelay": 0.1, "LockCone": 45, "ClipSize": 10,
         "AmmoCount": 30, "ReloadCount": 4, "HitRadius": 2, "Mobility": 60, "Mass": 150, "AmmoMass": 50},
     "upgrades": [
        {"name": "Mobility", "items": [{"level": 1, "chance": 1, "count": 4, "parameters": {"Mobility": 70}}]},
        {"name": "Damage", "items": [
            {"level": 1, "chance": 1, "count": 4, "parameters": {"MinDamage": 12, "MaxDamage": 28, "FireDelay": 0.05}}]}]},
    {"key": 3, "group_key": 10, "name": "Spark", "game_model_name": "Spark", "level": 2,
     "custom_parameters": {"InfiniteAmmo": true, "ClipSize": 2, "Mass": 40},
     "slots": [{"slot_id": "Smoke", "object_keys": [8]}],
     "upgrades": [
        {"name": "Mobility", "items": [{"level": 1, "chance": 1, "count": 4, "parameters": {"Mobility": 50}}]}]},
    {"key": 4, "group_key": 7, "name": "Crimson", "game_model_name": "Finch_Crimson", "level": 1,
     "custom_parameters": {"LocalizationName": "Crimson", "Rarity": 1, "TargetIemKey": 1}},
    {"key": 8, "group_key": 20, "name": "Red smoke", "game_model_name": "RedSmoke", "level": 1,
     "custom_parameters": {}},
    {"key": 5, "group_key": 22, "name": "Flares", "game_model_name": "Flares", "level": 1,
     "custom_parameters": {"LocalizationName": "Flares", "Count": 3, "ReloadPeriod": 20},
     "upgrades": [{"name": "Trap", "items": [{"level": 1, "chance": 1, "count": 4, "parameters": {"Count": 5}}]}]},
    {"key": 19, "group_key": 8, "name": "Turret", "game_model_name": "Turret", "level": 1,
     "custom_parameters": {"Type": 1, "Hitpoints": 500}},
    {"key": 20, "group_key": 9, "name": "Whale", "game_model_name": "Whale", "level": 1,
     "custom_parameters": {"CannonsCount": 2},
     "slots": [{"slot_id": "1", "object_keys": [19]}, {"slot_id": "Skin", "object_keys": [4]},
               {"slot_id": "2", "object_keys": [19]}],
     "upgrades": [{"name": "Guns", "items": [{"level": 1, "chance": 1, "count": 4, "parameters": {"CannonsCount": 2}}]}]},
    {"key": 21, "group_key": 24, "name": "Battery", "game_model_name": "Battery", "level": 1,
     "custom_parameters": {"Type": 1, "AzimuthAngle": 360, "ElevationAngle": 80, "ZenithAngle": 80}},
    {"key": 23, "group_key": 23, "name": "Kit 1", "game_model_name": "Kit", "level": 1, "custom_parameters": {},
     "slots": [{"slot_id": "Plane", "object_keys": [1]}]}
  ], "upgrade_points": [{"Key": 7, "Name": "Planes", "GroupKeys": [1]}, {"Key": 8, "Name": "Guns", "GroupKeys": [2, 3]}]})";

/// Static data that a test writes.
class TestStaticData : public IStaticDataAccessor {
public:
    explicit TestStaticData(const Json& catalogue = Json::Parse(TestCatalogue)) {
        StaticItemsData items(catalogue);
        Fill(planes, items.Planes);
        Fill(weapons, items.Guns);
        Fill(weapons, items.Missiles);
        Fill(structures, items.Structures);
        Fill(airDefence, items.AirDefence);
        Fill(motherships, items.Motherships);
        Fill(cosmetics, items.Cosmetics);
        Fill(traps, items.Traps);
        Fill(kits, items.Kits);
        Fill(upgradePoints, items.UpgradePoints);
    }

    const Table<AircraftStaticData>& Planes() const override { return planes; }
    const Table<WeaponStaticData>& Weapons() const override { return weapons; }
    const Table<StructureStaticData>& Structures() const override { return structures; }
    const Table<AirDefenceStaticData>& AirDefence() const override { return airDefence; }
    const Table<MothershipStaticData>& Motherships() const override { return motherships; }
    const Table<CosmeticsStaticData>& Cosmetics() const override { return cosmetics; }
    const Table<TrapStaticData>& Traps() const override { return traps; }
    const Table<KitStaticData>& Kits() const override { return kits; }
    const Table<Model::UpgradePoints>& UpgradePoints() const override { return upgradePoints; }
    const StaticGameConfig* GameConfig() const override { return &gameConfig; }
    const StaticGameData* GameData() const override { return &gameData; }
    const List<ShopOffer>& ItemShopOffers() const override { return itemShopOffers; }
    const List<ShopOffer>& ChestShopOffers() const override { return chestShopOffers; }
    const List<InAppOffer>& InAppOffers() const override { return inAppOffers; }
    const std::vector<std::string>& FullInAppIdList() const override { return productIds; }
    StaticServerLoadingState LoadingState() const override { return StaticServerLoadingState::Done; }
    const List<DailyReward>& DailyRewards() const override { return dailyRewards; }
    const List<ShopOffer>& UpgradePointsOffers() const override { return upgradePointsOffers; }

    Table<AircraftStaticData> planes;
    Table<WeaponStaticData> weapons;
    Table<StructureStaticData> structures;
    Table<AirDefenceStaticData> airDefence;
    Table<MothershipStaticData> motherships;
    Table<CosmeticsStaticData> cosmetics;
    Table<TrapStaticData> traps;
    Table<KitStaticData> kits;
    Table<Model::UpgradePoints> upgradePoints;
    StaticGameConfig gameConfig;
    StaticGameData gameData;
    List<ShopOffer> itemShopOffers, chestShopOffers, upgradePointsOffers;
    List<InAppOffer> inAppOffers;
    std::vector<std::string> productIds;
    List<DailyReward> dailyRewards;

private:
    template <class T>
    static void Fill(Table<T>& table, const List<T>& definitions) {
        for (auto& definition : definitions) table.Add(definition->Key, definition);
    }
};

/// All tables over that data.
class TestTables : public IChestOwner {
public:
    /// Without this, the tables know the definitions, but not yet the keys.
    void Initialize() {
        for (Initializable* table :
             std::initializer_list<Initializable*>{&aircrafts, &weapons, &structures, &airDefence, &motherships,
                                                   &cosmetics, &traps, &kits, &chests, &upgradePoints}) {
            table->Initialize();
        }
    }
    const ChestProfileList& UnlimitedChests() const override { return unlimitedChests; }

    TestStaticData data;
    ChestProfileList unlimitedChests;
    ItemKeyMapper mapper;
    WeaponTable weapons{data, mapper};
    StructureTable structures{data, mapper};
    AirDefenceTable airDefence{data, mapper};
    MothershipTable motherships{data, structures, mapper};
    CosmeticsTable cosmetics{data, mapper};
    TrapTable traps{data, mapper};
    KitTable kits{data, mapper};
    AircraftTable aircrafts{data, mapper, cosmetics, traps, weapons};
    ChestsTable chests{*this, data};
    UpgradePointsTable upgradePoints{data};
    TablesManager manager{mapper,      kits,    traps,     cosmetics, structures,   airDefence,
                          motherships, weapons, aircrafts, chests,    upgradePoints};
};

}  // namespace Corvane::Falvora
