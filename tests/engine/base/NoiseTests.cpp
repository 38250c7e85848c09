#include "engine/base/Noise.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <limits>

using namespace Kite;

TEST(Noise, IsSmoothAndFillsItsRange) {
    float lowest = 1, highest = 0, jump = 0;
    for (int line = 0; line < 40; line++) {
        float before = Noise(line, 0);  // also along whole numbers, where one channel of a shake lies
        for (float t = 0; t < 50; t += 0.01f) {
            const float value = Noise(line * 1.0f, t);
            jump = std::max(jump, std::fabs(value - before));
            lowest = std::min({lowest, value, Noise(t, line + 0.5f)});
            highest = std::max({highest, value, Noise(t, line + 0.5f)});
            before = value;
        }
    }
    EXPECT_LT(jump, 0.03f);
    EXPECT_GE(lowest, 0);
    EXPECT_LT(lowest, 0.15f);
    EXPECT_LE(highest, 1);
    EXPECT_GT(highest, 0.85f);
    EXPECT_NE(Noise(3, 0.5f), Noise(4, 0.5f));
    EXPECT_TRUE(std::isfinite(Noise(std::numeric_limits<float>::infinity(), 1e30f)));
}
