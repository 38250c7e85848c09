#include "engine/base/Text.h"

#include <locale.h>
#include <wctype.h>

#include <algorithm>
#include <charconv>
#include <cmath>

namespace Kite {

namespace {

constexpr char32_t UnreadableCharacter = 0xFFFD;

/// Knows the cases of every script; none if the system lacks even this one, then only ASCII has cases.
locale_t ScriptLocale() {
    static const locale_t locale = newlocale(LC_CTYPE_MASK, "C.UTF-8", locale_t());
    return locale;
}

template <class Change>
std::string ChangeEachCodePoint(std::string_view text, Change change) {
    std::string changed;
    changed.reserve(text.size());
    while (!text.empty()) AppendCodePoint(changed, change(TakeCodePoint(text)));
    return changed;
}

/// All digits of a decimal number, without an exponent.
std::string PlainDigits(double value) {
    char digits[400];
    return std::string(digits, std::to_chars(digits, digits + sizeof digits, value, std::chars_format::fixed).ptr);
}

std::string NotFiniteText(double value) {
    if (std::isnan(value)) return "NaN";
    return value > 0 ? "Infinity" : "-Infinity";
}

bool IsDigitPlace(char c) {
    return c == '0' || c == '#';
}

std::string ApplyNumberPattern(double value, std::string_view pattern) {
    std::string_view wholePattern = pattern.substr(0, pattern.find('.'));
    std::string_view rest = pattern.substr(wholePattern.size());
    int decimals = int(std::ranges::count_if(rest, IsDigitPlace));
    int neededDecimals = int(std::ranges::count(rest, '0'));

    std::string number = FixedText(std::abs(value), decimals);
    std::string whole = number.substr(0, number.find('.'));
    std::string fraction = decimals > 0 ? number.substr(whole.size() + 1) : "";
    while (int(fraction.size()) > neededDecimals && fraction.back() == '0') fraction.pop_back();
    bool isZero = number.find_first_not_of("0.") == number.npos;
    if (whole == "0") whole.clear();

    // From the right, each place takes a digit; the leftmost one takes all that remain.
    std::string reversed;
    size_t firstPlace = std::ranges::find_if(wholePattern, IsDigitPlace) - wholePattern.begin();
    size_t firstNeeded = std::min(wholePattern.find('0'), wholePattern.size());
    for (size_t i = wholePattern.size(); i-- > 0;) {
        if (!IsDigitPlace(wholePattern[i])) {
            reversed += wholePattern[i];
            continue;
        }
        if (!whole.empty()) {
            reversed += whole.back();
            whole.pop_back();
        } else if (i >= firstNeeded) {
            reversed += '0';
        }
        if (i == firstPlace) reversed.append(whole.rbegin(), whole.rend());
    }
    if (value < 0 && !isZero) reversed += '-';

    std::string text(reversed.rbegin(), reversed.rend());
    size_t nextDecimal = 0;
    for (char c : rest) {
        if (c == '.') {
            if (!fraction.empty()) text += c;
        } else if (!IsDigitPlace(c)) {
            text += c;
        } else if (nextDecimal < fraction.size()) {
            text += fraction[nextDecimal++];
        }
    }
    return text;
}

}  // namespace

char32_t TakeCodePoint(std::string_view& text) {
    auto byte = [&](size_t i) { return static_cast<unsigned char>(text[i]); };
    unsigned char first = byte(0);
    size_t length = first < 0x80 ? 1 : first < 0xC2 ? 0 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : first < 0xF5 ? 4 : 0;
    char32_t codePoint = length == 1 ? first : first & (0x7F >> length);
    size_t read = 1;
    while (read < length && read < text.size() && (byte(read) & 0xC0) == 0x80)
        codePoint = codePoint << 6 | (byte(read++) & 0x3F);

    constexpr char32_t Lowest[] = {0, 0, 0x80, 0x800, 0x10000};
    bool isValid = length > 0 && read == length && codePoint >= Lowest[length] && codePoint <= 0x10FFFF &&
                   (codePoint < 0xD800 || codePoint > 0xDFFF);
    text.remove_prefix(read);
    return isValid ? codePoint : UnreadableCharacter;
}

void AppendCodePoint(std::string& text, char32_t codePoint) {
    if (codePoint > 0x10FFFF || (codePoint >= 0xD800 && codePoint <= 0xDFFF)) codePoint = UnreadableCharacter;
    if (codePoint < 0x80) {
        text += static_cast<char>(codePoint);
        return;
    }
    int more = codePoint < 0x800 ? 1 : codePoint < 0x10000 ? 2 : 3;
    constexpr unsigned char FirstMark[] = {0, 0xC0, 0xE0, 0xF0};
    text += static_cast<char>(FirstMark[more] | codePoint >> (6 * more));
    while (more-- > 0) text += static_cast<char>(0x80 | (codePoint >> (6 * more) & 0x3F));
}

std::u32string ToCodePoints(std::string_view text) {
    std::u32string codePoints;
    while (!text.empty()) codePoints += TakeCodePoint(text);
    return codePoints;
}

std::string ToUtf8(std::u32string_view codePoints) {
    std::string text;
    for (char32_t codePoint : codePoints) AppendCodePoint(text, codePoint);
    return text;
}

int Utf16Length(std::string_view text) {
    int length = 0;
    while (!text.empty()) length += TakeCodePoint(text) > 0xFFFF ? 2 : 1;
    return length;
}

std::string ToUpper(std::string_view text) {
    return ChangeEachCodePoint(text, [locale = ScriptLocale()](char32_t c) -> char32_t {
        if (locale) return towupper_l(c, locale);
        return c >= 'a' && c <= 'z' ? c - 32 : c;
    });
}

std::string ToLower(std::string_view text) {
    return ChangeEachCodePoint(text, [locale = ScriptLocale()](char32_t c) -> char32_t {
        if (locale) return towlower_l(c, locale);
        return c >= 'A' && c <= 'Z' ? c + 32 : c;
    });
}

std::string NumberText(double value) {
    if (!std::isfinite(value)) return NotFiniteText(value);
    char digits[32];
    return std::string(digits, std::to_chars(digits, digits + sizeof digits, value).ptr);
}

std::string NumberText(float value) {
    return NumberText(WidenDecimal(value));
}

std::string FixedText(double value, int decimals) {
    if (!std::isfinite(value)) return NotFiniteText(value);
    std::string digits = PlainDigits(std::abs(value));
    size_t point = std::min(digits.find('.'), digits.size());
    if (point == digits.size()) digits += '.';
    size_t length = point + 1 + std::max(decimals, 0);
    bool isRoundedUp = digits.size() > length && digits[length] >= '5';
    digits.resize(length, '0');
    for (size_t i = length; isRoundedUp && i-- > 0;) {
        if (digits[i] == '.') continue;
        isRoundedUp = digits[i] == '9';
        digits[i] = isRoundedUp ? '0' : static_cast<char>(digits[i] + 1);
    }
    if (isRoundedUp) digits.insert(digits.begin(), '1');
    if (decimals <= 0) digits.pop_back();
    bool isZero = digits.find_first_not_of("0.") == digits.npos;
    return value < 0 && !isZero ? "-" + digits : digits;
}

std::string FixedText(float value, int decimals) {
    return FixedText(WidenDecimal(value), decimals);
}

double WidenDecimal(float value) {
    double wide = value;
    if (!std::isfinite(value)) return wide;
    char digits[32];
    std::from_chars(digits, std::to_chars(digits, digits + sizeof digits, value).ptr, wide);
    return wide;
}

std::string_view TrimBlanks(std::string_view text) {
    constexpr std::string_view Blanks = " \t\r\n";
    size_t first = text.find_first_not_of(Blanks);
    if (first == text.npos) return {};
    return text.substr(first, text.find_last_not_of(Blanks) - first + 1);
}

template <class Number>
std::optional<Number> ParseNumber(std::string_view text) {
    text = TrimBlanks(text);
    Number value{};
    const char* end = text.data() + text.size();
    auto read = std::from_chars(text.data(), end, value);
    if (read.ec != std::errc() || read.ptr != end) return std::nullopt;
    if constexpr (std::is_floating_point_v<Number>) {
        if (!std::isfinite(value)) return std::nullopt;
    }
    return value;
}
template std::optional<int32_t> ParseNumber(std::string_view text);
template std::optional<int64_t> ParseNumber(std::string_view text);
template std::optional<float> ParseNumber(std::string_view text);
template std::optional<double> ParseNumber(std::string_view text);

std::optional<bool> ParseBool(std::string_view text) {
    std::string word = ToLower(TrimBlanks(text));
    if (word == "true") return true;
    if (word == "false") return false;
    return std::nullopt;
}

void TextArgument::AppendTo(std::string& out, std::string_view format) const {
    if (auto* text = std::get_if<std::string_view>(&_value)) {
        out += *text;
        return;
    }
    auto* integer = std::get_if<int64_t>(&_value);
    double number = integer ? double(*integer) : std::get<double>(_value);
    char kind = format.empty() ? ' ' : format[0];
    auto size = format.size() > 1 ? ParseNumber<int32_t>(format.substr(1)) : std::optional<int32_t>();
    bool isStandard = format.size() == 1 || (size && *size >= 0 && *size <= 99);

    if ((kind == 'F' || kind == 'f') && isStandard) {
        out += FixedText(number, size.value_or(2));
    } else if (integer && isStandard && (kind == 'D' || kind == 'd' || kind == 'X' || kind == 'x')) {
        bool isDecimal = kind == 'D' || kind == 'd';
        char digits[24];
        uint64_t magnitude = isDecimal && *integer < 0 ? 0 - uint64_t(*integer) : *integer;
        std::string text(digits, std::to_chars(digits, digits + sizeof digits, magnitude, isDecimal ? 10 : 16).ptr);
        if (kind == 'X') text = ToUpper(text);
        if (isDecimal && *integer < 0) out += '-';
        out.append(std::max(0, size.value_or(0) - int(text.size())), '0').append(text);
    } else if (format.find_first_of("0#") != format.npos && std::isfinite(number) && !std::isalpha(kind)) {
        out += ApplyNumberPattern(number, format);
    } else {
        out += integer ? std::to_string(*integer) : NumberText(number);
    }
}

std::string FormatNumber(TextArgument value, std::string_view format) {
    std::string text;
    value.AppendTo(text, format);
    return text;
}

std::string FormatTextWith(std::string_view format, std::initializer_list<TextArgument> arguments) {
    std::string text;
    text.reserve(format.size() + 16);
    while (!format.empty()) {
        size_t plain = std::min(format.find_first_of("{}"), format.size());
        text += format.substr(0, plain);
        format.remove_prefix(plain);
        if (format.empty()) break;

        size_t used = 1;
        if (format.size() > 1 && format[1] == format[0]) {
            used = 2;
            text += format[0];
        } else if (size_t end = format.find('}'); format[0] == '{' && end != format.npos) {
            std::string_view inside = format.substr(1, end - 1);
            std::string_view position = inside.substr(0, inside.find(':'));
            auto index = ParseNumber<int32_t>(position);
            used = end + 1;
            if (index && *index >= 0 && *index < int(arguments.size())) {
                inside.remove_prefix(std::min(position.size() + 1, inside.size()));
                arguments.begin()[*index].AppendTo(text, inside);
            } else if (inside.find('{') == inside.npos) {
                text += format.substr(0, used);
            } else {  // "{ {0}": only the second one is a placeholder
                used = 1 + inside.find('{');
                text += format.substr(0, used);
            }
        } else {
            text += format[0];
        }
        format.remove_prefix(used);
    }
    return text;
}

}  // namespace Kite
