#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

namespace Kite {

/// A text without its marks, and what they say. Known are `<color=#rrggbb>`,
/// `<color=orange>` and `<size=20>` with their ends, values with or without quotes;
/// anything else in angle brackets is text like the rest.
struct MarkedText {
    struct Style {
        std::size_t from;            // the first character that has it
        std::optional<Color> color;  // none: the text's own
        float size = 0;              // 0: the text's own
    };

    std::u32string characters;
    std::vector<Style> styles;  // by `from`; the first one from 0

    static MarkedText Parse(std::string_view text);
    static MarkedText Plain(std::string_view text);
};

/// "#rgb", "#rrggbb", "#rrggbbaa" or a common name such as "orange".
std::optional<Color> ParseColor(std::string_view text);

/// Makes what a player has typed safe to stand in a marked text: its marks show as they are, and it keeps to one line.
std::string EscapeMarks(std::string_view plainText);

/// How many characters a marked text shows.
std::size_t CountShownCharacters(std::string_view markedText);

/// The text up to so many shown characters, with the marks before them whole.
std::string_view FirstShownCharacters(std::string_view markedText, std::size_t count);

/// The text with none of its characters to be seen, though each keeps its place.
std::string HideCharacters(std::string_view markedText);

}  // namespace Kite
