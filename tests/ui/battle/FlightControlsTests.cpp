#include "battle/BattleViewSettings.h"
#include "core/settings/GraphicSettings.h"
#include "engine/ui/Widgets.h"
#include "tests/units/aircraft/AircraftTest.h"
#include "ui/battle/awareness/UiCustomElement.h"
#include "ui/battle/controls/InputHandler.h"
#include "ui/battle/controls/PushButton.h"
#include "ui/battle/controls/ThroletteControl.h"

namespace Corvane::Falvora {
namespace {

/// The player in the air, with controls of the game's own on a screen of 1280 by 720.
class FlightControlsTest : public AircraftTest {
protected:
    FlightControlsTest() {
        ControlSettings::SaveSettingValue(ControlSettingType::Autoshooting, 0);
        input.Resize({1280, 720});
        viewSettings.HudPresets.resize(2);
        context.AddInstance(viewSettings);
    }

    SceneObject& Show(std::string_view path) {
        static Assets gameAssets("assets");
        SceneObject& copy = world.Instantiate(*gameAssets.Load<Template>(path), {.parent = &canvas.Object()});
        copy.SetActive(true);  // panels come hidden
        world.Frame();
        return copy;
    }
    /// Until the tank has run empty, and some fuel has come back.
    void Hide(SceneObject& control) {
        control.SetActive(false);
        Seconds(10);
        control.SetActive(true);
        world.Frames(2);
    }
    static std::string TextOf(SceneObject& control) { return control.FindBelow("Value")->Get<Text>()->GetText(); }
    IInputController& Controls() { return *player.Parts().InputController; }

    BattleViewSettings viewSettings;
    Canvas& canvas = world.Create("Canvas").Add<Canvas>();
    Unit& player = (world.Frame(), Fly(500, UnitControlType::AircraftUser));
};

TEST_F(FlightControlsTest, ArrowsLightTheAfterburnerAndBrake) {
    SceneObject& arrows = Show("ui/battle/controls/ThroletteArrows");
    PushButton &up = *arrows.FindChild("ArrowUp")->Get<PushButton>(),
               &down = *arrows.FindChild("ArrowDown")->Get<PushButton>();
    Seconds(1);
    EXPECT_EQ(Controls().Throttle(), 1) << "by itself";
    EXPECT_FALSE(Controls().Forsage());
    EXPECT_EQ(TextOf(arrows), "105");

    up.OnPointerDown({});
    world.Frame();
    up.OnPointerUp({});
    Seconds(0.5f);
    EXPECT_TRUE(Controls().Forsage()) << "it burns on";
    EXPECT_EQ(TextOf(arrows), "Hud/Afterburner");

    up.OnPointerDown({});
    down.OnPointerDown({});
    world.Frame();
    EXPECT_FALSE(down.Pressed()) << "one at a time";
    up.OnPointerUp({});
    down.OnPointerDown({});
    Seconds(1);
    EXPECT_EQ(Controls().Throttle(), 0);
    EXPECT_TRUE(Controls().Break());
    EXPECT_EQ(TextOf(arrows), "Hud/Brake");
    down.OnPointerUp({});
    world.Frame();
    EXPECT_EQ(Controls().Throttle(), 1);
    EXPECT_FALSE(Controls().Forsage() || Controls().Break());

    const auto press = [&](PushButton& button) {
        button.OnPointerDown({});
        world.Frame();
        button.OnPointerUp({});
    };
    const auto lights = [&](float fuel) {
        press(down);
        Status(player).SetCurrentFuel(fuel * Status(player).MaxFuel());
        press(up);
        return Controls().Forsage();
    };
    EXPECT_TRUE(lights(0.26f));
    EXPECT_FALSE(lights(0.24f)) << "too little to start it";
    EXPECT_TRUE(lights(0.5f));
    Status(player).SetCurrentFuel(0);
    world.Frame();
    EXPECT_FALSE(Controls().Forsage());
    EXPECT_TRUE(lights(0.5f));
    Hide(arrows);
    EXPECT_FALSE(Controls().Forsage()) << "it stays out";
}

TEST_F(FlightControlsTest, TheLeverReachesFromTheBrakeToTheAfterburner) {
    SceneObject& control = Show("ui/battle/controls/ThroletteLever");
    Slider& lever = *control.FindBelow("Lever")->Get<Slider>();
    const struct {
        float fuel, slider, throttle;
        bool isBraking, isBurning;
        const char* text;
        float sliderAfter;
    } cases[] = {
        {1, 0.04f, 0, true, false, "Hud/Brake", 0.04f}, {1, 0.05f, 0, false, false, "Hud/Brake", 0.05f},
        {1, 0.5f, 0.5f, false, false, "53", 0.5f},      {1, 0.95f, 1, false, false, "100", 0.95f},
        {1, 1, 1, false, true, "Hud/Afterburner", 1},   {0.2f, 0.5f, 0.5f, false, false, "53", 0.5f},
        {0.2f, 1, 1, false, false, "100", 0.95f},
    };
    for (auto& expected : cases) {
        lever.SetValue(expected.slider);
        for (int i = 0; i < 100; i++) {  // until the needle has come to rest
            Status(player).SetCurrentFuel(expected.fuel * Status(player).MaxFuel());
            world.Frame();
        }
        EXPECT_NEAR(Controls().Throttle(), expected.throttle, 0.001f) << expected.slider;
        EXPECT_EQ(Controls().Break(), expected.isBraking) << expected.slider;
        EXPECT_EQ(Controls().Forsage(), expected.isBurning) << expected.slider;
        EXPECT_EQ(TextOf(control), expected.text) << expected.slider;
        EXPECT_EQ(lever.Value(), expected.sliderAfter);
    }
    Spawn(player, 200);
    EXPECT_EQ(lever.Value(), 0) << "as its spawn point says";
}

TEST_F(FlightControlsTest, SwipesGoThroughTheThrottleToAfterburnerAndBrake) {
    SceneObject& control = Show("ui/battle/controls/ThroletteStick");
    const auto swipe = [&](Vector2 way, Vector2 from = {640, 360}) {
        input.FingerDown(1, from);
        world.Frame();
        input.FingerUp(1, from + way);
        world.Frames(3);
    };
    swipe({0, 50});
    EXPECT_NEAR(Controls().Throttle(), 0.65f, 0.001f);
    swipe({50, 50});
    EXPECT_NEAR(Controls().Throttle(), 0.65f, 0.001f) << "too far to the side";
    swipe({0, 50});
    EXPECT_EQ(Controls().Throttle(), 1);
    EXPECT_FALSE(Controls().Forsage());
    swipe({0, 20});
    EXPECT_TRUE(Controls().Forsage());
    Seconds(1);
    EXPECT_EQ(TextOf(control), "Hud/Afterburner");
    Hide(control);
    EXPECT_FALSE(Controls().Forsage()) << "it stays out";
    Status(player).SetCurrentFuel(Status(player).MaxFuel());
    swipe({0, 20});
    EXPECT_TRUE(Controls().Forsage());
    swipe({0, -20});
    EXPECT_FALSE(Controls().Forsage());
    swipe({0, -100});
    EXPECT_EQ(Controls().Throttle(), 0);
    EXPECT_FALSE(Controls().Break());
    swipe({0, -20});
    EXPECT_TRUE(Controls().Break());
    swipe({0, 40});
    EXPECT_FALSE(Controls().Break());
    EXPECT_NEAR(Controls().Throttle(), 0.52f, 0.001f);

    Tracked key;
    Controls().SetForsage(key, true);
    Seconds(1);
    EXPECT_EQ(TextOf(control), "Hud/Afterburner");
    Controls().SetForsage(key, false);
    world.Frames(2);
    EXPECT_FALSE(Controls().Forsage()) << "it burns no longer than its key is held";

    swipe({0, -100});
    swipe({0, -20});
    Spawn(player, 200);
    world.Frames(2);
    EXPECT_TRUE(Controls().Break()) << "it stays out until the next swipe, also with the next aircraft";
}

TEST_F(FlightControlsTest, OneThumbSwipesTheThrottleWhileTheOtherSteers) {
    Show("ui/battle/controls/StickControlPanel");
    SceneObject& throttle = Show("ui/battle/controls/ThroletteStick");
    Rect::Of(throttle).SetAnchors({0.8f, 0}, {1, 1});
    SceneObject& trigger = world.Create("Trigger", &canvas.Object());
    Rect::Of(trigger).SetAnchors({0.6f, 0}, {0.7f, 1});
    trigger.Add<Image>();
    input.FingerDown(1, {200, 200});
    world.Frame();
    input.FingerDown(2, {1100, 200});
    world.Frame();
    input.FingerUp(2, {1100, 250});
    world.Frames(3);
    EXPECT_NEAR(Controls().Throttle(), 0.65f, 0.001f);

    input.FingerDown(2, {1100, 200});
    world.Frame();
    input.FingerUp(1, {200, 300});
    world.Frames(3);
    input.FingerCancel(2);
    world.Frames(3);
    input.FingerDown(1, {200, 200});
    input.FingerDown(2, {1000, 400});
    world.Frame();
    input.FingerUp(1, {200, 100});
    input.FingerUp(2, {1100, 700});
    world.Frames(3);
    EXPECT_NEAR(Controls().Throttle(), 0.65f, 0.001f) << "those went down elsewhere, or were called off";

    input.FingerDown(2, {830, 200});
    world.Frame();
    input.FingerUp(2, {830, 210});
    world.Frames(3);
    EXPECT_NEAR(Controls().Throttle(), 0.65f, 0.001f) << "a thumb that rolls on another button";

    input.FingerDown(2, {1100, 200});
    world.Frame();
    throttle.SetActive(false);
    input.FingerUp(2, {1100, 200});
    world.Frame();
    throttle.SetActive(true);
    input.FingerDown(2, {830, 600});
    world.Frame();
    input.FingerUp(2, {830, 600});
    world.Frames(3);
    EXPECT_NEAR(Controls().Throttle(), 0.65f, 0.001f) << "the finger of a throttle that was hidden";
}

TEST_F(FlightControlsTest, ThrottlesFollowThePlayerIntoHisNextAircraft) {
    SceneObject& control = Show("ui/battle/controls/ThroletteArrows");
    const Ref<Unit> wreck = &player;
    player.EventsManager().Die(player);
    LogCapture log;
    world.Frames(5);
    if (wreck) wreck->EventsManager().Destroy(*wreck);
    world.Frames(5);
    Unit& next = Fly(500, UnitControlType::AircraftUser);
    EXPECT_EQ(next.Parts().InputController->Throttle(), 1);
    EXPECT_TRUE(control.IsActive());
    EXPECT_FALSE(log.Has(LogLevel::Error, "")) << "nobody minds the time between";
}

TEST_F(FlightControlsTest, StickAndPedalsSteerAsTheSettingsWantIt) {
    using enum ControlSettingType;
    ControlSettings::SaveSettingValue(ControlType, 1);
    ControlSettings::SaveSettingValue(FixedStick, 0);
    SceneObject& panel = Show("ui/battle/controls/StickControlPanel");
    InputHandler& handler = *panel.Get<InputHandler>();
    input.FingerDown(1, {200, 200});
    world.Frame();
    input.FingerMove(1, {254, 146});
    world.Frames(2);
    EXPECT_FLOAT_EQ(Stick(player).Roll, 0.5f);
    EXPECT_FLOAT_EQ(Stick(player).Pitch, -0.5f);

    ControlSettings::SaveSettingValue(InverseAxisY, 1);
    handler.Reinit();
    panel.FindBelow("RightYaw")->Get<ButtonState>()->OnPointerDown({});
    world.Frames(2);
    EXPECT_FLOAT_EQ(Stick(player).Roll, 0.5f);
    EXPECT_FLOAT_EQ(Stick(player).Pitch, 0.5f);
    EXPECT_EQ(Stick(player).Yaw, 1);
    panel.FindBelow("LeftYaw")->Get<ButtonState>()->OnPointerDown({});
    world.Frames(2);
    EXPECT_EQ(Stick(player).Yaw, 0) << "both";

    EXPECT_TRUE(handler.Background()->IsActive());
    ControlSettings::SaveSettingValue(FixedStick, 1);
    ControlSettings::SaveSettingValue(VisibleStick, 0);
    handler.Reinit();
    world.Frames(2);
    EXPECT_FLOAT_EQ(Stick(player).Roll, 0.5f) << "it steers unseen";
    EXPECT_FALSE(handler.Background()->IsActive() || panel.FindBelow("Knob")->IsActive());

    ControlSettings::SaveSettingValue(GyroControl, 1);
    ControlSettings::SaveSettingValue(GyroCombineWithSticks, 0);
    handler.Reinit();
    world.Frames(2);
    EXPECT_EQ(Stick(player).Roll, 0) << "only the tilt steers";

    const float left = Rect::Of(*panel.FindBelow("Stick")).AnchorMin().x;
    ControlSettings::SaveSettingValue(RightSideControl, 1);
    handler.Reinit();
    handler.Reinit();
    EXPECT_FLOAT_EQ(Rect::Of(*panel.FindBelow("Stick")).AnchorMax().x, 1 - left) << "stays on the right";
}

TEST_F(FlightControlsTest, TheStickOfANewBattleHasTheStoredAxes) {
    using enum ControlSettingType;
    ControlSettings::SaveSettingValue(ControlType, 1);
    ControlSettings::SaveSettingValue(FixedStick, 0);
    for (auto [invertsX, invertsY] : {std::pair(true, false), {false, true}, {true, true}, {false, false}}) {
        ControlSettings::SaveSettingValue(InverseAxisX, invertsX);
        ControlSettings::SaveSettingValue(InverseAxisY, invertsY);
        SceneObject& panel = Show("ui/battle/controls/StickControlPanel");
        input.FingerDown(1, {200, 200});
        world.Frame();
        input.FingerMove(1, {254, 146});
        world.Frames(2);
        EXPECT_FLOAT_EQ(Stick(player).Roll, invertsX ? -0.5f : 0.5f);
        EXPECT_FLOAT_EQ(Stick(player).Pitch, invertsY ? 0.5f : -0.5f);
        input.FingerUp(1, {254, 146});
        world.Frames(2);
        panel.Destroy();
        world.Frame();
    }
}

TEST_F(FlightControlsTest, SensitivityChangesWhatHalfTheWayDoesButNotTheWholeWay) {
    using enum ControlSettingType;
    ControlSettings::SaveSettingValue(ControlType, 1);
    ControlSettings::SaveSettingValue(FixedStick, 0);
    for (auto [sensitivity, atHalf] : {std::pair(0.0f, 0.35f), {0.5f, 0.5f}, {1.0f, 0.66f}}) {
        ControlSettings::SaveSettingValue(Sensivity, sensitivity);
        SceneObject& panel = Show("ui/battle/controls/StickControlPanel");
        input.FingerDown(1, {200, 200});
        world.Frame();
        input.FingerMove(1, {146, 308});
        world.Frames(2);
        EXPECT_NEAR(Stick(player).Roll, -atHalf, 0.01f) << sensitivity;
        EXPECT_NEAR(Stick(player).Pitch, 1, 0.001f) << sensitivity;
        input.FingerUp(1, {146, 308});
        world.Frames(2);
        panel.Destroy();
        world.Frame();
    }
}

TEST_F(FlightControlsTest, TheViewStickAppearsForOneLook) {
    SceneObject& panel = Show("ui/battle/controls/ViewStick");
    CanvasGroup &button = *panel.FindChild("Button")->Get<CanvasGroup>(),
                &stick = *panel.FindChild("Stick")->Get<CanvasGroup>();
    const auto look = [&] {
        input.FingerDown(1, {900, 300});
        world.Frame();
        input.FingerMove(1, {900, 400});
        world.Frames(2);
        const float view = Stick(player).View.y;
        input.FingerUp(1, {900, 400});
        world.Frames(2);
        return view;
    };
    EXPECT_EQ(look(), 0) << "it isn't there yet";
    panel.FindChild("Button")->Get<Button>()->Click();
    EXPECT_EQ(stick.Alpha(), 1);
    EXPECT_EQ(button.Alpha(), 0);
    EXPECT_GT(look(), 0.5f);
    EXPECT_EQ(stick.Alpha(), 0);
    EXPECT_EQ(button.Alpha(), 1);
    EXPECT_EQ(Stick(player).View, Vector2(0));
}

TEST_F(FlightControlsTest, ControlsThatAreSwitchedOffLetGoOfTheAircraft) {
    SceneObject* const panels[] = {&Show("ui/battle/controls/StickControlPanel"), &Show("ui/battle/controls/ViewStick"),
                                   &Show("ui/battle/controls/ThroletteArrows")};
    panels[1]->FindChild("Button")->Get<Button>()->Click();
    input.FingerDown(1, {200, 200});
    input.FingerDown(2, {900, 300});
    panels[2]->FindChild("ArrowDown")->Get<PushButton>()->OnPointerDown({});
    world.Frame();
    input.FingerMove(1, {300, 300});
    input.FingerMove(2, {900, 400});
    world.Frames(2);
    const auto isHeld = [&] {
        const FlightInputData& held = Stick(player);
        return std::array{held.Roll != 0, held.Pitch != 0, held.View != Vector2(0), held.AirBrakes};
    };
    ASSERT_EQ(isHeld(), (std::array{true, true, true, true}));
    for (SceneObject* panel : panels) panel->SetActive(false);
    world.Frame();
    EXPECT_EQ(isHeld(), (std::array<bool, 4>()));

    panels[2]->SetActive(true);
    panels[2]->FindChild("ArrowDown")->Get<PushButton>()->OnPointerUp({});
    world.Frame();
    panels[2]->SetActive(false);
    world.Frames(2);
    EXPECT_EQ(Stick(player).Throttle, 1) << "as while he chooses a weapon";
}

TEST_F(FlightControlsTest, TheDisplayWearsThePlayersColours) {
    viewSettings.HudPresets = {{}, {.MainColor = {0, 1, 0, 1}, .DangerColor = {1, 0, 0, 0.5f}}};
    SceneObject& model = world.Create("Display", &canvas.Object());
    model.Add<Image>().SetColor({1, 1, 1, 0.5f});
    auto& element = model.Add<UiCustomElement>();
    element.OnValidate();
    element.Init(viewSettings);
    EXPECT_EQ(model.Get<Image>()->GetColor(), (Color{0, 1, 0, 0.5f})) << "the usual ones are the second";
    EXPECT_EQ(element.Preset().DangerColor.a, 0.5f);

    for (int unknown : {2, -1}) {
        GraphicSettings::SaveSettingValue(GraphicSettingsType::HUDColor, unknown);
        LogCapture log;
        for (int i = 0; i < 2; i++) element.Init(viewSettings);
        EXPECT_EQ(&element.Preset(), &viewSettings.HudPresets[1]);
        EXPECT_EQ(log.Count(LogLevel::Error), 1);
    }
}

}  // namespace
}  // namespace Corvane::Falvora
