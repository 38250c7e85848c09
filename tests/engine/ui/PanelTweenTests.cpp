#include <gtest/gtest.h>

#include "tests/engine/ui/InterfaceWorld.h"

namespace Kite {

TEST(PanelTween, ClosesItsElementUnlessItIsOpenedAgain) {
    InterfaceWorld world;
    Time::SetScale(0);  // panels also move while the game stands still
    SceneObject& element = world.Add("Element", {0, 0}, {10, 10}).Object();
    auto& tween = element.Add<PanelTween>();
    tween.SetDuration(0.2f);
    element.SetActive(false);

    tween.SetOpened(false);
    tween.Play();
    EXPECT_TRUE(element.IsActive());
    EXPECT_TRUE(tween.IsRunning());
    EXPECT_EQ(element.Get<Rect>()->EffectAlpha(), 0);
    tween.JumpToEnd();
    EXPECT_FALSE(tween.IsRunning());
    EXPECT_EQ(element.Get<Rect>()->EffectAlpha(), 1);

    tween.SetOpened(true);
    tween.Play();
    world.Frame(0.1f);
    world.Frame(0.05f);
    EXPECT_TRUE(element.IsActive());
    tween.SetOpened(false);
    tween.Play();
    for (int i = 0; i < 4; ++i) world.Frame(0.1f);
    EXPECT_TRUE(element.IsActive()) << "the newer opening play counts";

    tween.SetOpened(true);
    tween.Play();
    for (int i = 0; i < 4; ++i) world.Frame(0.1f);
    EXPECT_FALSE(element.IsActive());
    EXPECT_FALSE(tween.IsRunning());
}

TEST(Tween, EndsExactlyAndOnlyOnceItsOwnerStillLives) {
    InterfaceWorld world;
    Image& owner = world.Add("Owner", {0, 0}, {10, 10});
    std::vector<float> values;
    int completions = 0;
    auto start = [&] {
        values.clear();
        return Tween::Start(0, 2, {0.1f, Ease::OutCubic}, {&owner, [&](float value) { values.push_back(value); }},
                            {&owner, [&] { ++completions; }});
    };
    start();
    EXPECT_TRUE(values.empty());
    world.Frame(0.06f);
    world.Frame(0.06f);
    ASSERT_EQ(values.size(), 2u);
    EXPECT_GT(values[0], 1.2f);  // fast at first
    EXPECT_EQ(values[1], 2);
    EXPECT_EQ(completions, 1);

    Tween killed = start();
    world.Frame(0.05f);
    killed.Kill();
    world.Frame(0.2f);
    EXPECT_EQ(values.size(), 1u);
    start();
    owner.Object().Destroy();
    world.Frame(0.2f);
    EXPECT_TRUE(values.empty());
    EXPECT_EQ(completions, 1);
}

TEST(Tween, TypesATextWithItsMarksWhole) {
    InterfaceWorld world;
    SceneObject& object = world.world.Create("Message", &world.canvas->Object());
    auto& text = object.Add<Text>();
    TypeText(text, "a<color=red>bc</color>d", 0.4f);
    EXPECT_EQ(text.GetText(), "");
    world.Frame(0.25f);
    EXPECT_EQ(text.GetText(), "a<color=red>b");
    EXPECT_EQ(text.Layout().CharacterCount(), 4u) << "or what he reads would move as the rest comes";
    world.Frame(0.25f);
    EXPECT_EQ(text.GetText(), "a<color=red>bc</color>d");
}

}  // namespace Kite
