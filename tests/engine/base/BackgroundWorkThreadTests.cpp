/*
 * Checks that each piece of work added to BackgroundWork runs once and that its future delivers,
 * even after the BackgroundWork is gone.
 */
#include <gtest/gtest.h>

#include <atomic>

#include "engine/base/BackgroundWork.h"

using namespace Kite;

TEST(BackgroundWork, EachThingIsMadeOnceWhoeverComesFirst) {
    std::atomic<int> made = 0;
    std::vector<std::shared_future<int>> results;
    {
        BackgroundWork work;
        work.Start();
        for (int i = 0; i < 200; ++i) results.push_back(work.Add<int>([&made, i] { return ++made, i; }));
        // Waiting starts with the last one added, so results are asked for out of order.
        for (int i = 199; i >= 100; --i) EXPECT_EQ(results[std::size_t(i)].get(), i);
    }
    for (int i = 0; i < 100; ++i) EXPECT_EQ(results[std::size_t(i)].get(), i) << "also after its end";
    EXPECT_EQ(made, 200);
}
