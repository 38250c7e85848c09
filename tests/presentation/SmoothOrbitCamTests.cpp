#include "presentation/hangar/SmoothOrbitCam.h"

#include "engine/graphics/Camera.h"
#include "tests/ui/PanelTest.h"

namespace Corvane::Falvora {
namespace {

/// The hangar's camera over an empty place.
struct SmoothOrbitCamTest : PanelTest {
    SmoothOrbitCamTest() {
        SceneObject& rig = world.Instantiate(*GameAssets().Load<Template>("hangar/CameraRig"));
        camera = rig.Get<SmoothOrbitCam>();
        camera->target = &world.Create("LookPoint");
        world.Frames(100, 0.1f);
    }
    float Yaw() { return ToEulerDegrees(camera->Object().Rotation()).y; }

    SmoothOrbitCam* camera;
};

TEST_F(SmoothOrbitCamTest, GlidesAndTurnsAtOnePaceAtAnyFrameRate) {
    for (int framesPerSecond : {20, 60, 144}) {
        const float seconds = 1 / float(framesPerSecond);
        const auto wait = [&](float duration) { world.Frames(int(duration * float(framesPerSecond)), seconds); };
        camera->SetToCameraPreset({.Rotation = {11, 100}, .Zoom = 18, .EnableControl = true});
        wait(5);
        camera->SetToCameraPreset({.Rotation = {11, 200}, .Zoom = 18, .EnableControl = true});
        wait(0.3f);
        EXPECT_NEAR(Yaw(), 158, 9) << framesPerSecond;
        wait(5);
        EXPECT_NEAR(Yaw(), 200, 0.01f);

        input.FingerDown(1, {500, 400});
        world.Frame(seconds);
        for (int i = 1; i <= framesPerSecond / 5; ++i) {
            input.FingerMove(1, {500 + 1500 * float(i) * seconds, 400});
            world.Frame(seconds);
        }
        input.FingerUp(1, {800, 400});
        wait(2);
        EXPECT_NEAR(Yaw(), 260, 5) << framesPerSecond;
    }
}

TEST_F(SmoothOrbitCamTest, SwaysOnSmoothlyAfterAMonth) {
    world.time.now += 30 * 86400;
    const SceneObject& eye = camera->Object().GetBelow<Camera>()->Object();
    for (int frame = 0; frame < 10; ++frame) {
        const Quaternion before = eye.LocalRotation();
        world.Frame(0.03f);
        EXPECT_NE(eye.LocalRotation(), before);
    }
}

}  // namespace
}  // namespace Corvane::Falvora
