#include "engine/ui/TextMarkup.h"

#include <algorithm>
#include <charconv>

#include "engine/base/Text.h"

namespace Kite {

namespace {

struct NamedColor {
    std::string_view name;
    std::uint32_t rgb;
};
constexpr NamedColor NamedColors[] = {
    {"white", 0xffffff},   {"black", 0x000000},   {"red", 0xff0000},    {"orange", 0xffa500},    {"yellow", 0xffff00},
    {"green", 0x008000},   {"lime", 0x00ff00},    {"blue", 0x0000ff},   {"lightblue", 0xadd8e6}, {"cyan", 0x00ffff},
    {"aqua", 0x00ffff},    {"teal", 0x008080},    {"navy", 0x000080},   {"darkblue", 0x0000a0},  {"purple", 0x800080},
    {"magenta", 0xff00ff}, {"fuchsia", 0xff00ff}, {"brown", 0xa52a2a},  {"maroon", 0x800000},    {"olive", 0x808000},
    {"grey", 0x808080},    {"gray", 0x808080},    {"silver", 0xc0c0c0},
};

constexpr float SmallestMarkedSize = 1, LargestMarkedSize = 400;  // texts also come from other players

struct Mark {
    enum Kind { ColorStarts, ColorEnds, SizeStarts, SizeEnds } kind;
    std::size_t length;  // in bytes, with its brackets
    Color color;
    float size = 0;
};

std::string_view WithoutQuotes(std::string_view value) {
    if (value.size() >= 2 && (value.front() == '\'' || value.front() == '"') && value.back() == value.front()) {
        return value.substr(1, value.size() - 2);
    }
    return value;
}

std::optional<Mark> ReadMark(std::string_view text) {
    if (text.size() < 3 || text.front() != '<') return {};
    std::size_t end = text.find('>');
    if (end == std::string_view::npos) return {};
    std::string_view inside = text.substr(1, end - 1);
    if (inside == "/color") return Mark{Mark::ColorEnds, end + 1, {}};
    if (inside == "/size") return Mark{Mark::SizeEnds, end + 1, {}};
    if (inside.starts_with("color=")) {
        auto color = ParseColor(WithoutQuotes(inside.substr(6)));
        if (!color) return {};
        return Mark{Mark::ColorStarts, end + 1, *color};
    }
    if (inside.starts_with("size=")) {
        std::string_view value = WithoutQuotes(inside.substr(5));
        float size = 0;
        auto [rest, error] = std::from_chars(value.data(), value.data() + value.size(), size);
        if (error != std::errc() || rest != value.data() + value.size()) return {};
        if (!(size >= SmallestMarkedSize)) return {};
        return Mark{Mark::SizeStarts, end + 1, {}, std::min(size, LargestMarkedSize)};
    }
    return {};
}

}  // namespace

std::optional<Color> ParseColor(std::string_view text) {
    auto fromBytes = [](std::uint32_t rgba) {
        return Color{float(rgba >> 24) / 255, float(rgba >> 16 & 255) / 255, float(rgba >> 8 & 255) / 255,
                     float(rgba & 255) / 255};
    };
    if (!text.starts_with('#')) {
        for (const NamedColor& named : NamedColors) {
            if (named.name == text) return fromBytes(named.rgb << 8 | 255);
        }
        return {};
    }
    text.remove_prefix(1);
    std::uint32_t value = 0;
    auto [rest, error] = std::from_chars(text.data(), text.data() + text.size(), value, 16);
    if (error != std::errc() || rest != text.data() + text.size()) return {};
    if (text.size() == 8) return fromBytes(value);
    if (text.size() == 6) return fromBytes(value << 8 | 255);
    if (text.size() != 3) return {};
    std::uint32_t r = value >> 8, g = value >> 4 & 15, b = value & 15;
    return fromBytes(r * 17 << 24 | g * 17 << 16 | b * 17 << 8 | 255);
}

MarkedText MarkedText::Plain(std::string_view text) {
    return {ToCodePoints(text), {{0, {}, 0}}};
}

MarkedText MarkedText::Parse(std::string_view text) {
    if (text.find('<') == std::string_view::npos) return Plain(text);

    MarkedText result;
    result.styles.push_back({0, {}, 0});
    std::vector<Color> colors;
    std::vector<float> sizes;
    while (!text.empty()) {
        auto mark = ReadMark(text);
        if (!mark) {
            result.characters.push_back(TakeCodePoint(text));
            continue;
        }
        text.remove_prefix(mark->length);
        if (mark->kind == Mark::ColorStarts) colors.push_back(mark->color);
        if (mark->kind == Mark::ColorEnds && !colors.empty()) colors.pop_back();
        if (mark->kind == Mark::SizeStarts) sizes.push_back(mark->size);
        if (mark->kind == Mark::SizeEnds && !sizes.empty()) sizes.pop_back();

        if (result.styles.back().from != result.characters.size()) result.styles.push_back({});
        Style& style = result.styles.back();
        style.from = result.characters.size();
        style.color = colors.empty() ? std::optional<Color>() : colors.back();
        style.size = sizes.empty() ? 0 : sizes.back();
    }
    return result;
}

std::string_view FirstShownCharacters(std::string_view markedText, std::size_t count) {
    std::string_view rest = markedText;
    while (!rest.empty()) {
        if (auto mark = ReadMark(rest)) {
            rest.remove_prefix(mark->length);
            continue;
        }
        if (count-- == 0) break;
        TakeCodePoint(rest);
    }
    return markedText.substr(0, markedText.size() - rest.size());
}

std::string HideCharacters(std::string_view markedText) {
    std::string text = "<color=#00000000>";
    while (!markedText.empty()) {
        const auto mark = ReadMark(markedText);
        const std::size_t length = mark ? mark->length : 1;
        const bool isColor = mark && (mark->kind == Mark::ColorStarts || mark->kind == Mark::ColorEnds);
        if (!isColor) text += markedText.substr(0, length);
        markedText.remove_prefix(length);
    }
    return text;
}

std::string EscapeMarks(std::string_view plainText) {
    std::string escaped;
    for (char letter : plainText) {
        escaped += static_cast<unsigned char>(letter) < ' ' ? ' ' : letter;
        if (letter == '<') escaped += "<size=1></size>";  // a mark around nothing parts the bracket from what follows
    }
    return escaped;
}

std::size_t CountShownCharacters(std::string_view markedText) {
    return MarkedText::Parse(markedText).characters.size();
}

}  // namespace Kite
