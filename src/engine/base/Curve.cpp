#include "engine/base/Curve.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <string>

#include "engine/base/Errors.h"

namespace Kite {

namespace {

float SlopeBetween(const Curve::Key& from, const Curve::Key& to) {
    const float time = to.time - from.time;
    return time > 0 ? (to.value - from.value) / time : 0;
}

auto FirstAfter(const std::vector<Curve::Key>& keys, float time) {
    return std::upper_bound(keys.begin(), keys.end(), time,
                            [](float wanted, const Curve::Key& key) { return wanted < key.time; });
}

/// Reads up to four numbers between commas and says how many there were; 0 if it is none of that.
int ReadKeyNumbers(std::string_view text, float (&numbers)[4]) {
    const char* at = text.data();
    const char* const end = at + text.size();
    for (int count = 0; count < 4;) {
        const auto [next, error] = std::from_chars(at, end, numbers[count]);
        if (error != std::errc() || !std::isfinite(numbers[count])) return 0;
        count++;
        if (next == end) return count;
        if (*next != ',') return 0;
        at = next + 1;
    }
    return 0;
}

}  // namespace

Curve::Curve(std::vector<Key> keys) {
    for (const Key& key : keys) _keys.insert(FirstAfter(_keys, key.time), key);
}

Curve Curve::Constant(float value) {
    return Curve({{0, value, 0, 0}});
}

Curve Curve::Linear(float startTime, float startValue, float endTime, float endValue) {
    Key start{startTime, startValue, 0, 0}, end{endTime, endValue, 0, 0};
    start.outTangent = end.inTangent = SlopeBetween(start, end);
    return Curve({start, end});
}

Curve Curve::EaseInOut(float startTime, float startValue, float endTime, float endValue) {
    return Curve({{startTime, startValue, 0, 0}, {endTime, endValue, 0, 0}});
}

Curve Curve::Parse(std::string_view text) {
    constexpr std::string_view Blanks = " \t\r\n";
    constexpr float Straight = std::numeric_limits<float>::quiet_NaN();  // until the neighbours are known
    Curve curve;
    for (std::size_t start = text.find_first_not_of(Blanks); start != text.npos;
         start = text.find_first_not_of(Blanks, start)) {
        const std::string_view part = text.substr(start, text.find_first_of(Blanks, start) - start);
        float numbers[4];
        const int count = ReadKeyNumbers(part, numbers);
        if (count < 2) {
            throw ArgumentError("\"" + std::string(part) + "\" is no key of a curve; \"0,0 1,1\" would be two");
        }
        Key key{numbers[0], numbers[1], Straight, Straight};
        if (count > 2) key.inTangent = key.outTangent = numbers[2];
        if (count > 3) key.outTangent = numbers[3];
        curve._keys.insert(FirstAfter(curve._keys, key.time), key);
        start += part.size();
    }

    for (std::size_t i = 0; i < curve._keys.size(); i++) {
        Key& key = curve._keys[i];
        if (std::isnan(key.inTangent)) key.inTangent = i > 0 ? SlopeBetween(curve._keys[i - 1], key) : 0;
        if (std::isnan(key.outTangent)) {
            key.outTangent = i + 1 < curve._keys.size() ? SlopeBetween(key, curve._keys[i + 1]) : 0;
        }
    }
    return curve;
}

float Curve::At(float time) const {
    if (_keys.empty()) return 0;
    const auto next = FirstAfter(_keys, time);
    if (next == _keys.begin()) return next->value;
    const Key& from = *(next - 1);
    if (next == _keys.end()) return from.value;
    const Key& to = *next;

    const float length = to.time - from.time;
    const float t = (time - from.time) / length;
    const float rest = 1 - t;
    return (1 + 2 * t) * rest * rest * from.value + t * t * (3 - 2 * t) * to.value +
           length * t * rest * (rest * from.outTangent - t * to.inTangent);
}

}  // namespace Kite
