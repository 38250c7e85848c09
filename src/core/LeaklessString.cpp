#include "core/LeaklessString.h"

#include <charconv>
#include <cmath>

#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"

namespace Corvane::Falvora::Utilities {

LeaklessString::LeaklessString(int initialLength) {
    if (initialLength <= 0) throw ArgumentError("Length can not be zero");
    _text.reserve(initialLength);
}

LeaklessString& LeaklessString::Append(int64_t value, int digits) {
    char written[24];
    uint64_t magnitude = value < 0 ? 0 - uint64_t(value) : value;
    auto length = std::to_chars(written, written + sizeof written, magnitude).ptr - written;
    if (value < 0) _text += '-';
    if (digits > length) _text.append(digits - length, '0');
    _text.append(written, length);
    return *this;
}

LeaklessString& LeaklessString::Append(std::string_view text) {
    _text += text;
    return *this;
}

LeaklessString& LeaklessString::Append(char c) {
    _text += c;
    return *this;
}

LeaklessString& LeaklessString::AppendFloat(float value, int meaningfulDigits, char delimiter) {
    if (meaningfulDigits < 0) throw ArgumentError("meaningful digits cannot be less than zero");
    // Larger numbers have no decimals to cut, and would not fit below.
    if (!(std::abs(value) < 1e9f) || meaningfulDigits > 9) return Append(FixedText(value, meaningfulDigits));
    float scaled = std::abs(value);
    int64_t scale = 1;
    for (int i = 0; i < meaningfulDigits; i++) {
        scaled *= 10;
        scale *= 10;
    }
    int64_t number = int64_t(scaled);
    if (value < 0) _text += '-';
    Append(number / scale);
    if (meaningfulDigits > 0) Append(delimiter).Append(number % scale, meaningfulDigits);
    return *this;
}

LeaklessString& LeaklessString::AppendTime(TimeSpan time, bool showFulltime) {
    int64_t seconds = time.Ticks() / TimeSpan::TicksPerSecond;
    if (showFulltime || seconds >= 3600) Append(seconds / 3600).Append(':');
    if (showFulltime || seconds >= 60) Append(seconds / 60 % 60, 2).Append(':');
    if (showFulltime || seconds >= 0) Append(seconds % 60, 2);
    return *this;
}

LeaklessString& LeaklessString::AppendLocalizedTime(int64_t seconds, std::string_view day, std::string_view hour,
                                                    std::string_view min, std::string_view sec) {
    auto part = [this](int64_t value, int digits, std::string_view word) {
        Append(value, digits).Append(' ').Append(word).Append(' ');
    };
    int64_t days = seconds / 86400, hours = seconds / 3600 % 24, minutes = seconds / 60 % 60;
    if (days > 0) {
        part(days, 0, day);
        part(hours, 0, hour);
    } else if (hours > 0) {
        part(hours, 0, hour);
        part(minutes, 2, min);
    } else {
        if (minutes > 0) part(minutes, 2, min);
        part(seconds % 60, 2, sec);
    }
    return *this;
}

LeaklessString& LeaklessString::Clear() {
    _text.clear();
    return *this;
}

LeaklessString& Utility::GetLocalizedTimeString(int64_t seconds, LeaklessString& time, int fontSize) {
    std::string words[4];
    const char* terms[] = {"daysShort", "hoursShort", "minutesShort", "secondsShort"};
    for (int i = 0; i < 4; i++) {
        words[i] = Translate(terms[i]);
        if (fontSize > 0) words[i] = FormatText("<size={0}>{1}</size>", fontSize, words[i]);
    }
    return time.AppendLocalizedTime(seconds, words[0], words[1], words[2], words[3]);
}

std::string Utility::GetLocalizedTimeMinutes(int64_t seconds) {
    return LeaklessString().Append(seconds / 60, 2).Append(' ').Append(Translate("minutesShort")).ToString();
}

}  // namespace Corvane::Falvora::Utilities
