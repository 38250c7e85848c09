#include "engine/base/DateTime.h"

#include <time.h>

#include <algorithm>
#include <chrono>
#include <cmath>

#include "engine/base/Errors.h"
#include "engine/base/Text.h"

namespace Kite {

namespace {

constexpr int64_t TicksPerDay = 86400 * TimeSpan::TicksPerSecond;
constexpr int64_t DaysBeforeUnix = 719162;  // from the start of year 1 to 1970
constexpr int64_t UnixSecondsOffset = DaysBeforeUnix * 86400;
constexpr int64_t EndTicks = 3652059 * TicksPerDay;  // the start of year 10000
constexpr int64_t UtcBit = int64_t(1) << 62;

std::chrono::year_month_day CalendarDay(int64_t ticks) {
    return std::chrono::sys_days(std::chrono::days(ticks / TicksPerDay - DaysBeforeUnix));
}

/// Seconds by which local clocks are ahead of UTC at that moment.
int64_t LocalOffset(int64_t unixSeconds) {
    time_t time = unixSeconds;
    tm local{};
    return localtime_r(&time, &local) ? local.tm_gmtoff : 0;
}

/// Takes a number of exactly so many digits off the text.
std::optional<int> TakeDigits(std::string_view& text, size_t count) {
    if (text.size() < count ||
        !std::all_of(text.begin(), text.begin() + count, [](char c) { return c >= '0' && c <= '9'; })) {
        return std::nullopt;
    }
    auto number = ParseNumber<int32_t>(text.substr(0, count));
    text.remove_prefix(count);
    return number;
}

bool TakeMark(std::string_view& text, std::string_view marks) {
    if (text.empty() || marks.find(text[0]) == marks.npos) return false;
    text.remove_prefix(1);
    return true;
}

}  // namespace

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, bool isUtc) : _isUtc(isUtc) {
    std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(month), std::chrono::day(day)};
    if (!date.ok() || year < 1 || year > 9999) throw ArgumentOutOfRangeError("date");
    if (hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59) {
        throw ArgumentOutOfRangeError("time");
    }
    int64_t days = std::chrono::sys_days(date).time_since_epoch().count() + DaysBeforeUnix;
    _ticks = days * TicksPerDay + (hour * 3600 + minute * 60 + second) * TimeSpan::TicksPerSecond;
}

DateTime DateTime::AtTicks(int64_t ticks, bool isUtc, int secondsAhead) {
    DateTime time;
    time._ticks = std::clamp<int64_t>(ticks, 0, EndTicks - 1);
    time._isUtc = isUtc;
    time._secondsAhead = secondsAhead;
    return time;
}

DateTime DateTime::UtcNow() {
    using Ticks = std::chrono::duration<int64_t, std::ratio<1, TimeSpan::TicksPerSecond>>;
    auto sinceUnix = std::chrono::duration_cast<Ticks>(std::chrono::system_clock::now().time_since_epoch());
    return FromUnixTicks(sinceUnix.count());
}

DateTime DateTime::FromUnixTicks(int64_t ticks) {
    return AtTicks(std::min(ticks, EndTicks) + DaysBeforeUnix * TicksPerDay, true);
}

DateTime DateTime::FromUnixSeconds(double seconds) {
    constexpr double Last = double(EndTicks / TimeSpan::TicksPerSecond - UnixSecondsOffset - 1);
    if (!(seconds > -double(UnixSecondsOffset))) return AtTicks(0, true);
    double whole = std::min(std::floor(seconds), Last);
    int64_t ticks = int64_t((std::min(seconds, Last) - whole) * TimeSpan::TicksPerSecond);
    return AtTicks((int64_t(whole) + UnixSecondsOffset) * TimeSpan::TicksPerSecond + ticks, true);
}

DateTime DateTime::ToLocal() const {
    if (!_isUtc) return *this;
    const int64_t offset = LocalOffset(ToUnixSeconds());
    return AtTicks(_ticks + offset * TimeSpan::TicksPerSecond, false, int(offset));
}

DateTime DateTime::ToUtc() const {
    if (_isUtc) return *this;
    // The offset in force at the moment looked for; the first guess is right but for the hours around a change.
    int64_t asIfUtc = _ticks / TimeSpan::TicksPerSecond - UnixSecondsOffset;
    int64_t offset = LocalOffset(asIfUtc - _secondsAhead);
    if (offset != _secondsAhead) offset = LocalOffset(asIfUtc - LocalOffset(asIfUtc));
    return AtTicks(_ticks - offset * TimeSpan::TicksPerSecond, true);
}

int64_t DateTime::ToUnixSeconds() const {
    return ToUtc()._ticks / TimeSpan::TicksPerSecond - UnixSecondsOffset;
}

int64_t DateTime::ToBinary() const {
    return _isUtc ? _ticks | UtcBit : ToUtc()._ticks;
}

DateTime DateTime::FromBinary(int64_t binary) {
    DateTime utc = AtTicks(binary & ~UtcBit, true);
    return binary & UtcBit ? utc : utc.ToLocal();
}

int DateTime::Year() const {
    return int(CalendarDay(_ticks).year());
}
int DateTime::Month() const {
    return int(unsigned(CalendarDay(_ticks).month()));
}
int DateTime::Day() const {
    return int(unsigned(CalendarDay(_ticks).day()));
}
TimeSpan DateTime::TimeOfDay() const {
    return TimeSpan::FromTicks(_ticks % TicksPerDay);
}
DateTime DateTime::Date() const {
    return AtTicks(_ticks - _ticks % TicksPerDay, _isUtc);
}

TimeSpan DateTime::operator-(const DateTime& other) const {
    return TimeSpan::FromTicks(ToUtc()._ticks - other.ToUtc()._ticks);
}

std::string DateTime::ToText(std::string_view pattern) const {
    TimeSpan time = TimeOfDay();
    std::string text;
    while (!pattern.empty()) {
        char kind = pattern[0];
        size_t length = std::min(pattern.find_first_not_of(kind), pattern.size());
        int value = kind == 'y'   ? Year()
                    : kind == 'M' ? Month()
                    : kind == 'd' ? Day()
                    : kind == 'H' ? time.Hours()
                    : kind == 'm' ? time.Minutes()
                    : kind == 's' ? time.Seconds()
                                  : -1;
        if (value < 0) {
            text += pattern.substr(0, length);
        } else {
            TextArgument(value).AppendTo(text, length == 4 ? "D4" : length == 2 ? "D2" : "D1");
        }
        pattern.remove_prefix(length);
    }
    return text;
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
    text = TrimBlanks(text);
    auto year = TakeDigits(text, 4);
    if (!year || !TakeMark(text, "-")) return std::nullopt;
    auto month = TakeDigits(text, 2);
    if (!month || !TakeMark(text, "-")) return std::nullopt;
    auto day = TakeDigits(text, 2);
    if (!day) return std::nullopt;

    int hour = 0, minute = 0, second = 0;
    int64_t fraction = 0, offset = 0;
    bool isUtc = false;
    if (TakeMark(text, "Tt ")) {
        auto hours = TakeDigits(text, 2);
        if (!hours || !TakeMark(text, ":")) return std::nullopt;
        auto minutes = TakeDigits(text, 2);
        if (!minutes) return std::nullopt;
        hour = *hours;
        minute = *minutes;
        if (TakeMark(text, ":")) {
            auto seconds = TakeDigits(text, 2);
            if (!seconds) return std::nullopt;
            second = *seconds;
            if (TakeMark(text, ".,")) {
                int64_t unit = TimeSpan::TicksPerSecond;
                if (!ParseNumber<int32_t>(text.substr(0, 1))) return std::nullopt;
                while (auto digit = TakeDigits(text, 1)) fraction += *digit * (unit /= 10);
            }
        }
        bool isBehind = text.starts_with('-');
        if (TakeMark(text, "Zz")) {
            isUtc = true;
        } else if (TakeMark(text, "+-")) {
            auto hoursAhead = TakeDigits(text, 2);
            TakeMark(text, ":");
            auto minutesAhead = text.empty() ? 0 : TakeDigits(text, 2);
            if (!hoursAhead || !minutesAhead) return std::nullopt;
            offset = (*hoursAhead * 60 + *minutesAhead) * 60 * (isBehind ? -1 : 1);
            isUtc = true;
        }
    }
    if (!text.empty()) return std::nullopt;
    try {
        DateTime shown(*year, *month, *day, hour, minute, second, isUtc);
        return shown + TimeSpan::FromTicks(fraction - offset * TimeSpan::TicksPerSecond);
    } catch (const ArgumentOutOfRangeError&) {
        return std::nullopt;
    }
}

}  // namespace Kite
