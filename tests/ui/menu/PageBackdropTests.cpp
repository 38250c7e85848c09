#include "tests/ui/PanelTest.h"

namespace Corvane::Falvora {
namespace {

using enum UiPanel;

struct PageBackdropTest : PanelTest {
    float Opacity() {
        SceneObject& backdrop = *panels.Object().FindChild("Background");
        return backdrop.IsActive() ? Rect::Of(backdrop).EffectAlpha() : 0;
    }
};

TEST_F(PageBackdropTest, TheHangarDoesNotFlashUpBetweenTwoPages) {
    EXPECT_EQ(Opacity(), 0);
    GoTo(AircraftHangar);
    EXPECT_EQ(Opacity(), 1);
    panels.ChangeState(AircraftShop);
    for (int i = 0; i < 20; ++i) {
        Wait(0.05f);
        EXPECT_EQ(Opacity(), 1) << i;
    }
    panels.ChangeState(MainMenu);
    Wait(1);
    EXPECT_EQ(Opacity(), 0);
}

}  // namespace
}  // namespace Corvane::Falvora
