/*
 * Flies the game's own aircraft models through the whole battle setup and through mishaps. The
 * fixture writes the server's statistics into the test tables, creates the player's unit from them
 * and brings it to speed; its destructor fails a test whose log holds an error, so a test may pass
 * through a crash or a death without checking more. One group runs for each server aircraft, the
 * others use a single model with many moving parts to try odd frame times, teleports, a change of
 * control, hits on the sea and deaths in the middle of other work.
 */
#include <map>
#include <set>

#include "battle/entities/NetworkRoles.h"
#include "battle/weapons/WeaponController.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/physics/Physics.h"
#include "flight/AircraftCalculations.h"
#include "flight/ImitationSurface.h"
#include "flight/WingSweepControl.h"
#include "presentation/effects/SupersonicGloert.h"
#include "tests/flight/ServerAircraft.h"
#include "tests/units/aircraft/AircraftTest.h"
#include "units/aircraft/AeroplaneComputerCommands.h"

// The models of the game itself, each with all that sits on a battle's aircraft.

namespace Corvane::Falvora {
namespace {

/// The player flies north at 180 m/s in an aircraft of the server's. No error may be logged.
class GameAircraftTest : public AircraftTest {
protected:
    // The order of the members matters: the log has to exist before the unit, because Create()
    // empties it.
    explicit GameAircraftTest(const ServerAircraft& aircraft) : AircraftTest(GameModels()), unit(Create(aircraft)) {
        // The models come in over several frames, so the start waits for them, but for no more
        // than 100 frames.
        for (int i = 0; i < 100 && !unit.Initialized(); ++i) world.Frame();
        Start();
        Spawn(unit, 180);
        Pilot().SetThrottle(rooms, 1);
    }
    ~GameAircraftTest() override {
        for (auto& line : log.Lines()) EXPECT_LT(line.level, LogLevel::Error) << line.text;
    }

    IInputController& Pilot() { return *unit.Parts().InputController; }
    // Both in degrees, and a positive climb points up: the pitch is negated because a positive one
    // turns the nose down. The direction holds until another is given.
    void Steer(float heading, float climb) {
        Model(unit).AircraftInput().SetArcadeDirection(FromEulerDegrees(-climb, heading, 0) * Axis::Forward);
    }
    /// In degrees: heading, climb, bank.
    Vector3 Course() { return Flight(unit).CourseRotation * DegreesPerRadian; }
    /// Its surface lies at this height.
    void AddSea(float height) { Wall({0, height - 50, 0}, {60000, 100, 60000}); }

    LogCapture log;
    Unit& unit;

private:
    static Assets& GameModels() {
        // Built once and shared by the tests of this process; TestModels() has to run before the
        // assets are opened.
        static Assets models = [] {
            TestModels();
            return Assets("assets");
        }();
        return models;
    }

    Unit& Create(const ServerAircraft& aircraft) {
        // The tables hand out constant data, so it is overwritten in place. This has to be done
        // before CreateUnit() reads it.
        auto& plane = const_cast<AircraftStaticData&>(*tables.data.planes.At(1));
        const AircraftStatistics& statistics = aircraft.statistics;
        plane.PrefabName = aircraft.model;
        // Each level gets the same value, so it doesn't matter which level the item has.
        std::ranges::fill(plane.Speed.Value, statistics.Speed);
        std::ranges::fill(plane.EngineThrustForce.Value, statistics.EngineThrustForce);
        plane.AfterburnerCoef = statistics.AfterburnerCoef;
        plane.HalvingAltitude = statistics.HalvingAltitude;
        plane.Mass = statistics.Mass;
        plane.LiftFullCoef = statistics.LiftFullCoef;
        plane.SoundBarrier = statistics.SoundBarrier;
        const_cast<WeaponStaticData&>(*tables.data.weapons.At(2)).PrefabName = "Hail20";
        world.Frames(5);  // the loading screen comes up, and ends what a scene has begun
        // Errors logged by the loading screen and its clearing up aren't the aircraft's, so the
        // log starts here.
        log.Clear();
        const auto item = tables.aircrafts.GetDefaultAircraft(1);
        if (aircraft.model == "Saucer") item->Weapons.Remove("1");  // it has but a gun
        return creator().CreateUnit(500, item, UnitControlType::AircraftUser, {0, 1000, 0}, NoRotation);
    }
};

struct AircraftModels : testing::WithParamInterface<ServerAircraft>, GameAircraftTest {
    // The parameter is set before the fixture is constructed, so it can already choose the
    // aircraft here.
    AircraftModels() : GameAircraftTest(GetParam()) {}
};

TEST_P(AircraftModels, FliesBurnsSpeaksFiresAndDies) {
    EXPECT_EQ(unit.Doll()->GetAllBelow<Collider>().size(), 1u);
    // A ray from its own place must not end at a part of the model, or the ground warning would
    // answer to the aircraft itself.
    for (const Vector3& way : {Axis::Forward, -Axis::Up})
        EXPECT_FALSE(Physics::Raycast(unit.Object().Position(), way, 100)) << "it doesn't take itself for the ground";
    EXPECT_EQ(Model(unit).Engines().size(), Model(unit).GetHullPhysicalParameters()->Engine().TwinEngine() ? 2u : 1u);

    Pilot().SetForsage(rooms, true);
    Pilot().SetFireCannon(rooms, true);
    Seconds(2);
    // At full throttle with the afterburner, two seconds have to add more than 5 m/s to the 180 of
    // the start.
    EXPECT_GT(Flight(unit).SpeedModulo, 185);

    const AircraftDollDataHolder& model = *unit.AircraftDataHolder();
    EXPECT_FALSE(model.Engines().empty());
    for (const ParticleSystem* flame : unit.Doll()->GetAllBelow<ParticleSystem>())
        if (flame->Object().Name() == "Flame") EXPECT_TRUE(flame->HasEmission());
    for (const AudioSource* sound : {model.EngineAudioSource(), model.ForsageAudioSource(), model.WindAudioSource()}) {
        ASSERT_TRUE(sound);
        EXPECT_TRUE(sound->IsPlaying());
    }
    ASSERT_TRUE(model.ComputerCommandVoices());
    EXPECT_TRUE(model.ComputerCommandVoices()->Find(ComputerCommandType::PULL_UP)->GetRandomVoice());
    for (auto& [weapon, controller] : Status(unit).WeaponControllers)
        EXPECT_TRUE(controller->CurrentWeapon()) << weapon->ResourcesName();

    unit.Suicide(1);
    // Dying and being destroyed follow each other within one frame. Nothing is compared after
    // that; an error in the log would fail the test.
    unit.EventsManager().Destroy(unit);
    Seconds(0.1f);
}

TEST_P(AircraftModels, ItsPartsMoveAsTheyWouldHaveTo) {
    const SceneObject& model = *unit.Doll();
    // Both lambdas give the model's own coordinates, so the aircraft's turning in flight doesn't
    // count as a movement of the part.
    const auto placeOf = [&](const SceneObject& part) { return model.PointToLocal(part.Position()); };
    const auto rearOf = [&](const SceneObject& part) { return Inverse(model.Rotation()) * -part.Forward(); };
    const auto& painted = unit.AircraftDataHolder()->BaseMeshRenderers();
    std::map<const SceneObject*, Vector3> atRest;
    // The autopilot and a chosen direction would move the surfaces too; from here on only the
    // stick may.
    Model(unit).AircraftInput().AutopilotOn = false;
    Model(unit).AircraftInput().SetArcadeDirection(ZeroVector);
    // Held in this position, the wings don't sweep, which would turn the surfaces on them and look
    // like a swing.
    if (auto* sweep = model.Get<WingSweepControl>()) sweep->EnableHangarPosition(true);
    Seconds(0.5f);
    for (ImitationSurface* surface : model.GetAllBelow<ImitationSurface>()) {
        atRest[&surface->Object()] = rearOf(surface->Object());
        // Each surface has to be listed once among the painted meshes, or a skin would leave it
        // out.
        EXPECT_EQ(std::ranges::count(painted, Ref(surface->Get<MeshRenderer>())), 1) << surface->Object().Name();
    }
    for (const Ref<Engine>& engine : Model(unit).Engines()) atRest[&engine->Object()] = rearOf(engine->Object());

    // Whatever swings turns the aircraft as the stick says: the air, or the jet, pushes against where its rear goes.
    const bool hasWings = GetParam().model != "Saucer";
    struct Case {
        float pitch, roll, yaw;
        Vector3 turning;
    };
    // One axis at a time, each with the axis about which the aircraft has to turn.
    for (const Case& each : {Case{1, 0, 0, -Axis::Right}, {0, 1, 0, -Axis::Forward}, {0, 0, 1, Axis::Up}}) {
        Pilot().SetPitch(rooms, each.pitch);
        Pilot().SetRoll(rooms, each.roll);
        Pilot().SetYaw(rooms, each.yaw);
        Seconds(0.7f);
        int moved = 0;
        for (const auto& [part, rest] : atRest) {
            const Vector3 swing = rearOf(*part) - rest;
            // Two directions 0.07 apart differ by about 4 degrees; less than that counts as
            // standing still.
            if (Length(swing) < 0.07f || !hasWings) continue;
            // Nozzles are checked for their direction too, but only surfaces count as moved.
            moved += part->Get<ImitationSurface>() != nullptr;
            // Taken one metre behind the part, nearer to where its rear end is pushed. A rudder 5
            // m aft whose rear swings right gives a place of (0, 0, -6) and a push of (-1, 0, 0);
            // their cross product points up, which is what a yaw of 1 asks for.
            const Vector3 place = placeOf(*part) + Vector3(0, 0, -1);
            EXPECT_GT(Dot(Cross(place, -swing), each.turning), 0) << part->Name();
        }
        // For the yaw no number is asked.
        if (hasWings && each.yaw == 0) EXPECT_GE(moved, 2);
    }
    if (!hasWings) return;

    const SceneObject &brake = *model.FindBelow("AirBrake"), &gear = *model.FindBelow("LeftGear");
    const float shut = rearOf(brake).y;
    // In flight the gear is folded away by shrinking it.
    EXPECT_LT(gear.LocalScale().x, 0.1f);
    Pilot().SetBreak(rooms, true);
    Seconds(1.2f);
    EXPECT_GT(rearOf(brake).y, shut + 0.3f);
}

TEST_P(AircraftModels, NeitherSpinsNorWobblesAfterItHasGrazedTheSea) {
    AddSea(960);
    // Once it has touched the water it steers ten degrees upwards on the heading it has then, as a
    // pilot would.
    Status(unit).OnCollision.Subscribe(&units(), [&](float) { Steer(Course().x, 10); });
    // In a turn, with a wing's tip. The second time it has flown by forces before.
    for (float side : {60.0f, -60.0f}) {
        Model(unit).SetForcedPosition({0, 1000, 0}, Axis::Forward, 180);
        const float health = Status(unit).CurrentHealth();
        for (int i = 0; i < 250 && Status(unit).CurrentHealth() == health; i++) {
            // The aim is set 60 degrees beside the present heading in each frame, so the turn goes
            // on and the wing stays banked until it touches.
            Steer(Course().x + side, -10);
            world.Frame();
        }
        // A graze costs between 18 and 50 percent of the full health.
        EXPECT_NEAR((health - Status(unit).CurrentHealth()) / Status(unit).MaxHealth(), 0.34f, 0.16f);

        const auto fastestTurn = [&](float seconds) {
            float fastest = 0;
            for (float t = 0; t < seconds; t += Time::FixedStep) {
                world.Frame();
                const Vector3 turning = Model(unit).Rigidbody()->AngularVelocity() * DegreesPerRadian;
                // Rolling is left out: only turning across the direction of flight counts as
                // spinning or wobbling.
                fastest = std::max(fastest, Length(ProjectOnPlane(turning, unit.Object().Forward())));
                EXPECT_NEAR(Course().z, 0, 100) << "it rolls out of the turn, not over";
            }
            return fastest;
        };
        Seconds(0.3f);
        EXPECT_LT(fastestTurn(1.5f), 70);
        // Gravity tells the two ways of flying apart. About 1.8 s after the hit it still flies by
        // forces, and a second later it has to be back at the simple way.
        EXPECT_TRUE(Model(unit).Rigidbody()->UsesGravity());
        EXPECT_LT(fastestTurn(1), 15) << "as it goes back to the simple way";
        EXPECT_FALSE(Model(unit).Rigidbody()->UsesGravity());
        EXPECT_NEAR(Course().y, 10, 4);
        EXPECT_NEAR(Course().z, 0, 15);
    }
}

// The printed form of each aircraft becomes part of the test's name, so it has to be unique and
// made of letters, digits or underscores.
INSTANTIATE_TEST_SUITE_P(Game, AircraftModels, testing::ValuesIn(ServerAircraft::All()),
                         testing::PrintToStringParamName());

/// In the aircraft that has most to move.
struct AircraftMishaps : GameAircraftTest {
    AircraftMishaps() : GameAircraftTest(Streak()) {
        // Subscribed after the fixture has brought the aircraft to speed, so warnings from the
        // start don't count. A set keeps each kind once.
        unit.EventsManager().OnComputerCommand.Subscribe(
            &units(), [this](ComputerCommandType command) { warnings.insert(EnumToText(command)); });
    }
    static ServerAircraft Streak() {
        // The list has to contain this name, as the result is read without a check. The copy
        // returned outlives the local list.
        const auto all = ServerAircraft::All();
        return *std::ranges::find(all, "Streak", &ServerAircraft::name);
    }

    std::set<std::string> warnings;
};

TEST_F(AircraftMishaps, NoPaceOfTimeAndNoTeleportUpsetsIt) {
    struct Pace {
        float scale, frame;
    };
    const SceneObject& wing = *unit.Doll()->FindBelow("RightWing");
    for (bool byForces : {false, true}) {
        Model(unit).AircraftInput().SuperCasual = !byForces;
        // A stopped clock, one almost stopped with long frames, 15 and 240 frames a second, and
        // frames that take no time.
        for (const Pace& pace : {Pace{0, 0.016f}, {0.001f, 0.1f}, {1, 1 / 15.0f}, {1, 1 / 240.0f}, {1, 0}}) {
            Time::SetScale(pace.scale);
            Model(unit).SetForcedPosition({-9000, 2000, 7000}, Axis::Right, 240);
            Steer(120, 10);
            world.Frames(50, pace.frame);
            // At 15 frames a second 50 frames last 3.3 s, so 800 m are expected, give or take 138;
            // with the clock stopped it may stray 5 m at the most.
            EXPECT_NEAR(Distance(unit.Object().Position(), {-9000, 2000, 7000}), 240 * 50 * pace.scale * pace.frame,
                        5 + 40 * 50 * pace.scale * pace.frame);
            // The scale is global. Back at the normal pace, the next two frames must not turn the
            // odd one into a jump of speed.
            Time::SetScale(1);
            world.Frames(2);
            EXPECT_NEAR(Flight(unit).SpeedModulo, 240, 30);
            // The point one metre ahead of the part depends on its place and its rotation, so this
            // catches a bad value in either; a NaN fails the comparison as well.
            for (const MeshRenderer* part : unit.Doll()->GetAllBelow<MeshRenderer>())
                EXPECT_LT(Distance(part->Object().Position() + part->Object().Forward(), unit.Object().Position()), 15);
            // If either is infinite or not a number, so is the sum.
            for (const AudioSource* source : unit.Doll()->GetAllBelow<AudioSource>())
                EXPECT_TRUE(std::isfinite(source->volume + source->pitch));
        }
    }
    EXPECT_EQ(warnings, std::set<std::string>());
    // A product of -0.6 means that the wing points at least 37 degrees backwards.
    EXPECT_LT(Dot(wing.Right(), unit.Object().Forward()), -0.6f) << "at this speed its wings lie back";
}

TEST_F(AircraftMishaps, ItsSurfacesSwingTheSameWayWhereAnotherClientFliesIt) {
    Unit& remote = BattleTest::Create(501, {0, 3000, 0}, UnitControlType::AircraftRemote);
    Start();
    // Both aircraft have the same model, so the parts of the two lists correspond by index.
    const auto own = unit.Doll()->GetAllBelow<ImitationSurface>(),
               others = remote.Doll()->GetAllBelow<ImitationSurface>();
    std::vector<Quaternion> rest;
    for (const ImitationSurface* part : others) rest.push_back(part->Object().LocalRotation());
    Stick(remote).Pitch = Stick(remote).Roll = Stick(remote).Yaw = 1;
    // Otherwise the player's own flight would set his surfaces as well and spoil the comparison.
    Model(unit).SetEnabled(false);
    FlightParameters deflected;
    deflected.CurrentElevatorsPosition = deflected.CurrentAileronsPosition = deflected.CurrentRudderPosition = 1;
    for (int frame = 0; frame < 30; ++frame) {
        // The player's surfaces get full deflections by hand while the remote ones follow the
        // stick; 30 frames let both come to rest at the end of their swing.
        for (ImitationSurface* part : own) part->UpdatePosition(deflected, FlightInput());
        world.Frame();
    }
    ASSERT_FALSE(others.empty());
    for (std::size_t i = 0; i < others.size(); ++i) {
        const Quaternion swung = others[i]->Object().LocalRotation();
        // Without this, two aircraft whose surfaces both stood still would pass the next line.
        EXPECT_GT(AngleDegrees(swung, rest[i]), 20) << own[i]->Object().Name();
        EXPECT_LT(AngleDegrees(swung, own[i]->Object().LocalRotation()), 2) << own[i]->Object().Name();
    }
}

TEST_F(AircraftMishaps, WhoIsFlownElsewhereFromNowOnLeavesHisVapourBehind) {
    Unit& pilot = BattleTest::Create(501, {0, 3000, 0}, UnitControlType::AircraftBot);
    Start();
    const auto& cone = *pilot.Doll()->GetBelow<SupersonicGloert>();
    // The speed of sound at the height at which the bot was made, so the vapour shows at once.
    Model(pilot).SetInitialVelocity(AircraftCalculations::SpeedOfSound(3000));
    world.Frames(2);
    ASSERT_GT(cone.Force(), 0.5f);
    ChangeControl(pilot, UnitControlType::AircraftRemote, false);
    world.Frames(2);
    // The new controllers no longer feed the cone, so it has to be cleared at the handover and not
    // just left as it was.
    EXPECT_EQ(cone.Force(), 0);
}

TEST_F(AircraftMishaps, TheSeaThrowsItOffOrKillsItButNeverCarriesIt) {
    AddSea(900);
    // The last dive destroys the unit. Its data is held apart so that the health can still be
    // read, and the Ref tells whether the unit exists.
    const auto data = unit.Data();
    const Ref<Unit> alive = &unit;
    const auto dive = [&](float sinking, float ahead) {
        // Full health for each dive, so that the damage measured is that of one impact and the
        // loop below can wait for the first loss.
        Status(unit).SetCurrentHealth(Status(unit).MaxHealth());
        const Vector3 way{0, -sinking, ahead};
        Model(unit).SetForcedPosition({0, 915, 0}, Normalize(way), Length(way));
        Model(unit).AircraftInput().SetArcadeDirection(Normalize(way));
        for (int i = 0; i < 100 && data->Status().CurrentHealthPercent() == 1; ++i) world.Frame();
        Seconds(0.6f);
    };
    for (auto [sinking, ahead] : {std::pair{15.0f, 180.0f}, {40, 150}, {65, 120}}) {
        dive(sinking, ahead);
        ASSERT_TRUE(alive) << sinking;
        // The damage goes by the sinking speed alone: 15 m/s cost about 19 percent, 40 half and 65
        // about 81, whatever the speed ahead.
        EXPECT_NEAR(1 - Status(unit).CurrentHealthPercent(), sinking / 80, 0.12f);
        EXPECT_GT(unit.Object().Position().y, 905) << sinking;
    }
    // 88 / 80 is more than the whole health. It has to come last, since the unit is gone
    // afterwards.
    dive(88, 150);
    EXPECT_FALSE(alive);
}

/// When it dies, and what is done about that at once.
using Death = std::tuple<std::string, std::string>;
struct AircraftDeaths : AircraftMishaps, testing::WithParamInterface<Death> {};

TEST_P(AircraftDeaths, MayComeInTheMiddleOfAnything) {
    const auto& [moment, answer] = GetParam();
    const Ref<Unit> mortal = &unit;
    bool hasDied = false;
    IUnitEventManager& events = unit.EventsManager();
    events.OnDie.Subscribe(&units(), [&](Unit&) {
        hasDied = true;
        // Both answers take away, inside the event, what may still be running further up the call:
        // the unit itself, or the controller whose warning killed it.
        if (answer == "Removed") events.Destroy(unit);
        if (answer == "Cleared") unit.RemoveControllers();
    });
    // Takes any arguments, so it can be subscribed to events of different kinds.
    const auto die = [&](auto...) { Status(unit).SetCurrentHealth(0); };
    if (moment == "Crash") {
        AddSea(950);
        // Nearly straight down at 250 m/s, the 50 m to the sea take about 0.2 s.
        Model(unit).SetForcedPosition({0, 1000, 0}, Normalize(Vector3(0, -1, 0.2f)), 250);
    } else if (moment == "Warning") {
        events.OnComputerCommand.Subscribe(&units(), die);
        Seconds(0.5f);
        // The first warning kills, and the second one comes to an aircraft already dead.
        Model(unit).SetInitialVelocity(30);  // two warnings in one frame
    } else if (moment == "EmptyTank") {
        Status(unit).OnZeroFuel.Subscribe(&units(), die);
        Pilot().SetForsage(rooms, true);
        // The afterburner has to be lit while there is fuel, since an almost empty tank wouldn't
        // light it. Only then is the tank brought close to empty.
        world.Frame();
        Status(unit).SetCurrentFuel(1);
    }
    // With long frames the death falls between two steps of the same frame, and the steps after it
    // have to cope.
    world.Frames(15, 0.1f);  // several steps in each frame
    EXPECT_TRUE(hasDied);
    EXPECT_FALSE(mortal);
}

// Three moments by three answers; "Left" does nothing on death, and the unit still has to be gone
// in the end.
INSTANTIATE_TEST_SUITE_P(Game, AircraftDeaths,
                         testing::Combine(testing::Values("Crash", "Warning", "EmptyTank"),
                                          testing::Values("Left", "Removed", "Cleared")));

}  // namespace
}  // namespace Corvane::Falvora
