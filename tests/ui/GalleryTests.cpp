#include "tests/TestGame.h"

namespace Corvane::Falvora {
namespace {

TEST_F(GameTest, TheGalleryOfWidgetsCanBePressedAndHeard) {
    GameAssets().AddFolder("tests/gallery");
    input.Resize({1280, 720});
    SceneObject& canvas = world.Create("Canvas").Add<Canvas>().Object();
    SceneObject& gallery = world.Instantiate(*GameAssets().Load<Template>("gallery/Widgets"), {.parent = &canvas});
    world.Frame();
    auto press = [&](const char* name) -> SceneObject& {
        SceneObject& object = *gallery.FindBelow(name);
        input.FingerDown(1, object.Get<Rect>()->ScreenCenter());
        world.Frame();
        input.FingerUp(1, object.Get<Rect>()->ScreenCenter());
        world.Frame();
        return object;
    };
    EXPECT_TRUE(gallery.FindBelow("Controls")->Get<Toggle>()->IsOn());
    EXPECT_TRUE(press("Sound").Get<Toggle>()->IsOn());
    EXPECT_FALSE(gallery.FindBelow("Controls")->Get<Toggle>()->IsOn());
    EXPECT_TRUE(press("Axis").Get<Toggle>()->IsOn());
    EXPECT_NEAR(press("Slider").Get<Slider>()->Value(), 0.5f, 0.01f);

    world.Frames(50);
    EXPECT_TRUE(std::ranges::all_of(sound.Heard(), [](float sample) { return sample == 0; }));
    press("Launch").SetActive(false);  // most buttons close what they stand on
    world.Frame();
    EXPECT_TRUE(std::ranges::any_of(sound.Heard(), [](float sample) { return sample != 0; }));
}

}  // namespace
}  // namespace Corvane::Falvora
