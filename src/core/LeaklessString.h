#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "core/Namespaces.h"
#include "engine/base/DateTime.h"

namespace Corvane::Falvora::Utilities {

/// A text that is built anew again and again, such as a countdown, without a new allocation each time.
///
///     _time.Clear();
///     _timer->SetText(Utility::GetLocalizedTimeString(secondsLeft, _time, 0).ToString());
class LeaklessString {
public:
    explicit LeaklessString(int initialLength = 16);

    /// Zeros fill up to that many digits; the sign comes before them.
    LeaklessString& Append(int64_t value, int digits = 0);
    LeaklessString& Append(std::string_view text);
    LeaklessString& Append(char c);
    /// Further decimals are cut off, not rounded: 2.56 with one digit gives 2.5.
    LeaklessString& AppendFloat(float value, int meaningfulDigits, char delimiter);
    /// "1:02:05"; without `showFulltime` leading parts that are zero are left out.
    LeaklessString& AppendTime(TimeSpan time, bool showFulltime);
    /// The two largest units with their words: "1 d 2 h ", "05 m 30 s ". Each word is followed by a blank.
    LeaklessString& AppendLocalizedTime(int64_t seconds, std::string_view day, std::string_view hour,
                                        std::string_view min, std::string_view sec);

    LeaklessString& operator+(std::string_view text) { return Append(text); }
    LeaklessString& operator+(const char* text) { return Append(std::string_view(text)); }
    LeaklessString& operator+(char c) { return Append(c); }
    LeaklessString& operator+(int value) { return Append(int64_t(value)); }
    LeaklessString& operator+(float value) { return AppendFloat(value, 1, '.'); }

    /// Keeps the memory.
    LeaklessString& Clear();
    /// Valid until the next change.
    const std::string& ToString() const { return _text; }

private:
    std::string _text;
};

namespace Utility {

/// Appends a duration with the units in the player's language, in their own font size if that is above 0.
LeaklessString& GetLocalizedTimeString(int64_t seconds, LeaklessString& time, int fontSize);
/// Whole minutes: "05 m".
std::string GetLocalizedTimeMinutes(int64_t seconds);

}  // namespace Utility

}  // namespace Corvane::Falvora::Utilities
