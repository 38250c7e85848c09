#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>

#include "core/Namespaces.h"
#include "engine/base/Math.h"

namespace Corvane::Falvora::Utilities {
inline namespace Extensions {

namespace FloatExtensions {

/// 1 for zero, too.
inline int GetSign(float value) {
    return value >= 0 ? 1 : -1;
}
inline float Abs(float value) {
    return std::abs(value);
}
/// Between -target and target.
inline float ClampAround(float value, float target) {
    return std::clamp(value, -target, target);
}
inline float Deg2Rad(float value) {
    return value * 0.017453292f;
}
inline float Rad2Deg(float value) {
    return value * 57.29578f;
}
inline float Interpolated(float value, float target, float strength) {
    return value + (target - value) * std::clamp(strength, 0.0f, 1.0f);
}
inline float NotZero(float value, float defaultResult) {
    return value == 0 ? defaultResult : value;
}

}  // namespace FloatExtensions

namespace IntExtensions {

inline int GetSing(int value) {
    return value >= 0 ? 1 : -1;
}
/// A number that names no member passes as it is.
template <class E>
E AsEnum(int value) {
    return static_cast<E>(value);
}
/// Stops at the ends of an int, for numbers from a server. Each of the two is an int or a product of two.
inline int SaturatedSum(int64_t a, int64_t b) {
    using Limits = std::numeric_limits<int>;
    return int(std::clamp<int64_t>(a + b, Limits::min(), Limits::max()));
}

}  // namespace IntExtensions

namespace Vector3Extensions {

inline float Pow2Distance(const Vector3& a, const Vector3& b) {
    Vector3 way = a - b;
    return way.x * way.x + way.y * way.y + way.z * way.z;
}

/// A component's share in the vector; not a number for the zero vector.
inline float GetWeight(const Vector3& vector, float component) {
    return std::abs(component) / (std::abs(vector.x) + std::abs(vector.y) + std::abs(vector.z));
}
inline float GetXWeight(const Vector3& vector) {
    return GetWeight(vector, vector.x);
}
inline float GetYWeight(const Vector3& vector) {
    return GetWeight(vector, vector.y);
}
inline float GetZWeight(const Vector3& vector) {
    return GetWeight(vector, vector.z);
}

}  // namespace Vector3Extensions

}  // namespace Extensions
}  // namespace Corvane::Falvora::Utilities
