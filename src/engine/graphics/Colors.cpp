#include "engine/graphics/Colors.h"

#include <algorithm>
#include <cmath>

namespace Kite {

namespace {

struct PaletteEntry {
    std::string_view name;
    std::uint32_t rgb;
};

// A little muted, so that sunlight and haze can do the rest.
constexpr PaletteEntry ModelPalette[] = {
    {"white", 0xf2f1ec},   {"cloud", 0xdfe4ea},  {"mist", 0xb9c4cf},   {"steel", 0x8f9ba8},  {"slate", 0x5f6b78},
    {"iron", 0x3e4650},    {"coal", 0x23272d},   {"black", 0x121417},  {"snow", 0xeef3f7},   {"rock", 0x8a8178},
    {"cliff", 0x6f665f},   {"earth", 0x7a5f45},  {"sand", 0xdcc796},   {"dune", 0xc9a86b},   {"grass", 0x7fa650},
    {"meadow", 0x9bb764},  {"leaf", 0x4f7f45},   {"forest", 0x355c3c}, {"olive", 0x6e7348},  {"khaki", 0xa79b72},
    {"sea", 0x2f7f9c},     {"lagoon", 0x58b7b5}, {"deep", 0x1c4f70},   {"sky", 0x8fc2e6},    {"blue", 0x3f6fb5},
    {"navy", 0x24385e},    {"glass", 0x27475c},  {"red", 0xc8463c},    {"brick", 0x9c4f3e},  {"orange", 0xe98a3a},
    {"yellow", 0xf0c243},  {"gold", 0xd9a441},   {"copper", 0xb06f47}, {"purple", 0x74589c}, {"concrete", 0xb4b1a9},
    {"asphalt", 0x55585c}, {"wood", 0x94704a},   {"rubber", 0x2b2d30}, {"flame", 0xffa64d},  {"glow", 0xfff0c4},
};

Color FromRgb(std::uint32_t rgb) {
    return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, 1};
}

int HexDigit(char c) {
    if (c >= '0' && c <= '9') return c - '0';
    if (c >= 'a' && c <= 'f') return c - 'a' + 10;
    if (c >= 'A' && c <= 'F') return c - 'A' + 10;
    return -1;
}

float LinearFromSrgb(float v) {
    return v <= 0.04045f ? v / 12.92f : std::pow((v + 0.055f) / 1.055f, 2.4f);
}

}  // namespace

Color ToLinear(const Color& srgb) {
    return {LinearFromSrgb(srgb.r), LinearFromSrgb(srgb.g), LinearFromSrgb(srgb.b), srgb.a};
}

std::uint32_t PackColor(const Color& color) {
    auto byte = [](float v) { return std::uint32_t(std::clamp(v, 0.0f, 1.0f) * 255 + 0.5f); };
    return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a) << 24;
}

std::optional<Color> ParseModelColor(std::string_view text) {
    if (text.empty()) return std::nullopt;
    if (text[0] != '#') {
        for (const PaletteEntry& entry : ModelPalette) {
            if (entry.name == text) return FromRgb(entry.rgb);
        }
        return std::nullopt;
    }
    text.remove_prefix(1);
    bool isShort = text.size() == 3;
    if (!isShort && text.size() != 6 && text.size() != 8) return std::nullopt;
    float parts[4] = {0, 0, 0, 1};
    for (std::size_t i = 0; i < (isShort ? 3 : text.size() / 2); ++i) {
        int high = HexDigit(text[isShort ? i : i * 2]);
        int low = HexDigit(text[isShort ? i : i * 2 + 1]);
        if (high < 0 || low < 0) return std::nullopt;
        parts[i] = float(high * 16 + low) / 255;
    }
    return Color{parts[0], parts[1], parts[2], parts[3]};
}

}  // namespace Kite
