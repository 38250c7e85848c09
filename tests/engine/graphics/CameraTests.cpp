#include "engine/graphics/Camera.h"

#include <gtest/gtest.h>

#include "engine/graphics/Graphics.h"
#include "tests/TestWorld.h"

namespace Kite {
namespace {

class CameraTest : public testing::Test {
protected:
    Camera& Add(const char* name, int order = 0) {
        Camera& camera = world.Create(name).Add<Camera>();
        camera.SetOrder(order);
        return camera;
    }
    TestWorld world;
};

TEST_F(CameraTest, PointsAreFoundInThePictureAlsoBehindIt) {
    Camera& camera = Add("Eye");
    camera.fieldOfView = 90;
    Graphics::Of(world).SetScreenSize({2000, 1000});                 // twice as wide as high
    camera.Object().SetPose({5, 0, 0}, FromEulerDegrees(0, 90, 0));  // looks along x

    struct Case {
        Vector3 point, viewport;
    };
    const Case cases[] = {
        {{15, 0, 0}, {0.5f, 0.5f, 10}},  // straight ahead
        {{15, 10, 0}, {0.5f, 1, 10}},    // at the upper edge
        {{15, 0, -20}, {1, 0.5f, 10}},   // at the right edge: z points to the left
        {{15, -5, 10}, {0.25f, 0.25f, 10}},
        {{-5, 10, 0}, {0.5f, 0, -10}},       // behind and above: mirrored to the lower edge
        {{-5, 0, -40}, {-0.5f, 0.5f, -10}},  // behind on the right: left, and not clamped
    };
    for (const Case& c : cases) {
        Vector3 seen = camera.WorldToViewport(c.point);
        EXPECT_LT(Distance(seen, c.viewport), 1e-4f) << c.point.x << " " << c.point.y << " " << c.point.z;
    }
    Vector3 pixel = camera.WorldToScreen({15, -5, 10});
    EXPECT_NEAR(pixel.x, 500, 0.1f);
    EXPECT_NEAR(pixel.y, 250, 0.1f);
    EXPECT_TRUE(IsFinite(camera.WorldToViewport({5, 3, 0})));  // right beside the eye
}

TEST_F(CameraTest, TheMathsAgreeWithWhatTheRendererDraws) {
    CameraView view{{3, 4, 5}, FromEulerDegrees(20, 130, 40), 55, 1.7f, 0.5f, 900};
    Vector3 point(40, -20, -60);
    Vector4 drawn = view.Projection() * view.View() * Vector4(point, 1);
    Vector3 seen = view.WorldToViewport(point);
    EXPECT_NEAR(drawn.x / drawn.w * 0.5f + 0.5f, seen.x, 1e-4f);
    EXPECT_NEAR(drawn.y / drawn.w * 0.5f + 0.5f, seen.y, 1e-4f);
    EXPECT_NEAR(drawn.w, seen.z, 1e-3f);
}

TEST_F(CameraTest, TheFirstActiveOneOfTheScreenIsTheMainCamera) {
    EXPECT_EQ(Camera::Main(), nullptr);
    Camera& overlay = Add("Overlay", 5);
    Camera& missile = Add("Missile", -10);
    missile.target = std::make_shared<RenderTexture>(64, 32);
    Camera& eye = Add("Eye", 1);
    EXPECT_EQ(Camera::Main(), &eye);
    EXPECT_FLOAT_EQ(missile.Aspect(), 2);

    eye.Object().SetActive(false);
    EXPECT_EQ(Camera::Main(), &overlay);
    eye.Object().SetActive(true);
    overlay.SetOrder(0);
    EXPECT_EQ(Camera::Main(), &overlay);
}

}  // namespace
}  // namespace Kite
