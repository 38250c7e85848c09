#include "battle/areas/AreaOfEffect.h"
#include "data/rooms/DynamicServerStub.h"
#include "engine/graphics/ParticleSystem.h"
#include "presentation/dolls/StructureDollDataHolder.h"
#include "tests/battle/BattleTest.h"
#include "units/HealthController.h"
#include "units/initializers/UnitInitializer.h"
#include "units/motherships/MothershipManager.h"
#include "units/structures/StructureAiControl.h"
#include "units/targets/TargetInfo.h"

namespace Corvane::Falvora {
namespace {

/// A mothership of team 1 with two launchers.
class MothershipTest : public BattleTest {
protected:
    static constexpr int Owner = -20;

    MothershipTest() {
        std::const_pointer_cast<MothershipStaticData>(tables.data.motherships.At(20))->Hitpoints.Value = {1000};
        std::const_pointer_cast<StructureStaticData>(tables.data.structures.At(19))->Hitpoints.Value = {500};
        rooms.RegisterFakeUser(
            DynamicServerStub::CreateMothershipPlayer(Owner, 1, tables.motherships, tables.structures));
    }

    Unit& Launch(UnitControlType controlType = UnitControlType::MothershipStatic) {
        Unit& ship = creator().CreateMothership(Owner, 0, rooms.GetPlayer(Owner)->Motherships().at(0),
                                                MothershipModel::Nimitz, controlType, ZeroVector, NoRotation);
        ship.Data()->Status().TeamId = 1;
        Start();
        Start();  // its guns
        return ship;
    }
    /// The ship first, as a change of master does it.
    void HandOver(bool toThisClient) {
        using enum UnitControlType;
        for (const Ref<Unit>& unit : BattleUnitsHolder::UnitList(units().GetUnitsById(Owner))) {
            UnitControlType& type = unit->Data()->Status().controlType;
            type = unit->MothershipData() ? (toThisClient ? MothershipStatic : MothershipRemote)
                                          : (toThisClient ? StructureBot : StructureRemote);
            unit->RemoveControllers();
            UnitInitializer::InitUnit(*unit, type);
            unit->Init();
        }
        Start();
    }
    void ShootDown(Unit& unit) {
        unit.EventsManager().Hit(MakeHit(500, 1e6f));
        world.Frames(2);
    }
    static std::vector<Ref<Unit>>& Guns(Unit& ship) { return ship.MothershipData()->Cannons(); }
};

TEST_F(MothershipTest, ItCanBeHurtOnlyWhenItsLastGunHasFallen) {
    const Ref<Unit> ship = &Launch();
    int weakenings = 0;
    ship->MothershipEventsManager()->OnMothershipWeakened.Subscribe(&units(), [&](Unit&) { ++weakenings; });
    ASSERT_EQ(Guns(*ship).size(), 2u);
    EXPECT_EQ(Guns(*ship)[1]->Object().Position(), Vector3(0, 20, -100));
    EXPECT_EQ(Guns(*ship)[1]->TeamId(), 1);

    ShootDown(*Guns(*ship)[0]);
    ShootDown(*ship);
    EXPECT_FALSE(ship->Parts().Target);
    EXPECT_EQ(ship->Data()->Status().CurrentHealthPercent(), 1);

    ShootDown(*Guns(*ship)[0]);
    EXPECT_EQ(weakenings, 1);
    EXPECT_EQ(ship->Parts().Target->Type(), TargetType::Static);
    ShootDown(*ship);
    EXPECT_FALSE(ship);
}

TEST_F(MothershipTest, ANewMasterKeepsTheLivingGunsAndTheWeakness) {
    const Ref<Unit> ship = &Launch();
    ShootDown(*Guns(*ship)[0]);
    const Ref<Unit> survivor = Guns(*ship)[0];
    HandOver(false);
    HandOver(true);
    EXPECT_EQ(Guns(*ship), std::vector{survivor});
    EXPECT_EQ(units().GetUnitsById(Owner).size(), 2u);
    EXPECT_EQ(survivor->Object().Parent()->Name(), "Stern");
    EXPECT_EQ(ship->Object().GetAllBelow<AreaOfEffect>().size(), 1u);

    ShootDown(*survivor);
    HandOver(false);
    EXPECT_TRUE(ship->Parts().Target);
    EXPECT_FALSE(ship->FindController<HealthController>()) << "its health comes from the master";
    HandOver(true);
    EXPECT_TRUE(Guns(*ship).empty());
    ShootDown(*ship);
    EXPECT_FALSE(ship);
}

TEST_F(MothershipTest, AGunThatChangesHandsHoldsItsFire) {
    Unit& gun = *Guns(Launch())[0];
    gun.Data()->BattleInput().FireSecondary = true;
    HandOver(false);
    EXPECT_FALSE(gun.Data()->BattleInput().FireSecondary);
}

TEST_F(MothershipTest, OneWhoseLastGunFellWhileNobodyWasMasterIsWeakened) {
    Unit& ship = Launch();
    const auto guns = Guns(ship);
    HandOver(false);
    for (auto& gun : guns) gun->EventsManager().Destroy(*gun);
    Start();
    HandOver(true);
    EXPECT_TRUE(Guns(ship).empty());
    EXPECT_TRUE(ship.Parts().Target);
}

TEST_F(MothershipTest, OneThatItsFormerMasterHasntArmedGetsItsGuns) {
    Unit& ship = Launch(UnitControlType::MothershipRemote);
    ASSERT_EQ(units().GetUnitsById(Owner).size(), 1u);
    HandOver(true);
    Start();
    EXPECT_EQ(Guns(ship).size(), 2u);
    EXPECT_FALSE(ship.Parts().Target);
}

TEST_F(MothershipTest, ItJoinsItsRouteAsFarAsTheRoundHasGoneAndStaysLevel) {
    context.AddInstance(world.Instantiate<MothershipManager>(*TestModels().Load<Template>("MothershipRoutes")));
    rooms.RoomData()->MaxRoundTime = 600;
    rooms.SetRemainingTime(480);
    Unit& ship = Launch(UnitControlType::MothershipBot);
    const float start = ship.Object().Position().x;
    EXPECT_NEAR(start, 200, 5);
    world.Frames(900);  // a twentieth of 60 % of the round
    EXPECT_NEAR(ship.Object().Position().x - start, 50, 0.5f);
    EXPECT_NEAR(ship.Object().Position().y, 625, 3);
    EXPECT_LT(AngleDegrees(ship.Object().Forward(), Axis::Right), 0.1f);
    EXPECT_NEAR(Distance(Guns(ship)[0]->Object().Position(), ship.Object().Position()), 102, 0.1f);
}

TEST_F(MothershipTest, ItsAreaRepairsItsOwnTeamAndShowsTheEnemyThatItIsNotHis) {
    Unit& player = Create(500, {50, 200, 0}, UnitControlType::AircraftUser);
    Unit& friendly = Create(501, {-50, 200, 0});
    for (Unit* unit : {&player, &friendly}) unit->Data()->Status().SetCurrentHealth(100);
    Unit& ship = Launch();
    EXPECT_EQ(friendly.Data()->Status().CurrentHealthPercent(), 1);
    EXPECT_EQ(player.Data()->Status().CurrentHealth(), 100);

    const ParticleSystem& rings = *ship.Object().FindBelow("Rings")->Get<ParticleSystem>();
    EXPECT_EQ(rings.startColor, (Color{1, 0, 0, 1}));
    EXPECT_EQ(rings.sizeByAxis, Vector3(300, 1, 300));
    EXPECT_FALSE(ship.Object().FindBelow("Marker"));
}

TEST_F(MothershipTest, AGunnerAimsAtTheNearestEnemyAndFiresWhileTheWeaponHasATarget) {
    Unit& gun = *Guns(Launch())[0];
    const Vector3 place = gun.Object().Position();
    Create(501, place + Vector3(0, 100, 50));   // his own side
    Create(502, place + Vector3(900, 900, 0));  // farther
    Unit& enemy = Create(500, place + Vector3(-400, 300, -200));
    Start();
    EXPECT_LT(AngleDegrees(gun.StructureDataHolder()->Barrel()->Forward(), enemy.Object().Position() - place), 0.1f);
    EXPECT_NEAR(gun.StructureDataHolder()->Turret()->Up().y, 1, 1e-5f);

    const auto launches = [&](bool hasTarget) {
        auto info = hasTarget ? std::make_shared<TargetInfo>(enemy.Parts().Target.Get()) : nullptr;
        gun.Data()->Status().SetSecondaryWeaponTarget(info);
        gun.Parts().StructureAiControl->OnStep();
        return gun.Data()->BattleInput().FireSecondary;
    };
    EXPECT_TRUE(launches(true));
    EXPECT_FALSE(launches(false));
    HandOver(false);
    EXPECT_FALSE(launches(true)) << "the missile comes from the master";
}

}  // namespace
}  // namespace Corvane::Falvora
