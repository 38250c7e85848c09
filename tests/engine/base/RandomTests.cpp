#include "engine/base/Random.h"

#include <gtest/gtest.h>

#include <array>
#include <limits>
#include <vector>

using namespace Kite;

TEST(Random, ASeedGivesTheSameSeriesAgain) {
    Random first(7), second;
    second.Seed(7);
    for (int i = 0; i < 100; i++) EXPECT_EQ(first.Next(), second.Next());
    EXPECT_NE(Random().Next(), Random().Next());
}

TEST(Random, DrawsEvenlyAndWithinTheRange) {
    Random random(1);
    std::array<int, 6> counts{};
    for (int i = 0; i < 60'000; i++) counts.at(std::size_t(random.Range(-2, 4) + 2))++;
    for (int count : counts) EXPECT_NEAR(count, 10'000, 500);

    constexpr int lowest = std::numeric_limits<int>::min(), highest = std::numeric_limits<int>::max();
    random.Script({0, 0.999999, 0.5, 0.5});
    EXPECT_EQ(random.Range(500, 550), 500);
    EXPECT_EQ(random.Range(500, 550), 549);
    EXPECT_EQ(random.Range(lowest, highest), -1);
    EXPECT_EQ(random.Range(-1.0f, 3.0f), 1.0f);
    EXPECT_EQ(random.Range(5, 5), 5);
}

TEST(Random, AnElementOfNothingIsRefused) {
    Random random(1);
    std::vector<int> list{10, 20, 30};
    random.Script({0.5, 0.99});
    EXPECT_EQ(random.Element(list), 20);
    EXPECT_EQ(random.Element(list), 30);
    list.clear();
    EXPECT_THROW(random.Element(list), InvalidOperationError);
}
