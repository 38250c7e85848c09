/*
 * Follows units and projectiles from creation to their end. Create only makes the object; model,
 * controllers and the entry in the registry come during the frames that Start runs, so the tests
 * subscribe before Start and read results after it. Endings are tested in several ways: by a hit,
 * by the events manager, by destroying the object directly and in the middle of initialization.
 * The shared points are that a unit ends once and that its battle data outlives it.
 */
#include "units/Unit.h"

#include "battle/projectiles/ProjectileAggregator.h"
#include "battle/weapons/WeaponController.h"
#include "engine/anim/Animator.h"
#include "presentation/dolls/AircraftDollDataHolder.h"
#include "tests/battle/BattleTest.h"
#include "units/BattleBorderController.h"
#include "units/DefaultUnitEventsManager.h"
#include "units/HealthController.h"
#include "units/initializers/UnitInitializer.h"

namespace Corvane::Falvora {

namespace {

using UnitTest = BattleTest;

/// Writes down what it is told.
class Witness : public UnitController {
public:
    using Base = UnitController;
    // Static, so all witnesses write into one list and their order can be compared. It also
    // outlives a test, which is why a test clears it first.
    static inline std::vector<std::string> told;

    void OnAttachedToUnit(Units::Unit& unit) override {
        // Written before the base call, because attaching to a unit that is already running
        // initializes the controller at once. The number is left out, since it is assigned only
        // after AddController has returned.
        told.push_back("attached");
        UnitController::OnAttachedToUnit(unit);
    }
    void Clear() override { told.push_back("clear " + std::to_string(number)); }
    int number = 0;

protected:
    void OnUnitInitialized(Units::Unit&) override { told.push_back("initialized " + std::to_string(number)); }
};

using Told = std::vector<std::string>;

// Before Start a unit already has its name and an id counted from 0, but asking for the model's
// data throws. The registry announces the units later, in the order in which they were created.
TEST_F(UnitTest, GetsModelControllersAndItsPlaceInTheRegistryOverTheFrames) {
    Unit& player = Create(500, {0, 1000, 0}, UnitControlType::AircraftUser);
    EXPECT_EQ(player.Object().Name(), "Unit 500 [Aircraft 1 - AircraftUser]");
    EXPECT_EQ(player.Id(), 0);
    EXPECT_THROW(player.DataHolder(), InvalidOperationError);
    Unit& bot = Create(501);
    Unit& remote = Create(502, {0, 1000, 0}, UnitControlType::AircraftRemote);
    std::vector<Unit*> added;
    units().OnUnitAdded.Subscribe(&units(), [&](Unit& unit) { added.push_back(&unit); });
    Start();
    EXPECT_EQ(added, (std::vector{&player, &bot, &remote}));
    EXPECT_EQ(units().Player(), &player);
    EXPECT_EQ(remote.Id(), 2);

    EXPECT_TRUE(player.Parts().BattleBorderController);
    EXPECT_FALSE(bot.Parts().BattleBorderController);
    for (Unit* unit : {&player, &bot}) {
        EXPECT_TRUE(unit->FindController<HealthController>());
        EXPECT_TRUE(unit->Data()->Status().IsUnderControl);
        EXPECT_TRUE(unit->Doll()->Get<PhysicalAircraft>()->AircraftInput().AutopilotOn);
    }
    // A remote aircraft is steered elsewhere, so it gets no health controller and isn't marked as
    // under control.
    EXPECT_FALSE(remote.FindController<HealthController>());
    EXPECT_FALSE(remote.Data()->Status().IsUnderControl);

    EXPECT_EQ(player.Doll()->FindChild("Gun")->Tag(), "LocalPlayer");
    EXPECT_EQ(Layers::NameOf(player.Doll()->FindChild("Gun")->Layer()), "LocalPlayer");
    EXPECT_EQ(bot.Doll()->Tag(), "Aircraft");
    EXPECT_EQ(Layers::NameOf(bot.Doll()->Layer()), "Enemy");
    EXPECT_EQ(bot.DataHolder().Animator()->GetInteger("ChassisState"), 1);
}

// Three ways a start can break off: a control type nobody handles, destruction when the model
// arrives, and destruction at the moment of being initialized. None of them may leave a unit in
// the registry.
TEST_F(UnitTest, AControlTypeWithoutControllersOrAnEarlyEndStopsTheStart) {
    ExpectExceptions();
    Unit& odd = Create(501, {}, UnitControlType::StructureUser);
    // These two are held by Ref because they are gone after Start; a Ref can still be asked then,
    // a plain reference could not.
    Ref<Unit> early = &Create(502);
    Ref<Unit> late = &Create(503);
    early->OnDollLoaded.Subscribe(&units(), [](Unit& unit) { unit.EventsManager().Destroy(unit); });
    late->OnInitialized.Subscribe(&units(), [](Unit& unit) { unit.EventsManager().Destroy(unit); });
    LogCapture log;
    Start();
    EXPECT_FALSE(odd.Initialized());
    EXPECT_TRUE(log.Has(LogLevel::Error, "controlType"));
    EXPECT_FALSE(early);
    EXPECT_FALSE(late);
    EXPECT_TRUE(units().GetUnits().empty());
}

TEST_F(UnitTest, TellsItsControllersInOrderAndGoesOnInAnotherHand) {
    Witness::told.clear();
    Unit& unit = Create(501);
    auto& first = unit.AddController<Witness>();
    unit.AddController<Witness>().number = 1;
    EXPECT_EQ(unit.FindController<Witness>(), &first);
    Start();
    // The unit is running by now, so this witness is initialized inside AddController, before its
    // number is set. That is why the last entry reads "initialized 0" although it is later cleared
    // as 2.
    unit.AddController<Witness>().number = 2;
    EXPECT_EQ(Witness::told,
              (Told{"attached", "attached", "initialized 0", "initialized 1", "attached", "initialized 0"}));

    Witness::told.clear();
    unit.RemoveControllers();
    // Controllers are cleared in the reverse order of being added, so a later one can still rely
    // on an earlier one while it cleans up.
    EXPECT_EQ(Witness::told, (Told{"clear 2", "clear 1", "clear 0"}));
    EXPECT_FALSE(unit.Parts().Inventory);
    EXPECT_TRUE(unit.Data()->Status().Weapons.empty());

    int announced = 0;
    units().OnUnitAdded.Subscribe(&units(), [&](Unit&) { ++announced; });
    // The same unit is begun again under another control type. It is announced to the registry
    // once more and gets its two weapons back, while the list still holds just the three "clear"
    // entries.
    UnitInitializer::InitUnit(unit, UnitControlType::AircraftRemote);
    unit.Init();
    world.Frames(5);
    EXPECT_EQ(announced, 1);
    EXPECT_EQ(Witness::told.size(), 3u) << "who was removed isn't called again";
    EXPECT_EQ(unit.Data()->Status().Weapons.size(), 2u);

    unit.EventsManager().Destroy(unit);
    // The second call must do nothing, or the unit would be listed among the dead twice.
    unit.EventsManager().Destroy(unit);
    EXPECT_EQ(units().GetDeadUnitsById(501).size(), 1u) << "a unit ends once, however often it was begun or ended";
}

TEST_F(UnitTest, TheRegistryLooksPastAUnitThatWentWithoutAWord) {
    Unit& gone = Create(501);
    Unit& other = Create(502);
    Start();
    // Destroying the object directly skips the events manager, so the registry isn't told. The
    // dead entry comes before the one looked up and must not get in the way.
    gone.Object().Destroy();
    world.Frame();
    EXPECT_EQ(units().GetUnit(other.Id()), &other);
}

TEST_F(UnitTest, AProjectileGetsItsModelAndWhatItsControlTypeBrings) {
    ExpectExceptions();
    const auto missile = rooms.GetPlayer(500)->Aircrafts().at(0)->Weapons["1"];
    // Returns a Ref, because one of the projectiles is destroyed before Start and must neither
    // appear in the aggregator nor disturb the others.
    const auto launch = [&](UnitControlType controlType) {
        Projectile& projectile = creator().CreateProjectile();
        creator().InitProjectile(projectile, missile, controlType);
        return Ref(&projectile);
    };
    const auto own = launch(UnitControlType::ProjectileAuto), led = launch(UnitControlType::ProjectileManual);
    const auto odd = launch(UnitControlType::AircraftBot);
    launch(UnitControlType::ProjectileAuto)->Object().Destroy();
    EXPECT_FALSE(own->Doll());
    LogCapture log;
    Start();
    EXPECT_EQ(context.Resolve<ProjectileAggregator>().Projectiles(), (std::vector{own, led}));
    EXPECT_TRUE(own->Doll());
    // Both start at the origin. The automatic one has fallen below zero, while the manual one
    // hasn't moved.
    EXPECT_LT(own->Object().Position().y, 0) << "it has a body that falls";
    EXPECT_EQ(led->Object().Position(), ZeroVector);
    EXPECT_FALSE(odd->Initialized());
    EXPECT_TRUE(log.Has(LogLevel::Error, "projectileControlType"));
    for (auto& projectile : {own, led, odd}) projectile->Object().Destroy();
}

TEST_F(UnitTest, DiesInTheMiddleOfAHit) {
    Unit& unit = Create(501);
    Start();
    // Records the order of events within a single Hit call. The expected list shows that destroyed
    // and die come before the hit that caused them is announced, and that the hit is registered by
    // then.
    std::vector<std::string> heard;
    IUnitEventManager& events = unit.EventsManager();
    events.OnHit.Subscribe(&units(), [&](const HitRef&) {
        heard.push_back(unit.Data()->Battle().LastHit() ? "hit, registered" : "hit");
        EXPECT_EQ(unit.Data()->Status().CurrentHealth(), 0) << "health comes first";
    });
    events.OnDie.Subscribe(&units(), [&](Unit&) { heard.push_back("die"); });
    events.OnDestroyed.Subscribe(&units(), [&](Unit&) { heard.push_back("destroyed"); });

    const Ref<Unit> ref = &unit;
    // Keeps the data alive after the unit is gone, so that it can be compared with what the
    // registry stores for the dead.
    const std::shared_ptr<UnitData> data = unit.Data();
    events.Hit(MakeHit(502, 5000));
    // A hit on a dead unit is still announced, but it doesn't kill again and isn't registered, so
    // one incoming hit remains at the end.
    events.Hit(MakeHit(502, 5000));
    EXPECT_EQ(heard, (Told{"destroyed", "die", "hit, registered", "hit, registered"}));
    EXPECT_TRUE(ref) << "can be read to the end of the frame";
    world.Frame();
    EXPECT_FALSE(ref);
    EXPECT_EQ(units().GetUnit(0), nullptr);
    ASSERT_EQ(units().GetDeadUnitsById(501).size(), 1u);
    EXPECT_EQ(units().GetDeadUnitsById(501)[0], data) << "what it suffered is known for the whole battle";
    EXPECT_EQ(data->Battle().IncomingHits().size(), 1u);
}

TEST(BattleData, SumsDamageByParticipantAndByWeapon) {
    // The same three hits are registered as received and as dealt. Attacker 1 adds up to 5 + 3 =
    // 8, target 8 to 3 + 1 = 4 and weapon 20 to 5 + 1 = 6. The sums by weapon must agree in both
    // directions.
    BattleData battle;
    for (const HitData& hit : {HitData{.AttackerId = 1, .TargetId = 7, .WeaponKey = 20, .Damage = 5},
                               HitData{.AttackerId = 1, .TargetId = 8, .WeaponKey = 21, .Damage = 3},
                               HitData{.AttackerId = 2, .TargetId = 8, .WeaponKey = 20, .Damage = 1}}) {
        battle.RegisterIncomingHit(std::make_shared<HitData>(hit));
        battle.RegisterOutcomingHit(std::make_shared<HitData>(hit));
    }
    using Sums = BattleData::DamageSums;
    EXPECT_EQ(battle.DamageFromPlayers(), (Sums{{1, 8}, {2, 1}}));
    EXPECT_EQ(battle.DamageToPlayers(), (Sums{{7, 5}, {8, 4}}));
    EXPECT_EQ(battle.DamageFromWeapons(), (Sums{{20, 6}, {21, 3}}));
    EXPECT_EQ(battle.DamageByWeapons(), battle.DamageFromWeapons());
}

TEST_F(UnitTest, AnImmortalUnitHearsOfHitsUntilItEndsItself) {
    Unit& unit = Create(500, {}, UnitControlType::AircraftUser);
    Start();
    // While immortal, the unit still announces the hit, but it loses no health and nothing is
    // registered; Kill has no effect either.
    unit.IsImmortal = true;
    int hits = 0;
    unit.EventsManager().OnHit.Subscribe(&units(), [&](const HitRef&) { ++hits; });
    unit.EventsManager().Hit(MakeHit(501, 5000));
    unit.FindController<HealthController>()->Kill();
    EXPECT_EQ(hits, 1);
    EXPECT_EQ(unit.Data()->Battle().LastHit(), nullptr);
    EXPECT_EQ(unit.Data()->Status().CurrentHealthPercent(), 1);

    // Suicide works in spite of IsImmortal and leaves a registered hit with the collision key, so
    // this death has a cause on record, too.
    unit.Suicide(1);
    EXPECT_TRUE(unit.Data()->Status().IsDead);
    EXPECT_EQ(unit.Data()->Battle().LastHit()->WeaponKey, HitData::COLLISION_DAMAGE_ID);
}

}  // namespace

}  // namespace Corvane::Falvora
