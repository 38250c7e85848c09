#include "battle/BattleViewSettings.h"
#include "core/ServerUtcTime.h"
#include "data/IStaticDataAccessor.h"
#include "data/StaticGameData.h"
#include "data/profile/PlayerProfile.h"
#include "data/profile/ProfileUpdatedData.h"
#include "engine/ui/Image.h"
#include "engine/ui/Toggle.h"
#include "game/dev/ScreenReader.h"
#include "tests/server/client/screens/BattleScreensTest.h"
#include "ui/battle/screens/ScoresPanel.h"

namespace Corvane::Falvora {
namespace {

Reward Amount(RewardType currency, int amount) {
    Reward reward(currency, 0);
    reward.DataValue1 = amount;
    return reward;
}

class ScoresPanelTest : public BattleScreensTest {
protected:
    /// With their ids.
    Lines Names(const std::string& side) {
        Lines names;
        for (auto& row : Find("Scores/" + side + "/Rows").Children())
            if (row->IsActive()) names.push_back(Read(*row->FindBelow("Name")));
        return names;
    }
    std::string OwnName() { return FormatText("{0}  {1}", Room().GetPlayer()->Name(), PlayerId()); }

    /// As a server ends it.
    void Finish(BattleOutcome outcome, std::vector<std::shared_ptr<UserBattleResult>> results = {}) {
        Get<BattleSettings>().Online = true;
        Get<DynamicServer>().OnBattleFinished();
        Get<DynamicServer>().OnResultReceived(
            std::make_shared<BattleResult>(BattleResult{outcome, std::move(results)}));
    }
    std::shared_ptr<UserBattleResult> Earned(BattleStatistics statistics, const std::vector<Reward>& rewards) {
        auto result = std::make_shared<UserBattleResult>(UserBattleResult{PlayerId(), std::move(statistics), {}});
        for (const Reward& reward : rewards) result->Rewards.push_back(std::make_shared<Reward>(reward));
        return result;
    }
    void OpenRewards() {
        Wait(4);
        Find("RewardsTab").Get<Toggle>()->SetOn(true);
        Wait(2.2f);
    }
    void ChangeProfile(const std::function<void(ProfileUpdatedData&)>& change) {
        auto& server = Get<DynamicServer>();
        Tracked listener;
        server.OnUserProfileUpdated.Subscribe(&listener, [&](auto& last) { change(*last); });
        server.UpdateUserProfile();
    }
    float Filled(const char* bar) { return Find(bar).Get<Rect>()->Width() / Find("Groove").Get<Rect>()->Width(); }

    void ExpectResultAlone() {
        Wait(4);
        EXPECT_TRUE(Sees("Scores/Leave"));
        for (UiPanel panel : {Initializing, RespawnMenu, RoundInfo, StickControl, PopupSelection})
            EXPECT_FALSE(Screens().IsPanelOpenedNow(panel)) << EnumToText(panel);
    }
};

TEST_F(ScoresPanelTest, TeamsStandSideBySideTheBestFirstAndWhoLeavesGoes) {
    Enter(VessikRoomType::TeamDeathMatch);
    Join(70, "<size=400>A\nB", 0);
    Join(71, "طيار", 1);
    Join(72, "飞行员", 1);
    Join(73, "WWWWWWWWWWWW", 1);
    Credit(73, BattleEvent::Kill);
    Credit(73, BattleEvent::AirDefenceKill);
    Panel<ScoresPanel>(Scores).SetScoresClickAvailable(false);
    Press("ScoresButton");
    EXPECT_FALSE(Sees("Board"));
    Panel<ScoresPanel>(Scores).SetScoresClickAvailable(true);
    Press("ScoresButton");
    EXPECT_EQ(Names("Allies"), (Lines{OwnName(), "<size=400>A B  70"}));
    EXPECT_EQ(Names("Enemies"), (Lines{"WWWWWWWWWWWW  73", "طيار  71", "飞行员  72"}));
    EXPECT_EQ(ReadEach("Enemies/Rows").at(0), "3|WWWWWWWWWWWW  73|1|1|" + ScoreOf(73));

    Join(1'000'000'000, "飞行员飞行员飞行员飞行员", 0);
    Get<DynamicServer>().OnUserLeft(71);
    Get<DynamicServer>().OnUserLeft(73);
    Wait(1.2f);
    EXPECT_EQ(Names("Enemies"), (Lines{"飞行员  72"}));
    EXPECT_EQ(Read("Enemies/Total"), ScoreOf(73)) << "his points still count";
    EXPECT_EQ(Read("Allies/Total"), "0");
    EXPECT_EQ(ScreenReader(run->game.world).Flaws(), Lines{});
}

TEST_F(ScoresPanelTest, BackAndATapCloseTheBoardAndOnlyThenBackAsks) {
    Enter();
    Press("ScoresButton");
    run->PressBack();
    EXPECT_FALSE(Sees("Board") || Screens().IsPanelOpenedNow(PopupSelection));

    run->Press(Key::Tab);
    Wait(0.3f);
    EXPECT_TRUE(Sees("Board"));
    const Vector2 row = Rect::Of(Find("Allies/Rows")).ScreenCenter();
    run->game.input.FingerDown(1, row);
    Wait(0.1f);
    run->game.input.FingerUp(1, row);
    Wait(0.1f);
    EXPECT_FALSE(Sees("Board"));
    run->PressBack();
    EXPECT_TRUE(Screens().IsPanelOpenedNow(PopupSelection));
    run->Press(Key::Tab);
    EXPECT_FALSE(Sees("Board")) << "behind the question";
}

TEST_F(ScoresPanelTest, ADeathmatchListsEverybodyAndItsResultStandsUntilTheTimeIsUp) {
    Enter();
    Join(70, "Ada", 0);
    Join(71, "Bo", 1);
    Room().FinishOffline();  // while he chooses his aircraft
    Get<DynamicServer>().OnUserLeft(70);
    ExpectResultAlone();
    EXPECT_EQ(Read("Allies/Side"), "Pilots");
    EXPECT_FALSE(Sees("Allies/Total"));
    EXPECT_EQ(Names("Allies"), (Lines{OwnName(), "Ada  70", "Bo  71"}));
    EXPECT_FALSE(Sees("Enemies"));
    EXPECT_FALSE(Sees("Scores/Tabs"));

    Wait(25.5f);
    EXPECT_EQ(Read("Leave/Seconds"), "0");
    EXPECT_EQ(Player(), nullptr);
    EXPECT_TRUE(Room().IsInRoom());
    EXPECT_TRUE(FlyUntil([&] { return !Room().IsInRoom(); }, 1));
}

TEST_F(ScoresPanelTest, ATapAsTheResultComesUpDoesNotLeaveIt) {
    Enter();
    Finish(BattleOutcome::Victory, {Earned({}, {})});
    ASSERT_TRUE(run->Frames([&] { return Sees("Scores/Leave"); }));
    const Vector2 leave = Rect::Of(Find("Scores/Leave")).ScreenCenter();
    run->Tap(leave);
    EXPECT_TRUE(Room().IsInRoom());
    Wait(0.5f);
    run->Tap(leave);
    EXPECT_FALSE(Room().IsInRoom());
}

TEST_F(ScoresPanelTest, AResultThatCameWhileLoadingIsShownButNotInTheNextBattle) {
    auto finish = [&] {
        EXPECT_EQ(Screens().CurrentState(), Initializing);
        Room().FinishOffline();
    };
    auto listener = std::make_unique<Tracked>();
    Load([&] { Room().OnBattleStart.Subscribe(listener.get(), finish); });
    listener = nullptr;
    ExpectResultAlone();

    Enter();
    EXPECT_FALSE(Sees("Curtain"));
}

TEST_F(ScoresPanelTest, AResultEndsTheQuestionAndADeathBehindItBringsNothingBack) {
    Enter();
    ASSERT_TRUE(ComesTo(FreeFlightHud));
    run->PressBack();
    ASSERT_TRUE(Screens().IsPanelOpenedNow(PopupSelection));
    Finish(BattleOutcome::Tie);
    Wait(1);
    EXPECT_EQ(Read("Outcome"), "DRAW");
    EXPECT_EQ(Find("Light/Tint").Get<Image>()->GetColor(), Get<BattleViewSettings>().VictoryColor);
    Player()->Suicide(1);
    ExpectResultAlone();

    Wait(5.2f);  // the rewards come up by themselves, but the server has told of none
    EXPECT_EQ(Read("BattleRewards"), "DRAW|Deathmatch, Dunes|To the hangar|19");
    ExpectError("Cant find battle result for user");
}

TEST_F(ScoresPanelTest, TheRewardsAddUpAndExplainThemselves) {
    Enter();
    const int chest = Get<IStaticDataAccessor>().GameData()->ChestTemplates.at(0)->Key;
    using enum RewardType;
    Finish(
        BattleOutcome::Victory,
        {Earned({{BattleEvent::Death, 2}, {BattleEvent::Kill, 3}, {BattleEvent::Assist, 0}, {BattleEvent::Revenge, 1}},
                {Amount(Soft, 100),
                 Amount(Experience, 30),
                 {Chest, 1, chest},
                 Amount(Soft, 20),
                 Amount(Experience, 20),
                 Amount(Hard, 2)})});
    ChangeProfile([](ProfileUpdatedData& profile) {  // he has reached the next level with it
        profile.Level = 2;
        profile.Exp = 40;
        profile.ExpToLevel = 200;
        profile.PremiumDate = ServerUtcTime::Seconds() + 1000;
    });
    OpenRewards();
    EXPECT_EQ(ReadEach("BadgeShelf/Badges"), (Lines{"3", "1"}));
    EXPECT_EQ(Read("Way"), "2|40/200|3");
    EXPECT_FLOAT_EQ(Filled("Before"), 0);
    EXPECT_NEAR(Filled("After"), 0.2f, 0.001f);
    EXPECT_EQ(Read("Pay"), "50|Experience|120|Credits||Chest|2|Gold");
    EXPECT_EQ(Read("LeaveRewards/Seconds"), "23") << "the seconds that are really left";

    Press("Badges/Badge");
    EXPECT_EQ(Read("PopupBadgeHint/Message"), "Shoot down an enemy.");
    EXPECT_FALSE(ReadEach("PopupBadgeHint/Rewards").empty());

    Find("TableTab").Get<Toggle>()->SetOn(true);
    Wait(5);
    EXPECT_TRUE(Sees("Board")) << "he has chosen this page himself";
}

TEST_F(ScoresPanelTest, ExperienceThatTheProfileLacksYetIsAdded) {
    Enter();
    const int highest = int(Get<IStaticDataAccessor>().GameData()->Levels.size());
    struct Case {
        int level;
        std::string way;
        float before;
    };
    for (const Case& c :
         {Case{2, "2|250/200|3", 0.5f}, Case{highest, FormatText("{0}|Highest level reached", highest), 1}}) {
        ChangeProfile([&](ProfileUpdatedData& profile) {
            profile.Level = c.level;
            profile.Exp = 100;
            profile.ExpToLevel = 200;
        });
        Enter();
        Finish(BattleOutcome::Defeat,
               {Earned({}, {Amount(RewardType::Experience, 150), Amount(RewardType::EventPoints, 4)})});
        OpenRewards();
        EXPECT_EQ(Read("Way"), c.way);
        EXPECT_NEAR(Filled("Before"), c.before, 0.001f);
        EXPECT_NEAR(Filled("After"), 1, 0.001f);
        EXPECT_EQ(Read("BadgeShelf"), "No badges this time");
        EXPECT_EQ(Read("Pay"), "150|Experience|0|Credits|4|Event points");
    }
}

}  // namespace
}  // namespace Corvane::Falvora
