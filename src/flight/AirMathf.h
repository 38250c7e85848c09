#pragma once

#include "core/Namespaces.h"

namespace Corvane::Aldrix {

/// Limits, blends and directions as the flight needs them.
namespace AirMathf {

inline constexpr float HALF_PI = 1.5707964f;
inline constexpr float QUARTER_PI = 0.7853982f;

// Limits.

inline float ClampAround(float val, float clamp) {
    return std::clamp(val, -clamp, clamp);
}
inline float ClampAroundOne(float val) {
    return ClampAround(val, 1);
}
inline bool IsInBounds(float value, float bounds) {
    return -bounds < value && value < bounds;
}
/// Goes up to `b` for a positive delta and down to `a` for a negative one, by at most so much.
float MoveBetween(float a, float b, float value, float delta);

// Blends.

inline float ReverseLerp(float from, float to, float current) {
    return Clamp01((current - from) / (to - from));
}
inline float NormalizeAndClamp01(float val, float normal) {
    return Clamp01(val / normal);
}
/// From `zeroValue` to one of the others, for -1 to 1.
inline float TripleLerp(float minusValue, float zeroValue, float plusValue, float lerp) {
    return lerp > 0 ? Lerp(zeroValue, plusValue, lerp) : Lerp(zeroValue, minusValue, -lerp);
}
inline float LerpProportion(float value, float inputMin, float inputMax, float outputMin, float outputMax) {
    return Lerp(outputMin, outputMax, (value - inputMin) / (inputMax - inputMin));
}
inline Quaternion QuaternionSlerp3(const Quaternion& min, const Quaternion& neutral, const Quaternion& max,
                                   float value) {
    return Slerp(neutral, value < 0 ? min : max, std::fabs(value));
}
/// From 0 to 1, the steeper in the middle the larger `smoothing` is.
float SmoothAndClampTan(float value, float smoothing);
float SmoothAndClampCos(float value, float smoothing);
/// Square near 0, a straight line further out.
float SmoothedLinear(float val, float coef);
float SmoothedLinear2(float val, float linearCoef, float globalCoef, float clamp);

// Directions.

/// The shorter way round from one angle to the other, in radians.
inline float DeltaRadianAngle(float a, float b) {
    return DeltaDegrees(a * 57.29578f, b * 57.29578f) * 0.017453292f;
}
/// Lets a value that swings to and fro go back only a part of its last way.
Vector3 RestrictOscillation(const Vector3& current, const Vector3& previous, Vector3& delta, float restrictionValue);
/// Turned into the plane, as long as before.
Vector3 RealignVector(const Vector3& current, const Vector3& alignPlaneNormal);
/// Azimuth from 0 to 2 pi, elevation (positive is down), length.
Vector3 CartesianToPolar(const Vector3& v);
/// By how much to bank around the course so that the top points this way.
float CalculateRoll(const Vector3& course, const Vector3& angleDirection);
/// Not longer than 1.
inline bool IsNormal(const Vector3& vec) {
    return LengthSquared(vec) - 1 < 0.001f;
}

}  // namespace AirMathf

}  // namespace Corvane::Aldrix
