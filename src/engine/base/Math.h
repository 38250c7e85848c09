#pragma once

#include <algorithm>
#include <cmath>
#include <limits>

#include <glm/ext/matrix_float4x4.hpp>
#include <glm/ext/quaternion_float.hpp>
#include <glm/ext/vector_float2.hpp>
#include <glm/ext/vector_float3.hpp>
#include <glm/ext/vector_float4.hpp>
#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>

namespace Kite {

/// Left-handed axes: x to the right, y up, z forward. Metres, seconds, kilograms.
/// Angles are radians unless a name says degrees. Quaternions are (w, x, y, z) when constructed.
using Vector2 = glm::vec2;
using Vector3 = glm::vec3;
using Vector4 = glm::vec4;
using Quaternion = glm::quat;
using Matrix4 = glm::mat4;

inline constexpr float Pi = 3.14159265358979f;
inline constexpr float DegreesPerRadian = 180.0f / Pi;

/// Components from 0 to 1; colours are authored in sRGB.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Color&) const = default;
};

/// The directions of the axes. (A Vector3 or Quaternion without initialiser holds anything.)
namespace Axis {
inline constexpr Vector3 Right{1, 0, 0};
inline constexpr Vector3 Up{0, 1, 0};
inline constexpr Vector3 Forward{0, 0, 1};
}  // namespace Axis

inline constexpr Vector3 ZeroVector{0, 0, 0};
inline constexpr Quaternion NoRotation{1, 0, 0, 0};

// Numbers.

inline float Clamp01(float value) {
    return std::clamp(value, 0.0f, 1.0f);
}
/// Equal but for the rounding of single precision.
bool NearlyEqual(float a, float b);
/// Halves go to the even neighbour: 0.5 is 0, 1.5 is 2, 2.5 is 2.
inline float RoundHalfToEven(float value) {
    return std::nearbyint(value);
}
/// The value brought into 0 (included) .. length (excluded).
float Repeat(float value, float length);

/// All interpolations hold their factor in 0..1.
inline float Lerp(float from, float to, float t) {
    return from + (to - from) * Clamp01(t);
}
/// Where the value lies between the two, 0..1; 0 if these are equal.
inline float InverseLerp(float from, float to, float value) {
    return from == to ? 0.0f : Clamp01((value - from) / (to - from));
}
/// Goes at most this far, and never past the target. A negative step goes away from it.
float MoveTowards(float current, float target, float maxStep);

/// The shorter way round from one heading to another: more than -180, up to 180.
float DeltaDegrees(float from, float to);
/// Interpolates between headings the shorter way round.
inline float LerpDegrees(float from, float to, float t) {
    return from + DeltaDegrees(from, to) * Clamp01(t);
}

// Vectors.

inline float LengthSquared(const Vector2& v) {
    return glm::dot(v, v);
}
inline float LengthSquared(const Vector3& v) {
    return glm::dot(v, v);
}
inline float Length(const Vector2& v) {
    return std::sqrt(LengthSquared(v));
}
inline float Length(const Vector3& v) {
    return std::sqrt(LengthSquared(v));
}
inline float Distance(const Vector2& a, const Vector2& b) {
    return Length(b - a);
}
inline float Distance(const Vector3& a, const Vector3& b) {
    return Length(b - a);
}
inline float Dot(const Vector2& a, const Vector2& b) {
    return glm::dot(a, b);
}
inline float Dot(const Vector3& a, const Vector3& b) {
    return glm::dot(a, b);
}
/// Up x forward = right.
inline Vector3 Cross(const Vector3& a, const Vector3& b) {
    return glm::cross(a, b);
}

/// Closer than a hundredth of a millimetre.
inline bool NearlyEqual(const Vector2& a, const Vector2& b) {
    return LengthSquared(b - a) < 1e-10f;
}
inline bool NearlyEqual(const Vector3& a, const Vector3& b) {
    return LengthSquared(b - a) < 1e-10f;
}

inline bool IsFinite(const Vector3& v) {
    return std::isfinite(v.x) && std::isfinite(v.y) && std::isfinite(v.z);
}

/// Length 1; a vector too short to have a direction gives zero.
Vector2 Normalize(const Vector2& v);
Vector3 Normalize(const Vector3& v);
Vector2 ClampLength(const Vector2& v, float maxLength);
Vector3 ClampLength(const Vector3& v, float maxLength);

inline Vector2 Lerp(const Vector2& from, const Vector2& to, float t) {
    return from + (to - from) * Clamp01(t);
}
inline Vector3 Lerp(const Vector3& from, const Vector3& to, float t) {
    return from + (to - from) * Clamp01(t);
}
Color Lerp(const Color& from, const Color& to, float t);
Vector2 MoveTowards(const Vector2& current, const Vector2& target, float maxStep);
Vector3 MoveTowards(const Vector3& current, const Vector3& target, float maxStep);

/// 0 to 180; 0 if either vector is zero.
float AngleDegrees(const Vector3& a, const Vector3& b);
/// The same, negative if the turn goes the other way round the axis.
float SignedAngleDegrees(const Vector3& from, const Vector3& to, const Vector3& axis);
/// What is left of the vector without its part along the normal.
Vector3 ProjectOnPlane(const Vector3& v, const Vector3& normal);

/// Interpolates direction and length each for itself.
Vector3 Slerp(const Vector3& from, const Vector3& to, float t);
/// Turns at most this far towards the target's direction, keeping the length. Unchanged if either vector is zero.
Vector3 RotateTowards(const Vector3& current, const Vector3& target, float maxRadians);

// Rotations. A quaternion of four zeros counts as no rotation, and nothing here gives back what is not a number.

bool IsFinite(const Quaternion& q);
Quaternion Normalize(const Quaternion& q);
inline Quaternion Inverse(const Quaternion& q) {
    return glm::conjugate(Normalize(q));
}

/// Roll about z, then pitch about x, then yaw about y. Positive pitch is nose down, positive yaw to the right.
Quaternion FromEulerDegrees(const Vector3& pitchYawRoll);
inline Quaternion FromEulerDegrees(float pitch, float yaw, float roll) {
    return FromEulerDegrees(Vector3{pitch, yaw, roll});
}
/// The same angles back, each from 0 to less than 360. Straight up or down, the roll is 0 and the yaw says all.
Vector3 ToEulerDegrees(const Quaternion& q);

struct AxisAngle {
    Vector3 axis;   // Always of length 1.
    float degrees;  // 0 to 180.
};
/// No rotation if the axis is zero.
Quaternion FromAxisDegrees(const Vector3& axis, float degrees);
AxisAngle ToAxisAngle(const Quaternion& q);

/// The shortest rotation that turns one direction into the other; none if either vector is zero.
Quaternion RotationBetween(const Vector3& from, const Vector3& to);
/// Looks along the vector with its top towards `up`; a zero vector gives no rotation.
Quaternion LookRotation(const Vector3& forward, const Vector3& up = Axis::Up);

/// 0 to 180.
float AngleDegrees(const Quaternion& a, const Quaternion& b);
/// Blends by the shorter arc and normalises.
Quaternion Lerp(const Quaternion& from, const Quaternion& to, float t);
/// Turns at even speed by the shorter arc.
Quaternion Slerp(const Quaternion& from, const Quaternion& to, float t);
/// Turns at most this far, and never past the target. A negative step turns away from it.
Quaternion RotateTowards(const Quaternion& current, const Quaternion& target, float maxDegrees);

// Critically damped smoothing: the value follows its target like a spring that never swings past it. Keep the
// velocity from call to call. `smoothTime` is about how long it lags behind; a step of 0 changes nothing.

inline constexpr float AnySpeed = std::numeric_limits<float>::infinity();

float SmoothDamp(float current, float target, float& velocity, float smoothTime, float deltaTime,
                 float maxSpeed = AnySpeed);
Vector2 SmoothDamp(const Vector2& current, const Vector2& target, Vector2& velocity, float smoothTime, float deltaTime,
                   float maxSpeed = AnySpeed);
Vector3 SmoothDamp(const Vector3& current, const Vector3& target, Vector3& velocity, float smoothTime, float deltaTime,
                   float maxSpeed = AnySpeed);
/// For headings: goes the shorter way round.
float SmoothDampDegrees(float current, float target, float& velocity, float smoothTime, float deltaTime,
                        float maxSpeed = AnySpeed);

}  // namespace Kite
