#include "flight/AirMathf.h"

#include "engine/base/Errors.h"

namespace Corvane::Aldrix {

float AirMathf::MoveBetween(float a, float b, float value, float delta) {
    if (b < a) throw ArgumentError("b must be higher than a");
    if (value > b) return b;
    if (value < a) return a;
    return MoveTowards(value, delta > 0 ? b : a, std::fabs(delta));
}

float AirMathf::SmoothAndClampTan(float value, float smoothing) {
    const float s = std::max(smoothing, 1.0f);
    return 0.5f + std::atan(s * (Clamp01(value) - 0.5f)) / (2 * std::atan(s / 2));
}

float AirMathf::SmoothAndClampCos(float value, float smoothing) {
    const float wave = std::cos(Pi * value);
    const float bend = std::pow(1 - std::fabs(wave), std::max(smoothing, 1.0f));
    return 0.5f - std::copysign(0.5f, wave) * (1 - bend);
}

float AirMathf::SmoothedLinear(float val, float coef) {
    if (val > 1) return (val - 0.5f) * coef;
    if (val <= -1) return (val + 0.5f) * coef;
    return 0.5f * val * std::fabs(val) * coef;
}

float AirMathf::SmoothedLinear2(float val, float linearCoef, float globalCoef, float clamp) {
    const float k = linearCoef;
    float smoothed = val * std::fabs(val);
    if (val > k) smoothed = (2 * val - k) * k;
    if (val <= -k) smoothed = (2 * val + k) * k;
    return ClampAround(smoothed * globalCoef, clamp);
}

Vector3 AirMathf::RestrictOscillation(const Vector3& current, const Vector3& previous, Vector3& delta,
                                      float restrictionValue) {
    const Vector3 way = current - previous;
    const float distance = Length(way);
    const float isReturning = Clamp01(-Dot(Normalize(way), Normalize(delta)));
    const float limit = Lerp(distance, Clamp01(restrictionValue) * Length(delta), isReturning);
    if (distance < limit) {
        delta = way;
        return current;
    }
    delta = way * limit;
    return previous + delta;
}

Vector3 AirMathf::RealignVector(const Vector3& current, const Vector3& alignPlaneNormal) {
    return Normalize(ProjectOnPlane(current, alignPlaneNormal)) * Length(current);
}

Vector3 AirMathf::CartesianToPolar(const Vector3& v) {
    const float length = Length(v);
    if (length == 0) return ZeroVector;
    const float azimuth = std::atan2(v.x, v.z);
    return {azimuth < 0 ? azimuth + 2 * Pi : azimuth, -std::asin(ClampAroundOne(v.y / length)), length};
}

float AirMathf::CalculateRoll(const Vector3& course, const Vector3& angleDirection) {
    const Vector3 side = Normalize(Cross(Axis::Up, course));
    const Vector3 top = Normalize(Cross(course, side));
    const Vector3 wanted = Normalize(ProjectOnPlane(angleDirection, course));
    const float angle = std::acos(ClampAroundOne(Dot(top, wanted)));
    return Dot(wanted, side) < 0 ? -angle : angle;
}

}  // namespace Corvane::Aldrix
