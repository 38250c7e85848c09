#include "core/RingBuffer.h"

#include <gtest/gtest.h>

using Corvane::Falvora::Utilities::RingBuffer;

namespace {

std::vector<int> ElementsOf(const RingBuffer<int>& ring) {
    std::vector<int> elements;
    for (int element : ring) elements.push_back(element);
    return elements;
}

}  // namespace

TEST(RingBuffer, KeepsTheNewestFromOldestToNewest) {
    RingBuffer<int> ring(3);
    std::vector<int> all;
    for (int i = 1; i <= 8; i++) {
        ring.Push(i);
        all.push_back(i);
        std::vector<int> expected(all.end() - std::min(i, 3), all.end());
        ASSERT_EQ(ElementsOf(ring), expected);
        ASSERT_EQ(ring[ring.Count() - 1], i);
    }

    ring.Clear();
    EXPECT_TRUE(ElementsOf(ring).empty());
    EXPECT_EQ(ring.Data(), (std::vector<int>{0, 0, 0}));
    ring.Push(9);
    EXPECT_EQ(ElementsOf(ring), std::vector<int>{9});
}

TEST(RingBuffer, RefusesWhatItDoesNotHold) {
    auto messageOf = [](auto action) -> std::string {
        try {
            action();
        } catch (const Kite::Error& error) {
            return error.what();
        }
        return "nothing thrown";
    };
    RingBuffer<int> ring(2);
    EXPECT_EQ(messageOf([&] { ring[-1]; }), "Ring buffer is empty");
    ring.Push(1);
    EXPECT_EQ(messageOf([&] { ring[1]; }), "Index exceeds current ring buffer element count");
    EXPECT_EQ(messageOf([&] { ring[-1]; }), "Index exceeds current ring buffer element count");
    EXPECT_EQ(messageOf([] { RingBuffer<int>(1); }), "Cannot create ring of initial size = 1");
}
