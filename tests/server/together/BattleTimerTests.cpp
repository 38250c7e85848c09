#include "tests/server/OnlineBattle.h"

namespace Corvane::Falvora {
namespace {

using BattleTimer = OnlineBattleTest;

TEST_F(BattleTimer, RunsEvenlyThoughTheDevicesClockIsSetOrItSleeps) {
    constexpr std::int64_t Hour = 36'000'000'000;
    OnlineClient& ada = AddClient();
    ada.clock->startTicks += Hour;  // after she has signed in
    ASSERT_TRUE(Join({&ada}));
    int left = ada.Room().RemainingSeconds();
    EXPECT_GT(left, 250);
    for (const std::int64_t change : {-2 * Hour, 2 * Hour}) {
        ada.clock->startTicks += change;
        Play(10, Coarse);
        EXPECT_NEAR(ada.Room().RemainingSeconds(), left -= 10, 1);
    }
}

}  // namespace
}  // namespace Corvane::Falvora
