#include "presentation/camera/PlayerCamera.h"

#include "engine/graphics/Camera.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "presentation/destruction/Explosion.h"
#include "tests/units/aircraft/AircraftTest.h"
#include "ui/framework/loading/ScreenFade.h"
#include "units/targets/TargetController.h"

namespace Corvane::Falvora {
namespace {

/// The battle's camera behind the player (user 500), who flies north over an empty world.
class PlayerCameraTest : public AircraftTest {
protected:
    PlayerCameraTest() {
        auto& finch = const_cast<AircraftStaticData&>(*tables.data.planes.At(1));
        finch.RadarPower.Value = {60};
        finch.Visibility.Value = {1};
        ControlSettings::SaveSettingValue(ControlSettingType::Autoshooting, 0);
        SceneObject& fade = world.Create("Fade");
        fade.Add<Image>();
        context.AddInstance(fade.Add<ScreenFade>());
        context.AddInstance(world.Create("Post").Add<PostProcessManager>());
        static Assets gameAssets("assets");
        SceneObject& rig = world.Instantiate(*gameAssets.Load<Template>("battle/PlayerCamera"));
        camera = rig.GetBelow<PlayerCamera>();
        world.Frame();
        player = &Fly(500, UnitControlType::AircraftUser);
        Spawn(*player, 200);
    }

    /// Said by a hand that goes on holding the stick.
    void Steer(float roll, float pitch) {
        player->Parts().InputController->SetRoll(hand, roll);
        player->Parts().InputController->SetPitch(hand, pitch);
    }
    Vector3 Wish() { return Model(*player).AircraftInput().ArcadeDirection(); }
    Vector3 Nose() { return Model(*player).Object().Forward(); }
    /// So far off the player's nose to the right, and so far away.
    Unit& Enemy(int userId, float degrees, float distance) {
        const Vector3 way = FromAxisDegrees(player->Object().Up(), degrees) * Nose();
        Unit& enemy = Create(userId, player->Object().Position() + way * distance, UnitControlType::AircraftRemote);
        Start();
        enemy.Object().SetPosition(player->Object().Position() + way * distance);
        return enemy;
    }

    struct Hand : Tracked {
    } hand;
    PlayerCamera* camera;
    Unit* player;
};

TEST_F(PlayerCameraTest, FollowsFromBehindWithALevelHorizon) {
    EXPECT_EQ(PlayerCamera::Instance.Get(), camera);
    Seconds(2);
    const SceneObject& hinge = camera->HingeTransform();
    const Vector3 place = player->Object().PointToLocal(hinge.Position());
    EXPECT_NEAR(place.x, 0, 0.5f);
    EXPECT_GT(place.y, 2);
    EXPECT_LT(place.z, -10);
    const Vector3 onScreen = camera->PlaneCamera()->WorldToViewport(player->Object().Position());
    EXPECT_NEAR(onScreen.x, 0.5f, 0.02f);
    EXPECT_NEAR(onScreen.y, 0.25f, 0.1f) << "in the lower half, so that the way ahead is free";

    Steer(0.7f, 0);
    Seconds(3);
    EXPECT_GT(std::fabs(player->Object().Right().y), 0.2f) << "the aircraft banks";
    EXPECT_LT(std::fabs(hinge.Right().y), 0.05f) << "the horizon doesn't";
    EXPECT_GT(player->Object().PointToLocal(hinge.Position()).z, -25);
}

/// The aircraft may glide over the picture, but never jump: its pace across the screen hardly changes from one frame to
/// the next, whatever their number.
TEST_F(PlayerCameraTest, SwingsAlongWithoutJerksAtAnyFrameRate) {
    constexpr float Jerk = 0.002f;  // of the screen, a pixel and a half
    for (int framesPerSecond : {30, 60, 144}) {
        const float seconds = 1.0f / float(framesPerSecond);
        Steer(0, 0);
        world.Frames(2 * framesPerSecond, seconds);
        Vector2 last{0}, lastStep{0};
        float worst = 0;
        for (int frame = 0; frame < 6 * framesPerSecond; frame++) {
            const float time = float(frame) * seconds;
            Steer(std::sin(time * 1.5f), 0.6f * std::sin(time * 2.3f));
            world.Frame(seconds);
            const Vector2 now(camera->PlaneCamera()->WorldToViewport(player->Object().Position()));
            if (frame > 1) worst = std::max(worst, Length(now - last - lastStep));
            lastStep = now - last;
            last = now;
        }
        EXPECT_LT(worst, Jerk) << framesPerSecond;
        EXPECT_GT(Distance(last, Vector2(0.5f, 0.25f)), 0.01f) << "it does swing";
    }
}

TEST_F(PlayerCameraTest, RightsItselfInStraightFlightAndLooksRoundAtOnePace) {
    SceneObject& hinge = camera->HingeTransform();
    const auto tilt = [&] { return AngleDegrees(hinge.Right(), Cross(Axis::Up, Nose())); };
    Seconds(3);
    for (int framesPerSecond : {15, 60, 240}) {
        const float seconds = 1.0f / float(framesPerSecond);
        hinge.SetRotation(FromAxisDegrees(Nose(), 180) * hinge.Rotation());  // as after half a loop
        player->Parts().InputController->SetView(hand, {0.5f, 0});
        world.Frames(framesPerSecond / 3, seconds);
        EXPECT_NEAR(tilt(), 52, 7) << framesPerSecond;
        EXPECT_NEAR(AngleDegrees(camera->Object().LocalRotation(), NoRotation), 58, 1) << framesPerSecond;
        EXPECT_LT(AngleDegrees(hinge.Forward(), Nose()), 0.1f) << framesPerSecond;
        player->Parts().InputController->SetView(hand, {0, 0});
        world.Frames(3 * framesPerSecond, seconds);
        EXPECT_LT(tilt(), 0.5f) << framesPerSecond;
    }
}

TEST_F(PlayerCameraTest, StandsStillWithTheGame) {
    Steer(0.6f, 0.3f);
    Seconds(1);
    const SceneObject& hinge = camera->HingeTransform();
    Time::SetScale(0);
    world.Frames(5);
    const Vector3 place = hinge.Position();
    const Quaternion attitude = hinge.Rotation();
    world.Frames(50);
    EXPECT_LT(Distance(hinge.Position(), place), 0.001f);
    EXPECT_LT(AngleDegrees(hinge.Rotation(), attitude), 0.1f);
    Time::SetScale(1);
    Seconds(1);
    EXPECT_GT(Distance(hinge.Position(), place), 100);
    EXPECT_LT(Distance(hinge.Position(), player->Object().Position()), 30);
}

TEST_F(PlayerCameraTest, TheStickPointsTheWayOnTheScreen) {
    const SceneObject& hinge = camera->HingeTransform();
    const struct {
        float roll, pitch, forward;
    } cases[] = {{0, 0, 1}, {0.5f, 0, 0.5f}, {0, -0.25f, 0.75f}, {0.5f, 0.5f, 0}, {-1, 0, 0}, {1, 1, 0}};
    for (auto& [roll, pitch, forward] : cases) {
        Steer(roll, pitch);
        world.Frame();
        const Vector3 expected = Normalize(hinge.Right() * roll + hinge.Up() * pitch + Nose() * forward);
        EXPECT_LT(AngleDegrees(Wish(), expected), 0.1f) << roll << " " << pitch;
        EXPECT_NEAR(Length(Wish()), 1, 0.001f);
    }
    Steer(0, 0);
    camera->SetAutoaimOverride(Axis::Up);
    world.Frame();
    EXPECT_NEAR(AngleDegrees(Wish(), Nose()), DegreesPerRadian, 1) << "a lesson turns it by a radian at most";
    camera->RemoveAutoaimOverride();

    camera->IsCinematicCamera = true;
    const Vector3 before = hinge.Position();
    world.Frames(5);
    EXPECT_EQ(hinge.Position(), before) << "it is somebody else's";
    camera->IsCinematicCamera = false;
    world.Frames(5);
    EXPECT_LT(Distance(hinge.Position(), player->Object().Position()), 30);
}

TEST_F(PlayerCameraTest, DrawsTheNoseToTheEnemyBeforeIt) {
    TargetController& targets = *player->Parts().TargetController;
    const auto offNose = [&] { return AngleDegrees(Wish(), Nose()); };
    Enemy(502, 1, 800);
    Unit& aside = Enemy(503, 7, 900);
    world.Frame();
    EXPECT_LT(offNose(), 0.1f) << "a friend, and an enemy too far to the side";

    Unit& enemy = Enemy(501, 3, 1500);
    world.Frame();
    EXPECT_NEAR(offNose(), AngleDegrees(enemy.Object().Position() - player->Object().Position(), Nose()), 2);
    EXPECT_GT(offNose(), 1);

    Steer(-0.9f, 0);
    world.Frames(2);
    EXPECT_GT(Dot(Wish(), camera->HingeTransform().Right()), -1.01f);
    EXPECT_LT(Dot(Wish(), camera->HingeTransform().Right()), -0.9f) << "who steers away is let go";

    Steer(0, 0);
    targets.SetEnabled(false);  // the test says what it sees
    for (const auto& info : targets.AllTargets()) {
        info->SetUnderCrosshairPrimary(info->Target()->Unit() == &aside);
        targets.TryForceLockTarget(info);
    }
    camera->DropTrackedEnemy();
    enemy.Object().SetPosition(player->Object().Position() + Nose() * 1000.0f);
    aside.Object().SetPosition(player->Object().Position() + FromAxisDegrees(Axis::Up, 8) * Nose() * 1000.0f);
    world.Frame();
    EXPECT_LT(offNose(), 0.2f) << "only the one that is locked counts, and it is too far aside";
}

TEST_F(PlayerCameraTest, HelpsWhoSteersDirectlyWhileTheStickRests) {
    camera->SetAutoHorizon(false);
    world.Frame();
    EXPECT_EQ(Wish(), ZeroVector);
    Unit& enemy = Enemy(501, 2, 1500);
    const struct {
        float roll, pitch, strength;
    } cases[] = {{0, 0, 1}, {0.05f, 0, 0.5f}, {-0.5f, 0, 1}, {0.1f, 0.1f, 0}};
    for (auto& [roll, pitch, strength] : cases) {
        Steer(roll, pitch);
        enemy.Object().SetPosition(player->Object().Position() + Nose() * 1000.0f);
        world.Frame();
        EXPECT_NEAR(Length(Wish()), strength, 0.01f) << roll << " " << pitch;
    }
}

TEST_F(PlayerCameraTest, TheViewWidensWithPower) {
    IInputController& controls = *player->Parts().InputController;
    const auto fov = [&] {
        Seconds(3);
        return camera->PlaneCamera()->fieldOfView;
    };
    EXPECT_NEAR(fov(), 70, 0.1f);
    controls.SetThrottle(hand, 1);
    controls.SetForsage(hand, true);
    EXPECT_NEAR(fov(), 80.5f, 0.1f);
    controls.SetForsage(hand, false);
    controls.SetView(hand, {0.5f, 0});
    EXPECT_NEAR(fov(), 70.5f, 0.1f);
    EXPECT_LT(Dot(camera->Object().Forward(), Nose()), 0.1f) << "he looks to the side";

    EXPECT_EQ(camera->GetCurrentViewModeIndex(), 0);
    camera->ToggleViewMode();
    EXPECT_EQ(camera->GetCurrentViewModeIndex(), 1);
    camera->ToggleViewMode();
    EXPECT_EQ(camera->GetCurrentViewModeIndex(), 0);
    EXPECT_THROW(camera->ChangeViewMode(2), ArgumentOutOfRangeError);
}

TEST_F(PlayerCameraTest, FliesOverToTheKillerAndBackToTheNextAircraft) {
    Unit& killer = Enemy(501, 20, 400);
    auto hit = std::make_shared<HitData>(*MakeHit(501, 5000));
    hit->UnitId = killer.Id();
    player->EventsManager().Hit(hit);
    ASSERT_TRUE(Status(*player).IsDead);
    player->EventsManager().Destroy(*player);
    Seconds(0.9f);
    EXPECT_GT(Distance(camera->HingeTransform().Position(), killer.Object().Position()), 100)
        << "first a moment of silence";
    Seconds(1.5f);
    EXPECT_NEAR(Distance(camera->HingeTransform().Position(), killer.Object().Position()), 18, 1);

    player = &Fly(500, UnitControlType::AircraftUser, {0, 3000, 0});
    world.Frame();
    EXPECT_LT(Distance(camera->HingeTransform().Position(), player->Object().Position()), 30);
    Seconds(1);
    EXPECT_LT(Distance(camera->HingeTransform().Position(), player->Object().Position()), 30)
        << "the killer is forgotten";
}

// ---- shaking ----

TEST_F(PlayerCameraTest, ShakesAsLongAsItIsAskedTo) {
    auto& shaker = *camera->Object().Parent()->Get<CameraShakeController>();
    const auto strongest = [&](float seconds) {
        float most = 0;
        for (int i = 0; i < int(seconds * 100); i++) {
            world.Frame(0.01f);
            most = std::max(most, Length(shaker.ShakeVector));
            EXPECT_EQ(shaker.ShakeVector.z, 0);
        }
        return most;
    };
    strongest(0.2f);
    EXPECT_EQ(strongest(0.5f), 0);
    camera->ShakeController()->Shake(0.1f, 0.3f, false);
    camera->ShakeController()->Shake(100, 10, false);  // comes too late
    const float felt = strongest(0.35f);
    EXPECT_GT(felt, 0.2f);
    EXPECT_LT(felt, 1);
    strongest(0.1f);
    EXPECT_EQ(strongest(0.5f), 0);
    camera->ShakeController()->Shake(100, 0.3f, false);
    EXPECT_LT(strongest(0.3f), 1.51f) << "there is a limit to it";
}

TEST_F(PlayerCameraTest, ShakesAboutAsMuchAtAnyFrameRate) {
    const auto& shaker = *camera->Object().Parent()->Get<CameraShakeController>();
    for (int framesPerSecond : {30, 60, 120}) {
        const float seconds = 1 / float(framesPerSecond);
        camera->ShakeController()->Shake(0.25f, 4, false);
        float sum = 0;
        for (int i = 0; i < 4 * framesPerSecond; i++) {
            world.Frame(seconds);
            sum += Length(shaker.ShakeVector) * seconds;
        }
        EXPECT_NEAR(sum / 4, 0.45f, 0.15f) << framesPerSecond;
        world.time.now += 60 * 3600;  // nor does it change when the game has been open for days
        world.Frames(framesPerSecond, seconds);
    }
}

TEST_F(PlayerCameraTest, FeelsTheOwnMissileButNoChoiceOfLauncher) {
    StatusData& status = Status(*player);
    auto model = std::make_shared<WeaponStaticData>();
    model->ReloadPeriod.Value = {5};
    StatusData::WeaponRef full, empty;
    for (StatusData::WeaponRef* launcher : {&full, &empty}) {
        *launcher = std::make_shared<Weapon>(model, WeaponData::DefaultSetup(model, 1));
        status.WeaponStatus[*launcher] = std::make_shared<WeaponStatus>(*launcher);
    }
    status.WeaponStatus[empty]->ReloadTimers = {5, 5};
    const auto& shaker = *camera->Object().Parent()->Get<CameraShakeController>();
    const auto isFelt = [&] {
        float most = 0;
        for (int i = 0; i < 30; i++) {
            world.Frame(0.01f);
            most = std::max(most, Length(shaker.ShakeVector));
        }
        return most > 0;
    };
    isFelt();
    for (const auto& launcher : {full, empty, full, empty}) {
        status.SetSecondaryWeapon(launcher);
        EXPECT_FALSE(isFelt());
    }
    status.WeaponStatus[empty]->ReloadTimers.push_back(5);
    EXPECT_TRUE(isFelt());
}

TEST_F(PlayerCameraTest, AnExplosionThrowsItAboutTheMoreTheNearerItIs) {
    const auto thrownBy = [&](float distance) {
        SceneObject& explosion = world.Create("Explosion");
        explosion.SetPosition(camera->Object().Position() + Axis::Right * distance);
        explosion.Add<Explosion>();
        int frames = 0;
        for (world.Frame(); Length(camera->Object().Parent()->LocalPosition()) > 1e-5f; ++frames) world.Frame();
        return frames;
    };
    EXPECT_EQ(thrownBy(360), 0);
    const int far = thrownBy(300);
    EXPECT_GT(far, 0);
    EXPECT_GT(thrownBy(50), 2 * far);
}

TEST_F(PlayerCameraTest, StressThrowsItAboutAndLeavesNothingBehind) {
    SceneObject& thrown = *camera->Object().Parent();
    const Vector3 place = thrown.LocalPosition();
    camera->ShakeController()->Shake(0.5f, 0, true);
    world.Frame();
    float farthest = 0;
    for (int i = 0; i < 20; i++) {
        world.Frame();
        farthest = std::max(farthest, Distance(thrown.LocalPosition(), place));
    }
    EXPECT_GT(farthest, 0.01f);
    thrown.SetLocalPosition(thrown.LocalPosition() + Axis::Up);  // somebody else moves it meanwhile
    Seconds(0.3f);
    EXPECT_LT(Distance(thrown.LocalPosition(), place + Axis::Up), 0.001f);
    EXPECT_LT(AngleDegrees(thrown.LocalRotation(), NoRotation), 0.05f);
}

}  // namespace
}  // namespace Corvane::Falvora
