/*
 * Calculates with numbers, vectors and rotations in free functions that keep no state; smoothing
 * leaves its velocity with the caller. Overloads for different types share one template where the
 * formula is the same. Turning functions such as `Slerp` and `RotateTowards` normalise their
 * input, measure the angle with `RadiansBetween` or `ShorterTurn`, and build the result with
 * `TurnAbout`. A vector too short to have a direction leaves `Normalize` as zero, and functions
 * such as `RotationBetween` test for that before they turn.
 */
#include "engine/base/Math.h"

namespace Kite {

namespace {

constexpr float ShortestDirection = 1e-5f;

/// Any direction at a right angle to this one.
Vector3 SomePerpendicular(const Vector3& direction) {
    Vector3 perpendicular = Cross(direction, Axis::Right);
    // The squared cross product is sin² of the angle times the squared length, so this catches
    // directions within about 0.6 degrees of the x axis, where `Right` gives no reliable
    // perpendicular but `Up` does.
    if (LengthSquared(perpendicular) < 1e-4f * LengthSquared(direction)) perpendicular = Cross(direction, Axis::Up);
    return Normalize(perpendicular);
}

/// The axis about which `from` turns into `to` the shorter way; both have length 1.
Vector3 TurningAxis(const Vector3& from, const Vector3& to) {
    // The cross product is zero for equal and for exactly opposite directions. A half turn needs
    // some axis, and any perpendicular one will do.
    const Vector3 axis = Cross(from, to);
    return LengthSquared(axis) > 1e-12f ? Normalize(axis) : SomePerpendicular(from);
}

// Cross and dot product grow alike with both lengths, so neither vector needs length 1. Unlike
// acos, atan2 stays precise near 0 and Pi, and it gives 0 for a zero vector.
float RadiansBetween(const Vector3& a, const Vector3& b) {
    return std::atan2(Length(Cross(a, b)), Dot(a, b));
}

// A quaternion holds the half angle: 90 degrees about `Up` is (0.707, 0, 0.707, 0). An axis of
// another length would give a quaternion that also scales.
Quaternion TurnAbout(const Vector3& unitAxis, float radians) {
    const float s = std::sin(radians * 0.5f);
    return Quaternion(std::cos(radians * 0.5f), unitAxis.x * s, unitAxis.y * s, unitAxis.z * s);
}

struct Turn {
    Vector3 axis;
    float radians;
};

// q and -q are the same rotation; choosing the one with w >= 0 keeps the angle within 0 to Pi. A
// turn of 270 degrees about `Up` has w = -0.707 and comes out as 90 degrees about -`Up`.
Turn ShorterTurn(const Quaternion& unit) {
    const float sign = unit.w < 0 ? -1.0f : 1.0f;
    const Vector3 v = sign * Vector3(unit.x, unit.y, unit.z);
    const float length = Length(v);
    // Without a turn there is no axis to divide out; `Right` keeps the axis at length 1.
    if (length < 1e-12f) return {Axis::Right, 0};
    return {v / length, 2 * std::atan2(length, sign * unit.w)};
}

// These overloads and those of `AtMost` let `FollowLikeASpring` treat numbers and vectors alike.
float TimesEachOther(float a, float b) {
    return a * b;
}
float TimesEachOther(const Vector2& a, const Vector2& b) {
    return Dot(a, b);
}
float TimesEachOther(const Vector3& a, const Vector3& b) {
    return Dot(a, b);
}

float AtMost(float value, float limit) {
    return std::clamp(value, -limit, limit);
}
Vector2 AtMost(const Vector2& value, float limit) {
    return ClampLength(value, limit);
}
Vector3 AtMost(const Vector3& value, float limit) {
    return ClampLength(value, limit);
}

// Solves the critically damped spring for one step, with `decay` in place of the exponential. From
// 0 at rest to 10, with smoothTime 1 and deltaTime 0.5, omega is 2, decay 0.368, and change and
// push are -10 each: next is 10 - 20 * 0.368 = 2.63 and velocity 7.37.
template <typename T>
T FollowLikeASpring(const T& current, const T& target, T& velocity, float smoothTime, float deltaTime, float maxSpeed) {
    // Negated so that a NaN step also leaves value and velocity alone.
    if (!(deltaTime > 0)) return current;
    smoothTime = std::max(0.0001f, smoothTime);
    const float omega = 2 / smoothTime;
    const float x = omega * deltaTime;
    const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);  // about exp(-x)

    // Shortening the gap limits the speed: with maxSpeed 10 and smoothTime 0.5, a gap of 20 pulls
    // only like one of 5.
    const T change = AtMost(current - target, maxSpeed * smoothTime);
    const T reachable = current - change;
    const T push = (velocity + omega * change) * deltaTime;
    // Must come after `push`, which needs the velocity from before the step.
    velocity = (velocity - omega * push) * decay;
    const T next = reachable + (change + push) * decay;

    // Positive when `next` lies beyond the real target as seen from `current`; the value then
    // stops there, and a kept velocity would carry it on in the next call.
    if (TimesEachOther(target - current, next - target) > 0) {
        velocity = T(0);
        return target;
    }
    return next;
}

template <typename T>
T StepTowards(const T& current, const T& target, float maxStep) {
    const T way = target - current;
    const float distance = Length(way);
    // A negative maxStep fails the first test even on the target, so the second one prevents the
    // division by zero.
    if (distance <= maxStep || distance == 0) return target;
    return current + way * (maxStep / distance);
}

template <typename T>
T WithLengthOne(const T& v) {
    const float length = Length(v);
    // A NaN length fails the comparison, so it gives zero just like a length that is too short or
    // infinite.
    return length > ShortestDirection && std::isfinite(length) ? v / length : T(0);
}

template <typename T>
T NoLongerThan(const T& v, float maxLength) {
    const float squared = LengthSquared(v);
    // Comparing squares saves the root for vectors that are short enough, and a zero vector is not
    // divided.
    return squared > maxLength * maxLength ? v * (maxLength / std::sqrt(squared)) : v;
}

float DegreesFromZeroTo360(double radians) {
    double degrees = radians * (180.0 / 3.14159265358979323846);
    if (degrees < 0) degrees += 360;
    const float rounded = float(degrees);
    // A tiny negative angle plus 360 can round to 360 as a float, which has to become 0. Adding
    // 0.0f turns -0 into 0.
    return rounded >= 360 ? 0 : rounded + 0.0f;
}

}  // namespace

bool NearlyEqual(float a, float b) {
    constexpr float Tiniest = 8 * std::numeric_limits<float>::denorm_min();
    // The tolerance is relative: around 1000 it is 0.001, while next to 0 hardly anything but 0
    // passes. `a == b` is needed for equal infinities, whose difference is NaN.
    return a == b || std::fabs(b - a) < std::max(1e-6f * std::max(std::fabs(a), std::fabs(b)), Tiniest);
}

float Repeat(float value, float length) {
    // floor goes downwards for negative values too: Repeat(-30, 360) is -30 + 360 = 330. For a
    // tiny negative value the sum can round to `length` itself, hence the check below.
    const float rest = value - std::floor(value / length) * length;
    return rest >= length || rest < 0 ? 0 : rest;
}

float MoveTowards(float current, float target, float maxStep) {
    const float way = target - current;
    // With a negative step, `way == 0` keeps a value that is on its target there.
    if (std::fabs(way) <= maxStep || way == 0) return target;
    // copysign takes only the size from maxStep: from 5 towards 8 with -1 it gives -1, so the
    // result is 4.
    return current + std::copysign(maxStep, maxStep < 0 ? -way : way);
}

float DeltaDegrees(float from, float to) {
    // From 350 to 10 the difference -340 repeats to 20; from 10 to 350 it is 340 and becomes -20.
    const float delta = Repeat(to - from, 360);
    return delta > 180 ? delta - 360 : delta;
}

Vector2 Normalize(const Vector2& v) {
    return WithLengthOne(v);
}
Vector3 Normalize(const Vector3& v) {
    return WithLengthOne(v);
}
Vector2 ClampLength(const Vector2& v, float maxLength) {
    return NoLongerThan(v, maxLength);
}
Vector3 ClampLength(const Vector3& v, float maxLength) {
    return NoLongerThan(v, maxLength);
}

Color Lerp(const Color& from, const Color& to, float t) {
    return {Lerp(from.r, to.r, t), Lerp(from.g, to.g, t), Lerp(from.b, to.b, t), Lerp(from.a, to.a, t)};
}

Vector2 MoveTowards(const Vector2& current, const Vector2& target, float maxStep) {
    return StepTowards(current, target, maxStep);
}
Vector3 MoveTowards(const Vector3& current, const Vector3& target, float maxStep) {
    return StepTowards(current, target, maxStep);
}

float AngleDegrees(const Vector3& a, const Vector3& b) {
    return RadiansBetween(a, b) * DegreesPerRadian;
}

float SignedAngleDegrees(const Vector3& from, const Vector3& to, const Vector3& axis) {
    const float angle = AngleDegrees(from, to);
    // `Forward` to `Right` about `Up` is 90, the reverse -90. Opposite vectors have no cross
    // product and give +180.
    return Dot(axis, Cross(from, to)) < 0 ? -angle : angle;
}

Vector3 ProjectOnPlane(const Vector3& v, const Vector3& normal) {
    const float squared = LengthSquared(normal);
    // Dividing by the squared length allows a normal of any length: (3, 4, 0) with normal (0, 2,
    // 0) loses 8 / 4 times the normal and leaves (3, 0, 0).
    return squared > std::numeric_limits<float>::min() ? v - normal * (Dot(v, normal) / squared) : v;
}

Vector3 Slerp(const Vector3& from, const Vector3& to, float t) {
    const float fromLength = Length(from), toLength = Length(to);
    if (fromLength < ShortestDirection || toLength < ShortestDirection) return Lerp(from, to, t);
    const Vector3 start = from / fromLength, end = to / toLength;
    // Halfway from a vector of length 1 to one of length 3 at a right angle, this turns by 45
    // degrees and the next line sets length 2.
    const Quaternion turn = TurnAbout(TurningAxis(start, end), RadiansBetween(start, end) * Clamp01(t));
    return turn * start * Lerp(fromLength, toLength, t);
}

Vector3 RotateTowards(const Vector3& current, const Vector3& target, float maxRadians) {
    const float length = Length(current);
    const Vector3 start = Normalize(current), end = Normalize(target);
    if (start == ZeroVector || end == ZeroVector) return current;
    const float angle = RadiansBetween(start, end);
    // The angle is never negative, so a negative maxRadians gets past this line and turns away
    // from the target.
    if (angle <= maxRadians) return end * length;
    return TurnAbout(TurningAxis(start, end), maxRadians) * current;
}

bool IsFinite(const Quaternion& q) {
    return std::isfinite(q.w) && std::isfinite(q.x) && std::isfinite(q.y) && std::isfinite(q.z);
}

Quaternion Normalize(const Quaternion& q) {
    const float length = std::sqrt(q.w * q.w + q.x * q.x + q.y * q.y + q.z * q.z);
    if (!(length > ShortestDirection && std::isfinite(length))) return NoRotation;
    return Quaternion(q.w / length, q.x / length, q.y / length, q.z / length);
}

Quaternion FromEulerDegrees(const Vector3& pitchYawRoll) {
    if (!IsFinite(pitchYawRoll)) return NoRotation;
    const Vector3 radians = pitchYawRoll / DegreesPerRadian;
    // The right-hand factor acts first. `ToEulerDegrees` relies on this order.
    return TurnAbout(Axis::Up, radians.y) * TurnAbout(Axis::Right, radians.x) * TurnAbout(Axis::Forward, radians.z);
}

Vector3 ToEulerDegrees(const Quaternion& q) {
    // In double precision, because next to straight up or down yaw and roll come out of tiny differences.
    const Quaternion unit = Normalize(q);
    const double w = unit.w, x = unit.x, y = unit.y, z = unit.z;
    // These are the components of the rotated `Forward`: its height gives the pitch, its level
    // part the yaw. Pitch is thus found within 90 degrees of level, so 100 comes back as 80 with
    // yaw and roll half a turn further.
    const double forwardX = 2 * (x * z + w * y), forwardY = 2 * (y * z - w * x),
                 forwardZ = w * w - x * x - y * y + z * z;
    const double level = std::hypot(forwardX, forwardZ);
    const double pitch = std::atan2(-forwardY, level);
    // Straight up or down, yaw and roll turn about the same line and `forward` shows neither, so
    // the yaw is read from the rotated `Right`.
    if (level < 1e-6) {
        const double rightX = w * w + x * x - y * y - z * z, rightZ = 2 * (x * z - w * y);
        return {DegreesFromZeroTo360(pitch), DegreesFromZeroTo360(std::atan2(-rightZ, rightX)), 0};
    }
    // Both carry the cosine of the pitch as a factor, which cancels out in atan2 and leaves the
    // roll.
    const double rightY = 2 * (x * y + w * z), upY = w * w - x * x + y * y - z * z;
    return {DegreesFromZeroTo360(pitch), DegreesFromZeroTo360(std::atan2(forwardX, forwardZ)),
            DegreesFromZeroTo360(std::atan2(rightY, upY))};
}

Quaternion FromAxisDegrees(const Vector3& axis, float degrees) {
    const Vector3 unit = Normalize(axis);
    if (!IsFinite(unit) || !std::isfinite(degrees)) return NoRotation;
    return unit == ZeroVector ? NoRotation : TurnAbout(unit, degrees / DegreesPerRadian);
}

AxisAngle ToAxisAngle(const Quaternion& q) {
    const Turn turn = ShorterTurn(Normalize(q));
    return {turn.axis, turn.radians * DegreesPerRadian};
}

Quaternion RotationBetween(const Vector3& from, const Vector3& to) {
    const Vector3 start = Normalize(from), end = Normalize(to);
    if (start == ZeroVector || end == ZeroVector) return NoRotation;
    return Normalize(TurnAbout(TurningAxis(start, end), RadiansBetween(start, end)));
}

Quaternion LookRotation(const Vector3& forward, const Vector3& up) {
    const Vector3 ahead = Normalize(forward);
    if (ahead == ZeroVector) return NoRotation;
    const Vector3 right = Normalize(Cross(up, ahead));
    // `up` is zero or parallel to the view, so it cannot settle the roll.
    if (right == ZeroVector) return RotationBetween(Axis::Forward, ahead);
    // First the nose, then the roll that brings the right side where it belongs.
    const Quaternion nose = RotationBetween(Axis::Forward, ahead);
    const Vector3 side = nose * Axis::Right;
    // `side` and `right` are both perpendicular to `ahead`, so this is the signed angle between
    // them about it. Looking along -`Forward`, both are -`Right` and the roll is 0.
    const float roll = std::atan2(Dot(Cross(side, right), ahead), Dot(side, right));
    return Normalize(TurnAbout(ahead, roll) * nose);
}

float AngleDegrees(const Quaternion& a, const Quaternion& b) {
    return ShorterTurn(Inverse(a) * Normalize(b)).radians * DegreesPerRadian;
}

Quaternion Lerp(const Quaternion& from, const Quaternion& to, float t) {
    const Quaternion start = Normalize(from), end = Normalize(to);
    t = Clamp01(t);
    // Of the two quaternions for the end rotation this picks the one nearer to the start; the
    // other would blend the long way round, and the sum could shrink to nothing.
    const float sign = glm::dot(start, end) < 0 ? -1.0f : 1.0f;
    return Normalize(start * (1 - t) + end * (t * sign));
}

Quaternion Slerp(const Quaternion& from, const Quaternion& to, float t) {
    const Quaternion start = Normalize(from);
    // The turn still to go, seen from the start's own axes; that is why it is multiplied on the
    // right below.
    const Turn turn = ShorterTurn(glm::conjugate(start) * Normalize(to));
    return Normalize(start * TurnAbout(turn.axis, turn.radians * Clamp01(t)));
}

Quaternion RotateTowards(const Quaternion& current, const Quaternion& target, float maxDegrees) {
    const Quaternion start = Normalize(current), end = Normalize(target);
    const Turn turn = ShorterTurn(glm::conjugate(start) * end);
    const float step = maxDegrees / DegreesPerRadian;
    // Without the test for 0, a negative step would turn about the stand-by axis of `ShorterTurn`.
    if (turn.radians == 0 || turn.radians <= step) return end;
    return Normalize(start * TurnAbout(turn.axis, step));
}

float SmoothDamp(float current, float target, float& velocity, float smoothTime, float deltaTime, float maxSpeed) {
    return FollowLikeASpring(current, target, velocity, smoothTime, deltaTime, maxSpeed);
}
Vector2 SmoothDamp(const Vector2& current, const Vector2& target, Vector2& velocity, float smoothTime, float deltaTime,
                   float maxSpeed) {
    return FollowLikeASpring(current, target, velocity, smoothTime, deltaTime, maxSpeed);
}
Vector3 SmoothDamp(const Vector3& current, const Vector3& target, Vector3& velocity, float smoothTime, float deltaTime,
                   float maxSpeed) {
    return FollowLikeASpring(current, target, velocity, smoothTime, deltaTime, maxSpeed);
}
float SmoothDampDegrees(float current, float target, float& velocity, float smoothTime, float deltaTime,
                        float maxSpeed) {
    // The target moves to the equal heading nearest to `current`: from 350 to 10 it follows 370.
    // The result is not wrapped back into 0 to 360.
    return FollowLikeASpring(current, current + DeltaDegrees(current, target), velocity, smoothTime, deltaTime,
                             maxSpeed);
}

}  // namespace Kite
