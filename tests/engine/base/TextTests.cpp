#include "engine/base/Text.h"

#include <gtest/gtest.h>

#include <limits>

using namespace Kite;

TEST(Text, EveryScriptSurvivesTheWayThroughCodePoints) {
    std::string text = "aß Жук 飞机 طائرة \U0001F6E9";
    EXPECT_EQ(ToUtf8(ToCodePoints(text)), text);
    EXPECT_EQ(Utf16Length("飞机\U0001F6E9"), 4);
    EXPECT_EQ(ToUpper("café жук ελλάδα 飞机 İı"), "CAFÉ ЖУК ΕΛΛΆΔΑ 飞机 İI");
    EXPECT_EQ(ToLower("CAFÉ ЖУК"), "café жук");
}

TEST(Text, InvalidBytesReadAsTheReplacementCharacter) {
    // cut short, overlong, half of a pair, beyond the last code point, a lone continuation
    for (std::string_view bad :
         {"\xE9\xA3", "\xC0\x80", "\xE0\x80\x80", "\xED\xA0\x80", "\xF4\x90\x80\x80", "\x80", "\xFF"}) {
        std::u32string read = ToCodePoints(std::string(bad) + "a");
        EXPECT_EQ(read.front(), 0xFFFDu);
        EXPECT_EQ(read.back(), U'a');
    }
}

TEST(Text, NumbersAreWrittenForPeople) {
    EXPECT_EQ(NumberText(0.1f), "0.1");
    EXPECT_EQ(NumberText(100.0f), "100");
    struct {
        double value;
        int decimals;
        const char* text;
    } fixed[] = {{2.5, 0, "3"},      {-2.5, 0, "-3"},   {2.675, 2, "2.68"},
                 {0.05, 1, "0.1"},   {-0.04, 1, "0.0"}, {9.96, 1, "10.0"},
                 {999.5, 0, "1000"}, {7, 2, "7.00"},    {1e21, 0, "1000000000000000000000"}};
    for (auto& c : fixed) EXPECT_EQ(FixedText(c.value, c.decimals), c.text);
    EXPECT_EQ(FixedText(1.15f, 1), "1.2");

    EXPECT_EQ(ParseNumber<float>(" 0.5 "), 0.5f);
    EXPECT_EQ(ParseNumber<int32_t>("-7"), -7);
    for (const char* bad : {"0,5", "", "1e999", "nan", "5 5"}) EXPECT_EQ(ParseNumber<double>(bad), std::nullopt) << bad;
    EXPECT_EQ(ParseNumber<int32_t>("3000000000"), std::nullopt);
    EXPECT_EQ(ParseBool(" TRUE "), true);
    EXPECT_EQ(ParseBool("yes"), std::nullopt);
}

TEST(Text, NumberFormats) {
    struct {
        TextArgument value;
        const char* format;
        const char* text;
    } cases[] = {{7, "D2", "07"},
                 {-7, "d3", "-007"},
                 {std::numeric_limits<int64_t>::min(), "D", "-9223372036854775808"},
                 {10, "X2", "0A"},
                 {255, "x2", "ff"},
                 {1.25f, "F1", "1.3"},
                 {3, "f0", "3"},
                 {1234567, "# ##0", "1234 567"},
                 {1234, "# ##0", "1 234"},
                 {999, "# ##0", " 999"},
                 {0, "# ##0", " 0"},
                 {-1234, "# ##0", "-1 234"},
                 {59.97, "0.0", "60.0"},
                 {12.3456, "0000.000", "0012.346"},
                 {12345.6, "0000.000", "12345.600"},
                 {0.5, "0.##", "0.5"},
                 {2, "0.##", "2"},
                 {2.5, "D2", "2.5"},
                 {2, "wrong", "2"},
                 {"text", "D2", "text"}};
    for (auto& c : cases) EXPECT_EQ(FormatNumber(c.value, c.format), c.text) << c.format;
}

TEST(Text, ABadPlaceholderStaysAsItIsWritten) {
    struct {
        const char* format;
        const char* text;
    } cases[] = {{"{0} of {1:d2}", "3 of 07"},   {"{1}{0}{1}", "737"},   {"{2} left", "{2} left"},
                 {"{x} {-1} {}", "{x} {-1} {}"}, {"{{0}} {0}", "{0} 3"}, {"open {0", "open {0"},
                 {"a } b { {0}", "a } b { 3"},   {"{0:}", "3"},          {"", ""}};
    for (auto& c : cases) EXPECT_EQ(FormatText(c.format, 3, 7), c.text);
    EXPECT_EQ(FormatText("{0} {1} {2}", std::string("a"), true, 0.1f), "a True 0.1");
}
