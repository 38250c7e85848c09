/*
 * Checks the sounds, moving parts, flames and paint of an aircraft on the small test models. The
 * tests steer through the input controller or set states directly, let frames pass, and read the
 * audio sources, particle systems and scene objects of the doll. Volumes, flames and skins take
 * time to follow, so the waiting times are part of what is tested.
 */
#include "battle/entities/NetworkRoles.h"
#include "engine/anim/Animator.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/ParticleSystem.h"
#include "presentation/camera/ICameraShakeController.h"
#include "tests/units/aircraft/AircraftTest.h"
#include "units/aircraft/AeroplaneChassisController.h"

// What is seen and heard of an aircraft.

namespace Corvane::Falvora {
namespace {

class AircraftLooks : public AircraftTest {
protected:
    // No gun may go off by itself and add its sound or flash.
    AircraftLooks() { ControlSettings::SaveSettingValue(ControlSettingType::Autoshooting, 0); }
    static const AircraftDollDataHolder& Holder(Unit& unit) { return *unit.AircraftDataHolder(); }
};

TEST_F(AircraftLooks, EngineAfterburnerAndWindAreHeardUntilTheBattleIsOver) {
    Unit& bot = Fly(501);
    Spawn(bot, 200);
    const AudioSource &engine = *Holder(bot).EngineAudioSource(), &afterburner = *Holder(bot).ForsageAudioSource(),
                      &wind = *Holder(bot).WindAudioSource();
    Seconds(6);
    for (const AudioSource* source : {&engine, &afterburner, &wind}) EXPECT_TRUE(source->IsPlaying());
    EXPECT_NEAR(engine.volume, 0.5f, 0.01f) << "an idle engine can be heard";
    EXPECT_NEAR(afterburner.volume, 0, 0.01f);
    EXPECT_NEAR(wind.volume, 0.2f, 0.01f);
    const float idlePitch = engine.pitch;

    // Lives to the end of the test, since a writer's word is dropped when he goes.
    struct Pilot : Tracked {
    } pilot;
    bot.Parts().InputController->SetThrottle(pilot, 1);
    bot.Parts().InputController->SetForsage(pilot, true);
    Seconds(0.5f);
    EXPECT_GT(afterburner.volume, 0.95f);
    Seconds(5);
    EXPECT_NEAR(engine.volume, 1, 0.01f);
    EXPECT_GT(engine.pitch, idlePitch + 1);
    // The sounds have to carry on when the controllers are exchanged, without starting again from
    // silence.
    ChangeControl(bot, UnitControlType::AircraftRemote, false);
    world.Frame();
    EXPECT_GT(engine.volume, 0.95f) << "in another hand, too";

    rooms.FinishOffline();
    // Sound goes off about four seconds after the battle ends: still on at 3.8 s, muted at 4.2.
    Seconds(3.8f);
    EXPECT_FALSE(engine.isMuted);
    Seconds(0.4f);
    for (const AudioSource* source : bot.Object().GetAllBelow<AudioSource>()) EXPECT_TRUE(source->isMuted);

    // An aircraft made after the muting has to come up mute itself.
    Unit& late = Fly(502);
    for (const AudioSource* source : late.Object().GetAllBelow<AudioSource>())
        EXPECT_TRUE(source->isMuted) << "he was on his way when it ended";
}

/// Listens to whoever shakes the camera.
class ShakeWitness : public Component, public ICameraShakeController {
public:
    // Keeps the strength of each shake, so the list's length also tells how often the aircraft was
    // heard to pass.
    void Shake(float intensity, float, bool) override { intensities.push_back(intensity); }
    std::vector<float> intensities;
};

TEST_F(AircraftLooks, AnAircraftRoarsPastTheCameraOnceItHasPassed) {
    SceneObject& rig = world.Create("Camera");
    rig.Add<Camera>();
    auto& shaken = rig.Add<ShakeWitness>();
    rig.SetPosition({0, 1000, 0});
    Unit& remote = Fly(501, UnitControlType::AircraftRemote, {50, 1000, -300});
    const AudioSource& voice = *Holder(remote).DefaultAudioSource();
    // The aircraft is moved by hand past the camera, 50 m to its side and level with it. In steps
    // of 4 from -300 it is abreast at exactly 0 and reaches 8 two frames later, so comparing
    // floats for equality works here.
    for (float z = -300; z < 300; z += 4) {
        remote.Object().SetPosition({50, 1000, z});
        world.Frame();
        if (z <= 0) EXPECT_FALSE(voice.IsPlaying()) << "on its way there";
        if (z == 8) EXPECT_TRUE(voice.IsPlaying());
    }
    ASSERT_FALSE(shaken.intensities.empty());
    EXPECT_EQ(shaken.intensities[0], 25);
    const std::size_t heard = shaken.intensities.size();
    EXPECT_LE(heard, 2u) << "not again while it is heard";
    // The last position set is z = 296, some 300 m from the camera; from there no further shake
    // may come.
    Seconds(2);
    EXPECT_EQ(shaken.intensities.size(), heard) << "too far away";
}

TEST_F(AircraftLooks, ThePlayersGearComesInAndFlamesAndRudderFollowThePilot) {
    Unit& player = Fly(500, UnitControlType::AircraftUser);
    auto& gear = *player.FindController<AeroplaneChassisController>();
    EXPECT_FALSE(Holder(player).ChassisAudioSource()->IsPlaying()) << "it was in from the start";
    // The gear has to be put out first, as it was in from the start. The block keeps the
    // controller from drawing it in at once; lifting it does so within one frame.
    gear.SetBlockGears(true);
    gear.SetChassingState(AircraftPartAnimationState::On);
    world.Frame();
    EXPECT_EQ(gear.GetGearState(), AircraftPartAnimationState::On);
    gear.SetBlockGears(false);
    world.Frame();
    EXPECT_EQ(gear.GetGearState(), AircraftPartAnimationState::Off);
    EXPECT_EQ(Holder(player).Animator()->GetInteger("ChassisState"), 1);
    EXPECT_TRUE(Holder(player).ChassisAudioSource()->IsPlaying());

    const auto& flame = *player.Doll()->FindBelow("Flame")->Get<ParticleSystem>();
    const SceneObject& rudder = *player.Doll()->FindBelow("Rudder");
    Seconds(0.1f);
    EXPECT_FALSE(flame.HasEmission());
    EXPECT_LT(AngleDegrees(rudder.LocalRotation(), NoRotation), 0.1f);
    // The fixture's rooms serve as the writer; they outlive the test's use of the controller.
    player.Parts().InputController->SetYaw(rooms, 1);
    player.Parts().InputController->SetForsage(rooms, true);
    player.Parts().InputController->SetThrottle(rooms, 1);
    Seconds(0.5f);
    EXPECT_TRUE(flame.HasEmission());
    EXPECT_GT(flame.startColor.a, 0.99f);
    // The flare was out before. A range once scaled down to zero would have lost its proportions,
    // so the ratio of 1 to 2 shows that it is scaled from the original size.
    const Range& flare = player.Doll()->FindBelow("Flare")->Get<ParticleSystem>()->size;
    EXPECT_GT(flare.least, 0);
    EXPECT_FLOAT_EQ(flare.most, flare.least * 2) << "it flickers, though it was out";
    EXPECT_NEAR(AngleDegrees(rudder.LocalRotation(), NoRotation), 30, 0.5f);
    // The angle above has no sign; this tells to which side the rudder went.
    EXPECT_GT((rudder.LocalRotation() * Axis::Forward).x, 0);
}

TEST_F(AircraftLooks, ItWearsTheSkinThatThePlayerChoseLast) {
    Unit& player = Fly(500, UnitControlType::AircraftUser);
    Model::Aircraft& item = *player.AircraftData()->Profile();
    const MeshRenderer& hull = *Holder(player).BaseMeshRenderers().at(0);
    const std::shared_ptr<const Material> plain = Holder(player).DefaultMaterial();
    const auto skin = std::make_shared<Cosmetic>(tables.data.cosmetics.At(4), std::make_shared<DynamicItemData>());
    item.SetTemporaryCosmetic(nullptr, "Skin");
    // Taking the skin off works at once, while a new one needs some time to arrive, hence the
    // waiting below.
    EXPECT_EQ(hull.SharedMaterial(), plain);
    item.SetTemporaryCosmetic(skin, "Skin");
    Seconds(0.2f);
    EXPECT_NEAR(hull.SharedMaterial()->paint1.r, 0.627f, 0.01f);
    // Off, on and off again without a frame between: the skin asked for in the middle arrives when
    // it is no longer wanted and must not be put on.
    item.SetTemporaryCosmetic(nullptr, "Skin");
    item.SetTemporaryCosmetic(skin, "Skin");
    item.SetTemporaryCosmetic(nullptr, "Skin");
    Seconds(0.2f);
    EXPECT_EQ(hull.SharedMaterial(), plain) << "what comes late is worn no longer";
}

}  // namespace
}  // namespace Corvane::Falvora
