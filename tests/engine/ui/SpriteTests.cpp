/*
 * Writes small drawings as XML files into a folder, loads them through Assets and reads the result
 * back as letters sampled from the texture. One test checks how drawings that use each other are
 * placed, coloured and clipped, the other what is logged for drawings that can't be loaded.
 */
#include <fstream>

#include "engine/base/Log.h"
#include "engine/ui/Sprite.h"
#include "tests/TemporaryFolder.h"

namespace Kite {
namespace {

struct SpriteTest : FolderTest {
    void Write(const std::string& name, const std::string& shapes) {
        std::ofstream(folder / (name + ".xml")) << "<Sprite size='16 16'>" << shapes << "</Sprite>";
    }
    /// Every other unit of it: red, green, blue, white, or nothing.
    static std::string Letters(const Sprite& sprite, int y) {
        std::string row;
        for (int x = 1; x < 16; x += 2) {
            Color color = sprite.texture->Pixel(x * 2, y * 2);
            // The channels are cut to 0 or 1 and read as bits, so pure blue gives 4 and 'b', while
            // cyan gives 2 + 4 = 6 and '?'.
            row += color.a < 0.5f ? '.' : "?rg?b??w"[int(color.r) + 2 * int(color.g) + 4 * int(color.b)];
        }
        return row;
    }
};

TEST_F(SpriteTest, DrawingsArePlacedPaintedAndClipped) {
    Write("Top", "<Path color='paint1' data='M 0 0 H 16 V 8 H 0 Z'/>");
    Write("Right", "<Use sprite='Top' turn='90' paint1='paint2'/>");
    // Green is missing at height 12, where there is no red: a clipped drawing stays inside what
    // was painted before it. Blue, halved and centred on 4 12, covers 4 to 8 across, the third and
    // fourth letters.
    Write("Picture",
          "<Use sprite='Top' paint1='#ff0000'/>"
          "<Use sprite='Right' clipped='true' paint2='#00ff00'/>"
          "<Use sprite='Right' at='4 12' scale='0.5' paint2='#0000ff'/>");
    Assets assets(folder);
    auto picture = assets.Load<Sprite>("Picture");
    ASSERT_TRUE(picture);
    EXPECT_EQ(Letters(*picture, 4), "rrrrgggg");
    EXPECT_EQ(Letters(*picture, 12), "..bb....");
    EXPECT_EQ(Letters(*assets.Load<Sprite>("Right"), 12), "....wwww");
}

TEST_F(SpriteTest, ADrawingThatCannotBeUsedIsTold) {
    Write("Lost", "<Use sprite='Nowhere'/>");
    Write("Endless", "<Use sprite='Endless'/>");
    Assets assets(folder);
    LogCapture log;
    EXPECT_FALSE(assets.Load<Sprite>("Lost"));
    EXPECT_FALSE(assets.Load<Sprite>("Endless"));
    EXPECT_TRUE(log.Has(LogLevel::Error, "Lost.xml:1: There is no drawing \"Nowhere\""));
    EXPECT_TRUE(log.Has(LogLevel::Error, "in a circle"));
}

}  // namespace
}  // namespace Kite
