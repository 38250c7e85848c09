#include "tests/battle/BattleRulesTest.h"

namespace Corvane::Falvora {
namespace {

class BotManagerTest : public BattleRulesTest {
protected:
    BotManager& OnlineBots() {
        battleSettings.Online = true;
        return context.Resolve<BotManager>();
    }
    std::size_t AircraftOf(int userId) { return units().GetUnitsById(userId).size(); }
    void Destroy(int userId) {
        Unit& unit = *units().GetAnyUnitOf(userId);
        unit.EventsManager().Destroy(unit);
    }
    void Count(int userId, BattleEvent event, int times) {
        for (int i = 0; i < times; ++i) rooms.GetPlayer(userId)->UpdateStatistics({.EventId = event});
    }
};

TEST_F(BotManagerTest, APilotHasOneAircraftAtATimeHoweverOftenHeIsListed) {
    BotManager& bots = OnlineBots();
    EXPECT_EQ(bots.PatrolPoints().size(), 12u);
    EXPECT_LT(Distance(bots.PatrolPoints()[3]->Position(), {0, 1600, 2000}), 0.01f);

    ListBots({501});
    Wait(1);
    ListBots({501});
    ListBots({});
    ListBots({501});
    Wait(4.5f);
    EXPECT_EQ(AircraftOf(501), 0u);
    Wait(2);
    ASSERT_EQ(AircraftOf(501), 1u);
    units().GetAnyUnitOf(501)->Object().SetPosition({0, 9000, 0});  // makes room for a second
    Wait(2);
    EXPECT_EQ(AircraftOf(501), 1u);

    Destroy(501);
    ListBots({501});
    Wait(4.8f);
    EXPECT_EQ(AircraftOf(501), 0u);
    Wait(2);
    EXPECT_EQ(AircraftOf(501), 1u);
}

TEST_F(BotManagerTest, WhoIsDroppedOrHasLeftDoesNotComeBack) {
    BotManager& bots = OnlineBots();
    ListBots({501, 502});
    Wait(6);
    ListBots({502});
    EXPECT_FALSE(bots.BotHasUnits(501));
    Destroy(501);
    server.OnUserLeft(502);
    EXPECT_EQ(AircraftOf(502), 0u);
    Wait(7);
    EXPECT_TRUE(units().GetUnits().empty());
}

TEST_F(BotManagerTest, ANewMasterFliesOnWhatTheLastOneHasLeft) {
    BotManager& bots = OnlineBots();
    const Ref<Unit> known = &Create(501, {0, 9000, 0}, UnitControlType::AircraftRemote);
    Start();
    ListBots({501, 503});
    const Ref<Unit> heardOfLater = &Create(503, {0, 9500, 0}, UnitControlType::AircraftRemote);
    Wait(6);
    for (auto& unit : {known, heardOfLater}) {
        EXPECT_TRUE(unit->Data()->Status().IsUnderControl);
        EXPECT_EQ(AircraftOf(unit->UserId()), 1u);
        EXPECT_TRUE(bots.BotHasUnits(unit->UserId()));
    }
    Destroy(501);
    Wait(6);
    ASSERT_EQ(AircraftOf(501), 1u);

    // A pilot may already have another aircraft when the server ends his former one.
    units().GetAnyUnitOf(501)->Object().SetPosition({0, 9000, 0});  // makes room for one more
    const Ref<Unit> second = &Create(503, {0, 8500, 0}, UnitControlType::AircraftBot);
    Wait(1);
    heardOfLater->EventsManager().Destroy(*heardOfLater);
    Wait(7);
    EXPECT_EQ(AircraftOf(503), 1u);
    EXPECT_TRUE(second);
}

TEST_F(BotManagerTest, DifficultyFollowsTheRatingAndTheCourseOfTheBattle) {
    BotManager& bots = OnlineBots();
    constexpr int Enemy = 501, Teammate = 502, Winner = 503, Loser = 505, Nobody = 900;
    Count(Winner, BattleEvent::Kill, 3);
    Count(Loser, BattleEvent::Death, 6);
    struct Case {
        int rating, bot;
        float difficulty;
    };
    for (auto [rating, bot, expected] : std::initializer_list<Case>{{100, Teammate, 0.411f},
                                                                    {100, Enemy, 0.111f},
                                                                    {100, Loser, 0.911f},
                                                                    {100, Winner, 0},
                                                                    {100, Nobody, 0.111f},
                                                                    {100, 500, 1},
                                                                    {500, Winner, 0.4f},
                                                                    {275, Teammate, 0.5f},
                                                                    {275, 0, 0.5f},
                                                                    {200, Nobody, 1}}) {
        Say("UpdateProfile", ProfileMessage({{"mmr", rating}}));
        EXPECT_NEAR(bots.CalculateDifficultyOfBot(bot), expected, 0.001f) << rating << " " << bot;
    }

    Say("UpdateProfile", ProfileMessage({{"mmr", 100}}));
    Count(500, BattleEvent::Death, 1);
    Count(500, BattleEvent::Kill, 2);
    EXPECT_NEAR(bots.CalculateDifficultyOfBot(Enemy), 0.111f - 0.24f + 0.3f, 0.001f);
    bots.SetBotDifficultyOverride(Enemy, 1.5f);
    EXPECT_EQ(bots.CalculateDifficultyOfBot(Enemy), 1.5f);
    battleSettings.Mode = VessikRoomType::PathFlight;
    EXPECT_EQ(bots.CalculateDifficultyOfBot(Enemy), 1);
}

}  // namespace
}  // namespace Corvane::Falvora
