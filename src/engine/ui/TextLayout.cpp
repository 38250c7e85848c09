#include "engine/ui/TextLayout.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Text.h"
#include "engine/ui/Shapes2D.h"

namespace Kite {

namespace {

constexpr float LargestSharpSize = 40;  // pixels; smaller letters may stand between two pixels, drawn for that place

bool IsBlank(char32_t c) {
    return c == U' ' || c == U'\t' || c == 0x3000;
}

bool IsDigit(char32_t c) {
    return c >= U'0' && c <= U'9';
}

bool IsIdeograph(char32_t c) {
    return (c >= 0x3040 && c <= 0x30FF) || (c >= 0x3400 && c <= 0x9FFF) || (c >= 0xF900 && c <= 0xFAFF) ||
           (c >= 0x20000 && c <= 0x3FFFF);
}

bool StaysWithTheOneBefore(char32_t c) {
    constexpr std::u32string_view Closing = U",.;:!?)]}%»”’…、。，．！？；：）】》」』";
    return Closing.find(c) != std::u32string_view::npos;
}

bool StaysWithTheNextOne(char32_t c) {
    constexpr std::u32string_view Opening = U"([{«“‘（【《「『";
    return Opening.find(c) != std::u32string_view::npos;
}

bool MayBreakBetween(char32_t before, char32_t after) {
    if (IsBlank(before)) return !IsBlank(after);
    if (before == U'-' || before == 0x2010) return !IsBlank(after) && !IsDigit(after);
    if (!IsIdeograph(before) && !IsIdeograph(after)) return false;
    return !StaysWithTheOneBefore(after) && !StaysWithTheNextOne(before) && !IsBlank(after);
}

/// A number, perhaps with a unit in capitals: its characters look the same whatever stands beside them.
bool IsReadout(std::u32string_view line) {
    constexpr std::u32string_view Signs = U" .,:%+-/";
    return std::ranges::any_of(line, IsDigit) && std::ranges::all_of(line, [&](char32_t c) {
               return IsDigit(c) || (c >= U'A' && c <= U'Z') || (c >= U'А' && c <= U'Я') ||
                      Signs.find(c) != std::u32string_view::npos;
           });
}

/// Readouts change in every frame, so they are put together from single characters, in the memory of the last one.
/// False if the font's first face lacks one of them.
bool ShapeReadout(ShapedText& shaped, Font& font, std::u32string_view line) {
    shaped.isRightToLeft = false;
    shaped.advances.clear();
    shaped.runs.resize(1);
    ShapedText::Run& run = shaped.runs.front();
    run.glyphs.clear();
    run.face = run.level = 0;
    run.firstCharacter = 0;
    run.endCharacter = std::uint32_t(line.size());
    for (std::uint32_t i = 0; i < line.size(); ++i) {
        const auto single = font.Shape(line.substr(i, 1));
        if (single->runs.size() != 1 || single->runs[0].face != 0 || single->runs[0].glyphs.size() != 1) return false;
        run.glyphs.push_back(single->runs[0].glyphs[0]);
        run.glyphs.back().character = i;
        shaped.advances.push_back(single->advances[0]);
    }
    return true;
}

/// Keeps the memory of the last text, unless there are marks to read.
void ReadInto(MarkedText& marked, std::string_view text, bool hasMarkup) {
    if (hasMarkup && text.find('<') != std::string_view::npos) {
        marked = MarkedText::Parse(text);
        return;
    }
    marked.characters.clear();
    while (!text.empty()) marked.characters.push_back(TakeCodePoint(text));
    marked.styles.assign(1, {0, {}, 0});
}

}  // namespace

void TextLayout::Lay(std::string_view text, const TextStyle& style, Vector2 box) {
    _style = style;
    _fontSize = style.size;
    ReadInto(_text, text, style.hasMarkup);
    Shape();

    bool shrinks = style.smallestSize > 0 && style.smallestSize < style.size;
    if (!BreakLines(box.x, box.y) && shrinks) {
        float fitting = style.smallestSize, tooLarge = style.size;
        while (tooLarge - fitting > 1) {
            _fontSize = std::floor((fitting + tooLarge) / 2);
            if (_fontSize <= fitting) break;
            (BreakLines(box.x, box.y) ? fitting : tooLarge) = _fontSize;
        }
        _fontSize = fitting;
        BreakLines(box.x, box.y);
    }
    PlaceLines(box);
}

void TextLayout::Shape() {
    std::shared_ptr<ShapedText> readout;  // the last shape, if neither the font nor another text has it
    if (_paragraphs.size() == 1 && _paragraphs[0].shaped.use_count() == 1) {
        readout = std::const_pointer_cast<ShapedText>(_paragraphs[0].shaped);
    }
    _paragraphs.clear();
    if (!_style.font) return;

    if (IsReadout(_text.characters) || (readout && _text.characters.empty())) {
        if (!readout) readout = std::make_shared<ShapedText>();
        if (ShapeReadout(*readout, *_style.font, _text.characters))
            return _paragraphs.push_back({0, std::move(readout)});
    }
    const std::u32string& all = _text.characters;
    for (std::size_t from = 0;;) {
        std::size_t end = std::min(all.find(U'\n', from), all.size());
        std::size_t length = end - from;
        if (length > 0 && all[end - 1] == U'\r') --length;
        _paragraphs.push_back({from, _style.font->Shape(std::u32string_view(all).substr(from, length))});
        if (end == all.size()) break;
        from = end + 1;
    }
}

std::size_t TextLayout::StyleOf(std::size_t character) const {
    std::size_t style = _text.styles.size() - 1;
    while (style > 0 && _text.styles[style].from > character) --style;
    return style;
}

float TextLayout::SizeOf(std::size_t character) const {
    if (_text.styles.size() == 1) return _fontSize;
    float own = _text.styles[StyleOf(character)].size;
    return own > 0 ? own * _fontSize / _style.size : _fontSize;
}

float TextLayout::WidthOf(const Paragraph& paragraph, std::size_t character) const {
    return paragraph.shaped->advances[character - paragraph.from] * SizeOf(character);
}

bool TextLayout::BreakLines(float width, float height) {
    constexpr float Tolerance = 0.01f;  // or a text may not fit into its own measured size
    _lines.clear();
    bool fits = true;
    for (std::size_t p = 0; p < _paragraphs.size(); ++p) {
        const Paragraph& paragraph = _paragraphs[p];
        std::size_t end = paragraph.from + paragraph.shaped->advances.size();
        std::size_t lineFrom = paragraph.from, lastBreak = lineFrom;
        float lineWidth = 0;
        for (std::size_t i = lineFrom; i < end; ++i) {
            if (i > lineFrom && MayBreakBetween(_text.characters[i - 1], _text.characters[i])) lastBreak = i;
            lineWidth += WidthOf(paragraph, i);
            if (lineWidth <= width + Tolerance || IsBlank(_text.characters[i])) continue;
            if (!_style.wraps) {
                fits = false;
                break;
            }
            if (i == lineFrom) continue;  // a line takes one character at least
            if (lastBreak <= lineFrom) {
                fits = false;
                lastBreak = i;
            }
            AddLine(p, lineFrom, lastBreak);
            lineFrom = lastBreak;
            i = lineFrom - 1;
            lineWidth = 0;
        }
        AddLine(p, lineFrom, end);
    }

    _size = Vector2(0);
    for (const Line& line : _lines) _size = Vector2(std::max(_size.x, line.width), _size.y + line.height);
    return fits && _size.y <= height + Tolerance;
}

void TextLayout::AddLine(std::size_t paragraph, std::size_t from, std::size_t end) {
    while (end > from && IsBlank(_text.characters[end - 1])) --end;
    Line line{from, end, paragraph, 0, 0};
    float size = from == end ? SizeOf(from) : 0;
    for (std::size_t i = from; i < end; ++i) {
        line.width += WidthOf(_paragraphs[paragraph], i);
        size = std::max(size, SizeOf(i));
    }
    const Font& font = *_style.font;
    float letters = (font.Ascent() + font.Descent()) * size;
    line.height = _lines.empty() ? letters : letters * _style.lineSpacing;
    line.baseLine = line.height - font.Descent() * size;  // below the line's top, for now
    _lines.push_back(line);
}

void TextLayout::PlaceLines(Vector2 box) {
    _stretches.clear();
    _letters.clear();
    if (box.x >= Unlimited) box.x = _size.x;
    if (box.y >= Unlimited) box.y = _size.y;

    float top = box.y;
    if (_style.verticalAlign == VerticalAlign::Middle) top = (box.y + _size.y) / 2;
    if (_style.verticalAlign == VerticalAlign::Bottom) top = _size.y;
    for (std::size_t i = 0; i < _lines.size(); ++i) {
        Line& line = _lines[i];
        // Lines that are read from the right begin below each other, also where the whole stands at the left.
        line.left = _paragraphs[line.paragraph].shaped->isRightToLeft ? _size.x - line.width : 0;
        if (_style.align == HorizontalAlign::Center) line.left = (box.x - line.width) / 2;
        if (_style.align == HorizontalAlign::Right) line.left = box.x - line.width;
        line.baseLine = top - line.baseLine;
        top -= line.height;
        PlaceLetters(i);
    }
}

void TextLayout::PlaceLetters(std::size_t lineIndex) {
    const Line& line = _lines[lineIndex];
    const Paragraph& paragraph = _paragraphs[line.paragraph];
    std::size_t firstStretch = _stretches.size();
    int highest = 0;
    for (const ShapedText::Run& run : paragraph.shaped->runs) {
        std::size_t from = std::max(line.from, paragraph.from + run.firstCharacter);
        std::size_t end = std::min(line.end, paragraph.from + run.endCharacter);
        if (from >= end) continue;
        float width = 0;
        for (std::size_t i = from; i < end; ++i) width += WidthOf(paragraph, i);
        _stretches.push_back({lineIndex, from, end, &run, 0, width});
        highest = std::max<int>(highest, run.level);
    }

    // From reading order to the order on the screen: what is deeper nested turns round first.
    auto first = _stretches.begin() + std::ptrdiff_t(firstStretch);
    for (int level = highest; level > 0; --level) {
        for (auto from = first; from != _stretches.end();) {
            auto isDeep = [level](const Stretch& stretch) { return stretch.run->level >= level; };
            from = std::find_if(from, _stretches.end(), isDeep);
            auto end = std::find_if_not(from, _stretches.end(), isDeep);
            std::reverse(from, end);
            from = end;
        }
    }

    float pen = line.left;
    for (auto stretch = first; stretch != _stretches.end(); ++stretch) {
        stretch->left = pen;
        float x = pen;
        for (const ShapedText::Glyph& glyph : stretch->run->glyphs) {
            std::size_t character = paragraph.from + glyph.character;
            if (character < stretch->from || character >= stretch->end) continue;
            float size = SizeOf(character);
            Vector2 place = Vector2(x, line.baseLine) + glyph.offset * size;
            _letters.push_back({glyph.index, stretch->run->face, std::uint16_t(StyleOf(character)), place, size});
            x += glyph.advance * size;
        }
        pen += stretch->width;
    }
}

float TextLayout::CaretHeight() const {
    return _style.font ? (_style.font->Ascent() + _style.font->Descent()) * _fontSize : _fontSize;
}

Vector2 TextLayout::CaretAt(std::size_t character) const {
    if (_lines.empty()) return Vector2(0);
    std::size_t at = 0;
    while (at + 1 < _lines.size() && _lines[at + 1].from <= character) ++at;
    const Line& line = _lines[at];
    const Paragraph& paragraph = _paragraphs[line.paragraph];
    float y = line.baseLine - _style.font->Descent() * _fontSize;

    for (const Stretch& stretch : _stretches) {
        bool isBefore = character >= stretch.from && character < stretch.end;
        bool isBehindLast = stretch.end == line.end && character >= line.end;
        if (stretch.line != at || (!isBefore && !isBehindLast)) continue;
        float passed = 0;
        for (std::size_t i = stretch.from; i < std::min(character, paragraph.from + paragraph.shaped->advances.size());
             ++i) {
            passed += WidthOf(paragraph, i);
        }
        return {stretch.run->level % 2 ? stretch.left + stretch.width - passed : stretch.left + passed, y};
    }
    float blanks = 0;
    for (std::size_t i = line.from; i < std::min(character, paragraph.from + paragraph.shaped->advances.size()); ++i) {
        blanks += WidthOf(paragraph, i);
    }
    return {line.left + blanks, y};
}

std::size_t TextLayout::CharacterAt(Vector2 point) const {
    if (_lines.empty()) return 0;
    std::size_t at = 0;
    while (at + 1 < _lines.size() && point.y < _lines[at].baseLine - _style.font->Descent() * _fontSize) ++at;
    std::size_t nearest = _lines[at].from;
    float distance = Unlimited;
    for (std::size_t i = _lines[at].from; i <= _lines[at].end; ++i) {
        float away = std::abs(CaretAt(i).x - point.x);
        if (away >= distance) continue;
        distance = away;
        nearest = i;
    }
    return nearest;
}

void TextLayout::Draw(DrawList2D& list, Color color, const TextOutline& outline, float pixelsPerUnit) const {
    auto drawAll = [&](float rim, Vector2 offset, bool isOutline) {
        for (const Letter& letter : _letters) {
            const auto& marked = _text.styles[letter.style].color;
            if (marked && marked->a == 0) continue;  // it has no rim, either
            float size = letter.size * pixelsPerUnit;
            Vector2 pen = (letter.place + offset) * pixelsPerUnit;
            pen.y = std::round(pen.y);
            int shift = 0;
            if (size <= LargestSharpSize) {
                float quarters = std::round(pen.x * 2) * 2;  // by halves, since each shift is a picture of its own
                pen.x = std::floor(quarters / 4);
                shift = int(quarters - pen.x * 4);
            } else {
                pen.x = std::round(pen.x);
            }
            const Font::Picture& picture = _style.font->Draw(letter.face, letter.glyph, size, shift, rim);
            if (!picture.place.page) continue;

            float stretch = std::max(1.0f, size / Font::LargestDrawnSize);
            Vector2 upperLeft = (pen + picture.offset * stretch) / pixelsPerUnit;
            Vector2 extent = picture.size * stretch / pixelsPerUnit;
            Box2D box{{upperLeft.x, upperLeft.y - extent.y}, {upperLeft.x + extent.x, upperLeft.y}};
            Color own = color;
            if (isOutline) {
                own = outline.color;
                own.a *= color.a;
            } else if (marked) {
                own = {marked->r, marked->g, marked->b, marked->a * color.a};
            }
            Shapes2D(list).Picture(box, *picture.place.page, picture.place.uvMin, picture.place.uvMax, own, true);
        }
    };
    if (outline.width > 0) drawAll(outline.width * pixelsPerUnit, outline.offset, true);
    drawAll(0, Vector2(0), false);
}

}  // namespace Kite
