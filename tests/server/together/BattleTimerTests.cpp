#include "tests/server/OnlineBattle.h"

namespace Corvane::Falvora {
namespace {

using BattleTimer = OnlineBattleTest;

constexpr std::int64_t Hour = 36'000'000'000;  // of a device's clock

TEST_F(BattleTimer, RunsEvenlyThoughTheDevicesClockIsSetOrItSleeps) {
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

TEST_F(BattleTimer, IsRightThoughTheGameOrTheLineStallsAsTheMapIsLoaded) {
    struct Case {
        const char* name;
        std::int64_t clockChange;
        bool gameStalls;
    };
    for (const Case& one :
         {Case{"game", 0, true}, Case{"game, clock put forward", Hour, true}, Case{"line", 0, false}}) {
        OnlineClient& ada = AddClient();
        ada.clock->startTicks += one.clockChange;
        RoomManager& room = ada.Room();
        room.SearchRandomGame(VessikRoomType::BeginnerTdm);
        ASSERT_TRUE(Await([&] { return room.IsInRoom(); }));
        isLineCut = !one.gameStalls;
        one.gameStalls ? Frame(10) : Play(10, Coarse);
        isLineCut = false;
        ASSERT_TRUE(PlayUntil([&] { return room.Started(); }, 1));
        // The battle begins when the server hears that he is there.
        EXPECT_NEAR(room.RemainingSeconds(), room.RoomData()->MaxRoundTime - (one.gameStalls ? 10 : 0), 1) << one.name;
        Remove(ada);
    }
}

}  // namespace
}  // namespace Corvane::Falvora
