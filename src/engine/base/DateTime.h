#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Kite {

/// A length of time in ticks of 100 ns; may be negative.
class TimeSpan {
public:
    static constexpr int64_t TicksPerSecond = 10'000'000;

    constexpr TimeSpan() = default;
    static constexpr TimeSpan FromTicks(int64_t ticks) { return TimeSpan(ticks); }
    static constexpr TimeSpan FromSeconds(double seconds) { return TimeSpan(int64_t(seconds * TicksPerSecond)); }
    static constexpr TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
    static constexpr TimeSpan FromDays(double days) { return FromSeconds(days * 86400); }

    constexpr int64_t Ticks() const { return _ticks; }
    constexpr double TotalSeconds() const { return double(_ticks) / TicksPerSecond; }

    /// The parts that a clock would show; all are negative in a negative span.
    constexpr int Days() const { return int(WholeSeconds() / 86400); }
    constexpr int Hours() const { return int(WholeSeconds() / 3600 % 24); }
    constexpr int Minutes() const { return int(WholeSeconds() / 60 % 60); }
    constexpr int Seconds() const { return int(WholeSeconds() % 60); }

    constexpr auto operator<=>(const TimeSpan&) const = default;
    constexpr TimeSpan operator-() const { return TimeSpan(-_ticks); }
    constexpr TimeSpan operator+(TimeSpan other) const { return TimeSpan(_ticks + other._ticks); }
    constexpr TimeSpan operator-(TimeSpan other) const { return TimeSpan(_ticks - other._ticks); }

private:
    constexpr explicit TimeSpan(int64_t ticks) : _ticks(ticks) {}
    constexpr int64_t WholeSeconds() const { return _ticks / TicksPerSecond; }

    int64_t _ticks = 0;
};

/// A moment, shown either in the device's time zone or in UTC; years 1 to 9999. Moments compare and
/// subtract rightly whatever they are shown in.
class DateTime {
public:
    /// The first moment of year 1, local.
    DateTime() = default;
    /// Local unless said otherwise. Throws ArgumentOutOfRangeError if there is no such date.
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, bool isUtc = false);

    /// From the device's clock. Game code reads the game's clocks instead, which a test can drive.
    static DateTime Now() { return UtcNow().ToLocal(); }
    static DateTime UtcNow();
    /// In UTC; seconds, or ticks of 100 ns, since 1970-01-01 00:00 UTC.
    static DateTime FromUnixSeconds(double seconds);
    static DateTime FromUnixTicks(int64_t ticks);
    /// ISO 8601: "2026-12-26T18:30:00Z", also with fractions, an offset, a blank for the T, or the date alone.
    /// In UTC if the text names a zone, else local. None if it is no such date.
    static std::optional<DateTime> Parse(std::string_view text);

    DateTime ToLocal() const;
    DateTime ToUtc() const;
    bool IsUtc() const { return _isUtc; }
    /// Whole seconds since 1970-01-01 00:00 UTC.
    int64_t ToUnixSeconds() const;

    /// One number that keeps the moment and how it is shown; a local time stays right if the zone changes.
    int64_t ToBinary() const;
    static DateTime FromBinary(int64_t binary);

    /// Since the start of year 1, as shown.
    int64_t Ticks() const { return _ticks; }
    int Year() const;
    int Month() const;
    int Day() const;
    TimeSpan TimeOfDay() const;
    /// The midnight with which the day began.
    DateTime Date() const;

    /// Fills yyyy, MM, M, dd, d, HH, H, mm and ss in the pattern: ToText("dd.MM.yyyy").
    std::string ToText(std::string_view pattern) const;

    DateTime operator+(TimeSpan span) const { return AtTicks(_ticks + span.Ticks(), _isUtc, _secondsAhead); }
    DateTime operator-(TimeSpan span) const { return *this + -span; }
    TimeSpan operator-(const DateTime& other) const;
    std::strong_ordering operator<=>(const DateTime& other) const { return (*this - other).Ticks() <=> 0; }
    bool operator==(const DateTime& other) const { return (*this - other).Ticks() == 0; }

private:
    static DateTime AtTicks(int64_t ticks, bool isUtc, int secondsAhead = 0);

    int64_t _ticks = 0;
    bool _isUtc = false;
    int _secondsAhead = 0;  // of UTC when it was made local: in autumn an hour comes twice
};

}  // namespace Kite
