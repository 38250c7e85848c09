#include <cstdlib>
#include <filesystem>

#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "tests/ExpectExceptions.h"

/// Graphics and sound drivers stay in memory once loaded. Otherwise the leak check, which runs at the very end,
/// takes what they keep for lost, and can't name them.
extern "C" int dlclose(void*) {
    return 0;
}

namespace {

/// The engine catches what a callback throws and goes on; a test must not stay green over it.
class ExceptionWatch : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { Kite::ExpectsExceptions = false; }

    Kite::Log::Listening _listening{[](const Kite::LogLine& line) {
        if (line.isException && !Kite::ExpectsExceptions) ADD_FAILURE() << "Nobody expected this: " << line.text;
    }};
};

}  // namespace

/// Tests run without display and sound card, and many at once, also when somebody starts the program by hand.
int main(int argumentCount, char** arguments) {
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("LP_NUM_THREADS", "1", 0);
    std::filesystem::current_path(KITE_SOURCE_DIR);  // tests name files from the root of the repo
    Kite::Log::ShowFrom(Kite::LogLevel::Warning);
    testing::InitGoogleTest(&argumentCount, arguments);
    testing::UnitTest::GetInstance()->listeners().Append(new ExceptionWatch);  // which GoogleTest owns
    return RUN_ALL_TESTS();
}
