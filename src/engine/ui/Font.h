#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/Math.h"
#include "engine/ui/GlyphAtlas.h"

namespace Kite {

/// A line of text turned into letters, before it is broken to a width. All
/// measures are for size 1, so one shaping serves every size.
struct ShapedText {
    struct Glyph {
        std::uint32_t index;      // in its face
        std::uint32_t character;  // the first one that it stands for
        float advance;
        Vector2 offset;
    };
    /// Letters of one face and direction, from left to right.
    struct Run {
        std::uint8_t face;
        std::uint8_t level;  // odd: right to left
        std::uint32_t firstCharacter, endCharacter;
        std::vector<Glyph> glyphs;
    };

    std::vector<Run> runs;        // in reading order
    std::vector<float> advances;  // by character; letters that stand for several share their width
    bool isRightToLeft = false;
};

/// A family of letters: a first face, and others that lend the characters that it
/// lacks. The faces come from the system's font packages.
class Font {
public:
    /// Names of face files, wherever the font packages put them. A missing one is logged and left out.
    explicit Font(std::vector<std::string> faceFiles);
    ~Font();
    Font(const Font&) = delete;
    Font& operator=(const Font&) = delete;

    /// Above and below the base line, for size 1.
    float Ascent() const { return _ascent; }
    float Descent() const { return _descent; }

    /// Shapes one line (no line breaks in it). Recent ones are kept.
    std::shared_ptr<const ShapedText> Shape(std::u32string_view line);

    /// The font library's own handle, which draws other curves as well.
    static void* Library();

    /// Whether some face has the character.
    bool Has(char32_t character);

    struct Picture {
        GlyphAtlas::Place place;  // no page: nothing to draw, as for a space
        Vector2 offset;           // from the pen to the picture's upper left corner, in pixels, y up
        Vector2 size;             // in pixels
    };

    /// Larger letters come as pictures of this size, for the caller to stretch.
    static constexpr float LargestDrawnSize = 160;

    /// The letter drawn at a size in pixels. `shift`, in quarters of a pixel, lets small letters
    /// stand between two pixels. With an outline it's the letter grown by that many pixels.
    const Picture& Draw(int face, std::uint32_t glyph, float pixelSize, int shift = 0, float outline = 0);

private:
    struct Face;

    Face* OpenFace(std::size_t index);
    std::size_t FaceFor(char32_t character);
    std::shared_ptr<ShapedText> ShapeNow(std::u32string_view line);
    void ShapeRun(ShapedText& text, std::u32string_view line, ShapedText::Run run, std::uint32_t script);

    using ShapedLines = std::unordered_map<std::u32string, std::shared_ptr<const ShapedText>>;

    std::vector<std::unique_ptr<Face>> _faces;
    std::unordered_map<std::uint64_t, Picture> _pictures;
    ShapedLines _recent, _older;  // when the recent ones are many, the older ones go
    float _ascent = 0.8f, _descent = 0.2f;
};

}  // namespace Kite
