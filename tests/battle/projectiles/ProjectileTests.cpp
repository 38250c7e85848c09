#include "battle/projectiles/BombBehaviour.h"
#include "battle/projectiles/MissileBehaviour.h"
#include "battle/projectiles/RocketTrap.h"
#include "engine/base/Random.h"
#include "engine/graphics/LensFlare.h"
#include "presentation/camera/ProjectileCamera.h"
#include "tests/battle/CombatTest.h"
#include "units/consumables/ConsumablesController.h"

namespace Corvane::Falvora {
namespace {

using Projectiles = CombatTest;

class FrameRates : public CombatTest, public testing::WithParamInterface<int> {};

TEST_P(FrameRates, AMissileFindsATargetThatCrossesItsWayAndHurtsItOnce) {
    missile->GuidanceType = GuidanceType::Predictive;
    missile->LockCone.Value = {40};
    Arm();
    Unit& victim = Place(501, -8, 2000);
    Seconds(1.1f);
    const Ref<Projectile> launched = Launch();
    EXPECT_EQ(victim.Data()->Battle().RegistratedMissiles().size(), 1u);

    const float frame = 1.0f / float(GetParam());
    const Vector3 velocity{120, 0, -120};
    Flight(victim).AirSpeed = -velocity;
    for (float time = 0; time < 6 && launched; time += frame) {
        victim.Object().SetPosition(victim.Object().Position() + velocity * frame);
        world.Frame(frame);
    }
    EXPECT_EQ(Lost(victim), 100);
    EXPECT_TRUE(victim.Data()->Battle().RegistratedMissiles().empty());
    EXPECT_EQ(Named("Bang").size(), 1u);
    EXPECT_EQ(Named("Trail").size(), 1u) << "its smoke hangs in the air";
    Seconds(2.1f);
    EXPECT_TRUE(Named("Bang").empty() && Named("Trail").empty());
}

TEST_P(FrameRates, AMissileTurnsByTimeNotByTheFrame) {
    missile->Mobility.Value = {25};
    missile->LockCone.Value = {170};
    Arm();
    Unit& victim = Place(501, 10, 2900);
    Seconds(1.1f);
    const Ref<Projectile> launched = Launch();
    victim.Object().SetPosition(At(120, 1e5f));
    const Vector3 before = launched->Object().Forward();
    world.Frames(GetParam(), 1.0f / float(GetParam()));
    EXPECT_NEAR(AngleDegrees(before, launched->Object().Forward()), 30, 2.5f);
}

TEST_P(FrameRates, TheGroundBesideItsTargetDoesNotTakeAMissile) {
    Arm();
    Unit& victim = Place(501, 0, 1500);
    Seconds(1.1f);
    const Ref<Projectile> launched = Launch();
    Wall(At(0, 1492), {100, 100, 1});  // not before: it would hide the target
    for (int i = 0; i < 4 * GetParam() && launched; ++i) world.Frame(1.0f / float(GetParam()));
    EXPECT_FALSE(launched);
    EXPECT_EQ(Lost(victim), 100);
}

TEST_P(FrameRates, NorDoesTheGroundBehindItTakeARocket) {
    missile->Behaviour = ProjectileBehaviourType::Rocket;
    missile->HitRadius.Value = missile->DamageRadius.Value = {13};
    Arm();
    Unit& victim = Place(501, 1, 500);
    Wall(At(0, 517), {100, 100, 1});
    const Ref<Projectile> launched = Launch();
    for (int i = 0; i < 2 * GetParam() && launched; ++i) world.Frame(1.0f / float(GetParam()));
    EXPECT_FALSE(launched);
    EXPECT_EQ(Lost(victim), 100);
}

INSTANTIATE_TEST_SUITE_P(Missiles, FrameRates, testing::Values(15, 60, 240));

TEST_F(Projectiles, AMissileKillsInTheNameOfAShooterWhoHasDiedSince) {
    missile->LockRequired = true;
    Arm();
    Unit& victim = Place(501, 10, 1500);
    Seconds(1.1f);
    Launch();
    const auto shooter = player.Data();
    const int shootersId = player.Id();
    player.Suicide(1);
    Seconds(4);
    const HitRef hit = victim.Data()->Battle().LastHit();
    ASSERT_TRUE(hit);
    EXPECT_EQ(std::tuple(hit->AttackerId, hit->UnitId, hit->WeaponKey), std::tuple(500, shootersId, 3));
    EXPECT_EQ(shooter->Battle().OutcomingHits(), std::vector{hit});
}

TEST_F(Projectiles, AMissileThatHasNotLeftTheRailGoesWithItsAircraft) {
    Ref<Projectile> launched;
    Arm().OnShootMissileEvent.Subscribe(&units(), [&](Projectile& projectile) { launched = &projectile; });
    player.Data()->BattleInput().FireSecondary = true;
    while (!launched) world.Frame();
    player.Suicide(1);
    Start();
    EXPECT_FALSE(launched);
    EXPECT_TRUE(context.Resolve<ProjectileAggregator>().Projectiles().empty());
}

TEST_F(Projectiles, AMissileLeavesItsRailWithoutFallingBehind) {
    constexpr float Speed = 250;
    missile->Speed.Value = {Speed};
    const auto ahead = [&](const Projectile& of) { return of.Object().Position().z - player.Object().Position().z; };
    float onRail = 0;
    Arm().OnShootMissileEvent.Subscribe(&units(), [&](Projectile& launched) { onRail = ahead(launched); });
    auto& body = *player.Get<RigidBody>();
    body.SetKinematic(false);
    body.SetUsesGravity(false);
    body.SetVelocity({0, 0, Speed});
    world.Frames(3);
    EXPECT_NEAR(ahead(*Launch()), onRail, 0.1f);
}

TEST_F(Projectiles, ALauncherTakesItsLocksInTurnAndReloadsNoMoreThanItHas) {
    missile->LockCount.Value = {2};
    missile->ReloadPeriod.Value = {2};
    const WeaponStatus& ammunition = Arm().WeaponStatus();
    Place(501, 10, 2500);
    Place(503, -10, 2500);
    Seconds(1.1f);
    std::vector<int> chased;
    for (int i = 0; i < 3; ++i) chased.push_back(Launch()->Target()->UserId());
    EXPECT_EQ(chased, (std::vector{501, 503, 501}));
    EXPECT_FALSE(Launch());
    EXPECT_EQ(ammunition.CurrentlyReloading.size(), 2u);
    Seconds(5);
    EXPECT_EQ(std::pair(ammunition.AmmoInClip, ammunition.AmmoInStorage), std::pair(2, 0));
    EXPECT_EQ(std::ranges::count(ammunition.ReloadTimers, 0.0f), 2) << "no other place seems to be loaded";
}

TEST_F(Projectiles, MissilesThatNeedALockEachKeepTheirOwn) {
    missile->LockRequired = true;
    missile->LockCount.Value = {2};
    Arm();
    Place(501, 10, 2500);
    Place(503, -10, 2500);
    Seconds(1.1f);
    const Ref<Projectile> first = Launch(), second = Launch();
    world.Frames(3);
    EXPECT_EQ(std::pair(first->Target()->UserId(), second->Target()->UserId()), std::pair(501, 503));
}

TEST_F(Projectiles, AMissileDropsWhatLeavesItsConeUnlessTheShooterHoldsTheLockForIt) {
    Unit& victim = Place(501, 0, 2900);
    for (bool isLockRequired : {false, true}) {
        missile->LockRequired = isLockRequired;
        Arm();
        Seconds(1.1f);
        const Ref<Projectile> launched = Launch();
        victim.Object().SetPosition(At(60, 2900));
        world.Frames(3);
        EXPECT_FALSE(launched->Target());
        victim.Object().SetPosition(At(0, 2900));
        Seconds(1.2f);
        EXPECT_EQ(launched->Target() != nullptr, isLockRequired);
        launched->Object().Destroy();
    }
}

TEST_F(Projectiles, ABlastKillsTwoInOneFrameHurtsTheShooterAndSparesHisAllies) {
    missile->Behaviour = ProjectileBehaviourType::Rocket;
    missile->DamageRadius.Value = {300};
    missile->MinDamage.Value = missile->MaxDamage.Value = {600};
    Arm();
    const Ref<Unit> left = &Place(501, -1.5f, 200), right = &Place(503, 1.5f, 200);
    Unit &ally = Place(502, 20, 200), &far = Place(505, 0, 600);
    for (const Ref<Unit>& victim : {left, right}) Status(*victim).SetCurrentHealth(600);
    std::vector<int> deaths;
    for (const Ref<Unit>& victim : {left, right})
        victim->EventsManager().OnDestroyed.Subscribe(&units(), [&](Unit&) { deaths.push_back(Time::FrameCount()); });
    Launch();
    Seconds(2);
    ASSERT_EQ(deaths.size(), 2u);
    EXPECT_EQ(deaths[0], deaths[1]);
    EXPECT_FALSE(left || right);
    EXPECT_EQ(std::tuple(Lost(player), Lost(ally), Lost(far)), std::tuple(600, 0, 0));
    EXPECT_EQ(Eyes().AllTargets().size(), 3u);
}

/// As online, where the projectile stays until the server has answered.
struct SlowAnswer : Tracked, IProjectileEventsManager {
    void Detonate() override { ++detonations; }
    int detonations = 0;
};

TEST_F(Projectiles, AProjectileThatOutlivesItsDetonationGoesOffOnlyOnce) {
    missile->Behaviour = ProjectileBehaviourType::Rocket;
    missile->DamageRadius.Value = {50};
    Arm();
    Unit& victim = Place(501, 0, 500);
    Wall(At(0, 530));
    SlowAnswer server;
    const Ref<Projectile> launched = Launch();
    launched->SetEventsManager(server);
    Seconds(10);
    launched->RocketBehaviour()->Detonate(nullptr);
    EXPECT_TRUE(launched->Detonated());
    EXPECT_EQ(server.detonations, 1);
    EXPECT_EQ(Lost(victim), 100);
}

TEST_F(Projectiles, ARocketThatDropsFirstIgnitesLateAndEndsAtAWall) {
    missile->Behaviour = ProjectileBehaviourType::Rocket;
    missile->LaunchType = LaunchType::FreeFall;
    Arm();
    Wall(At(0, 400), {600, 600, 1});
    const Ref<Projectile> launched = Launch();
    const SceneObject& flame = *launched->Doll()->FindBelow("Flame");
    Seconds(0.2f);
    EXPECT_FALSE(flame.IsActive());
    EXPECT_LT(launched->Velocity.y, -1);
    Seconds(0.2f);
    EXPECT_TRUE(flame.IsActive());
    Seconds(1.2f);
    ASSERT_EQ(Named("Bang").size(), 1u);
    EXPECT_NEAR(Named("Bang")[0]->Position().z, 400, 3);
}

TEST_F(Projectiles, ABombFallsPastEnemiesAndGoesOffOnTheGround) {
    EXPECT_LT(Distance(BombBehaviour::GetPosition({100, 0, 0}, 10), {501.2f, -1962, 0}), 1);
    missile->Behaviour = ProjectileBehaviourType::Bomb;
    missile->TimeToLive.Value = {0};
    missile->DamageRadius.Value = {60};
    Arm();
    Unit &passed = Create(501, {12, 900, 0}), &grounded = Create(503, {30, 10, 0});
    Wall({0, -50, 0}, {1000, 100, 1000});
    Start();
    const Ref<Projectile> launched = Launch();
    Seconds(7);
    EXPECT_TRUE(launched);
    Seconds(2);
    EXPECT_FALSE(launched);
    EXPECT_EQ(std::pair(Lost(passed), Lost(grounded)), std::pair(0.0f, 100.0f));
}

TEST_F(Projectiles, TheCameraInAMissileLooksAtItsTargetAndDrawsIntoItsTexture) {
    missile->EnableCCTV = true;
    missile->Mobility.Value = {0};
    Arm();
    Unit& victim = Place(501, 10, 2000);
    Seconds(1.1f);
    const Camera* screen = Camera::Main();
    auto& cctv = *Launch()->Get<ProjectileCamera>();
    cctv.EnableCamera(true);
    world.Frame();
    const Camera& camera = *cctv.CurrentCamera();
    EXPECT_EQ(Camera::Main(), screen);
    EXPECT_EQ(camera.Aspect(), 2);
    EXPECT_NEAR(camera.WorldToViewport(victim.Object().Position()).x, 0.5f, 0.001f);
    victim.Object().SetPosition(At(90, 2000));
    world.Frames(2);
    EXPECT_NEAR(camera.Object().Forward().z, 1, 0.001f);
}

// ---- flares ----

TEST_F(Projectiles, OnlyTheFlaresOfItsTargetLureAMissileAndOnlyByChance) {
    Arm();
    Unit &victim = Place(501, 0, 2500), &other = Place(502, 5, 2500);
    Seconds(1.1f);
    const Ref<Projectile> launched = Launch();
    const auto lures = [&](Unit& owner, const Vector3& place, double draw) {
        Random::Shared().Script({draw});
        context.Resolve<RocketTrapsManager>().CreateRocketTrap(owner, place, NoRotation, {80, 0, 0});
        return launched->Target()->Unit() != &victim;
    };
    EXPECT_FALSE(lures(other, At(0, 2500), 0));
    EXPECT_FALSE(lures(victim, At(30, 2500), 0));
    EXPECT_FALSE(lures(victim, At(0, 2500), 0.51));
    EXPECT_TRUE(lures(victim, At(0, 2500), 0.5));
    EXPECT_TRUE(victim.Data()->Battle().RegistratedMissiles().empty());
    Seconds(10);
    EXPECT_EQ(Lost(victim), 0);
    EXPECT_EQ(Eyes().AllTargets().size(), 3u) << "nobody else aims at flares";
}

TEST_F(Projectiles, AHeldSwitchReleasesASalvoEveryThreeSecondsWhileFlaresLast) {
    Consumable& flares = *player.Parts().ConsumablesController->GetConsumable(ConsumableType::Flares);
    flares.SetCount(2);
    flares.SetReloadPeriod(2);
    player.Data()->BattleInput().UseRocketTraps = true;
    Seconds(1);
    EXPECT_NEAR(flares.ReloadProcent(), 0.5f, 0.02f);
    EXPECT_TRUE(Named("Flare").empty());
    Seconds(3.9f);
    ASSERT_EQ(Named("Flare").size(), 3u);
    const Ref<SceneObject> first = Named("Flare")[0];
    EXPECT_NEAR(first->Position().y, 1000 + 60 * 2.9f - 4.9f * 2.9f * 2.9f, 10) << "thrown upwards, slowed by the air";
    Seconds(8.6f);
    EXPECT_EQ(Named("Flare").size(), 6u);
    EXPECT_NEAR(first->Get<LensFlare>()->brightness, 0.5f, 0.03f);
    Seconds(1.7f);
    EXPECT_FALSE(first);
}

// ---- the units of other clients ----

TEST_F(Projectiles, TheWeaponsOfARemoteAircraftAreOnlySeenAndHeard) {
    Unit& remote = Place(501, 180, 100, UnitControlType::AircraftRemote);
    Status(remote).SetPrimaryWeaponTarget(std::make_shared<TargetInfo>(player.Parts().Target.Get()));
    int shots = 0;
    remote.EventsManager().OnWeaponShoot.Subscribe(&units(), [&](WeaponController&) { ++shots; });
    remote.Data()->BattleInput() = {.FirePrimary = true, .UseRocketTraps = true};
    Seconds(1);
    EXPECT_GT(shots, 5);
    EXPECT_EQ(Lost(player), 0);
    EXPECT_TRUE(Named("Flare").empty());

    for (int i = 0; i < 2; ++i) {
        remote.EventsManager().UseRocketTrap(remote);
        Seconds(0.5f);
    }
    EXPECT_EQ(Named("Flare").size(), 3u) << "one salvo at a time";
}

TEST_F(Projectiles, BadDataNeitherHangsALauncherNorLetsItFireWithoutAModel) {
    missile->ReloadPeriod.Value = {-1};
    MissilesController& launcher = Arm();
    Launch();
    EXPECT_EQ(launcher.WeaponStatus().AmmoInClip, 3);

    auto& bare = player.Object().Add<MissilesController>();
    bare.Setup(player, player.Object().Add<Missiles>(), launcher.Weapon());
    player.Object().DestroyComponent(launcher);
    const int ammunition = bare.WeaponStatus().TotalAmmo();
    Launch();
    EXPECT_EQ(bare.WeaponStatus().TotalAmmo(), ammunition);
}

}  // namespace
}  // namespace Corvane::Falvora
