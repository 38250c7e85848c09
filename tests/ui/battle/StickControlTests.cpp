#include "ui/battle/controls/StickControl.h"

#include <gtest/gtest.h>

#include "core/settings/ControlSettings.h"
#include "engine/keeping/Preferences.h"
#include "engine/scene/TemplateBuilder.h"
#include "game/KnownGameTypes.h"
#include "tests/TemporaryFolder.h"
#include "tests/engine/ui/InterfaceWorld.h"

namespace Corvane::Falvora {
namespace {

/// A stick in the lower left quarter of a screen of 800 by 600, with a travel of 60 pixels and a small field that isn't
/// its own.
class StickControlTest : public FolderTest {
protected:
    StickControlTest() { screen.world.Provide(preferences); }

    StickControl& Make(const std::string& settings = "") {
        static Assets assets = [] {
            AddWidgetTypes();
            AddKnownGameTypes();
            return Assets("assets");
        }();
        const std::string text = R"(<Object>
            <Rect anchorMin="0 0" anchorMax="0.5 0.5"/>
            <StickControl stick="Knob" socle="Base" ignoreTouchRects="Others" deadZone="6"
                          screenHeightRelativeMaxTravel="0.1" )" +
                                 settings + R"(/>
            <Object name="Base"><Rect size="100 100"/></Object>
            <Object name="Knob"><Rect size="40 40"/></Object>
            <Object name="Others"><Rect anchorMin="0 0.9" anchorMax="1 1"/></Object>
        </Object>)";
        model = TemplateBuilder(assets).BuildTemplate({"Stick.xml", ParseXml(text, "Stick.xml")});
        SceneObject& copy = screen.world.Instantiate(*model, {.parent = &screen.canvas->Object()});
        screen.Frame();
        return *copy.Get<StickControl>();
    }
    Vector2 PlaceOf(StickControl& stick, std::string_view child) {
        return Vector2(stick.Object().FindChild(child)->Position());
    }

    InterfaceWorld screen;
    Preferences preferences{folder};
    std::unique_ptr<SceneObject> model;
};

TEST_F(StickControlTest, FollowsTheFingerThatHoldsIt) {
    StickControl& stick = Make();
    screen.Down({200, 100});
    EXPECT_EQ(stick.ControlValue, Vector2(0));
    EXPECT_TRUE(stick.IsTouching());
    const struct {
        Vector2 finger, value, knob;
    } cases[] = {
        {{205, 100}, {0, 0}, {205, 100}},  // within the dead zone
        {{230, 100}, {0.5f, 0}, {230, 100}},        {{200, 70}, {0, -0.5f}, {200, 70}},
        {{320, 100}, {1, 0}, {260, 100}},  // as far as it goes, also outside of its own area
        {{500, 400}, {1, 1}, {242.426f, 142.426f}},
    };
    for (auto& [finger, value, knob] : cases) {
        screen.Move(finger);
        EXPECT_EQ(stick.ControlValue, value) << finger.x << " " << finger.y;
        EXPECT_NEAR(PlaceOf(stick, "Knob").x, knob.x, 0.01f);
        EXPECT_NEAR(PlaceOf(stick, "Knob").y, knob.y, 0.01f);
    }
    EXPECT_EQ(PlaceOf(stick, "Base"), Vector2(200, 100));
    screen.Frame();
    EXPECT_EQ(stick.ControlValue, Vector2(1, 1)) << "a finger that rests goes on steering";
    screen.Up({500, 400});
    EXPECT_EQ(stick.ControlValue, Vector2(0));
    EXPECT_FALSE(stick.Object().FindChild("Base")->IsActive());
}

TEST_F(StickControlTest, TakesOneFingerThatBeginsWhereItMay) {
    StickControl& stick = Make();
    const auto isTaken = [&](Vector2 at) {
        screen.Down(at);
        screen.Move({100, 100});  // later it comes into the area, or moves there
        const bool taken = stick.IsTouching();
        screen.Up({100, 100});
        return taken;
    };
    EXPECT_TRUE(isTaken({0, 0}));
    EXPECT_FALSE(isTaken({400, 100})) << "just right of it";
    EXPECT_FALSE(isTaken({100, 280})) << "belongs to others";
    stick.SetInteractible(false);
    EXPECT_FALSE(isTaken({100, 100}));
    stick.SetInteractible(true);

    screen.Down({100, 100});
    screen.input.FingerDown(2, {300, 200});
    screen.Frame();
    screen.input.FingerMove(2, {350, 250});
    screen.Frame();
    EXPECT_EQ(stick.ControlValue, Vector2(0)) << "another one";
    stick.SetInteractible(false);
    screen.Move({130, 100});
    EXPECT_EQ(stick.ControlValue, Vector2(0.5f, 0)) << "who holds it goes on";
    stick.SetEnabled(false);
    EXPECT_EQ(stick.ControlValue, Vector2(0));
    stick.SetEnabled(true);
    stick.SetInteractible(true);
    screen.Move({160, 100});
    EXPECT_EQ(stick.ControlValue, Vector2(0)) << "has been let go";
    screen.Move({190, 100});
    EXPECT_EQ(stick.ControlValue, Vector2(0.5f, 0)) << "a finger that stayed there steers again, from its new place";
}

TEST_F(StickControlTest, AFixedOneBeginsAtItsBaseOnEitherSideOfTheScreen) {
    StickControl& stick = Make(R"(fixedSockleAlwaysVisible="true" yToXRatio="0.5")");
    stick.SetFixedStick(true);
    screen.Frame();
    EXPECT_TRUE(stick.Object().FindChild("Base")->IsActive());
    screen.Down({230, 150});
    screen.Frame();
    EXPECT_EQ(stick.ControlValue, Vector2(0.5f, 0)) << "from the middle, (200, 150)";
    screen.Move({200, 180});
    EXPECT_EQ(stick.ControlValue, Vector2(0, 1)) << "half the way up is all of it";
    screen.Up({200, 180});

    stick.ReflectByY();
    screen.Down({600, 180});
    screen.Frame();
    EXPECT_EQ(stick.ControlValue, Vector2(0, 1));
    screen.Up({600, 180});
    stick.ReflectByY();
    stick.SetStickVisible(false);
    screen.Down({170, 150});
    screen.Frame();
    EXPECT_EQ(stick.ControlValue, Vector2(-0.5f, 0)) << "it steers unseen";
    EXPECT_FALSE(stick.IsTouching());
    screen.input.Resize({1600, 1200});
    screen.Move({170, 750});
    EXPECT_EQ(stick.ControlValue, Vector2(0)) << "the mouse keeps its place below the upper edge, far from the stick";
    screen.Down({370, 300});
    screen.Frame();
    EXPECT_EQ(stick.ControlValue, Vector2(-0.25f, 0)) << "the window has grown, and the way with it";
}

TEST_F(StickControlTest, SlidingGivesTheFingersPace) {
    ControlSettings::SaveSettingValue(ControlSettingType::Sensivity, 0.5f);
    StickControl& stick = Make(R"(slideMode="true" slideSmoothing="1")");
    screen.Down({100, 100});
    screen.Move({110, 100});
    // 12.8 of a common screen, from almost nothing: 0.01 + 12.79 / (1 + 1279), at half the sensitivity
    EXPECT_NEAR(stick.ControlValue.x, 0.01f, 0.0001f);
    screen.Move({120, 100});
    EXPECT_NEAR(stick.ControlValue.x, 6.4f, 0.001f) << "an even pace comes through whole";
    screen.Frame();
    EXPECT_EQ(stick.ControlValue, Vector2(0)) << "it rests";
    EXPECT_FALSE(stick.IsTouching());
}

}  // namespace
}  // namespace Corvane::Falvora
