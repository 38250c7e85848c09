/*
 * Checks DateTime and TimeSpan in a chosen time zone, which an InTimeZone object sets for its
 * scope. A DateTime is either local or UTC; comparing and subtracting go by the moment and not by
 * what the clock shows. Conversions, the binary form and parsing must therefore keep that moment,
 * also across a change of the clocks.
 */
#include "engine/base/DateTime.h"

#include <gtest/gtest.h>

#include "engine/base/Errors.h"
#include "tests/InTimeZone.h"

using namespace Kite;

TEST(DateTime, LocalAndUtcAreTheSameMoment) {
    InTimeZone zone(Berlin);
    DateTime winter(2026, 12, 26, 18, 30), summer(2026, 7, 1, 18, 30);
    EXPECT_EQ(winter.ToUtc().ToText("yyyy-MM-dd HH:mm"), "2026-12-26 17:30");
    EXPECT_EQ(summer.ToUtc().ToText("yyyy-MM-dd HH:mm"), "2026-07-01 16:30");
    EXPECT_EQ(winter, winter.ToUtc());
    EXPECT_LT(winter.ToUtc(), winter + TimeSpan::FromSeconds(1));
    EXPECT_EQ(summer.ToUtc().ToLocal().Ticks(), summer.Ticks());
    // The clocks in Berlin go back on this day, so it has 25 hours.
    EXPECT_EQ(DateTime(2026, 10, 26) - DateTime(2026, 10, 25), TimeSpan::FromHours(25));

    EXPECT_EQ(DateTime::FromUnixSeconds(1'600'000'000).ToLocal().ToUnixSeconds(), 1'600'000'000);
    EXPECT_EQ(DateTime::FromUnixSeconds(1'600'000'000.5).ToText("yyyy-MM-dd HH:mm:ss"), "2020-09-13 12:26:40");
    for (int64_t seconds = 1'792'880'000; seconds < 1'792'900'000; seconds += 600) {  // the clocks go back in between
        // One hour shows twice on the local clock. A local time must still know which of the two
        // it is, or some of these would come back an hour off.
        EXPECT_EQ(DateTime::FromUnixSeconds(double(seconds)).ToLocal().ToUnixSeconds(), seconds);
    }
}

TEST(DateTime, TheBinaryFormKeepsTheMomentThroughAChangeOfZone) {
    int64_t local, utc;
    {
        InTimeZone zone(Berlin);
        local = DateTime(2026, 12, 26, 18, 30).ToBinary();
        // The last argument marks the time as UTC.
        utc = DateTime(2026, 12, 26, 18, 30, 0, true).ToBinary();
    }
    // In this notation a plus lies west of Greenwich: five hours behind UTC. 18:30 in Berlin is
    // 17:30 UTC and so 12:30 here, while the UTC value keeps its 18:30.
    InTimeZone zone("XST+5");
    EXPECT_EQ(DateTime::FromBinary(local).ToText("d.M.yyyy H:mm"), "26.12.2026 12:30");
    EXPECT_FALSE(DateTime::FromBinary(local).IsUtc());
    EXPECT_EQ(DateTime::FromBinary(utc).ToText("d.M.yyyy H:mm"), "26.12.2026 18:30");
    EXPECT_TRUE(DateTime::FromBinary(utc).IsUtc());
    // Numbers out of range end up in year 1 or 9999 instead of throwing.
    EXPECT_EQ(DateTime::FromBinary(INT64_MAX).Year(), 9999);  // whatever a stored text may hold
    EXPECT_EQ(DateTime::FromBinary(-1).Year(), 1);
    EXPECT_EQ(DateTime::FromUnixSeconds(1e300).Year(), 9999);
}

TEST(DateTime, ReadsIsoTexts) {
    InTimeZone zone(Berlin);
    struct {
        const char* text;
        const char* utc;
    } good[] = {{"2026-12-26T18:30:05Z", "2026-12-26 18:30:05"},
                {"2026-12-26T18:30:05.1234567+02:00", "2026-12-26 16:30:05"},
                {"2026-12-26 18:30:05", "2026-12-26 17:30:05"},
                {"2026-12-26T23:30-0100", "2026-12-27 00:30:00"},
                {"2024-02-29", "2024-02-28 23:00:00"}};
    for (auto& c : good) {
        auto time = DateTime::Parse(c.text);
        ASSERT_TRUE(time) << c.text;
        EXPECT_EQ(time->ToUtc().ToText("yyyy-MM-dd HH:mm:ss"), c.utc);
    }
    // A tick is a ten-millionth of a second, so seven decimals are kept in full.
    EXPECT_EQ(DateTime::Parse("2026-12-26T00:00:00.1234567Z")->TimeOfDay().Ticks(), 1234567);
    for (const char* bad : {"", "2026", "2023-02-29", "2026-13-01", "2026-12-26T", "2026-12-26T25:00",
                            "2026-12-26T10:00:00.Z", "2026-12-26 10:00 pm", "26.12.2026", "0000-01-01"}) {
        EXPECT_FALSE(DateTime::Parse(bad)) << bad;
    }
    EXPECT_THROW(DateTime(2026, 2, 30), ArgumentOutOfRangeError);
}

TEST(TimeSpan, SplitsLikeAClock) {
    // 86400 + 3600 + 60 + 1: one of each part.
    TimeSpan span = TimeSpan::FromSeconds(90061);
    EXPECT_EQ(span.Days(), 1);
    EXPECT_EQ(span.Hours(), 1);
    EXPECT_EQ(span.Minutes(), 1);
    EXPECT_EQ(span.Seconds(), 1);
    EXPECT_EQ((-span).Seconds(), -1);
    EXPECT_EQ(DateTime(2026, 12, 27) - DateTime(2026, 12, 26, 12), TimeSpan::FromHours(12));
}
