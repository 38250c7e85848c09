/*
 * Checks that values written through WriteAnimated reach the rect, image and canvas group of one
 * object, and that ReadAnimated gives them back. Its code is compiled where engine/ui/Image.h can
 * be found.
 */
#if __has_include("engine/ui/Image.h")
#include <gtest/gtest.h>

#include "engine/anim/AnimatedProperty.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "tests/TestWorld.h"

namespace Kite {
namespace {

TEST(AnimatedLook, EveryPropertyOfAWidgetCanBeMoved) {
    TestWorld world;
    SceneObject& object = world.Create("Picture");
    auto& rect = object.Add<Rect>();
    auto& image = object.Add<Image>();
    WriteAnimated(object, Animated::Position, {30, -40, 0, 0});
    WriteAnimated(object, Animated::Size, {64, 32, 0, 0});
    WriteAnimated(object, Animated::Color, {1, 0, 0, 1});
    // Alpha comes after the color, so it replaces just the fourth component: (1, 0, 0, 1) becomes
    // (1, 0, 0, 0.5).
    WriteAnimated(object, Animated::Alpha, Vector4(0.5f));
    WriteAnimated(object, Animated::Fill, Vector4(0.25f));
    EXPECT_EQ(rect.AnchoredPosition(), Vector2(30, -40));
    EXPECT_EQ(rect.SizeDelta(), Vector2(64, 32));
    EXPECT_EQ(image.GetColor(), (Color{1, 0, 0, 0.5f}));
    EXPECT_EQ(image.FillAmount(), 0.25f);
    EXPECT_EQ(ReadAnimated(object, Animated::Color), Vector4(1, 0, 0, 0.5f));

    // Once the object has a group, alpha is written to and read from the group; the image keeps
    // its earlier 0.5.
    auto& group = object.Add<CanvasGroup>();
    WriteAnimated(object, Animated::Alpha, Vector4(0.2f));
    EXPECT_EQ(group.Alpha(), 0.2f);
    EXPECT_EQ(image.Alpha(), 0.5f);
    EXPECT_EQ(ReadAnimated(object, Animated::Alpha).x, 0.2f);
}

}  // namespace
}  // namespace Kite
#endif
