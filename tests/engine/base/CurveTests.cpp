/*
 * Checks Curve, which reads keys from a text and gives a value for a time, and Spline, which leads
 * a smooth path through points and is asked by the fraction of its length. Past its end a closed
 * path goes round again, while an open one stays at its last point.
 */
#include "engine/base/Curve.h"

#include <gtest/gtest.h>

#include "engine/base/Errors.h"
#include "engine/base/Spline.h"

namespace Kite {
namespace {

TEST(Curve, FollowsItsKeysAndStaysLevelBeyondThem) {
    struct Case {
        const char* text;
        float time, value;
    };
    // A key is a time, a value and, if given, the slopes into and out of it; without slopes the
    // way is straight. Keys may stand in any order. Flat slopes give 3t² - 2t³, so 0.1875 -
    // 0.03125 = 0.15625 at 0.25. Of two keys at the same time the later one holds from that time
    // on.
    for (const Case& c : {Case{"0,0 1,1", 0.25f, 0.25f},
                          {"0,0 1,1", -5, 0},
                          {"0,0 1,1", 7, 1},
                          {" 2,10\n0,0   1,4 ", 1.5f, 7},
                          {"0,0,0 1,1,0", 0.25f, 0.15625f},
                          {"0,0,0,2 1,0,-2,0", 0.5f, 0.5f},
                          {"0,1 1,1 1,5 2,5", 0.99f, 1},
                          {"0,1 1,1 1,5 2,5", 1, 5},
                          {"3,-1e2", 0, -100},
                          {"", 3, 0}}) {
        EXPECT_NEAR(Curve::Parse(c.text).At(c.time), c.value, 1e-5f) << c.text << " at " << c.time;
    }
    for (const char* text : {"0", "0,0 1", "0,0,", "0,0;1,1", "a,b", "0,0,0,0,0", "0,nan"}) {
        EXPECT_THROW(Curve::Parse(text), ArgumentError) << text;
    }
    // The eased 0.15625 of the rise of 0.6 is 0.09375, added to the start at 0.5.
    EXPECT_NEAR(Curve::EaseInOut(0, 0.5f, 1, 1.1f).At(0.25f), 0.59375f, 1e-5f);
    EXPECT_NEAR(Curve::Linear(10, 0, 20, 5).At(12), 1, 1e-5f);
}

TEST(Spline, GoesThroughItsPointsAtAnEvenPace) {
    const std::vector<Vector3> corners{{0, 0, 0}, {0, 0, 100}, {50, 0, 120}, {300, 40, 120}};
    for (bool isClosed : {false, true}) {
        const Spline path(corners, isClosed);
        const float pace = path.Length() / 1000;
        std::vector<float> nearest(corners.size(), 1e9f);
        for (int i = 0; i < 1000; i++) {
            const float t = float(i) / 1000;
            const Vector3 here = path.PointAt(t), next = path.PointAt(t + 0.001f);
            // Equal steps of t must cover equal distances, within 5 percent, also on the long and
            // the bent stretches.
            EXPECT_NEAR(Distance(here, next), pace, pace * 0.05f);
            EXPECT_GT(Dot(Normalize(next - here), path.DirectionAt(t + 0.0005f)), 0.99f);
            for (std::size_t c = 0; c < corners.size(); c++) {
                // The corners need not fall on a step, so passing within one step of each is
                // enough.
                nearest[c] = std::min({nearest[c], Distance(here, corners[c]), Distance(next, corners[c])});
            }
        }
        for (float distance : nearest) EXPECT_LT(distance, pace);
        EXPECT_LT(Distance(path.PointAt(1), isClosed ? corners.front() : corners.back()), 0.01f);
        EXPECT_LT(Distance(path.PointAt(1.25f), path.PointAt(isClosed ? 0.25f : 1)), 0.01f);
        for (float t : {0.0f, 0.31f, 0.77f}) EXPECT_NEAR(path.NearestTo(path.PointAt(t)), t, 0.0005f);
    }
}

TEST(Spline, TakesPathsThatLeadNowhere) {
    EXPECT_EQ(Spline().PointAt(0.5f), ZeroVector);
    EXPECT_EQ(Spline({{1, 2, 3}, {1, 2, 3}}, true).PointAt(0.5f), Vector3(1, 2, 3));
    EXPECT_EQ(Spline({{1, 2, 3}}).DirectionAt(0.5f), Axis::Forward);
    // Two points enclose nothing, so being closed changes nothing: half way is the middle at 2,
    // not the far end at 4 that a trip there and back would reach.
    EXPECT_LT(Distance(Spline({{0, 0, 0}, {4, 0, 0}}, true).PointAt(0.5f), {2, 0, 0}), 0.001f);
}

}  // namespace
}  // namespace Kite
