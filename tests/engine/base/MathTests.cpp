/*
 * Checks rotations, angles, vector helpers and smoothing, above all where the plain formulas break
 * down: zero or NaN input, opposite directions, a nose straight up or down, and steps of no time.
 * Forward is +z, up is +y and right is +x. Rotations are compared by the angle between them, since
 * a quaternion and its negative turn things alike.
 */
#include "engine/base/Math.h"

#include <gtest/gtest.h>

namespace Kite {
namespace {

void ExpectVector(const Vector3& actual, const Vector3& expected, float tolerance = 1e-4f) {
    // A NaN fails here too, because no comparison with it is true.
    EXPECT_TRUE(Distance(actual, expected) <= tolerance)
        << actual.x << ' ' << actual.y << ' ' << actual.z << " instead of " << expected.x << ' ' << expected.y << ' '
        << expected.z;
}

void ExpectSameRotation(const Quaternion& actual, const Quaternion& expected) {
    // Stops first at a result that is not finite, so that the angle is not taken from NaN.
    ASSERT_TRUE(IsFinite(actual));
    EXPECT_LT(AngleDegrees(actual, expected), 0.01f);
}

TEST(Math, EulerAnglesTurnTheNoseAsAPilotExpects) {
    // Positive pitch lowers the nose, here by sin 30 = 0.5, and positive roll lifts the right
    // wing.
    ExpectVector(FromEulerDegrees(30, 0, 0) * Axis::Forward, {0, -0.5f, 0.8660254f});
    ExpectVector(FromEulerDegrees(0, 90, 0) * Axis::Forward, Axis::Right);
    ExpectVector(FromEulerDegrees(0, 0, 90) * Axis::Right, Axis::Up);
    // Roll first, then pitch, then yaw.
    ExpectVector(FromEulerDegrees(90, 90, 90) * Axis::Right, Axis::Right);
}

TEST(Math, EulerAnglesComeBackFromEveryAttitude) {
    // Near 90 and 270 yaw and roll turn about the same line, so many triples describe one
    // attitude. The test therefore compares the rotations and not the angles.
    for (float pitch : {0.0f, 30.0f, 89.9f, 89.999f, 90.0f, 270.0f, 270.001f, 271.0f, 359.0f}) {
        for (float yaw : {0.0f, 45.0f, 180.0f, 300.0f}) {
            for (float roll : {0.0f, 10.0f, 180.0f, 275.0f}) {
                const Quaternion q = FromEulerDegrees(pitch, yaw, roll);
                const Vector3 angles = ToEulerDegrees(q);
                ExpectSameRotation(FromEulerDegrees(angles), q);
                // Each angle lies from 0 up to but not including 360.
                for (int i = 0; i < 3; i++) EXPECT_TRUE(angles[i] >= 0 && angles[i] < 360) << angles[i];
            }
        }
    }
    ExpectVector(ToEulerDegrees(FromEulerDegrees(-20, -30, 40)), {340, 330, 40});
}

TEST(Math, NoRotationStandsForWhatIsNoRotation) {
    const float nan = std::numeric_limits<float>::quiet_NaN();
    const Quaternion zeros(0, 0, 0, 0);
    EXPECT_EQ(ToEulerDegrees(zeros), ZeroVector);
    EXPECT_EQ(Normalize(zeros), NoRotation);
    EXPECT_EQ(Normalize(Quaternion(nan, 0, 0, 0)), NoRotation);
    EXPECT_EQ(FromEulerDegrees(nan, 0, 0), NoRotation);
    EXPECT_EQ(LookRotation(ZeroVector), NoRotation);
    EXPECT_EQ(RotationBetween(ZeroVector, Axis::Up), NoRotation);
    EXPECT_EQ(FromAxisDegrees(ZeroVector, 90), NoRotation);
    // A quaternion of zeros counts as no rotation, so half way to 90 degrees is 45.
    ExpectSameRotation(Slerp(zeros, FromEulerDegrees(0, 90, 0), 0.5f), FromEulerDegrees(0, 45, 0));
    ExpectSameRotation(Lerp(zeros, FromEulerDegrees(0, 90, 0), 0.5f), FromEulerDegrees(0, 45, 0));
    // Even without a turn the axis has length 1, so a caller can use it.
    EXPECT_EQ(Length(ToAxisAngle(NoRotation).axis), 1);
}

TEST(Math, RotationsBetweenDirections) {
    // The list holds exact opposites, for which the axis of the turn is not determined, and a
    // direction almost straight up, where the usual up vector gives hardly any side.
    const Vector3 directions[] = {Axis::Forward, -Axis::Forward,   Axis::Up,      -Axis::Up,
                                  Axis::Right,   {0.3f, -0.9f, 2}, {0, 1, 1e-4f}, {-0.3f, 0.9f, -2}};
    for (const Vector3& from : directions) {
        for (const Vector3& to : directions) ExpectVector(RotationBetween(from, to) * Normalize(from), Normalize(to));
        const Quaternion look = LookRotation(from);
        ExpectVector(look * Axis::Forward, Normalize(from));
        // The view never hangs upside down, and its right side stays level, even when looking
        // straight up or down.
        EXPECT_GE((look * Axis::Up).y, -1e-4f);
        EXPECT_NEAR((look * Axis::Right).y, 0, 1e-3f);
    }
}

TEST(Math, RotateTowardsStopsAtTheTargetAndTurnsAwayWithANegativeStep) {
    const Quaternion target = FromEulerDegrees(0, 90, 0);
    ExpectSameRotation(RotateTowards(NoRotation, target, 30), FromEulerDegrees(0, 30, 0));
    ExpectSameRotation(RotateTowards(NoRotation, target, 300), target);
    ExpectSameRotation(RotateTowards(NoRotation, target, -30), FromEulerDegrees(0, -30, 0));
    // The negative of the target is the same rotation; the turn must not take the long way round
    // to it.
    ExpectSameRotation(RotateTowards(NoRotation, -target, 30), FromEulerDegrees(0, 30, 0));

    // For vectors the step is in radians, not degrees. The length of 5 is kept: 5 sin 30 = 2.5 and
    // 5 cos 30 = 4.33.
    ExpectVector(RotateTowards(Vector3(0, 0, 5), {3, 0, 0}, Pi / 6), {2.5f, 0, 4.330127f});
    ExpectVector(RotateTowards(Vector3(0, 0, 5), {3, 0, 0}, 3), {5, 0, 0});
    // Opposite directions leave the axis open, yet the length must hold.
    EXPECT_NEAR(Length(RotateTowards(Vector3(0, 0, 5), {0, 0, -1}, 1)), 5, 1e-4f);
    EXPECT_EQ(RotateTowards(Vector3(0, 0, 5), ZeroVector, 3), Vector3(0, 0, 5));
    // The length goes from 2 to 4 and is 3 half way, at 45 degrees.
    ExpectVector(Slerp(Vector3(0, 0, 2), {4, 0, 0}, 0.5f), Vector3(3, 0, 3) * 0.70710678f);
}

TEST(Math, Angles) {
    EXPECT_EQ(AngleDegrees(ZeroVector, Axis::Up), 0);
    EXPECT_NEAR(AngleDegrees(Axis::Up, -Axis::Up), 180, 1e-4f);
    // 0.3 / 300 is 0.001 radians. The cosine of so small an angle is so close to 1 that a float
    // can hardly tell them apart.
    EXPECT_NEAR(AngleDegrees(Vector3(0, 0, 300), {0.3f, 0, 300}), 0.0572958f, 1e-5f);
    EXPECT_NEAR(SignedAngleDegrees(Axis::Forward, Axis::Right, Axis::Up), 90, 1e-4f);
    EXPECT_NEAR(SignedAngleDegrees(Axis::Right, Axis::Forward, Axis::Up), -90, 1e-4f);
    EXPECT_NEAR(SignedAngleDegrees(Axis::Right, -Axis::Right, Axis::Up), 180, 1e-4f);
    // The normal need not have length 1.
    ExpectVector(ProjectOnPlane({1, 2, 3}, {0, 5, 0}), {1, 0, 3});

    struct Case {
        float from, to, delta;
    };
    // The result lies above -180 and up to 180, so a half turn is positive both ways. From -720 to
    // 45 are 765 degrees, two full turns and 45.
    for (const Case& c : {Case{350, 10, 20}, {10, 350, -20}, {0, 180, 180}, {180, 0, 180}, {-720, 45, 45}}) {
        EXPECT_NEAR(DeltaDegrees(c.from, c.to), c.delta, 1e-3f) << c.from << " to " << c.to;
    }
}

TEST(Math, TinyVectorsHaveNoDirection) {
    EXPECT_EQ(Normalize(Vector3(1e-6f, 0, 0)), ZeroVector);
    EXPECT_EQ(Normalize(Vector2(0, 0)), Vector2(0, 0));
    // The length of 50 is cut to 5, a tenth of each part.
    ExpectVector(ClampLength(Vector3(0, 30, 40), 5), {0, 3, 4});
    // A negative step moves away from the target.
    EXPECT_EQ(MoveTowards(1.0f, 0.0f, -0.5f), 1.5f);
    EXPECT_EQ(MoveTowards(Vector3(0, 0, 1), Vector3(0, 0, 9), 100), Vector3(0, 0, 9));
    EXPECT_FALSE(NearlyEqual(0.0f, 0.001f));
    EXPECT_TRUE(NearlyEqual(0.1f + 0.2f, 0.3f));
}

TEST(Math, SmoothDampArrivesInTimeAndNeverSwingsPast) {
    // The largest step is ten times the smoothing time of 0.5; even then the value must neither
    // overshoot nor turn back.
    for (float step : {0.005f, 0.02f, 0.3f, 5.0f}) {
        float value = 0, velocity = 0, before = 0;
        for (float time = 0; time < 10; time += step) {
            value = SmoothDamp(value, 10, velocity, 0.5f, step);
            EXPECT_GE(value, before);
            EXPECT_LE(value, 10);
            before = value;
        }
        EXPECT_NEAR(value, 10, 0.01f) << "with steps of " << step;
    }
}

TEST(Math, SmoothDampStandsStillWhileTheGameIsPaused) {
    float velocity = 3;
    // No time has passed, so dividing a distance by the step would give no usable velocity. Value
    // and velocity have to stay as they are, and below also with a smoothing time of 0.
    EXPECT_EQ(SmoothDamp(1.0f, 10, velocity, 0.5f, 0), 1);
    EXPECT_EQ(velocity, 3);
    Vector3 velocity3{1, 2, 3};
    EXPECT_EQ(SmoothDamp(Axis::Up, Axis::Right, velocity3, 0.0f, 0), Axis::Up);
}

TEST(Math, SmoothDampKeepsToItsTopSpeedAndTheShorterWay) {
    Vector2 place{0, 0}, velocity{0, 0};
    for (int i = 0; i < 50; i++) {
        const Vector2 next = SmoothDamp(place, {300, 400}, velocity, 0.3f, 0.02f, 100);
        // 100 per second over 0.02 seconds allows 2 per step. The limit holds for the length of
        // the move, not for x and y apart.
        EXPECT_LE(Distance(place, next), 2.001f);
        place = next;
    }
    EXPECT_GT(Length(place), 60);

    float turning = 0;
    // From 350 to 10 the shorter way leads up through 360, so the angle grows.
    EXPECT_GT(SmoothDampDegrees(350, 10, turning, 0.5f, 0.1f), 350);
}

TEST(Math, HalvesRoundToTheEvenNeighbour) {
    // Only exact halves go to the even side: 2.5 gives 2, but 2.51 gives 3.
    for (auto [value, rounded] : {std::pair{0.5f, 0.0f}, {1.5f, 2.0f}, {2.5f, 2.0f}, {-0.5f, 0.0f}, {2.51f, 3.0f}}) {
        EXPECT_EQ(RoundHalfToEven(value), rounded);
    }
}

}  // namespace
}  // namespace Kite
