#include "net/taurel/Delivery.h"

#include <gtest/gtest.h>

using namespace Corvane::Falvora::Services::Taurel;

namespace {

class Arrivals : public testing::Test {
protected:
    void Take(std::uint32_t order) {
        PooledMessage message = pool.AllocateBuffer();
        message->Write(order);
        arrivals.TakeReliable(order, std::move(message),
                              [this](PooledMessage next) { delivered.push_back(next->ReadUint()); });
    }

    BufferPool pool;
    ArrivalOrder arrivals;
    std::vector<std::uint32_t> delivered;
};

}  // namespace

TEST_F(Arrivals, ReliableOnesComeOnceAndInOrder) {
    for (std::uint32_t order : {1, 3, 3, 4, 6, 2, 3, 1, 5, 7}) Take(order);
    EXPECT_EQ(delivered, (std::vector<std::uint32_t>{1, 2, 3, 4, 5, 6, 7}));
    EXPECT_EQ(pool.FreeAmount(), BufferPool::POOL_SIZE) << "copies go back to the pool";
}

TEST_F(Arrivals, AWholeWindowWaitsForOneThatIsMissing) {
    Take(1);
    for (std::uint32_t order = 1 + 2048; order > 2; order--) Take(order);
    EXPECT_EQ(delivered.size(), 1u);
    EXPECT_THROW(Take(1 + 2049), TaurelException);
    Take(2);
    ASSERT_EQ(delivered.size(), 2049u);
    for (std::uint32_t i = 0; i < 2049; i++) ASSERT_EQ(delivered[i], i + 1);
}

TEST(Unacknowledged, WhatFindsNoRoomAtTheOtherEndWaits) {
    constexpr std::uint32_t Room = 1024, All = 1500;
    BufferPool pool;
    UnacknowledgedMessages messages;
    std::uint32_t last = 0;
    const auto send = [&](const MessageBuffer& message) { last = std::max(last, message.Order); };
    for (std::uint32_t order = 1; order <= All; order++) {
        PooledMessage message = pool.AllocateBuffer();
        message->Order = order;
        messages.Add(std::move(message), 0, send);
    }
    int repeated = 0;
    messages.Resend(1, [&repeated](const MessageBuffer&) { repeated++; });
    EXPECT_LE(repeated, 100) << "whoever answers nothing costs little";
    for (std::uint32_t order = 2; order <= Room; order++) messages.Acknowledge(order);
    messages.Resend(14, send);
    EXPECT_EQ(last, Room) << "the first is still missing";
    messages.Acknowledge(1);
    messages.Resend(15, send);
    EXPECT_EQ(last, All);
    EXPECT_THROW(messages.Resend(15.1, send), TaurelException) << "nobody falls behind without end";
}

TEST_F(Arrivals, LateUnreliableOnesAreDropped) {
    EXPECT_TRUE(arrivals.TakeUnreliable(5, 1));
    EXPECT_TRUE(arrivals.TakeUnreliable(7, 1));
    EXPECT_FALSE(arrivals.TakeUnreliable(6, 1));
    EXPECT_FALSE(arrivals.TakeUnreliable(7, 1));
    EXPECT_TRUE(arrivals.TakeUnreliable(4, 2)) << "it is the newest of its entity";
    EXPECT_EQ(arrivals.LastUnreliable(), 7u);
}
