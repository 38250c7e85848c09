#include "ui/framework/loading/ScreenFade.h"

#include "engine/anim/Animator.h"
#include "tests/TestGame.h"

namespace Corvane::Falvora {
namespace {

TEST_F(GameTest, TheScreenFadesByRealTime) {
    Open("Initial");
    auto& fade = Get<ScreenFade>();
    auto alpha = [&] { return fade.Object().IsActive() ? fade.Get<Image>()->Alpha() : 0; };
    Time::SetScale(0);
    world.Frame();
    EXPECT_EQ(alpha(), 0);

    fade.FadeIn(2);
    float last = 0;
    for (int i = 0; i < 5; ++i) {
        world.Frame(0.05f);
        EXPECT_GT(alpha(), last);
        last = alpha();
    }
    EXPECT_LT(last, 1);
    world.Frames(6, 0.05f);
    EXPECT_EQ(alpha(), 1);

    fade.FadeOut(2);
    EXPECT_LT(alpha(), 1);
    world.Frames(11, 0.05f);
    EXPECT_FALSE(fade.Object().IsActive());

    fade.FadeInOut(1);
    world.Frames(10, 0.1f);
    EXPECT_EQ(alpha(), 1);
    world.Frames(11, 0.1f);
    EXPECT_FALSE(fade.Object().IsActive());
    fade.FadeInInstant();
    EXPECT_EQ(alpha(), 1);
}

TEST_F(GameTest, WhatBeginsWithASceneIsSeenHoweverLongThatLoads) {
    Open("Initial");
    auto& fade = Get<ScreenFade>();
    auto& card = world.Instantiate<Animator>(*GameAssets().Load<Template>("ui/popups/QuestCard"));
    world.scenes->OnLoaded.Subscribe(&fade, [&](const std::string&) {
        fade.FadeOut(2);
        card.Play("ShowTaskComplete");
        world.clock->seconds += 5;
    });
    world.scenes->Load("Loader", Scenes::Mode::Additive);
    world.Frames(2);
    EXPECT_TRUE(fade.Object().IsActive());
    world.Frames(30);
    EXPECT_FALSE(fade.Object().IsActive());
    EXPECT_EQ(card.Get<CanvasGroup>()->Alpha(), 1);
}

}  // namespace
}  // namespace Corvane::Falvora
