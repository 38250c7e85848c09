#include <cstdlib>

#include <gtest/gtest.h>

/// Graphics and sound drivers stay in memory once loaded. Otherwise the leak check, which runs at the very end,
/// takes what they keep for lost, and can't name them.
extern "C" int dlclose(void*) { return 0; }

/// Tests run without display and sound card, and many at once, also when somebody starts the program by hand.
int main(int argumentCount, char** arguments) {
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("LP_NUM_THREADS", "1", 0);
    testing::InitGoogleTest(&argumentCount, arguments);
    return RUN_ALL_TESTS();
}
