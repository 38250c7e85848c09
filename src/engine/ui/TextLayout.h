#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/graphics/DrawList2D.h"
#include "engine/ui/Font.h"
#include "engine/ui/TextMarkup.h"

namespace Kite {

enum class HorizontalAlign { Left, Center, Right };
enum class VerticalAlign { Top, Middle, Bottom };

struct TextStyle {
    std::shared_ptr<Font> font;
    float size = 24;
    float smallestSize = 0;  // above 0: shrinks to fit its box, but never below this
    float lineSpacing = 1;
    HorizontalAlign align = HorizontalAlign::Left;
    VerticalAlign verticalAlign = VerticalAlign::Top;
    bool wraps = true;
    bool hasMarkup = true;
    bool operator==(const TextStyle&) const = default;
};

class FieldReader;

/// A darker or lighter rim behind the letters, which keeps them readable over the 3D picture.
struct TextOutline {
    float width = 0;  // pixels of the canvas; 0: none
    Vector2 offset{0};
    Color color{0, 0, 0, 0.6f};
    bool operator==(const TextOutline&) const = default;
    void ReadFrom(std::string_view text, FieldReader& reader);  // the width
};

/// A text broken into lines and placed in a box. It keeps what it worked out until
/// it is laid out anew. Places count from the box's lower left corner, y up.
class TextLayout {
public:
    static constexpr float Unlimited = 1e9f;

    void Lay(std::string_view text, const TextStyle& style, Vector2 box);

    Vector2 Size() const { return _size; }        // what the lines take up
    float FontSize() const { return _fontSize; }  // after fitting
    int LineCount() const { return int(_lines.size()); }
    std::size_t CharacterCount() const { return _text.characters.size(); }

    /// Where a caret stands before the character (or behind the last one): its lower end.
    Vector2 CaretAt(std::size_t character) const;
    float CaretHeight() const;
    /// The gap between characters that is nearest to the point.
    std::size_t CharacterAt(Vector2 point) const;

    /// Adds the letters, drawn for a canvas of which one unit is so many pixels of the screen.
    void Draw(DrawList2D& list, Color color, const TextOutline& outline = {}, float pixelsPerUnit = 1) const;

private:
    struct Line {
        std::size_t from, end;  // characters
        std::size_t paragraph;
        float width, height;  // height also counts the gap to the next line
        float left = 0, baseLine = 0;
    };
    struct Paragraph {
        std::size_t from;
        std::shared_ptr<const ShapedText> shaped;
    };
    /// Characters of one direction in a line.
    struct Stretch {
        std::size_t line, from, end;
        const ShapedText::Run* run;
        float left, width;
    };
    struct Letter {
        std::uint32_t glyph;
        std::uint16_t face, style;
        Vector2 place;
        float size;
    };

    void Shape();
    bool BreakLines(float width, float height);  // false: it doesn't fit
    void AddLine(std::size_t paragraph, std::size_t from, std::size_t end);
    void PlaceLines(Vector2 box);
    void PlaceLetters(std::size_t line);
    float SizeOf(std::size_t character) const;
    float WidthOf(const Paragraph& paragraph, std::size_t character) const;
    std::size_t StyleOf(std::size_t character) const;

    TextStyle _style;
    MarkedText _text;
    float _fontSize = 0;
    Vector2 _size{0};
    std::vector<Paragraph> _paragraphs;
    std::vector<Line> _lines;
    std::vector<Stretch> _stretches;
    std::vector<Letter> _letters;
};

}  // namespace Kite
