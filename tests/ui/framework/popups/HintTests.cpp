#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Widgets.h"
#include "tests/ui/PanelTest.h"
#include "ui/framework/popups/UIPopupHint.h"

namespace Corvane::Falvora {
namespace {

struct HintTest : PanelTest {
    /// A small thing on the screen; the place is a share of its size.
    const Rect& ThingAt(Vector2 place) {
        auto& rect = world.Create("Thing", &panels.Object()).Add<Rect>();
        rect.SetAnchors(place, place);
        rect.SetSize({40, 40});
        world.Frame();
        return rect;
    }
    UIPopupHint& Hint() { return *panels.GetPanel<UIPopupHint>(UiPanel::PopupHint); }
};

TEST_F(HintTest, TheBubbleStandsWhereThereIsRoom) {
    struct Case {
        Vector2 place;
        HintPosition expected;
    };
    using enum HintPosition;
    for (const Case& each : {Case{{0.1f, 0.9f}, BottomLeft},
                             {{0.1f, 0.1f}, TopLeft},
                             {{0.1f, 0.5f}, Left},
                             {{0.8f, 0.2f}, TopRight},
                             {{0.8f, 0.7f}, BottomRight},
                             {{0.8f, 0.5f}, Right},
                             {{0.5f, 0.5f}, Bottom},
                             {{0.5f, 0.9f}, Bottom},
                             {{0.5f, 0.2f}, Top}}) {
        const Rect& thing = ThingAt(each.place);
        HintPosition position = UIPopupHint::GetHintPosition(thing);
        EXPECT_EQ(position, each.expected);

        for (HintPosition wanted : {position, Bottom, Right, BottomLeft}) {  // which may have no room
            SCOPED_TRACE(EnumToText(position) + ", wanted " + EnumToText(wanted));
            panels.ShowHint("Gold", "Buys what credits can't.", thing, wanted);
            world.Frames(2);
            const Rect& bubble = *Hint().Object().FindBelow("Bubble")->Get<Rect>();
            auto corners = bubble.WorldCorners();
            EXPECT_TRUE(corners[0].x >= 0 && corners[0].y >= 0 && corners[2].x <= 1280 && corners[2].y <= 720);
            EXPECT_FALSE(bubble.Contains(thing.ScreenCenter()));
        }
    }
}

TEST_F(HintTest, FadesAwayOnceAndComesBackWhenAskedAgain) {
    const Rect& thing = ThingAt({0.5f, 0.5f});
    panels.ShowHint("Gold", "Buys much.", thing, HintPosition::Bottom);
    EXPECT_TRUE(Hint().Object().IsActive());
    EXPECT_EQ(Hint().Object().FindBelow("Message")->Get<Text>()->GetText(), "Buys much.");
    EXPECT_EQ(Hint().Get<CanvasGroup>()->Alpha(), 0);
    Wait(0.3f);
    EXPECT_EQ(Hint().Get<CanvasGroup>()->Alpha(), 1);

    Hint().HideHint();
    world.Frames(2, 0.05f);
    float alpha = Hint().Get<CanvasGroup>()->Alpha();
    Hint().HideHint();
    world.Frame(0.05f);
    EXPECT_LT(Hint().Get<CanvasGroup>()->Alpha(), alpha) << "a second finger doesn't begin anew";
    panels.ShowHint("Credits", "Buy the rest.", thing, HintPosition::Top);
    Wait(0.3f);
    EXPECT_TRUE(Hint().Object().IsActive());
    EXPECT_EQ(Hint().Get<CanvasGroup>()->Alpha(), 1);
    Hint().HideHint();
    Wait(0.3f);
    EXPECT_FALSE(Hint().Object().IsActive());
}

TEST_F(HintTest, TheNextFingerClosesItAndReachesWhatLiesBelow) {
    int clicks[2] = {};
    const Rect* things[2];
    for (int i : {0, 1}) {
        things[i] = &ThingAt({0.2f + 0.6f * float(i), 0.5f});
        things[i]->Object().Add<Image>();
        things[i]->Object().Add<Button>().OnClick.Subscribe(&panels, [&clicks, i] { ++clicks[i]; });
    }
    for (int i : {0, 1}) {
        panels.ShowHint("Gold", "Buys much.", *things[0], HintPosition::Top);
        Wait(0.3f);
        input.FingerDown(1, things[i]->ScreenCenter());
        world.Frame();
        input.FingerUp(1, things[i]->ScreenCenter());
        Wait(0.3f);
        EXPECT_FALSE(Hint().Object().IsActive());
        EXPECT_EQ(clicks[i], i) << "what was explained would only explain itself again";
    }
}

}  // namespace
}  // namespace Corvane::Falvora
