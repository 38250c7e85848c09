#include "core/ServerUtcTime.h"
#include "data/profile/ProfileUpdatedData.h"
#include "data/rewards/PrizeDraw.h"
#include "services/favourites/FavoriteAircraftService.h"
#include "tests/data/GameServerTest.h"

namespace Corvane::Falvora {

using ChestGroupTest = GameServerTest;

TEST_F(ChestGroupTest, FindsTheChestThatCanBeOpenedNext) {
    int64_t now = ServerUtcTime::Seconds();
    auto chest = [](int id, int64_t time) { return std::make_shared<ChestProfile>(ChestProfile{id, 1, time}); };
    ChestGroup chests;
    chests.Limited = {chest(1, 0), chest(2, now + 1)};
    chests.Upgrade = {chest(2, now), chest(3, -1)};
    chests.Duel = {chest(4, now)};
    EXPECT_EQ(chests.FirstNotOpenned(), chests.Upgrade[0]);
    EXPECT_EQ(chests.CountNotOpenned(), 2) << "a list counts once";
    chests.Unlimited = {chest(5, 0), chest(2, 0)};
    EXPECT_EQ(chests.FirstNotOpenned()->Id, 5);
    EXPECT_EQ(chests.CountNotOpenned(), 2) << "counted once";

    EXPECT_EQ(chests.Count(*chest(2, 0), ChestType::Battle), 3);
    EXPECT_EQ(chests.IndexOf(*chest(2, 0), ChestType::Battle), 1);
    EXPECT_EQ(chests.GetLimitType(*chest(2, 0), ChestType::Battle), ChestLimitedType::Limited);
    EXPECT_EQ(chests.IndexOf(*chest(9, 0), ChestType::Ads), -2);
    EXPECT_THROW(chests.IndexOf(*chest(9, 0), ChestType::Battle), InvalidOperationError);
    EXPECT_THROW(chests.GetLimitType(*chest(9, 0), ChestType::Battle), InvalidOperationError);

    ChestTemplate daily;
    daily.Key = 8;
    daily.OpenCountMax = 2;
    EXPECT_EQ(chests.GetFirstChest(daily, profile)->Count, 2);
    daily.Type = ChestType::Battle;
    EXPECT_EQ(chests.GetFirstChest(daily, profile), nullptr);

    struct Case {
        ChestType type;
        int64_t time;
        ChestState state;
    };
    for (Case each : {Case{ChestType::Gold, now + 9, ChestState::ReadyToOpen},
                      {ChestType::Daily, 0, ChestState::ReadyToOpen},
                      {ChestType::Daily, now + 9, ChestState::IsOpening},
                      {ChestType::Battle, 0, ChestState::TimerNotStarted},
                      {ChestType::Battle, -1, ChestState::ReadyToOpen},
                      {ChestType::Battle, now, ChestState::ReadyToOpen},
                      {ChestType::Battle, now + 9, ChestState::IsOpening}}) {
        EXPECT_EQ(chest(1, each.time)->GetState(each.type), each.state) << EnumToText(each.type) << each.time;
    }
}

TEST_F(ChestGroupTest, ALostPrizeIsFoundOnlyIfItHasBeenPaidFor) {
    const auto prize = std::make_shared<ChestReward>();
    prize->DataValue1 = prize->DataValue2 = 100;  // credits
    const struct {
        int credits, points;
        bool isWon;
    } profiles[] = {{1000, 1, true}, {1000, 6, false}, {950, 1, false}};
    for (auto& [credits, points, isWon] : profiles) {
        SCOPED_TRACE(FormatText("{0} credits, {1} points", credits, points));
        Say("UpdateProfile", ProfileMessage());
        PrizeDraw draw(server, {prize}, [](const ProfileUpdatedData& player) { return player.EventMoney; });
        EXPECT_EQ(draw.FindLost(Outcome::Lost), nullptr);
        Say("UpdateProfile", ProfileMessage({{"soft_money", credits}, {"event_money", points}}));
        EXPECT_EQ(draw.FindLost(Outcome::InProfile) != nullptr, isWon);
    }
}

using FavoriteAircraftTest = GameServerTest;

TEST_F(FavoriteAircraftTest, IsTheOneThatFliesMostOftenAlsoAfterARestart) {
    EXPECT_EQ(FavoriteAircraftService(profile).GetCurrentFavoriteAircraft(), nullptr);
    SignIn();
    FavoriteAircraftService favourites(profile);
    EXPECT_EQ(favourites.GetCurrentFavoriteAircraft()->Id(), 10) << "the first";
    for (int id : {20, 20, 10, 99, 99, 99}) favourites.ReportAircraftUsed(id);
    EXPECT_EQ(favourites.GetCurrentFavoriteAircraft()->Id(), 20);
    FavoriteAircraftService later(profile);
    later.ReportAircraftUsed(10);
    EXPECT_EQ(later.GetCurrentFavoriteAircraft()->Id(), 10) << "of equals the one that he had first";
}

TEST_F(FavoriteAircraftTest, OthersOnTheDeviceHaveTheirOwn) {
    SignIn();
    const std::string first = ProfileMessage(), other = ProfileMessage({{"id", 501}});
    const auto favouriteOf = [this](const std::string& player) {
        Say("UpdateProfile", player);
        return FavoriteAircraftService(profile).GetCurrentFavoriteAircraft()->Id();
    };
    FavoriteAircraftService(profile).ReportAircraftUsed(20);
    EXPECT_EQ(favouriteOf(other), 10) << "he hasn't flown yet";
    for (int i = 0; i < 2; ++i) FavoriteAircraftService(profile).ReportAircraftUsed(10);
    EXPECT_EQ(favouriteOf(first), 20);
    EXPECT_EQ(favouriteOf(other), 10);
}

}  // namespace Corvane::Falvora
