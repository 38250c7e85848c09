/*
 * Checks that Dictionary keeps its entries in the order of adding and agrees with a std::map after
 * many random changes. Setting a key that exists changes its value, whereas Add throws.
 */
#include "engine/base/Dictionary.h"

#include <gtest/gtest.h>

#include <map>
#include <random>
#include <string>

using namespace Kite;

TEST(Dictionary, KeepsTheOrderOfAddingAndRefusesAKeyTwice) {
    Dictionary<std::string, int> prices{{"jet", 5}, {"bomb", 2}};
    prices["cannon"] = 3;
    prices["jet"] = 6;
    EXPECT_THROW(prices.Add("bomb", 1), ArgumentError);
    EXPECT_THROW(prices.At("kit"), KeyNotFoundError);
    EXPECT_TRUE(prices.Remove("bomb"));
    EXPECT_FALSE(prices.Remove("bomb"));

    std::string seen;
    for (const auto& [name, price] : prices) seen += name + std::to_string(price);
    // The new price of "jet" did not move it to the end, and removing "bomb" left no gap.
    EXPECT_EQ(seen, "jet6cannon3");

    Dictionary<std::string, int> copy = prices;
    copy["jet"] = 0;
    EXPECT_EQ(prices.At("jet"), 6);
    prices = std::move(copy);
    EXPECT_EQ(prices.Count(), 2);
    EXPECT_EQ(prices, (Dictionary<std::string, int>{{"jet", 0}, {"cannon", 3}}));
}

TEST(Dictionary, FindsWhatAPlainMapFindsAndLeavesValuesInPlace) {
    Dictionary<int, int> dictionary;
    std::map<int, int> expected;
    // The random keys below are multiples of 64 from 0 up, so -1 is left alone. Its value must
    // keep its address however much is added and removed around it.
    const int* first = &dictionary.Add(-1, 77);
    expected[-1] = 77;
    std::mt19937 random(5);
    for (int i = 0; i < 20000; i++) {
        int key = int(random() % 500) * 64;  // hashes alike in their low bits
        if (random() % 3 == 0) {
            EXPECT_EQ(dictionary.Remove(key), expected.erase(key) > 0);
        } else {
            dictionary[key] = expected[key] = i;
        }
    }
    EXPECT_EQ(dictionary.Count(), int(expected.size()));
    for (auto& [key, value] : expected) EXPECT_EQ(dictionary.At(key), value);
    EXPECT_EQ(&dictionary.At(-1), first);
}
