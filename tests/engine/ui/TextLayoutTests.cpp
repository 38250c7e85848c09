/*
 * Lays out short texts with real fonts and checks sizes, line counts, caret places and drawn
 * indices, then tests the marks inside a text without any font. The layout tests go through Lay,
 * which returns a finished TextLayout, and share one font that is loaded before the first of them
 * and let go after the last. Expected sizes are measured from other layouts instead of written
 * down, so they hold for whatever metrics the fonts have.
 */
#include <gtest/gtest.h>

#include "engine/ui/TextLayout.h"

namespace Kite {

class TextLayoutTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        _font = std::make_shared<Font>(
            std::vector<std::string>{"NotoSans-Regular.ttf", "NotoSansArabic-Regular.ttf", "wqy-microhei.ttc"});
    }
    static void TearDownTestSuite() { _font.reset(); }

    TextStyle Style(float size = 20) {
        TextStyle style;
        style.font = _font;
        style.size = size;
        return style;
    }
    // Without a box the text has no limit, so Size() is its natural size, which the tests use to
    // build tighter boxes.
    TextLayout Lay(std::string_view text, TextStyle style, Vector2 box = Vector2(TextLayout::Unlimited)) {
        TextLayout layout;
        layout.Lay(text, style, box);
        return layout;
    }

    static inline std::shared_ptr<Font> _font;
};

TEST_F(TextLayoutTest, EveryScriptOfTheGameHasItsLetters) {
    for (const char* text : {"Ready, café №1", "Взлёт разрешён", "إقلاع الطائرة", "起飞，飞行员！"}) {
        SCOPED_TRACE(text);
        auto shaped = _font->Shape(MarkedText::Plain(text).characters);
        ASSERT_FALSE(shaped->runs.empty());
        for (const auto& run : shaped->runs) {
            // Glyph 0 is what a font shows for a character it lacks, so this fails when none of
            // the listed fonts has the letter.
            for (const auto& glyph : run.glyphs) EXPECT_NE(glyph.index, 0u) << "character " << glyph.character;
        }
        DrawList2D list;
        Lay(text, Style()).Draw(list, Color{});
        // A glyph's quad takes six indices, so more than six glyphs must be drawn; the shortest
        // text has seven characters.
        EXPECT_GT(list.indices.size(), 6u * 6);
    }
}

TEST_F(TextLayoutTest, ArabicRunsLeftwardsAroundNumbersThatDoNot) {
    // alif, lam, blank, 2, 5, blank, ba
    TextLayout layout = Lay("ال 25 ب", Style());
    auto x = [&](std::size_t character) { return layout.CaretAt(character).x; };
    // The first letter's caret is at the right edge, and x(7), the place after the last letter, is
    // at the left one. Between them the digits 2 and 5 still run rightwards, hence x(3) < x(4).
    EXPECT_FLOAT_EQ(x(0), layout.Size().x);
    EXPECT_GT(x(0), x(1));
    EXPECT_GT(x(1), x(3));
    EXPECT_LT(x(3), x(4));
    EXPECT_NEAR(x(7), 0, 0.01f);

    TextLayout twoLines = Lay("ال ال ال\nب", Style());
    // Character 9 is the first of the second line, after eight characters and the line break. Both
    // lines must start at the right edge although the second is much shorter.
    EXPECT_NEAR(twoLines.CaretAt(9).x, twoLines.CaretAt(0).x, 0.01f) << "lines begin below each other";

    TextLayout latin = Lay("ab", Style());
    EXPECT_LT(latin.CaretAt(0).x, latin.CaretAt(1).x);
    EXPECT_EQ(latin.CharacterAt(latin.CaretAt(1) + Vector2(1, 5)), 1u);
}

TEST_F(TextLayoutTest, LinesBreakBetweenWordsAndFitTheirBox) {
    struct Case {
        const char* text;
        float width;
        int lines;
    };
    float word = Lay("Launch", Style()).Size().x, sign = Lay("飞", Style()).Size().x;
    // A final line break opens an empty third line, and a word too wide for the box is broken
    // inside. The Chinese full stop may not begin a line, so it takes the sign before it along:
    // one sign, then sign and stop, then the last sign. An empty text still counts as one line.
    for (const Case& each : {Case{"Launch Launch Launch", word + 1, 3},
                             {"Launch Launch", word * 3, 1},
                             {"Launch", word, 1},
                             {"Launch\nLaunch\n", word, 3},
                             {"LaunchLaunch", word + 1, 2},
                             {"飞飞飞飞", sign * 2 + 1, 2},
                             {"飞飞。飞", sign * 2 + 1, 3},
                             {"", 10, 1}}) {
        SCOPED_TRACE(each.text);
        TextLayout layout = Lay(each.text, Style(), {each.width, 500});
        EXPECT_EQ(layout.LineCount(), each.lines);
        EXPECT_LE(layout.Size().x, each.width + 0.1f);
    }
}

TEST_F(TextLayoutTest, AShrinkingTextTakesTheLargestSizeThatFits) {
    TextStyle style = Style(40);
    style.smallestSize = 10;
    Vector2 half = Lay("Afterburner", Style(20)).Size();
    // The box is one unit larger than the text at size 20, so 20 fits and 21 would be too wide.
    float fitted = Lay("Afterburner", style, half + Vector2(1)).FontSize();
    EXPECT_EQ(fitted, 20);
    // When even the smallest size is too big, the text keeps that size and overflows; a huge box
    // doesn't enlarge it beyond the style's own size.
    EXPECT_EQ(Lay("Afterburner", style, {5, 5}).FontSize(), 10);
    EXPECT_EQ(Lay("Afterburner", style, {900, 900}).FontSize(), 40);
}

TEST_F(TextLayoutTest, AlignmentMovesTheLinesInsideTheBox) {
    TextStyle style = Style();
    style.align = HorizontalAlign::Right;
    style.verticalAlign = VerticalAlign::Bottom;
    TextLayout corner = Lay("Go", style, {300, 100});
    // The caret after the last letter touches the right edge, and y counts upwards, so a text at
    // the bottom starts at 0.
    EXPECT_NEAR(corner.CaretAt(2).x, 300, 0.01f);
    EXPECT_NEAR(corner.CaretAt(0).y, 0, 0.01f);
    style.align = HorizontalAlign::Center;
    style.verticalAlign = VerticalAlign::Middle;
    TextLayout middle = Lay("Go", style, {300, 100});
    // Equal gaps on both sides make the left and right ends add up to the width of the box,
    // whatever the width of the text.
    EXPECT_NEAR(middle.CaretAt(0).x + middle.CaretAt(2).x, 300, 0.01f);
    EXPECT_NEAR(middle.CaretAt(0).y * 2 + middle.CaretHeight(), 100, 0.01f);
}

TEST_F(TextLayoutTest, HiddenCharactersKeepTheirPlacesUnseen) {
    const std::string text = "Жди <color=red><size=30>here</size></color>!", hidden = HideCharacters(text);
    // Equal sizes show that the size mark still works in the hidden text, so nothing jumps when
    // the letters appear.
    EXPECT_EQ(Lay(hidden, Style()).Size(), Lay(text, Style()).Size());
    DrawList2D drawn;
    Lay(hidden, Style()).Draw(drawn, Color{}, {.width = 2});
    EXPECT_TRUE(drawn.indices.empty());
}

TEST(TextMarkup, KnownMarksStyleAndEverythingElseIsText) {
    struct Case {
        const char* text;
        std::u32string shown;
        std::size_t from;
        const char* color;
        float size;
    };
    // Marks may be quoted, nested or left open to the end of the text. Unknown names, an unknown
    // colour, a negative size and a mark without its closing bracket stay in the text as written.
    for (const Case& each :
         {Case{"a<color=#1de9b6>b</color>", U"ab", 1, "#1de9b6", 0},
          {"<color='#f3b52f'>b</color>", U"b", 0, "#f3b52f", 0},
          {"<color=\"orange\">b", U"b", 0, "orange", 0},
          {"<size=30>b</size>", U"b", 0, nullptr, 30},
          {"<color=red><size=9>b</size></color>", U"b", 0, "red", 9},
          {"<b>x</b> 1 < 2 <color=nosuch> <size=-4>", U"<b>x</b> 1 < 2 <color=nosuch> <size=-4>", 0, nullptr, 0},
          {"<color=red", U"<color=red", 0, nullptr, 0}}) {
        SCOPED_TRACE(each.text);
        MarkedText marked = MarkedText::Parse(each.text);
        EXPECT_EQ(marked.characters, each.shown);
        // Finds the last style that begins at or before the wanted character, which is the one in
        // force there; this relies on styles being in the order of their beginnings.
        const MarkedText::Style* style = &marked.styles.front();
        for (const auto& other : marked.styles) {
            if (other.from <= each.from) style = &other;
        }
        EXPECT_EQ(style->color, each.color ? ParseColor(each.color) : std::nullopt);
        EXPECT_EQ(style->size, each.size);
        EXPECT_EQ(CountShownCharacters(each.text), each.shown.size());
    }
    // Both bytes are invalid UTF-8, the second being a lead byte with nothing after it, and each
    // becomes one replacement character.
    EXPECT_EQ(MarkedText::Plain("a\xff\xc3").characters, U"a\xfffd\xfffd");
}

TEST(TextMarkup, TypingKeepsMarksWhole) {
    std::string text = "Ж<color=red>ab</color>c";
    EXPECT_EQ(FirstShownCharacters(text, 0), "");
    // Marks don't count as characters: the two shown ones are Ж and a, and the opening mark
    // between them is kept whole. A count past the end gives the full text.
    EXPECT_EQ(FirstShownCharacters(text, 2), "Ж<color=red>a");
    EXPECT_EQ(FirstShownCharacters(text, 99), text);
}

}  // namespace Kite
