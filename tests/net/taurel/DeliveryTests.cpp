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

TEST_F(Arrivals, LateUnreliableOnesAreDropped) {
    EXPECT_TRUE(arrivals.TakeUnreliable(5, 1));
    EXPECT_TRUE(arrivals.TakeUnreliable(7, 1));
    EXPECT_FALSE(arrivals.TakeUnreliable(6, 1));
    EXPECT_FALSE(arrivals.TakeUnreliable(7, 1));
    EXPECT_TRUE(arrivals.TakeUnreliable(4, 2)) << "it is the newest of its entity";
    EXPECT_EQ(arrivals.LastUnreliable(), 7u);
}
