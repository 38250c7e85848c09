#include "tests/Allocations.h"
#include "units/aircraft/PhysicsController.h"

#include "battle/areas/AreaEffects.h"
#include "battle/weapons/WeaponController.h"
#include "flight/AircraftControlModule.h"
#include "flight/FlapsControl.h"
#include "tests/units/aircraft/AircraftTest.h"
#include "units/aircraft/AircraftRemoteFlightController.h"

namespace Corvane::Falvora {
namespace {

using AircraftPhysics = AircraftTest;

TEST_F(AircraftPhysics, FliesAsTheItemPromisesFromWhereItSpawns) {
    Unit& bot = Fly(501);
    const AircraftPhysicalData& data = bot.AircraftData()->PhysicalData();
    EXPECT_EQ(Model(bot).GetHullPhysicalParameters(), data.PhysicalSettings);
    EXPECT_EQ(data.PhysicalSettings->Mass(), 9000);
    EXPECT_NEAR(data.PhysicalSettings->GetMaxSpeed(false, 0), 200, 0.1f);
    EXPECT_LT(data.MaxSpeed, 200 * 1.5f) << "the weapons brake";
    EXPECT_GT(data.MaxSpeed, 250);

    Spawn(bot, 180);
    EXPECT_NEAR(bot.Object().Get<RigidBody>()->Velocity().z, 180, 1e-3f) << "though it has flown before";
    Seconds(0.1f);
    EXPECT_NEAR(Flight(bot).SpeedModulo, 180, 3);

    LogCapture log;
    bot.OnSpawn(world.Create("Place").Add<SpawnPoint>());
    EXPECT_TRUE(log.Has(LogLevel::Error, "Unit with PhysicsController spawned on non AircraftSpawnPoint spawn point"));
    EXPECT_EQ(Model(bot).InitialVelocity(), 180);
}

TEST_F(AircraftPhysics, OnlyWhatIsPilotedHereFliesByTheModel) {
    for (auto controlType : {UnitControlType::AircraftBot, UnitControlType::AircraftUser,
                             UnitControlType::AircraftRemote, UnitControlType::Menu}) {
        Unit& unit = Fly(500, controlType, {float(controlType) * 1000, 1000, 0});
        const bool flies = Status(unit).IsUnderControl;
        EXPECT_EQ(Model(unit).IsEnabled(), flies);
        EXPECT_EQ(Model(unit).Get<AircraftControlModule>()->IsEnabled(), flies);
        EXPECT_EQ(Model(unit).Get<FlapsControl>()->IsEnabled(), flies);
        EXPECT_EQ(unit.Object().Get<RigidBody>() != nullptr, flies);
        EXPECT_GT(unit.AircraftData()->PhysicalData().MaxSpeed, 250) << "whoever flies it";
        if (!flies) continue;

        unit.RemoveControllers();
        EXPECT_FALSE(unit.Doll()->Get<PhysicalAircraft>()->IsEnabled());
        EXPECT_FALSE(unit.Doll()->Get<PhysicalAircraft>()->AircraftInput().AutopilotOn);
    }
}

TEST_F(AircraftPhysics, AnEmptyWeaponIsFeltNoLonger) {
    auto& cannon = const_cast<WeaponStaticData&>(*tables.data.weapons.At(2));
    cannon.AmmoMass = 100;
    cannon.FullDrag = 0.2f;
    const_cast<WeaponStaticData&>(*tables.data.weapons.At(3)).AmmoMass = 40;
    Unit& bot = Fly(501);
    StatusData& status = Status(bot);
    EXPECT_EQ(Model(bot).Modification().Mass, 100 + 2 * 40);
    EXPECT_GT(Model(bot).Modification().InertialMoment.z, 0);

    status.WeaponStatus.At(status.Weapons.at(0))->AmmoInClip = 0;
    status.WeaponStatus.At(status.Weapons.at(0))->AmmoInStorage = 0;
    bot.EventsManager().WeaponNoAmmo(*status.WeaponControllers.At(status.Weapons.at(0)));
    EXPECT_EQ(Model(bot).Modification().Mass, 2 * 40);
    EXPECT_EQ(Model(bot).Modification().Drag, 0);
    EXPECT_EQ(bot.AircraftData()->PhysicalData().PhysicalModification.Mass, 100 + 2 * 40) << "as the hangar shows it";

    world.Create("Zone").Add<RestoreAllWeaponsAmmo>().Apply(bot);
    EXPECT_EQ(Model(bot).Modification().Mass, 100 + 2 * 40);
    EXPECT_EQ(Model(bot).Modification().Drag, 0.2f);
}

TEST_F(AircraftPhysics, ACollisionHurtsAndHandsOverToTheForces) {
    Unit& bot = Fly(501);
    Spawn(bot, 100);
    Wall({0, 960, bot.Object().Position().z + 200}, {600, 60, 400});
    const auto fliesByForces = [&] { return !Model(bot).ActualForces().empty(); };
    float hit = 0;
    Status(bot).OnCollision.Subscribe(&units(), [&](float impulse) { hit = std::max(hit, impulse); });
    for (int i = 0; i < 200 && hit == 0; i++) {
        EXPECT_FALSE(fliesByForces());
        // Down onto the roof, not into the wall.
        Model(bot).AircraftInput().SetArcadeDirection(Normalize(Vector3(0, -0.1f, 1)));
        world.Frame();
    }
    ASSERT_GT(hit, 0);
    EXPECT_LT(Status(bot).CurrentHealth(), Status(bot).MaxHealth());
    Seconds(0.1f);
    EXPECT_TRUE(fliesByForces());
}

TEST_F(AircraftPhysics, AircraftInTheAirAllocateNothing) {
    Fly(500, UnitControlType::AircraftUser);
    Fly(501);
    Fly(502, UnitControlType::AircraftRemote);
    Seconds(2);
    Allocations allocations;
    Seconds(1);
    EXPECT_EQ(allocations.Count(), 0);
}

TEST_F(AircraftPhysics, OthersTellTheirSpeedFromTheirWay) {
    Unit& remote = Fly(501, UnitControlType::AircraftRemote);
    EXPECT_EQ(Flight(remote).SpeedModulo, 0);
    EXPECT_EQ(Flight(remote).AirSpeedNormal, ZeroVector);
    const auto move = [&](int frames, float step, float seconds = 0.02f) {
        for (int i = 0; i < frames; i++) {
            remote.Object().SetPosition(remote.Object().Position() + Axis::Forward * step);
            world.Frame(seconds);
        }
    };
    move(32, 2);
    EXPECT_NEAR(Flight(remote).SpeedModulo, 100, 0.01f);
    EXPECT_NEAR(Flight(remote).AirSpeed.z, -100, 0.01f);
    EXPECT_NEAR(Flight(remote).AirSpeedNormal.z, -1, 1e-5f);
    move(5, 0, 0);  // a pause
    EXPECT_NEAR(Flight(remote).SpeedModulo, 100, 0.01f);
    move(1, 2 + 50);
    EXPECT_NEAR(Flight(remote).SpeedModulo, 100 + 50 / 0.02f / 32, 0.1f);
    move(32, 2);
    EXPECT_NEAR(Flight(remote).SpeedModulo, 100, 0.1f) << "news that came in a leap are soon forgotten";
    move(7, 5, 0.1f);
    EXPECT_NEAR(Flight(remote).SpeedModulo, 50, 0.1f) << "also where pictures are few";
}

TEST_F(AircraftPhysics, UnevenFramesDontChangeTheSpeedOfOthers) {
    struct Link : Tracked, IUpdatable {  // which moves them at the end of a frame
        void Update(float seconds) override { unit->Object().SetPosition({0, 1000, way += 100 * seconds}); }
        Unit* unit;
        float way = 0;
    } link;
    link.unit = &Fly(501, UnitControlType::AircraftRemote, {0, 1000, 0});
    updater.StartUpdate(&link);
    for (int frame = 1; frame <= 64; ++frame) {
        world.Frame(frame % 8 == 0 ? 0.1f : 0.01f);
        if (frame >= 32) ASSERT_NEAR(Flight(*link.unit).SpeedModulo, 100, 0.1f) << frame;
    }
    updater.StopUpdate(&link);
}

}  // namespace
}  // namespace Corvane::Falvora
