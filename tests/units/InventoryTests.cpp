#include "units/inventory/UnitInventory.h"

#include "battle/weapons/WeaponController.h"
#include "data/rooms/DynamicServerStub.h"
#include "engine/anim/Animator.h"
#include "presentation/dolls/AircraftDollDataHolder.h"
#include "tests/battle/BattleTest.h"
#include "units/DefaultUnitEventsManager.h"
#include "units/initializers/UnitInitializer.h"

namespace Corvane::Falvora {

namespace {

class InventoryTest : public BattleTest {
protected:
    Unit& unit = Create(501);
    StatusData& status = unit.Data()->Status();
    Aircraft& item = *unit.AircraftData()->Profile();

    int ModelsAt(const char* mountPoint) { return unit.Doll()->FindChild(mountPoint)->ChildCount(); }
    WeaponController& ControllerOf(const std::shared_ptr<Weapon>& weapon) {
        return *status.WeaponControllers.At(weapon);
    }
};

TEST_F(InventoryTest, MountsWhatTheItemCarriesAndFollowsIt) {
    Start();
    const auto cannon = item.Weapons["Cannon"], missiles = item.Weapons["1"];
    EXPECT_EQ(status.Weapons, (std::vector{cannon, missiles}));
    EXPECT_EQ(status.PrimaryWeapon(), cannon);
    EXPECT_EQ(status.SecondaryWeapon(), missiles);
    EXPECT_EQ(ModelsAt("Gun"), 1);
    EXPECT_EQ(ModelsAt("Left") + ModelsAt("Right"), 2);
    EXPECT_TRUE(unit.DataHolder().Animator()->GetBool("OpenBay"));
    EXPECT_EQ(status.WeaponStatus.At(cannon)->AmmoInClip, 10);
    EXPECT_EQ(status.WeaponStatus.At(cannon)->SlotId, "Cannon");

    status.WeaponStatus.At(cannon)->AmmoInClip = 3;
    status.WeaponStatus.At(cannon)->AmmoInStorage = 0;
    const auto other = tables.weapons.GetDefaultWeapon(2), nowhere = tables.weapons.GetDefaultWeapon(2);
    LogCapture log;
    item.SetTemporaryWeapon(other, "1");
    item.SetTemporaryWeapon(nowhere, "9");
    world.Frames(10);
    EXPECT_EQ(status.Weapons, (std::vector{cannon, other}));
    EXPECT_TRUE(log.Has(LogLevel::Error, "NULL slot for id 9!"));
    EXPECT_EQ(ModelsAt("Left") + ModelsAt("Right"), 2) << "the old ones are gone";
    EXPECT_EQ(status.WeaponStatus.At(cannon)->AmmoInClip, 3) << "what stays keeps its ammunition";

    unit.Parts().Inventory->SelectSecondaryWeapon(other);
    EXPECT_EQ(status.SecondaryWeapon(), other);
    unit.Parts().Inventory->SelectSecondaryWeapon(nullptr);
    EXPECT_EQ(status.SecondaryWeapon(), other);
    EXPECT_FALSE(unit.DataHolder().Animator()->GetBool("OpenBay"));
}

TEST_F(InventoryTest, TheLightestLoadedMissileIsReady) {
    Start();
    const auto launcher = [&](WeaponType type, ProjectileBehaviourType behaviour, bool isLoaded) {
        auto definition = std::make_shared<WeaponStaticData>();
        definition->Type = type;
        definition->Behaviour = behaviour;
        definition->InfiniteAmmo = isLoaded;
        return std::make_shared<Weapon>(definition, WeaponData::DefaultSetup(definition, 1));
    };
    using enum ProjectileBehaviourType;
    const auto medium = launcher(WeaponType::Medium, Missile, true), first = launcher(WeaponType::Light, Rocket, true),
               second = launcher(WeaponType::Light, Missile, true), bomb = launcher(WeaponType::Light, Bomb, true),
               empty = launcher(WeaponType::Light, Missile, false);
    struct Case {
        std::vector<std::shared_ptr<Weapon>> carried;
        std::shared_ptr<Weapon> ready;
    };
    for (const Case& c : {Case{{medium, first, second}, second}, Case{{second, medium}, second},
                          Case{{bomb, empty, medium}, medium}, Case{{bomb, empty}, nullptr}}) {
        unit.RemoveControllers();
        item.Weapons.Clear();
        for (std::size_t i = 0; i < c.carried.size(); ++i) item.Weapons[std::string(1, char('1' + i))] = c.carried[i];
        UnitInitializer::InitUnit(unit, UnitControlType::AircraftBot);
        unit.Init();
        EXPECT_EQ(status.SecondaryWeapon(), c.ready);
    }
}

TEST_F(InventoryTest, ItsModelsHangOnWhenTheUnitChangesHands) {
    Start();
    unit.RemoveControllers();
    UnitInitializer::InitUnit(unit, UnitControlType::AircraftRemote);
    unit.Init();
    for (int frame = 0; frame < 10; ++frame) {
        EXPECT_EQ(ModelsAt("Gun") + ModelsAt("Left") + ModelsAt("Right"), 3) << frame;
        world.Frame();
    }
    for (auto& weapon : status.Weapons) EXPECT_TRUE(ControllerOf(weapon).CurrentWeapon()) << "or it couldn't be fired";
}

TEST_F(InventoryTest, AStructureIsItsOwnWeapon) {
    rooms.RegisterFakeUser(DynamicServerStub::CreateMothershipPlayer(-10, 0, tables.motherships, tables.structures));
    Unit& turret = creator().UnitsManager::CreateUnit();
    turret.SetEventsManager(std::make_unique<OfflineStructureEventsManager>(turret.Object()));
    turret.SetIdProvider(std::make_unique<OfflineIdProvider>(77));
    const auto gun = tables.structures.GetDefaultStructure(19, 5);
    creator().InitUnit(turret, gun, UnitControlType::StructureBot, -10);
    EXPECT_EQ(turret.Object().Name(), "Unit -10 [Structure 19 - StructureBot]");
    Start();
    ASSERT_TRUE(turret.Initialized());
    EXPECT_TRUE(turret.StructureEventsManager());
    EXPECT_FALSE(turret.AircraftEventsManager());
    const StatusData& turretStatus = turret.Data()->Status();
    EXPECT_EQ(turretStatus.Weapons, (std::vector<std::shared_ptr<Weapon>>{gun}));
    EXPECT_EQ(turretStatus.WeaponControllers.At(gun)->CurrentWeapon()->Object().Name(), "Barrel");

    for (int i = 0; i < 35; ++i) {
        turret.Object().SetPosition(turret.Object().Position() + Axis::Forward);
        world.Frame();
    }
    EXPECT_NEAR(turret.Data()->Flight()->SpeedModulo, 50, 0.1f) << "whoever aims at it leads by what carries it";
}

}  // namespace

}  // namespace Corvane::Falvora
