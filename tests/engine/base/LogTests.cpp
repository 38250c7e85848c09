/*
 * Checks how Log hands lines to its listeners, each of which hears them for as long as its object
 * lives. Listeners may write lines, end themselves or others, or throw while being called, and
 * none of this may disturb the delivery to the rest. The last test covers the names and texts of
 * errors.
 */
#include "engine/base/Log.h"

#include <memory>
#include <stdexcept>

#include <gtest/gtest.h>

#include "engine/base/Errors.h"

using namespace Kite;

TEST(Log, ListenersHearEveryLineWhileTheyLive) {
    Log::Information("before");
    {
        LogCapture capture;
        Log::Warning("low fuel");
        Log::Error("engine lost");
        ASSERT_EQ(capture.Lines().size(), 2u);
        EXPECT_TRUE(capture.Has(LogLevel::Warning, "fuel"));
        EXPECT_FALSE(capture.Has(LogLevel::Error, "fuel"));
        EXPECT_EQ(capture.Count(LogLevel::Error), 1);
    }
    Log::Information("after");
}

TEST(Log, ALineWrittenByAListenerReachesOnlyTheOthers) {
    LogCapture capture;
    int heard = 0;
    Log::Listening reporter([&](const LogLine&) {
        heard++;
        Log::Information("reported");
    });
    Log::Error("lost");
    // If the listener heard its own line, it would write the next one and never finish.
    EXPECT_EQ(heard, 1);
    EXPECT_TRUE(capture.Has(LogLevel::Error, "lost"));
}

TEST(Log, AListenerMayEndItselfAndOthersWhileItIsCalled) {
    std::unique_ptr<Log::Listening> first, second;
    int heard = 0;
    first = std::make_unique<Log::Listening>([&](const LogLine&) {
        heard++;
        // The second listener ends before its turn and must not hear even the current line. Then
        // the first destroys itself while its own function is still running. Only one call is
        // counted over both lines.
        second.reset();
        first.reset();
    });
    second = std::make_unique<Log::Listening>([&](const LogLine&) { heard++; });
    Log::Information("first");
    Log::Information("second");
    EXPECT_EQ(heard, 1);
}

TEST(Log, AListenerThatFailsDisturbsNobody) {
    int tries = 0;
    Log::Listening broken([&](const LogLine&) {
        tries++;
        throw std::runtime_error("broken");
    });
    // Added after the broken listener, it still gets both lines; the broken one stays and is tried
    // again.
    LogCapture capture;
    Log::Information("first");
    Log::Information("second");
    EXPECT_EQ(tries, 2);
    EXPECT_EQ(capture.Lines().size(), 2u);
}

TEST(Errors, NameTheirKindAndWhatWasRefused) {
    ArgumentOutOfRangeError error("slot", "7");
    EXPECT_STREQ(KindOf(error), "ArgumentOutOfRangeException");
    EXPECT_STREQ(error.what(),
                 "Specified argument was out of the range of valid values. Parameter name: slot Actual value was 7.");
    // An exception that is not one of the engine's own gets the general name.
    EXPECT_STREQ(KindOf(std::out_of_range("x")), "Exception");
}
