#include "data/tables/MapsTable.h"
#include "data/tables/ShopOfferTable.h"
#include "tests/data/TestItems.h"

namespace Corvane::Falvora {

TEST(ItemTables, KnowKindsAndTheHighestValues) {
    TestTables tables;
    tables.Initialize();
    EXPECT_EQ(tables.manager.GetTableIdForItem(19), TableId::Structures);
    EXPECT_EQ(tables.manager.GetStaticDataForItem(3), tables.data.weapons.At(3));

    EXPECT_EQ(tables.aircrafts.MaxMass, 9000);
    EXPECT_EQ(tables.aircrafts.MaxParameters.At(ParameterId::Hitpoints), 1300);
    EXPECT_EQ(tables.aircrafts.MaxParameters.At(ParameterId::Speed), 0) << "nothing upgrades it";
    auto& allowed = tables.aircrafts.AllowedTypesPerSlots.At(1);
    EXPECT_EQ(allowed.At("1"), (std::set{WeaponType::Cannon, WeaponType::Light}));
    EXPECT_FALSE(allowed.Contains("Skin"));

    using Kind = ProjectileBehaviourType;
    EXPECT_EQ(tables.weapons.MaxDps.At(Kind::Cannon), 20 / 0.05f);
    EXPECT_EQ(tables.weapons.MaxFireDelay.At(Kind::Cannon), 20);
    EXPECT_EQ(tables.weapons.MaxFireDelay.At(Kind::Missile), 1) << "a delay of 0 counts as 1";
    EXPECT_EQ(tables.weapons.MaxFireDelay.At(Kind::Bomb), 0);
    EXPECT_EQ(tables.weapons.MaxMass.At(Kind::Cannon), 200);
    EXPECT_EQ(tables.weapons.MaxParameters.At(ParameterId::Mobility).At(Kind::Missile), 50);
    EXPECT_TRUE(tables.weapons.GetWeaponsOfType(WeaponType::Heavy).empty());
    EXPECT_EQ(tables.weapons.GetWeaponsOfType(WeaponType::Light).size(), 1u);
    EXPECT_EQ(tables.cosmetics.GetAllCosmetics(CosmeticsType::PlaneSkin).size(), 1u);

    LogCapture log;
    EXPECT_FALSE(tables.manager.GetStaticDataForItem(999));
    EXPECT_TRUE(log.Has(LogLevel::Error, "Unexpected table id: None"));
    EXPECT_TRUE(log.Has(LogLevel::Error, "No static data for item with key 999"));
}

TEST(ItemTables, AKeyThatWasAskedForTooEarlyIsTaken) {
    TestTables tables;
    EXPECT_EQ(tables.mapper.GetTableIdForItem(2), TableId::None);
    EXPECT_THROW(tables.weapons.Initialize(), ArgumentError);
    EXPECT_FALSE(tables.weapons.Initialized());
}

TEST(ItemTables, MakeItemsThatNobodyOwns) {
    TestTables tables;
    tables.Initialize();
    auto aircraft = tables.aircrafts.GetDefaultAircraft(1);
    EXPECT_EQ(aircraft->Id(), -1);
    EXPECT_EQ(aircraft->Weapons.At("Cannon")->Key(), 2);
    EXPECT_EQ(aircraft->Weapons.At("1")->Key(), 3);
    EXPECT_EQ(aircraft->Weapons.At("2"), nullptr);

    auto hail = tables.weapons.GetDefaultWeapon(2);
    aircraft = tables.aircrafts.GetDefaultAircraft(1, {{"1", hail}});
    EXPECT_EQ(aircraft->Weapons.At("1"), hail);
    EXPECT_EQ(aircraft->Weapons.At("Cannon"), nullptr);
    EXPECT_EQ(aircraft->AsRawBattleData()[2], (std::vector<int>{0, 0, -1}));

    LogCapture log;
    OfferItem offer(1);
    for (int key : {2, 4, 0, 5, 20, 3}) offer.Slots.emplace_back(key);
    aircraft = tables.aircrafts.GetDefaultAircraft(offer);
    EXPECT_EQ(aircraft->Weapons.At("Cannon")->Key(), 2);
    EXPECT_EQ(aircraft->Weapons.At("1"), nullptr);
    EXPECT_EQ(aircraft->Cosmetics.At("Skin")->Key(), 4);
    EXPECT_EQ(aircraft->Trap->Count(), 3);
    EXPECT_EQ(log.Count(LogLevel::Error), 2) << "a mothership, and one more than there are slots";

    auto mothership = tables.motherships.GetDefaultMothership(20, 100);
    EXPECT_EQ(mothership->Structures.At("1")->Id(), 101);
    EXPECT_EQ(mothership->Structures.At("2")->Id(), 102);
    EXPECT_EQ(mothership->AsRawBattleData(false)[2], (std::vector<int>{0, 0, 0}));
    EXPECT_EQ(mothership->AsRawBattleData(true)[2], (std::vector<int>{101, 0, 102}));
    EXPECT_EQ(mothership->Hitpoints(), 0);

    EXPECT_EQ(tables.traps.GetDefaultTrap(-1)->Key(), 5);
    EXPECT_FALSE(tables.kits.GetDefaultKit(23)->Aircraft);
    log.Clear();
    EXPECT_FALSE(tables.weapons.GetDefaultWeapon(999));
    EXPECT_FALSE(tables.aircrafts.GetDefaultAircraft(999));
    EXPECT_FALSE(tables.motherships.GetDefaultMothership(999, 1));
    EXPECT_EQ(log.Count(LogLevel::Error), 3);
}

TEST(GameDataTables, FindChestsMapsOffersAndPoints) {
    TestTables tables;
    auto addChest = [&](int key, const char* name) {
        auto chest = std::make_shared<ChestTemplate>();
        chest->Key = key;
        chest->Name = name;
        tables.data.gameData.ChestTemplates.push_back(chest);
        return *chest;
    };
    addChest(1, "TutorialChest");
    ChestTemplate gold = addChest(2, "GoldChest");
    tables.Initialize();
    EXPECT_EQ(tables.chests.GetChest(1).ResourcesName(), "StandartChest");
    EXPECT_EQ(tables.chests.GetChest("TutorialChest"), nullptr);
    EXPECT_EQ(tables.chests.GetChest("GoldChest")->Key(), 2);
    EXPECT_EQ(tables.chests.TryGetChest(3), nullptr);
    EXPECT_THROW(tables.chests.GetChest(3), KeyNotFoundError);

    EXPECT_EQ(tables.chests.GetChestAnyProfile(gold), nullptr);
    for (int id : {1, 2, 2}) tables.unlimitedChests.push_back(std::make_shared<ChestProfile>(ChestProfile{id, 1, 0}));
    EXPECT_EQ(tables.chests.GetChestAnyProfiles(gold).size(), 2u);
    EXPECT_EQ(tables.chests.GetChestOpenId(tables.chests.GetChestAnyProfile(gold)), 2);
    EXPECT_EQ(tables.chests.GetChestOpenId(std::make_shared<ChestProfile>(*tables.unlimitedChests[2])), 0);

    EXPECT_EQ(tables.upgradePoints.GetPointsByGroup(3)->Name, "Guns");
    EXPECT_EQ(tables.upgradePoints.GetPointsByGroup(4), nullptr);

    MapsTable maps(tables.data);
    tables.data.gameData.MapTemplates.Add(5, Map(5, "Island", "island"));
    EXPECT_EQ(maps.GetMapData(5).Name, "Island");
    EXPECT_THROW(maps.GetMapData(6), KeyNotFoundError);
}

TEST(GameDataTables, RatingsFallIntoCohorts) {
    MmrTable table({{2000, {-3}, {9}}, {1000, {-1, -2}, {5, 4}}, {1500, {}, {}}});
    EXPECT_EQ(table.GetCohort(999.5f), 0);
    EXPECT_EQ(table.GetCohort(1000), 1);
    EXPECT_EQ(table.GetCohort(2500), 2);
    EXPECT_EQ(table.GetPointReward(0, 1, true), 4);
    EXPECT_EQ(table.GetPointReward(0, 1, false), -2);
    EXPECT_EQ(table.GetPointReward(0, 2, true), 0);
    EXPECT_EQ(table.GetPointReward(7, 0, true), 0);
    EXPECT_THROW(MmrTable(std::vector<MmrCohort>()), ArgumentError);
}

}  // namespace Corvane::Falvora
