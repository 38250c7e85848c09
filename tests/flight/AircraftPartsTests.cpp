/*
 * Tests the parts of an aircraft one by one: engine, control surfaces, swept wings, flaps,
 * propeller, lift, stabilizer and signal delay. Most tests fill FlightParameters and FlightInput
 * by hand and compare a part's force or rotation with numbers worked out beforehand; those that
 * need a whole aircraft use FlightRig or load a template. Authored fields are read from small
 * pieces of XML, as a template would do it. Several parts keep state between calls, so the order
 * of the steps within a test matters.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "engine/scene/Template.h"
#include "flight/AircraftLiftSurface.h"
#include "flight/AircraftStabilizer.h"
#include "flight/Airscrew.h"
#include "flight/SignalDelayer.h"
#include "flight/WingSweepControl.h"
#include "tests/TemporaryFolder.h"
#include "tests/flight/FlightRig.h"

namespace Corvane {
namespace {

using Way = FlightRig::Way;

// The text becomes the attributes of an XML element, so fields that aren't named keep the defaults
// of EngineData.
std::shared_ptr<EngineData> ReadEngine(std::string_view fields) {
    auto engine = std::make_shared<EngineData>();
    FieldReader reader(nullptr, "test");
    ReadFields(TypeOf<EngineData>(), engine.get(), ParseXml("<Engine " + std::string(fields) + "/>", "test"), reader);
    return engine;
}

/// A component whose fields are authored, as in a template.
template <class T>
T& AddAuthored(SceneObject& object, std::string_view fields) {
    const bool wasActive = object.IsActiveSelf();
    // The object is inactive while the component is added and filled, so that whatever waits for
    // activation finds the authored values. Its former state is restored afterwards.
    object.SetActive(false);
    T& made = object.Add<T>();
    FieldReader reader(nullptr, "test");
    ReadFields(TypeOf<T>(), &made, ParseXml("<Fields " + std::string(fields) + "/>", "test"), reader);
    object.SetActive(wasActive);
    return made;
}

struct AuthoredAircraft : FolderTest {
    void Write(const std::string& name, std::string_view text) { std::ofstream(folder / name) << text; }
};

TEST_F(AuthoredAircraft, FliesAsItsTemplateSays) {
    // The template names these types, so they must be registered before it is loaded.
    KnownTypes::Add<PhysicalAircraft, Engine, AircraftControlModule, FlapsControl, ImitationSurface>();
    Write("Kite.xml", R"(<PhysicalSettings mass="7000"><engine maxForce="50000"/></PhysicalSettings>)");
    Write("Model.xml", R"(
        <Object name="Model">
            <PhysicalAircraft settings="Kite" massCenter="Center" initialVelocity="170"/>
            <AircraftControlModule/>
            <FlapsControl/>
            <Object name="Center" position="0 0.5 -1"/>
            <Object name="Nozzle" position="0 0.2 -6"><Engine/></Object>
            <Object name="Rudder"><ImitationSurface controlType="Yaw"/></Object>
        </Object>)");
    Assets assets(folder);
    TestWorld world(&assets);
    Preferences preferences(folder);
    world.Provide(preferences);

    SceneObject& unit = world.Create("Unit");
    auto& body = unit.Add<RigidBody>();
    // The model lies below the unit that carries the rigid body, so the body is handed to the
    // aircraft explicitly.
    auto& aircraft = world.Instantiate<PhysicalAircraft>(*assets.Load<Template>("Model"), {.parent = &unit});
    aircraft.SetRigidbody(body);
    world.Frames(3);
    EXPECT_EQ(body.Mass(), 7000);
    EXPECT_LT(Distance(body.CenterOfMass(), {0, 0.2f, -1}), 1e-5f);  // as high as the engine
    EXPECT_NEAR(aircraft.FlightParameters().SpeedModulo, 170, 2);
    EXPECT_EQ(aircraft.Engines().size(), 1u);
    // What an aircraft does to its tuning stays its own.
    aircraft.GetHullPhysicalParameters()->SetMass(1);
    // The settings were loaded under the same name by the aircraft; 7000 shows that it changed a
    // copy and not the shared asset.
    EXPECT_EQ(assets.Load<PhysicalSettings>("Kite")->Mass(), 7000);
}

TEST(EngineTest, ThrustFollowsThrottleSpeedAndFittings) {
    const auto single = ReadEngine(R"(maxForce="60000" afterburnerForce="90000" minimalForce="2000")");
    const auto twin = ReadEngine(R"(maxForce="60000" afterburnerForce="90000" twinEngine="true")");
    TestWorld world;
    Engine& engine = world.Create("Engine").Add<Engine>();
    FlightParameters parameters;
    parameters.StallSpeed = 60;
    FlightInput input;
    struct Case {
        std::shared_ptr<EngineData> data;
        float throttle, speed, climb, extraForce;
        bool burns;
        float force;
    };
    // Standing still gives 2.5 times the thrust, 150000, and the stall speed of 60 gives 1.75
    // times, 105000; at 200 nothing is added, nor when pointing straight up. The twin engine's
    // afterburner yields half of 90000. An extra force of -80000 would turn the thrust negative,
    // so it ends at 0.
    const Case cases[] = {
        {single, 1, 200, 0, 0, false, 60000},    {single, 0, 200, 0, 0, false, 2000},
        {single, 1, 200, 0, 0, true, 90000},     {twin, 1, 200, 0, 0, true, 45000},
        {single, 1, 0, 0, 0, false, 150000},     {single, 1, 60, 0, 0, false, 105000},
        {single, 1, 0, Pi / 2, 0, false, 60000}, {single, 1, 200, 0, -80000, false, 0},
    };
    for (const Case& each : cases) {
        // One engine serves all cases, so each must set everything that the previous one may have
        // changed.
        engine.Setup(each.data);
        input.SetThrottle(each.throttle);
        input.AfterburnersOn = each.burns;
        parameters.SpeedModulo = each.speed;
        parameters.CourseRotation.y = each.climb;
        const Vector3 force = engine.GetForce(parameters, input, {.EngineForce = each.extraForce});
        EXPECT_LT(Distance(force, {0, 0, each.force}), 1);
    }
}

TEST(EngineTest, TheNozzleSwivelsWithTheStickAndOpensWithTheThrottle) {
    TestWorld world;
    SceneObject& root = world.Create("Root");
    SceneObject& node = world.Create("Engine", &root);
    Engine& engine = AddAuthored<Engine>(node, R"(nozzleSizeToThrottle="0,0.5 2,1.5")");
    SceneObject& shown = world.Create("Nozzle", &root);
    shown.SetLocalRotation(FromEulerDegrees(-90, 0, 0));  // as models often come
    engine.SetNozzleRotationPivot(&shown);
    engine.SetNozzleSizePivot(&shown);
    engine.Setup(ReadEngine(R"(maxForce="60000" xAngle="20" yAngle="10")"));
    const Quaternion rest = shown.LocalRotation();

    // Holds the stick for 150 frames so that the nozzle can settle. For small angles the sideways
    // parts of the forward vector are nearly the angles in radians, so the product reads as
    // degrees: a swing of 10 gives 9.95 and one of 20 gives 19.6, which the tolerances allow for.
    const auto hold = [&](float pitch, float yaw) {
        FlightInput input;
        input.SetPitch(pitch);
        input.SetYaw(yaw);
        input.SetThrottle(1);
        input.AfterburnersOn = true;
        engine.SetControls(input);
        world.Frames(150);
        return node.Forward() * DegreesPerRadian;
    };
    EXPECT_LT(Distance(hold(0, 0), Axis::Forward * DegreesPerRadian), 0.1f);
    // The curve reaches 1.5 at a throttle of 2, so full throttle with afterburner must count as 2
    // and not as 1.
    EXPECT_NEAR(shown.LocalScale().x, 1.5f, 0.01f);
    EXPECT_NEAR(hold(1, 0).y, -10, 0.2f);  // pushes the tail down, the nose up
    EXPECT_NEAR(AngleDegrees(shown.LocalRotation(), rest), 10, 0.1f);
    // Taking the rest rotation off leaves just the swing, in the axes of the parent; pitch alone
    // must not move the nozzle sideways.
    EXPECT_NEAR((shown.LocalRotation() * Inverse(rest) * Axis::Forward).x, 0, 0.01f);
    EXPECT_NEAR(hold(0, 1).x, -20, 0.5f);
    EXPECT_NEAR((shown.LocalRotation() * Inverse(rest) * Axis::Forward).y, 0, 0.01f);
    // With both axes at full the swing is shared: half of 10 up and down, half of 20 sideways.
    const Vector3 both = hold(1, 1);
    EXPECT_NEAR(both.y, -5, 0.3f);
    EXPECT_NEAR(both.x, -10, 0.3f);
}

TEST(ImitationSurfaceTest, ShowsWhatTheControlSurfacesDo) {
    TestWorld world;
    SceneObject& part = world.Create("Elevon");
    auto& surface = AddAuthored<ImitationSurface>(part, R"(controlType="PitchNRoll" orientation="Left")");
    FlightParameters parameters;
    parameters.CurrentElevatorsPosition = 0.8f;
    parameters.CurrentAileronsPosition = 0.5f;
    // The left side takes elevators minus ailerons, 0.8 - 0.5 = 0.3. The right side adds them, and
    // 1.3 is cut to 1.
    EXPECT_FLOAT_EQ(surface.GetCurrentValue(parameters), 0.3f);
    surface.SetOrientation(SurfaceOrientation::Right);
    EXPECT_FLOAT_EQ(surface.GetCurrentValue(parameters), 1);

    // From step to step it moves evenly, however many frames lie between.
    FlightInput input;
    surface.UpdatePosition(parameters, input);
    world.Frame(0.01f);
    // The full value of 1 stands for 45 degrees. The first 0.01 s covers half of that, and after
    // the third frame the surface rests at 45 without running past it.
    EXPECT_NEAR(AngleDegrees(part.LocalRotation(), NoRotation), 22.5f, 0.5f);
    world.Frame(0.01f);
    world.Frame(0.01f);
    EXPECT_NEAR(AngleDegrees(part.LocalRotation(), NoRotation), 45, 0.1f);
}

TEST(ImitationSurfaceTest, FlapsDroopOnBothSidesLittleByLittle) {
    TestWorld world;
    for (bool isLeft : {false, true}) {
        SceneObject& part = world.Create("Aileron");
        auto& surface = AddAuthored<ImitationSurface>(
            part, std::string(R"(controlType="Roll" flapAngle="20" orientation=")") + (isLeft ? "Left\"" : "Right\""));
        FlightInput input;
        input.SetFlaps(1);
        // One step with empty parameters, so the ailerons are at zero and the flaps alone move the
        // part. The angle gets its sign from whether the part's forward axis points up or down.
        const auto step = [&] {
            surface.UpdatePosition({}, input);
            world.Frame();
            return (part.LocalRotation() * Axis::Forward).y > 0 ? AngleDegrees(part.LocalRotation(), NoRotation)
                                                                : -AngleDegrees(part.LocalRotation(), NoRotation);
        };
        step();  // it learns of the flaps
        // The first step that moves brings 6 of the 20 degrees; the rest follows over the next
        // steps. Left and right parts turn with opposite signs.
        const float first = step();
        EXPECT_NEAR(std::fabs(first), 6, 0.1f);
        for (int i = 0; i < 30; i++) step();
        EXPECT_NEAR(step(), isLeft ? 20 : -20, 0.1f);
    }
}

/// An animator that knows the parameters that an aircraft sets.
Animator& AddAnimator(SceneObject& object, std::string_view parameter) {
    object.SetActive(false);
    Animator& animator = object.Add<Animator>();
    FieldReader reader(nullptr, "test");
    // Naming the parameter in a condition makes the animator know it. The wing positions tested
    // stay between 0 and 1, so the value 9 isn't reached and the state remains Rest.
    const std::string state = R"(<State name="Moved" when=")" + std::string(parameter) + R"(=9"/>)";
    ReadFields(TypeOf<Animator>(), &animator,
               ParseXml(R"(<Animator><Layer><State name="Rest"/>)" + state + "</Layer></Animator>", "test"), reader);
    object.SetActive(true);
    return animator;
}

TEST(WingSweep, SwingsBackWithSpeedAndHoldsStillInTheHangar) {
    FlightRig rig;
    Animator& animator = AddAnimator(rig.world.Create("Wings", &rig.model), "WingState");
    // The model sleeps until the animator has been put into the new component.
    rig.model.SetActive(false);
    auto& sweep = rig.model.Add<WingSweepControl>();
    FieldReader reader(nullptr, "test");
    Ref<Animator>* field = nullptr;
    // Finds the field by its name in the type's list and writes through its address. The type in
    // the cast must be that of the field, as the cast itself doesn't check it.
    for (const FieldInfo& info : TypeOf<WingSweepControl>().fields)
        if (info.name == "animator") field = static_cast<Ref<Animator>*>(info.address(&sweep));
    *field = &animator;
    rig.model.SetActive(true);
    EXPECT_NEAR(animator.GetFloat("WingState"), 0.0001f, 1e-6f);

    rig.aircraft.SetEnabled(false);  // its speed is written by hand
    // The sweep runs from 0.01 to 1, and 180 lies halfway: (0.01 + 1) / 2 = 0.505. The wings swing
    // slowly, hence the 400 frames.
    for (auto [speed, position] : {std::pair(100.0f, 0.01f), {180.0f, 0.505f}, {300.0f, 1.0f}}) {
        rig.aircraft.FlightParameters().SpeedModulo = speed;
        rig.world.Frames(400);
        EXPECT_NEAR(animator.GetFloat("WingState"), position, 0.01f);
    }
    rig.world.Frame(0);  // paused
    sweep.EnableHangarPosition(true);
    rig.world.Frame();
    // The speed is still 300 and the wings were fully back, yet the hangar position is there after
    // one frame, without a swing.
    EXPECT_EQ(animator.GetFloat("WingState"), 0.01f);
}

TEST(Flaps, ComeOutWhenItIsSlow) {
    FlightRig rig;
    // Between fully out at 90 and fully in at 150 the flaps come out by degrees, so 119.5 gives
    // about half.
    for (auto [speed, flaps] : {std::pair(90.0f, 1.0f), {119.5f, 0.5f}, {150.0f, 0.0f}}) {
        rig.aircraft.SetInitialVelocity(speed);
        rig.Step();
        rig.Step();
        EXPECT_NEAR(rig.Input().Flaps(), flaps, 0.02f);
    }
}

TEST(AirscrewTest, SpinsWithTheThrottle) {
    FlightRig rig;
    SceneObject& hub = rig.world.Create("Propeller", &rig.model);
    Airscrew& propeller = hub.Add<Airscrew>();
    for (const FieldInfo& info : TypeOf<Airscrew>().fields)
        if (info.name == "aircraft") *static_cast<Ref<PhysicalAircraft>*>(info.address(&propeller)) = &rig.aircraft;
    rig.world.Frames(60);  // 2500 rpm are reached
    const Quaternion before = hub.LocalRotation();
    // The frame is short because the angle between two rotations can't show more than half a turn.
    rig.world.Frame(0.01f);
    EXPECT_NEAR(AngleDegrees(before, hub.LocalRotation()), 75, 0.5f);
    rig.aircraft.SetEnginesOn(false);
    // The propeller needs time to run down, so its rest is measured after these frames.
    rig.world.Frames(51);
    const Quaternion stopped = hub.LocalRotation();
    rig.world.Frame();
    EXPECT_NEAR(AngleDegrees(stopped, hub.LocalRotation()), 0, 0.1f);
}

TEST(LiftSurface, LiftsMoreWithFlapsAndLessPastTheSoundBarrier) {
    TestWorld world;
    auto& surface = world.Create("Wing").Add<AircraftLiftSurface>();
    FlightParameters parameters;
    parameters.AirImpactPressure = 10000;
    parameters.CriticalAngleOfAttack = 0.2f;
    FlightInput input;
    // At rest in the air: the first value of both curves.
    EXPECT_NEAR(surface.GetLiftForce(parameters, input).y, 0.5f * 0.5f * 10000 * 9, 1);
    input.SetFlaps(1);
    EXPECT_NEAR(surface.GetLiftForce(parameters, input).y, 0.5f * 10000 * 9, 1);
    parameters.MachSpeed = 1.56f;
    EXPECT_NEAR(surface.GetLiftForce(parameters, input).y, 0.25f * 10000 * 9, 1);
}

TEST(StabilizerPart, SwingsBackWithLessForce) {
    TestWorld world;
    auto& tail = world.Create("Tail").Add<AircraftStabilizer>();
    FlightParameters parameters;
    parameters.AirImpactPressure = 10000;
    // The sign of fromBelow tells the side from which the air meets the tail. The part remembers
    // its last answer, so the order of these calls matters.
    const auto force = [&](float fromBelow) {
        parameters.LocalAirSpeedNormal = Normalize(Vector3(0, fromBelow, -1));
        return tail.GetPitchStablizationForce(parameters).y;
    };
    const float first = force(0.5f);
    EXPECT_GT(first, 4000);
    // When the air changes sides, the first answer is 0.8 of the last force with its sign turned,
    // although the air now comes in more steeply.
    EXPECT_NEAR(force(-0.9f), -0.8f * first, 1);
    EXPECT_LT(force(-0.9f), -6000);  // and then it counts in full
    parameters.AirImpactPressure = 1e6f;
    // A hundred times the pressure would make more than 600000 if the force grew in step; it is
    // held at 120000.
    EXPECT_NEAR(force(-0.9f), -120000, 1);
}

TEST(SignalDelayerTest, GivesBackWhatWasPushedBefore) {
    SignalDelayer delayer(0.1f);
    EXPECT_EQ(delayer.Signal(), 0);
    for (int i = 1; i <= 9; i++) delayer.PushValue(float(i));
    // A delay of 0.1 s spans five values, so after 1 to 9 the oldest one kept is 5. That is 0.02 s
    // for a value, and 0.03 s would be one and a half of them. Before the first push the signal is
    // 0.
    EXPECT_EQ(delayer.Signal(), 5);
    EXPECT_THROW(SignalDelayer(0.03f), ArgumentError);
}

}  // namespace
}  // namespace Corvane
