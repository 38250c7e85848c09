/*
 * Tests how a computer pilot chooses what to do, picks targets, shoots and steers, partly by
 * running his controller in a simulated world and partly by driving single behaviours by hand.
 * Hang is the usual start: it holds an aircraft still with flight readings that a test can
 * overwrite, so decisions depend on chosen numbers and not on physics. A test then lets time pass
 * or calls a behaviour directly, and reads back the current behaviour, the preferred target, the
 * stick or the triggers. Where real motion matters, the aircraft is spawned with a speed and left
 * to fly. Skill is set through the shared difficulty member, which has to be written before the
 * behaviour is asked.
 */
#include "battle/projectiles/Projectile.h"
#include "tests/units/aircraft/AircraftTest.h"
#include "units/ai/AircraftAiController.h"
#include "units/ai/AttackAiBehaviour.h"
#include "units/ai/BotFlightAssistant.h"
#include "units/ai/FleeAiBehaviour.h"
#include "units/ai/HeightControlAiBehaviour.h"
#include "units/ai/RayCaster.h"
#include "units/ai/ReturnToCircleAiBehaviour.h"
#include "units/ai/VictimAiBehaviour.h"
#include "units/consumables/ConsumablesController.h"
#include "units/targets/TargetInfo.h"

namespace Corvane::Falvora {
namespace {

/// The pilot is user 502, of the player's team. Aircraft hang still unless a test lets them fly.
class PilotTest : public AircraftTest {
protected:
    PilotTest() { havePilots = true; }

    // Switching off the flight model and making the body kinematic keeps physics from moving the
    // aircraft or replacing the readings set below. A test can therefore change Altitude or
    // SpeedModulo alone and leave the object where it is.
    Unit& Hang(int userId, const Vector3& position = {0, 1000, 0}) {
        Unit& unit = Fly(userId, UnitControlType::AircraftBot, position);
        Model(unit).SetEnabled(false);
        unit.Object().Get<RigidBody>()->SetKinematic(true);
        // The pose is set again once the body is kinematic, which undoes any drift from the frames
        // flown before.
        unit.Object().SetPose(position, NoRotation);
        // Everyone but the pilot under test has his controller blocked, with his own position as
        // goal and no throttle. His controller then doesn't compete with an AttackAiBehaviour that
        // a test builds for the same unit.
        if (userId != Pilot) unit.Parts().AircraftAiController->BlockAllAndSetTarget(position, 0);
        // The readings are reset as a whole and filled in by hand. The air comes from straight
        // ahead, and 200 is well above the stall speed of 50, so neither speed nor stall calls for
        // action unless a test lowers the speed.
        FlightParameters& flight = Flight(unit) = {};
        flight.AirSpeedNormal = -Axis::Forward;
        flight.SpeedModulo = 200;
        flight.StallSpeed = 50;
        flight.Altitude = flight.RadioAltitude = position.y;
        return unit;
    }
    // The dereference makes typeid give the class of the actual behaviour and not of the
    // interface, so tests can compare plain class names. The null check must come first, because
    // typeid of a dereferenced null pointer throws.
    static std::string Doing(Unit& unit) {
        const IAIBehaviour* behaviour = unit.Parts().AircraftAiController->CurrentBehaviour();
        return behaviour ? TypeName(typeid(*behaviour)) : "nothing";
    }
    // Both weapons share one target info, already fully locked for the secondary weapon, so a test
    // of missile fire needn't wait for a lock. This sets only what the weapons aim at;
    // PreferredTarget is separate and is left alone.
    static void AimAt(Unit& unit, Unit& enemy) {
        auto info = std::make_shared<TargetInfo>(enemy.Parts().Target.Get());
        info->LockTargetSecondary(1);
        Status(unit).SetPrimaryWeaponTarget(info);
        Status(unit).SetSecondaryWeaponTarget(info);
    }
    // The ranges are written into the shared weapon tables through a const cast, so they apply to
    // whoever carries weapon 2 or 3 in this fixture. The distances in the tests are chosen around
    // these numbers: 1000 for the cannon and 3000 for the missile.
    void GiveWeaponsRange() {
        std::const_pointer_cast<WeaponStaticData>(tables.data.weapons.At(2))->Range.Value = {1000};
        std::const_pointer_cast<WeaponStaticData>(tables.data.weapons.At(3))->Range.Value = {3000};
    }

    static constexpr int Pilot = 502;
    // Resolved in a member initializer, which works because the base fixture with its context is
    // built before this member.
    TargetsManager& targets = context.Resolve<TargetsManager>();
};

// One pilot goes through several situations in a row, so each step also proves that the behaviour
// before it left nothing switched on. The waits of 2.1 seconds give the controller time to decide
// again after a reading has changed.
TEST_F(PilotTest, HeDoesWhatIsMostUrgentAndLeavesNoThrottleBehind) {
    Unit& unit = Hang(Pilot, {0, 1500, 0});
    // 60 is just above the stall speed of 50, which makes speed more urgent than anything else.
    Flight(unit).SpeedModulo = 60;
    Seconds(2.1f);
    EXPECT_EQ(Doing(unit), "SpeedControlAiBehaviour");
    EXPECT_TRUE(Stick(unit).AfterburnersOn);

    Flight(unit).SpeedModulo = 200;
    Seconds(2.1f);
    EXPECT_EQ(Doing(unit), "PatrolAiBehaviour");
    EXPECT_FALSE(Stick(unit).AfterburnersOn);
    // The afterburner of the speed behaviour must be gone and the throttle back at the patrol
    // value of one half.
    EXPECT_EQ(unit.Parts().InputController->Throttle(), 0.5f);

    // Only the reading drops by 500; the object stays at 1500. The pilot goes by his instruments
    // here, not by his position.
    Flight(unit).Altitude = 1000;
    Seconds(2.1f);
    EXPECT_EQ(Doing(unit), "HeightControlAiBehaviour");
    const Vector3 wish = Model(unit).AircraftInput().ArcadeDirection();
    EXPECT_TRUE(wish.y > 0.1f && wish.x < -0.5f) << "he climbs in a left turn";

    Hang(501, {0, 1500, -5000});
    Flight(unit).Altitude = 1500;
    Seconds(2.1f);
    EXPECT_EQ(Doing(unit), "PursuitAiBehaviour");

    // Once blocked, the pilot keeps the given goal and throttle even with an altitude reading of
    // 0, which would otherwise call for a climb. The goal lies along +x, so the wished direction
    // must point there.
    unit.Parts().AircraftAiController->BlockAllAndSetTarget(Vector3(9000, 1500, 0), 0.25f);
    Flight(unit).Altitude = 0;
    Seconds(2.1f);
    EXPECT_EQ(unit.Parts().InputController->Throttle(), 0.25f);
    EXPECT_GT(Model(unit).AircraftInput().ArcadeDirection().x, 0.9f);
}

// This one doesn't use Hang, because the readings have to come from the aircraft's own first
// frames. A decision taken on readings still at zero would look like flying too low or too slowly
// and would pick height or speed control instead of the patrol.
TEST_F(PilotTest, HeReadsHisInstrumentsBeforeHisFirstDecision) {
    Seconds(1);
    Unit& unit = Create(Pilot, {0, 1500, 0});
    while (!unit.Initialized()) world.Frame();
    world.Frame();
    Spawn(unit, 200);
    Seconds(0.5f);
    EXPECT_EQ(Doing(unit), "PatrolAiBehaviour") << "he is as high and as fast as he wants to be";
}

// Asks the behaviours for their profit directly, without a controller to choose between them. The
// steps build on each other: the hit registered near the end changes the height profit from a
// number to Never, so it must come after the plain height checks.
TEST_F(PilotTest, ProfitsOfHeightBorderAndFlight) {
    Unit& unit = Hang(Pilot, {0, 1400, 0});
    HeightControlAiBehaviour height(unit, *this);
    EXPECT_NEAR(height.GetProfit(), 3, 0.01f);
    Flight(unit).Altitude = 1600;
    EXPECT_NEAR(height.GetProfit(), 1, 0.01f);

    MapCenter& center = world.Create("Center").Add<MapCenter>();
    // The unit is at x = 0 and the centre at Radius - 50, so the unit is 50 inside the border, and
    // already that is worth 15, more than the 3 for being too low.
    center.Object().SetPosition({center.Radius() - 50, 1400, 0});
    EXPECT_NEAR(ReturnToCircleAiBehaviour(unit, *this, &center).GetProfit(), 15, 0.01f);

    FleeAiBehaviour flee(unit, *this, targets);
    unit.Object().SetPosition({5000, 1400, 0});
    // Nobody friendly near gives no reason to flee, a share of 0.4 gives a huge but finite profit,
    // and just above it, at 0.41, fleeing is ruled out.
    for (auto [alliedShare, profit] : {std::pair{0.0f, 0.0f}, {0.4f, 1073741824.0f}, {0.41f, IAIBehaviour::Never}}) {
        Status(unit).DangerValue = alliedShare;
        EXPECT_EQ(flee.GetProfit(), profit) << alliedShare;
    }

    auto hit = std::make_shared<HitData>();
    // The hit is 6.5 seconds old, an age that lies between two limits: the height behaviour still
    // counts it as fighting, while fleeing is allowed again.
    hit->Timestamp = Time::Now() - 6.5f;
    unit.Data()->Battle().RegisterOutcomingHit(hit);
    Status(unit).DangerValue = 0.3f;
    EXPECT_EQ(height.GetProfit(), IAIBehaviour::Never) << "he is still in the fight";
    EXPECT_GT(flee.GetProfit(), 0) << "but may run from it a second sooner";
}

TEST_F(PilotTest, APoorPilotSparesPeopleAtFirstAndAGoodOneTakesTheNearest) {
    GiveWeaponsRange();
    Unit& unit = Hang(501);
    Unit& person = Hang(500, {2100, 1000, 0});
    // Each call clears the old choice and builds a fresh behaviour, so no earlier target or timer
    // influences the result. A null result means he found nobody he wants to attack.
    const auto choice = [&](float skill) {
        difficulty = skill;
        Status(unit).PreferredTarget = nullptr;
        AttackAiBehaviour(unit, *this, targets, rooms).OnActivate();
        return Status(unit).PreferredTarget ? Status(unit).PreferredTarget->Unit() : nullptr;
    };
    EXPECT_EQ(choice(0), nullptr);
    // The remaining time is set so that 31 seconds of the round have passed. With the same skill
    // of 0 the person is now accepted.
    rooms.SetRemainingTime(rooms.TotalRoundDuration() - 31);
    EXPECT_EQ(choice(0), &person);

    // The bot is 5000 away and the person 2100, so skill 0 prefers the bot in spite of the
    // distance and skill 1 goes for the nearer one. Hang gives both the same control type, so the
    // difference must come from who the user is.
    Unit& bot = Hang(504, {-5000, 1000, 0});
    EXPECT_EQ(choice(0), &bot);
    EXPECT_EQ(choice(1), &person);
    Status(person).DangerValue = 1;
    EXPECT_EQ(choice(1), &bot) << "who is among his friends is left alone";
}

// The two candidates are 2100 and 4000 away, so the second is clearly the worse choice while the
// first lives. No waiting time is allowed for: the Update right after the two frames must already
// hand the new target to the flight assistant.
TEST_F(PilotTest, WhenHisEnemyHasFallenHeTakesTheNextAtOnceThoughThatOneIsNoBetter) {
    GiveWeaponsRange();
    difficulty = 1;
    Unit &unit = Hang(501), &first = Hang(502, {2100, 1000, 0}), &second = Hang(504, {-4000, 1000, 0});
    AttackAiBehaviour attack(unit, *this, targets, rooms);
    attack.OnActivate();
    attack.Update(Time::FixedStep);
    ASSERT_EQ(Status(unit).PreferredTarget->Unit(), &first);
    first.Suicide(1);
    world.Frames(2);
    attack.Update(Time::FixedStep);
    EXPECT_EQ(unit.Parts().FlightAssistant->CurrentTarget(), second.Parts().Target.Get());
}

// The weapons aim at second while the preferred target is first. The death of what the weapons aim
// at must not be taken for the death of the chosen enemy.
TEST_F(PilotTest, HeKeepsHisEnemyWhenAnotherOneFallsInHisGunsSight) {
    GiveWeaponsRange();
    Unit &unit = Hang(501), &first = Hang(502, {2100, 1000, 0}), &second = Hang(504, {-4000, 1000, 0});
    AttackAiBehaviour attack(unit, *this, targets, rooms);
    attack.OnActivate();
    Seconds(8);
    AimAt(unit, second);
    attack.Update(Time::FixedStep);
    second.Suicide(1);
    Seconds(3);
    attack.Update(Time::FixedStep);
    ASSERT_TRUE(Status(unit).PreferredTarget);
    EXPECT_EQ(Status(unit).PreferredTarget->Unit(), &first);
}

// The aircraft is nearer, 2500 against 2900, and both are within the missile's 3000. Distance
// therefore favours the aircraft, and only the room type can turn the choice to the gun.
TEST_F(PilotTest, InAMothershipBattleTheShipsGunsComeFirst) {
    GiveWeaponsRange();
    Unit &unit = Hang(501), &aircraft = Hang(502, {2500, 1000, 0}), &gun = Hang(504, {-2900, 1000, 0});
    gun.Parts().Target->SetType(TargetType::Structure);
    for (auto [mode, chosen] :
         {std::pair{VessikRoomType::TeamDeathMatch, &aircraft}, {VessikRoomType::Mothership, &gun}}) {
        rooms.StartOffline(mode, "Sky", 0, 0);
        Status(unit).PreferredTarget = nullptr;
        AttackAiBehaviour(unit, *this, targets, rooms).OnActivate();
        ASSERT_TRUE(Status(unit).PreferredTarget);
        EXPECT_EQ(Status(unit).PreferredTarget->Unit(), chosen);
    }
}

TEST_F(PilotTest, RocketsNeedNoLockButTheNoseOnTheTarget) {
    GiveWeaponsRange();
    std::const_pointer_cast<WeaponStaticData>(tables.data.weapons.At(3))->Behaviour = ProjectileBehaviourType::Rocket;
    Unit &unit = Hang(501), &enemy = Hang(504);
    enemy.Parts().Target->SetType(TargetType::Structure);
    // No lock is given here, so the angle alone decides. At 2000 away, 1.5 degrees put the target
    // about 52 to the side and 3 degrees about 105; the limit for firing lies between them.
    for (auto [degrees, fires] : {std::pair{1.5f, true}, {3.0f, false}}) {
        enemy.Object().SetPosition(Vector3(0, 1000, 0) + FromEulerDegrees(0, degrees, 0) * Axis::Forward * 2000.0f);
        world.Frames(5);
        Status(unit).PreferredTarget = enemy.Parts().Target;
        AttackAiBehaviour attack(unit, *this, targets, rooms);
        attack.Update(Time::FixedStep);
        EXPECT_EQ(unit.Parts().InputController->FireMissiles(), fires) << degrees;
        // Deactivated before the next turn, so that a trigger held for the first angle can't
        // answer for the second.
        attack.OnDeactivate();
    }
}

// The gun is about 19 degrees off the nose (700 to the side, 2000 ahead), far more than the 3
// degrees at which rockets are held back. Over 20 steps he must settle on the rockets and not
// switch to and fro between his two secondary weapons.
TEST_F(PilotTest, HeKeepsHisRocketsInHandWhileHeTurnsTowardsAGun) {
    GiveWeaponsRange();
    std::const_pointer_cast<WeaponStaticData>(tables.data.weapons.At(3))->LockCone.Value = {30};
    const auto rockets = std::make_shared<WeaponStaticData>();
    rockets->Type = WeaponType::Light;
    rockets->Behaviour = ProjectileBehaviourType::Rocket;
    rockets->AmmoCount.Value = {10};
    // The new weapon goes into the player's aircraft data before Hang creates the unit, so the
    // unit starts out with it.
    auto& carried = rooms.GetPlayer(501)->Aircrafts().at(0)->Weapons;
    carried["2"] = std::make_shared<Weapon>(rockets, WeaponData::DefaultSetup(rockets, 1));
    Unit &unit = Hang(501), &gun = Hang(504, {700, 1000, 2000});
    gun.Parts().Target->SetType(TargetType::Structure);
    world.Frames(5);

    int changes = 0;
    Status(unit).OnSecondaryWeaponSelected.Subscribe(&unit, [&](auto&&...) { ++changes; });
    Status(unit).PreferredTarget = gun.Parts().Target;
    AttackAiBehaviour attack(unit, *this, targets, rooms);
    for (int i = 0; i < 20; ++i) {
        attack.Update(Time::FixedStep);
        world.Frame();
    }
    EXPECT_EQ(Status(unit).SecondaryWeapon(), carried["2"]);
    EXPECT_LE(changes, 1);
}

TEST_F(PilotTest, APoorPilotOpensFireLater) {
    GiveWeaponsRange();
    Unit& unit = Hang(501);
    Unit& enemy = Hang(504);
    ControlSettings::SaveSettingValue(ControlSettingType::Autoshooting, 0);
    world.Frames(2);
    // The distances sit close to the limits. At skill 1 the cannon fires at 990 of 1000 and the
    // missile at 2990 of 3000 but not at 3010. At skill 0 the cannon fires at 490 but not at 510,
    // about half its range, and the missile is held back at 2260 already.
    struct {
        float difficulty, distance;
        bool cannon, missile;
    } cases[] = {{1, 990, true, true},   {0, 510, false, true},   {0, 490, true, true},
                 {1, 2990, false, true}, {0, 2260, false, false}, {1, 3010, false, false}};
    for (auto [skill, distance, cannon, missile] : cases) {
        difficulty = skill;
        enemy.Object().SetPosition({0, 1000, distance});
        AimAt(unit, enemy);
        Status(unit).PreferredTarget = enemy.Parts().Target;
        AttackAiBehaviour attack(unit, *this, targets, rooms);
        attack.Update(Time::FixedStep);
        attack.Update(Time::FixedStep);  // a slow frame has several steps before the weapons look
        const IInputController& input = *unit.Parts().InputController;
        EXPECT_EQ(input.FireCannon(), cannon) << skill << " at " << distance;
        EXPECT_EQ(input.FireMissiles(), missile) << skill << " at " << distance;
        attack.OnDeactivate();
    }
}

TEST_F(PilotTest, HeTurnsAcrossAMissileAndDropsFlaresWhenItIsNear) {
    Unit& unit = Hang(Pilot, {0, 1500, 0});
    Consumable& flares = *unit.Parts().ConsumablesController->GetConsumable(ConsumableType::Flares);
    flares.SetCount(1);
    flares.SetReloadPeriod(0);
    // The qualified call picks the UnitsManager version even if a derived class overrides it. The
    // projectile is then placed and registered by hand.
    Projectile& missile = creator().UnitsManager::CreateProjectile();
    missile.Object().SetPosition({-1000, 1500, -1000});
    missile.Velocity = {300, 0, 300};
    unit.Data()->Battle().RegisterMissile(missile);
    Seconds(2.1f);
    EXPECT_EQ(Doing(unit), "VictimAiBehaviour");
    // The missile comes from behind on the left, straight at the pilot and about 1414 away. He
    // must fly across its path, at a right angle give or take 5 degrees, and keep his flares for
    // now.
    EXPECT_NEAR(AngleDegrees(Model(unit).AircraftInput().ArcadeDirection(), missile.Velocity), 90, 5);
    EXPECT_FALSE(unit.Parts().InputController->UseRocketTraps());

    missile.Object().SetPosition({-600, 1500, -600});
    // At about 849 away the flares are due. The controller is stepped twice without a frame
    // between, because the second step must not take back what the first one asked for.
    for (int step : {1, 2}) {
        unit.Parts().AircraftAiController->OnStep();
        EXPECT_TRUE(unit.Parts().InputController->UseRocketTraps()) << "in step " << step << " of one frame";
    }
    flares.SetCount(0);

    // Taken off the unit's list before it is destroyed, so the list doesn't keep a missile that no
    // longer exists.
    unit.Data()->Battle().UnregisterMissile(missile);
    missile.Object().Destroy();
    Seconds(2.1f);
    EXPECT_EQ(Doing(unit), "PatrolAiBehaviour");
}

TEST_F(PilotTest, HowSharplyHeTurnsGrowsWithSkillAndSpeed) {
    Unit& unit = Hang(501);
    // The goal lies almost straight behind, with a small offset to one side so that the turn has a
    // clear direction. The angle he wants is thus larger than any in the table, and the result
    // shows only the limit.
    unit.Parts().FlightAssistant->SetTarget(Vector3(100, 1000, -1e4f));
    // At speed 400 the angle grows evenly with skill: 0.5 gives 39.75, halfway between 7.5 and 72.
    // At the stall speed of 50 even the best pilot gets only 7.5.
    struct {
        float difficulty, speed, degrees;
    } cases[] = {{1, 400, 72}, {0.5f, 400, 39.75f}, {0, 400, 7.5f}, {1, 50, 7.5f}};
    for (auto [skill, speed, degrees] : cases) {
        difficulty = skill;
        Flight(unit).SpeedModulo = speed;
        world.Frame();
        EXPECT_NEAR(AngleDegrees(Model(unit).AircraftInput().ArcadeDirection(), Axis::Forward), degrees, 0.1f);
    }
}

TEST_F(PilotTest, AtTheTopOfASteepClimbHeLowersHisNoseInTime) {
    difficulty = 0.5f;
    Unit& unit = Fly(501, UnitControlType::AircraftBot, {0, 4000, 0});
    Spawn(unit, 100);
    unit.Parts().AircraftAiController->BlockAllAndSetTarget(Vector3(0, 1000, 9000), 1);
    // The nose points about 72 degrees up (3 up for 1 ahead) at a speed of only 100, while the
    // goal lies far below. The lowest of 15 readings, one a second, must stay above 30.
    Model(unit).SetForcedPosition({0, 4000, 0}, Normalize(Vector3(0, 3, 1)), 100);
    float slowest = 100;
    for (int i = 0; i < 15; ++i) {
        Seconds(1);
        slowest = std::min(slowest, Flight(unit).SpeedModulo);
    }
    EXPECT_GT(slowest, 30) << "or he stands still in the air";
}

TEST_F(PilotTest, HeTurnsAwayFromATallWallThatHeFliesSquarelyAt) {
    Wall({0, 0, 1500}, {60000, 20000, 100});
    float x = 0;
    for (int speed : {170, 240}) {
        // Each speed gets its own stretch of the wall, at x = 5000 and then 10000. The Ref turns
        // false if the aircraft is destroyed, so a crash fails the assertion below instead of
        // leaving a dangling reference.
        const Ref<Unit> unit = &Fly(501, UnitControlType::AircraftBot, {x += 5000, 1000, 0});
        Spawn(*unit, speed);
        unit->Parts().AircraftAiController->BlockAllAndSetTarget(Vector3(x, 1000, 9000), 0.5f);
        Seconds(20);
        ASSERT_TRUE(unit) << speed;
        // Checked before Suicide, which registers a hit of its own.
        EXPECT_TRUE(unit->Data()->Battle().IncomingHits().empty()) << speed;
        unit->Suicide(1);
    }
}

TEST_F(PilotTest, HisOwnNoseIsNoObstacle) {
    Unit& unit = Hang(Pilot);
    Wall({0, 1000, 400});
    const auto seen = [&] {
        world.Frames(2);
        return unit.Parts().RayCaster->ForwardHit().distance;
    };
    const float distance = seen();
    EXPECT_GT(distance, 300);
    // The box is a child of the aircraft's own model, some 7 ahead of its middle. If the forward
    // ray counted it, the distance would drop below the one measured to the wall.
    SceneObject& nose = world.Create("Nose", unit.Doll());
    nose.Add<BoxCollider>().SetBox({0, 0, 7}, {2, 2, 1});
    EXPECT_EQ(seen(), distance);
}

TEST_F(PilotTest, HeDoesNotFollowAGoalIntoTheSea) {
    Wall({0, -50, 0}, {60000, 100, 60000});
    const Ref<Unit> unit = &Fly(501, UnitControlType::AircraftBot, {5000, 400, 0});
    Spawn(*unit, 180);
    // The goal is 1500 below the surface, so following it blindly would end in the water. He must
    // survive without a hit and still have come down from 400 to below 300, which rules out simply
    // staying high.
    unit->Parts().AircraftAiController->BlockAllAndSetTarget(Vector3(5000, -1500, 9000), 1);
    Seconds(26);
    ASSERT_TRUE(unit);
    EXPECT_TRUE(unit->Data()->Battle().IncomingHits().empty());
    EXPECT_LT(unit->Object().Position().y, 300) << "but he tries";
}

}  // namespace
}  // namespace Corvane::Falvora
