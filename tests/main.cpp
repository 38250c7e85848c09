#include <cstdlib>

#include <gtest/gtest.h>

/// Tests run without display and sound card, and many at once, also when somebody starts the program by hand.
int main(int argumentCount, char** arguments) {
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("LP_NUM_THREADS", "1", 0);
    testing::InitGoogleTest(&argumentCount, arguments);
    return RUN_ALL_TESTS();
}
