#include "data/DisplayTexts.h"
#include "data/items/WeaponStatus.h"
#include "engine/base/Random.h"
#include "tests/data/TestItems.h"

namespace Corvane::Falvora {

namespace {

/// A player's things, as his profile keeps them.
class ItemTest : public testing::Test {
protected:
    static std::shared_ptr<RawProfileItemData> Record(int id, int key, std::vector<int> slots = {},
                                                      std::vector<int> upgrades = {}) {
        auto record = std::make_shared<RawProfileItemData>();
        record->Id = id;
        record->Key = key;
        record->Count = 1;
        record->Slots = std::move(slots);
        record->Upgrades = std::move(upgrades);
        return record;
    }
    std::shared_ptr<Weapon> AddWeapon(int id, int key) {
        auto data = std::make_shared<WeaponData>(tables.weapons.GetStaticData(key), Record(id, key));
        return weapons->emplace_back(std::make_shared<Weapon>(tables.weapons.GetStaticData(key), data, cosmetics));
    }
    std::shared_ptr<AircraftData> FinchData(std::vector<int> slots, std::vector<int> upgrades = {0, 0}) {
        return std::make_shared<AircraftData>(finch, Record(100, 1, std::move(slots), std::move(upgrades)));
    }
    std::shared_ptr<Aircraft> Finch(std::vector<int> slots) {
        return std::make_shared<Aircraft>(finch, FinchData(std::move(slots)), weapons, traps, cosmetics);
    }

    TestTables tables;
    std::shared_ptr<const AircraftStaticData> finch = tables.data.planes.At(1);
    std::shared_ptr<ItemList<Weapon>> weapons = std::make_shared<ItemList<Weapon>>();
    std::shared_ptr<ItemList<Trap>> traps = std::make_shared<ItemList<Trap>>();
    std::shared_ptr<ItemList<Cosmetic>> cosmetics = std::make_shared<ItemList<Cosmetic>>();
};

/// Counts how often an event is raised.
class EventCounter : public Tracked {
public:
    explicit EventCounter(Event<>& event) {
        event.Subscribe(this, [this] { count++; });
    }
    int Take() { return std::exchange(count, 0); }
    int count = 0;
};

}  // namespace

TEST_F(ItemTest, AnAircraftFindsWhatItsSlotsNameAlsoIfItComesLater) {
    auto hail = AddWeapon(11, 2);
    auto aircraft = Finch({11, 0, 12, 0, 0});
    EXPECT_EQ(*aircraft->Weapons.Find("Cannon"), hail);
    EXPECT_EQ(*aircraft->Weapons.Find("1"), nullptr);
    EXPECT_TRUE(aircraft->Cosmetics.Contains("Skin"));
    EXPECT_FALSE(aircraft->Trap);
    EXPECT_TRUE(aircraft->HasWeapons());
    EventCounter updates(aircraft->OnUpdated);

    auto spark = AddWeapon(12, 3);
    traps->push_back(tables.traps.GetDefaultTrap(5));
    auto oldData = std::static_pointer_cast<AircraftData>(aircraft->DynamicData());
    aircraft->Update(FinchData({11, 0, 12, 0, 0}));
    EXPECT_EQ(*aircraft->Weapons.Find("1"), spark);
    EXPECT_EQ(aircraft->Trap, traps->front());
    EXPECT_EQ(updates.Take(), 1);

    oldData->Update(Record(100, 1, {0, 0, 0, 0, 0}));
    EXPECT_EQ(updates.Take(), 0) << "the state of an earlier profile no longer counts";
    aircraft->DynamicData()->Update(Record(100, 1, {12, 0, 11, 0, 0}));
    EXPECT_EQ(*aircraft->Weapons.Find("Cannon"), spark);
    EXPECT_EQ(updates.Take(), 1);

    // Previews.
    aircraft->SetTemporaryWeapon(hail, "Cannon");
    aircraft->SetTemporaryWeapon(hail, "Cannon");
    EXPECT_EQ(updates.Take(), 1);
    aircraft->RestoreOriginalWeapons();
    EXPECT_EQ(*aircraft->Weapons.Find("Cannon"), spark);
    aircraft->RestoreOriginalWeapons();
    EXPECT_EQ(updates.Take(), 1);
}

TEST_F(ItemTest, ValuesFollowTheUpgradesAndClonesGoTheirOwnWay) {
    auto aircraft = Finch({});
    EXPECT_EQ(aircraft->Hitpoints(), 1000);
    auto preview = aircraft->Clone();
    preview->SetUpgradeLevel(0, 2);
    EXPECT_EQ(preview->Hitpoints(), 1300);
    EXPECT_EQ(preview->GetValueById(ParameterId::Fuel), 120);
    EXPECT_EQ(preview->Speed(), 200);
    EXPECT_EQ(aircraft->Hitpoints(), 1000);
    preview->SetUpgradeLevel(0, 77);
    EXPECT_EQ(preview->Hitpoints(), 1300);
    preview->SetUpgradesTo(100);
    EXPECT_EQ(preview->UpgradeLevel(), 3);
    EXPECT_EQ(Utility::GetUpgradeLevelString(*aircraft) + Utility::GetUpgradeLevelString(*preview), "-3");
    EXPECT_EQ(preview->GetMaxUpgradeLevel("BodyWork"), preview->GetMaxUpgradeLevel(0));
    EXPECT_EQ(aircraft->GetValueById(ParameterId::Undefined), 0);
    EXPECT_EQ(aircraft->GetValueById(ParameterId::MinDamage), 0);
    EXPECT_EQ(aircraft->GetAircraftIdentifier(), 100);
    EXPECT_EQ(AircraftData::DefaultSetup(finch, 5, 77)->InventoryId, 77);

    auto weapon = AddWeapon(11, 2);
    auto second = weapon->Clone();
    second->SetUpgradeLevel(1, 1);
    EXPECT_EQ(second->Clone()->AvgDamage(), 20) << "a weapon's clone keeps what was changed";
    EXPECT_EQ(weapon->AvgDamage(), 15);
    EXPECT_EQ(weapon->LockCone(), 0.7853982f);
    weapon->OverrideHitRadius = 0.4f;
    EXPECT_EQ(weapon->HitRadius(), 2);
    weapon->OverrideHitRadius = 0.5f;
    EXPECT_EQ(weapon->HitRadius(), 0.5f);
    Random::Shared().Script({0.25});
    EXPECT_EQ(weapon->RndDamage(), 12.5f);
    EXPECT_EQ(weapon->TotalMass, 200);
    EXPECT_EQ(weapon->GetParameterIds("CannonMobility"), (std::vector{ParameterId::Mobility}));
}

TEST_F(ItemTest, StatesTravelInBothForms) {
    auto data = FinchData({11, 0, 12, 0, 0}, {2, 1});
    EXPECT_EQ(data->AsRawBattleData(), (RawBattleItem{{100, 1, 1}, {2, 1}, {11, 0, 12, 0, 0}}));
    EXPECT_EQ(data->AsRawProfileItemData().Slots, data->RawProfileItemData->Slots);
    EXPECT_EQ(AircraftData::DefaultSetup(finch, -1)->AsRawBattleData(),
              (RawBattleItem{{-1, 1, 1}, {0, 0}, {0, 0, 0, 0, 0}}));

    LogCapture log;
    data->Update(Record(100, 1, {1, 2, 3, 4, 5, 6, 7}));
    EXPECT_EQ(data->Slots.Count(), 5);
    EXPECT_EQ(log.Count(LogLevel::Error), 1);
    data->Update(Record(100, 1, {9}));
    EXPECT_EQ(data->AsRawBattleData()[2], (std::vector<int>{9}));

    // Locks.
    auto weapon = AddWeapon(11, 2), other = AddWeapon(12, 2);
    auto aircraft = Finch({});
    EXPECT_TRUE(weapon->IsFreeForEquip() && weapon->IsAvailableFor(*aircraft));
    weapon->SetLockTo(*aircraft);
    weapon->SetLockTo(*other);
    EXPECT_TRUE(weapon->BelongsTo(*aircraft));
    EXPECT_FALSE(weapon->IsAvailableFor(*other));
    EXPECT_TRUE(log.Has(LogLevel::Error, "Unable to lock Hail 11. It is already locked to 100."));
    EXPECT_TRUE(tables.weapons.GetDefaultWeapon(2)->IsFreeForEquip());
}

TEST_F(ItemTest, AKitHoldsTheAircraftThatItsSlotNames) {
    auto aircrafts = std::make_shared<ItemList<Aircraft>>(ItemList<Aircraft>{Finch({})});
    auto definition = tables.kits.GetStaticData(23);
    Kit kit(definition, std::make_shared<DynamicItemData>(definition, Record(50, 23, {100})), aircrafts);
    EXPECT_EQ(kit.Aircraft, aircrafts->front());
    EventCounter updates(kit.OnUpdated);
    kit.Update(std::make_shared<DynamicItemData>(definition, Record(50, 23, {100})));
    EXPECT_EQ(updates.Take(), 0);
    kit.DynamicData()->Update(Record(50, 23, {0}));
    EXPECT_FALSE(kit.Aircraft);
    EXPECT_EQ(updates.Take(), 1);
    for (int expected : {1, 0}) {
        kit.DynamicData()->Update(Record(50, 23, {101}));
        EXPECT_FALSE(kit.Aircraft);
        EXPECT_EQ(updates.Take(), expected) << "an aircraft that the player hasn't got is told once";
    }
}

TEST_F(ItemTest, AWeaponReloadsFromItsStorage) {
    WeaponStatus status(AddWeapon(11, 2));
    EXPECT_EQ(status.AmmoInStorage, 30);
    EXPECT_FALSE(status.CanFire());
    struct {
        int clip, storage;
        bool isTotal;
        int newClip, newStorage;
    } cases[] = {{0, 30, true, 10, 20},  {0, 6, true, 6, 0},  {4, 50, true, 10, 44}, {4, 3, true, 7, 0},
                 {8, 50, false, 10, 48}, {8, 1, false, 9, 0}, {4, -5, true, 4, -5},  {0, 50, false, 4, 46}};
    for (auto& one : cases) {
        status.AmmoInClip = one.clip;
        status.AmmoInStorage = one.storage;
        one.isTotal ? status.TotalReload() : status.Reload();
        EXPECT_EQ(status.AmmoInClip, one.newClip);
        EXPECT_EQ(status.AmmoInStorage, one.newStorage);
    }
    EXPECT_EQ(status.ClipAmmoPercent(), 0.4f);
    status.FireTimer = 0.1f;
    EXPECT_TRUE(status.CanFire());
    status.Overheated = true;
    EXPECT_FALSE(status.CanFire());

    WeaponStatus endless(AddWeapon(12, 3));
    endless.AmmoInStorage = 0;
    EXPECT_TRUE(endless.HaveAmmo());
    endless.TotalReload();
    EXPECT_EQ(endless.AmmoInClip, 2);
    EXPECT_EQ(endless.AmmoInStorage, 0);
}

TEST_F(ItemTest, SkinsAreCalledAfterTheirAircraft) {
    auto skin = tables.cosmetics.GetDefaultCosmetics(4);
    EXPECT_EQ(skin->GetSkinId(*Finch({})), "Crimson");
    EXPECT_EQ(tables.cosmetics.GetDefaultCosmetics(8)->GetSkinId(*Finch({})), "RedSmoke");
    LogCapture log;
    EXPECT_EQ(CosmeticsTypeMethods::GetSlotId(CosmeticsType::RocketSmoke), "Smoke");
    EXPECT_EQ(CosmeticsTypeMethods::GetSlotId(CosmeticsType(9)), "");
    EXPECT_TRUE(log.Has(LogLevel::Error, "There is no ID 9"));
}

}  // namespace Corvane::Falvora
