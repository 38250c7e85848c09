#include "engine/input/DeviceInput.h"

#include <SDL2/SDL.h>  // to raise the system's own events
#include <gtest/gtest.h>

#include "tests/TestWorld.h"

namespace Kite {
namespace {

/// A window of 640 x 400 that nobody sees.
struct DeviceInputTest : testing::Test {
    struct Screen {
        Screen() {
            SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
            SDL_InitSubSystem(SDL_INIT_VIDEO);
            window = SDL_CreateWindow("", 0, 0, 640, 400, 0);
        }
        ~Screen() {
            SDL_DestroyWindow(window);
            SDL_QuitSubSystem(SDL_INIT_VIDEO);
        }
        SDL_Window* window;
    };

    void SetUp() override {
        if (!screen.window) GTEST_SKIP() << SDL_GetError();
        world.Frame();
    }

    void SteerByLeftStick() {
        ControlMap controls;
        controls.axes.emplace_back();
        controls.axes[0].name = "Horizontal";
        controls.axes[0].gamepad = {{GamepadAxis::LeftX}};
        input.SetControls(controls);
    }

    Screen screen;
    TestWorld world;
    Input& input = world.AddPart<Input>(std::make_unique<DeviceInput>());
};

TEST_F(DeviceInputTest, TheWindowsEventsArriveInScreenPixels) {
    EXPECT_EQ(input.ScreenSize(), Vector2(640, 400));

    SDL_Event event{};
    event.type = SDL_FINGERDOWN;
    event.tfinger.fingerId = 12345678901;
    event.tfinger.x = 0.25f;
    event.tfinger.y = 0.25f;
    SDL_PushEvent(&event);
    event = {};
    event.type = SDL_KEYDOWN;
    event.key.keysym.scancode = SDL_SCANCODE_AC_BACK;
    SDL_PushEvent(&event);
    event = {};
    event.type = SDL_MOUSEMOTION;
    event.motion.x = 10;
    event.motion.y = 390;
    event.motion.yrel = -5;
    SDL_PushEvent(&event);
    event = {};
    event.type = SDL_QUIT;
    SDL_PushEvent(&event);
    world.Frame();
    ASSERT_EQ(input.Touches().size(), 1u);
    EXPECT_EQ(input.Touches()[0].position, Vector2(160, 300));
    EXPECT_TRUE(input.TakeBack());
    EXPECT_EQ(input.PointerPosition(), Vector2(10, 10));
    EXPECT_EQ(input.MouseMovement(), Vector2(0, 5));
    EXPECT_EQ(input.Notices(), std::vector{AppNotice::Quit});
}

TEST_F(DeviceInputTest, AMouseThatHasNotMovedYetClicksAndTurnsItsWheelWhereItRests) {
    SDL_Event event{};
    event.type = SDL_MOUSEWHEEL;
    event.wheel.mouseX = 600;
    event.wheel.mouseY = 100;
    SDL_PushEvent(&event);
    world.Frame();
    EXPECT_EQ(input.PointerPosition(), Vector2(600, 300));

    event = {};
    event.type = SDL_MOUSEBUTTONDOWN;
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = 10;
    event.button.y = 390;
    SDL_PushEvent(&event);
    world.Frame();
    ASSERT_EQ(input.Touches().size(), 1u);
    EXPECT_EQ(input.Touches()[0].position, Vector2(10, 10));
}

TEST_F(DeviceInputTest, PlusAndMinusAreFoundOnEveryKeyboard) {
    const struct {
        SDL_Keysym pressed;
        Key key;
    } cases[] = {{{SDL_SCANCODE_EQUALS, SDLK_EQUALS, 0, 0}, Key::Equals},  // American
                 {{SDL_SCANCODE_MINUS, SDLK_MINUS, 0, 0}, Key::Minus},
                 {{SDL_SCANCODE_SLASH, SDLK_SLASH, 0, 0}, Key::Slash},
                 {{SDL_SCANCODE_RIGHTBRACKET, SDLK_PLUS, 0, 0}, Key::Equals},  // German
                 {{SDL_SCANCODE_SLASH, SDLK_MINUS, 0, 0}, Key::Minus},
                 {{SDL_SCANCODE_MINUS, SDLK_PLUS, 0, 0}, Key::Equals},  // Swedish
                 {{SDL_SCANCODE_6, SDLK_MINUS, 0, 0}, Key::Digit6}};    // French
    for (const auto& [pressed, key] : cases) {
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.keysym = pressed;
        SDL_PushEvent(&event);
        world.Frame();
        EXPECT_TRUE(input.IsHeld(key)) << int(key);
        event.type = SDL_KEYUP;
        SDL_PushEvent(&event);
        world.Frame();
        EXPECT_FALSE(input.IsHeld(key)) << int(key);
    }
}

TEST_F(DeviceInputTest, AGamepadThatTremblesOnTheTableTakesTheStickFromNobody) {
    SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");
    SDL_Joystick* pads[2];
    for (SDL_Joystick*& pad : pads) {
        pad = SDL_JoystickOpen(SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, 6, 15, 0));
        if (!pad) GTEST_SKIP() << SDL_GetError();
    }
    SteerByLeftStick();
    world.Frame();
    const std::pair<int, Sint16> moves[] = {{0, 32767}, {1, 200}, {1, -300}};
    for (auto [pad, value] : moves) {
        SDL_JoystickSetVirtualAxis(pads[pad], SDL_CONTROLLER_AXIS_LEFTX, value);
        world.Frame();
        EXPECT_EQ(input.Axis("Horizontal"), 1) << value;
    }
    SDL_JoystickSetVirtualAxis(pads[0], SDL_CONTROLLER_AXIS_LEFTX, 0);
    world.Frame();
    EXPECT_EQ(input.Axis("Horizontal"), 0);
}

TEST_F(DeviceInputTest, AStickThatIsHeldCountsAgainWhenTheWindowHasTheFocusBack) {
    SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");
    SDL_Joystick* pad = SDL_JoystickOpen(SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, 6, 15, 0));
    if (!pad) GTEST_SKIP() << SDL_GetError();
    SteerByLeftStick();
    world.Frame();
    SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_LEFTX, 32767);
    world.Frame();
    for (auto [change, expected] : {std::pair(SDL_WINDOWEVENT_FOCUS_LOST, 0), {SDL_WINDOWEVENT_FOCUS_GAINED, 1}}) {
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = Uint8(change);
        SDL_PushEvent(&event);
        world.Frames(2);
        EXPECT_EQ(input.Axis("Horizontal"), expected);
    }
}

}  // namespace
}  // namespace Kite
