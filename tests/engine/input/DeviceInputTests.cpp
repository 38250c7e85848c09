#include "engine/input/DeviceInput.h"

#include <SDL2/SDL.h>  // to raise the system's own events
#include <gtest/gtest.h>

#include "tests/TestWorld.h"

namespace Kite {
namespace {

TEST(DeviceInput, TheWindowsEventsArriveInScreenPixels) {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) GTEST_SKIP() << SDL_GetError();
    SDL_Window* window = SDL_CreateWindow("", 0, 0, 640, 400, 0);
    {
        TestWorld world;
        Input& input = world.AddPart<Input>(std::make_unique<DeviceInput>());
        world.Frame();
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
    SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

}  // namespace
}  // namespace Kite
