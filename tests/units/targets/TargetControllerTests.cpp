#include "battle/entities/NetworkRoles.h"
#include "battle/projectiles/RocketBehaviour.h"
#include "engine/anim/Animator.h"
#include "tests/battle/CombatTest.h"
#include "units/targets/StructureTargetController.h"

namespace Corvane::Falvora {
namespace {

using Targeting = CombatTest;

TEST_F(Targeting, AimsAtTheOpenEnemyNearestToTheNose) {
    Arm();
    Unit& ally = Place(502, 1, 500);
    Unit& wide = Place(501, 15, 1000);
    Place(505, -5, 3100);
    Place(507, 25, 1000);
    EXPECT_EQ(Status(player).SecondaryWeaponTarget(), Seen(wide)) << "no ally, none out of range or out of the cone";
    EXPECT_TRUE(Seen(ally)->UnderCrosshairSecondaryHalfRange);

    Unit& narrow = Place(503, -10, 2000);
    EXPECT_EQ(Status(player).SecondaryWeaponTarget(), Seen(narrow));
    EXPECT_NEAR(Seen(narrow)->Distance, 2000, 1);
    Wall(At(-10, 1500), {100, 100, 10});
    Start();
    EXPECT_TRUE(Seen(narrow)->Obstacle);
    EXPECT_EQ(Status(player).SecondaryWeaponTarget(), Seen(wide));
    wide.Parts().Target->Hidden = true;
    world.Frame();
    EXPECT_FALSE(Status(player).SecondaryWeaponTarget());
}

TEST_F(Targeting, LocksFirstComeFirstServedUnlessThePlayerTaps) {
    missile->LockCount.Value = {2};
    Unit &first = Place(501, 10, 1000), &second = Place(503, -10, 1000);
    Arm();
    Seconds(0.5f);
    EXPECT_EQ(Eyes().GetLockedAndProgressTargetsCountSecondary(), 2);
    EXPECT_FALSE(Eyes().GetFirstLockedTarget());
    EXPECT_EQ(player.DataHolder().Animator()->GetInteger("WeaponState"), 2) << "the bays are open";
    Unit &third = Place(505, 0, 1000), &ally = Place(502, 5, 1000);
    EXPECT_EQ(Eyes().GetLocketTargetsCountSecondary(), 2);
    EXPECT_FALSE(Seen(third)->IsSelectedInAnyway());

    Eyes().TryForceLockTarget(Seen(ally));
    EXPECT_TRUE(Seen(first)->IsLockedSecondary());
    Eyes().TryForceLockTarget(Seen(third));
    EXPECT_FALSE(Seen(first)->IsLockedSecondary() || Seen(second)->IsLockedSecondary());
    Seconds(1.02f);
    EXPECT_EQ(Eyes().GetFirstLockedTarget(), Seen(third));

    missile->Behaviour = ProjectileBehaviourType::Rocket;
    Arm();
    Seconds(2);
    EXPECT_FALSE(Eyes().GetAnyLockingTarget()) << "a rocket only aims";
    EXPECT_EQ(Status(player).SecondaryWeaponTarget(), Seen(third));
    EXPECT_EQ(player.DataHolder().Animator()->GetInteger("WeaponState"), 1);
}

TEST_F(Targeting, ATargetThatDiesWhileItIsLockedLeavesEveryList) {
    Arm();
    Unit& victim = Place(501, 0, 2500);
    Seconds(1.1f);
    const auto info = Seen(victim);
    ASSERT_TRUE(info->IsLockedSecondary());
    const Ref<Projectile> chasing = Launch();
    int removed = 0;
    player.EventsManager().OnTargetRemoved.Subscribe(&units(), [&](const auto& gone) { removed += gone == info; });

    victim.Suicide(1);
    world.Frames(2);
    EXPECT_EQ(removed, 1);
    EXPECT_FALSE(Eyes().GetAnyLockingTarget() || Status(player).SecondaryWeaponTarget());
    EXPECT_FALSE(chasing->Target() || chasing->IsTargetInView);
    Seconds(8.5f);
    EXPECT_TRUE(chasing->RocketBehaviour()->FuelDepleted());
    Seconds(1);
    EXPECT_FALSE(chasing) << "three seconds after its engine has burnt out";
}

TEST_F(Targeting, AUnitThatGoesOnInAnotherHandIsAimedAtAndChasedAsBefore) {
    Arm();
    Unit& victim = Place(501, 0, 2900);
    Seconds(1.1f);
    const auto info = Seen(victim);
    const Ref<Projectile> chasing = Launch();
    struct Change : Tracked, IUpdatable {  // comes with the news from the server, at the end of a frame
        explicit Change(Unit& changed) : unit(changed) {}
        void Update(float) override {
            const bool isHere = !unit.Data()->Status().IsUnderControl;
            ChangeControl(unit, isHere ? UnitControlType::AircraftBot : UnitControlType::AircraftRemote, isHere);
            DismissPilot(unit);
            Hold(unit);
        }
        Unit& unit;
    } change(victim);
    for (int i = 0; i < 2; ++i) {
        updater.StartUpdate(&change);
        world.Frame();
        updater.StopUpdate(&change);
        world.Frame();
        EXPECT_TRUE(info->IsLockedSecondary());
        EXPECT_EQ(Seen(victim), info);
        EXPECT_TRUE(chasing->Target() && chasing->Target()->Unit() == &victim);
    }
    Seconds(6);
    EXPECT_EQ(Lost(victim), 100);
    EXPECT_TRUE(victim.Data()->Battle().RegistratedMissiles().empty()) << "he would flee for the rest of his life";
}

TEST_F(Targeting, AirDefenceSeesWhatItsMountReaches) {
    auto limits = std::make_shared<AirDefenceStaticData>();
    limits->AzimuthAngleDegrees = 60;
    limits->ElevationAngleDegrees = 40;
    limits->ZenithAngle = 20;
    const AirDefence battery(limits, AirDefenceData::DefaultSetup(limits, 1));
    Unit& other = Place(501, 0, 500);
    const auto& site = player.AddController<StructureTargetController>();
    for (auto [azimuth, elevation, isSeen] :
         {std::tuple{55.0f, 35.0f, true}, {65, 10, false}, {0, 45, false}, {180, 75, true}, {180, 65, false}}) {
        other.Object().SetPosition(At(0, 0) + FromEulerDegrees(-elevation, azimuth, 0) * Axis::Forward * 500.0f);
        EXPECT_EQ(site.IsInViewOfWeapon(&battery, *Seen(other)), isSeen) << azimuth << ", " << elevation;
    }
}

}  // namespace
}  // namespace Corvane::Falvora
