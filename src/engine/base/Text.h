#pragma once

#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

namespace Kite {

// Texts are UTF-8 everywhere; what isn't valid reads as U+FFFD. Numbers are written and read with a full
// stop, whatever the device's language.

// ---- characters ----

/// Takes the first code point off the text, which must not be empty.
char32_t TakeCodePoint(std::string_view& text);
void AppendCodePoint(std::string& text, char32_t codePoint);
std::u32string ToCodePoints(std::string_view text);
std::string ToUtf8(std::u32string_view codePoints);

/// Length in 16-bit units, in which the game's rules count.
int Utf16Length(std::string_view text);

/// In every script that has cases.
std::string ToUpper(std::string_view text);
std::string ToLower(std::string_view text);

// ---- numbers ----

/// The shortest text that reads back as the same number.
std::string NumberText(double value);
std::string NumberText(float value);
/// So many decimals, ties away from zero: 2.5 gives "3", 0.125 with two gives "0.13".
std::string FixedText(double value, int decimals);
std::string FixedText(float value, int decimals);
/// The double that people mean by this float: 0.1 for 0.1f.
double WidenDecimal(float value);

/// The whole text must be the number, but for blanks around it; only finite numbers count.
template <class Number>
std::optional<Number> ParseNumber(std::string_view text);
/// "True" or "false" in any case, blanks around it allowed.
std::optional<bool> ParseBool(std::string_view text);

std::string_view TrimBlanks(std::string_view text);

// ---- formats ----

/// A number, a truth value ("True") or a text that FormatText can insert.
class TextArgument {
public:
    template <class T, class = std::enable_if_t<std::is_arithmetic_v<T>>>
    TextArgument(T value) {
        if constexpr (std::is_same_v<T, bool>) {
            _value = std::string_view(value ? "True" : "False");
        } else if constexpr (std::is_same_v<T, float>) {
            _value = WidenDecimal(value);
        } else if constexpr (std::is_floating_point_v<T>) {
            _value = double(value);
        } else {
            _value = int64_t(value);
        }
    }
    TextArgument(std::string_view text) : _value(text) {}
    TextArgument(const std::string& text) : _value(std::string_view(text)) {}
    TextArgument(const char* text) : _value(std::string_view(text)) {}

    /// Formats of numbers: "D3" (at least three digits), "X2" (hexadecimal, "x2" in lower case), "F1" (fixed
    /// decimals), patterns such as "# ##0" or "0000.000". No format, or one that doesn't fit, gives the plain value.
    void AppendTo(std::string& out, std::string_view format = {}) const;

private:
    std::variant<int64_t, double, std::string_view> _value;
};

std::string FormatTextWith(std::string_view format, std::initializer_list<TextArgument> arguments);

/// FormatText("{0} of {1:d2}", 3, 7) gives "3 of 07". Formats come from translations, so nothing in them fails:
/// a placeholder without an argument, or one that is malformed, stays as it is written. "{{" stands for "{".
template <class... Arguments>
std::string FormatText(std::string_view format, const Arguments&... arguments) {
    return FormatTextWith(format, {TextArgument(arguments)...});
}

/// One number in one of the formats above: FormatNumber(1234, "# ##0") gives "1 234".
std::string FormatNumber(TextArgument value, std::string_view format);

}  // namespace Kite
