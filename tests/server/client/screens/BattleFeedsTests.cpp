#include "battle/events/BattleEventsCenter.h"
#include "battle/modes/TeamDeathmatchBattle.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "tests/server/client/screens/BattleScreensTest.h"
#include "ui/battle/awareness/RadarPanel.h"
#include "ui/battle/feeds/BadgeLoggerPanel.h"
#include "ui/battle/feeds/BattleToken.h"
#include "ui/battle/feeds/MessagePanel.h"
#include "ui/battle/feeds/RoundInfoTimers.h"
#include "ui/framework/UiConstants.h"
#include "units/aircraft/AeroplaneComputerCommands.h"

namespace Corvane::Falvora {
namespace {

using BattleFeedsTest = BattleScreensTest;

TEST_F(BattleFeedsTest, TheClockRunsInModesWithoutScoresAndCallsOutTheLastSeconds) {
    Enter(VessikRoomType::PathFlight);
    Wait(0.1f);
    EXPECT_TRUE(Read("RoundInfo").starts_with("7:")) << Read("RoundInfo");

    struct Case {
        int seconds;
        bool hasStarted;
        const char* shown;
    };
    for (const Case& c : {Case{3600, true, ""}, Case{3599, true, "59:59"}, Case{65, true, "1:05"},
                          Case{11, true, "0:11"}, Case{10, true, "0:10|BATTLE ENDS IN|10"}, Case{10, false, "0:10"},
                          Case{1, true, "0:01|BATTLE ENDS IN|1"}, Case{0, true, "0:00"}}) {
        Find("Timers").Get<RoundInfoTimers>()->UpdateLabels(c.seconds, c.hasStarted);
        EXPECT_EQ(Read("RoundInfo"), c.shown);
    }
}

TEST_F(BattleFeedsTest, TeamsShowTheirPointsAndTheirAircraft) {
    Enter(VessikRoomType::TeamDeathMatch);
    Join(70, "Ada", 1);
    Credit(70, BattleEvent::ScoreKill);
    ASSERT_TRUE(ComesTo(FreeFlightHud));
    Wait(1.2f);
    EXPECT_EQ(Read("Teams"), "0|" + ScoreOf(70));
    EXPECT_EQ(Find("AllySide/Bar").Get<Slider>()->Value(), 0);
    EXPECT_EQ(Find("EnemySide/Bar").Get<Slider>()->Value(), 0.15f);
    EXPECT_EQ(Find("AllySide/Aircraft").ChildCount(), 1);
    EXPECT_EQ(Find("EnemySide/Aircraft").ChildCount(), 0) << "ships and guns don't count";
    EXPECT_EQ(ReadEach("EventLog/Lines"), Lines{"Ada has joined"}) << "nor are they announced";
}

TEST_F(BattleFeedsTest, ADeathmatchTellsWhoLeadsAndWhoShotWhom) {
    Enter();
    const std::string rival = "<color=red>X", own = Room().GetPlayer()->Name();
    Join(70, rival, 0);  // the player's number, but there are no teams
    ASSERT_TRUE(ComesTo(FreeFlightHud));
    Credit(PlayerId(), BattleEvent::ScoreKill);
    EXPECT_EQ(Read("Rivals"), "You lead|" + own + ": " + ScoreOf(PlayerId()));
    for (int i = 0; i < 2; ++i) Credit(70, BattleEvent::ScoreKill);
    EXPECT_EQ(Read("Leader"), rival + ": " + ScoreOf(70));

    auto& onKill = Get<BattleEventsCenter>().OnKill;
    onKill(*Player(), 70, {}, KillType::None);
    onKill(*Player(), 404, {}, KillType::GroundKill);
    onKill(*Player(), PlayerId(), {}, KillType::SelfKill);
    onKill(*Player(), 70, {}, KillType::GunKill);
    SceneObject& newest = Find("EventLog/Lines").Child(0);
    EXPECT_EQ(newest.FindBelow("Killer")->Get<Text>()->GetColor(), UiConstants::RedColor());
    EXPECT_EQ(newest.FindBelow("Victim")->Get<Text>()->GetColor(), UiConstants::BlueColor());
    Get<DynamicServer>().OnUserLeft(70);
    EXPECT_EQ(Read("Rivals"), "You lead|" + own + ": " + ScoreOf(PlayerId())) << "his points win nothing any more";
    EXPECT_EQ(ReadEach("EventLog/Lines"),
              (Lines{rival + " has left", rival + "|" + own, own, own, rival + " has joined"}));
    Wait(9.5f);
    EXPECT_EQ(ReadEach("EventLog/Lines").size(), 4u);
    Wait(1);
    EXPECT_EQ(ReadEach("EventLog/Lines"), Lines{});
}

TEST_F(BattleFeedsTest, BadgesQueueUpAndOutliveAHiddenDisplay) {
    Enter();
    Join(70, "Ada", 1);
    auto shown = [&] { return Find("Tokens").GetAllBelow<BattleToken>().size(); };
    Wait(0.5f);
    Credit(70, BattleEvent::Kill);
    Credit(PlayerId(), BattleEvent::Death);
    Wait(0.5f);
    EXPECT_EQ(shown(), 0u);

    auto& badges = Panel<BadgeLoggerPanel>(BadgeLogger);
    for (int score : {0, 10, 20, 30}) badges.CreateBadge("Deed", nullptr, score);
    Fly(0.1f);
    EXPECT_EQ(Read("Tokens"), "Deed|");
    Fly(1.5f);
    EXPECT_EQ(shown(), 3u);
    EXPECT_EQ(Read("Tokens"), "Deed|+20") << "only the newest has words, and the fourth waits";

    Screens().HideAdditionalPanel(BadgeLogger, false);
    Screens().ShowAdditionalPanel(BadgeLogger, false);
    Fly(0.1f);
    EXPECT_EQ(Read("Tokens"), "Deed|+30");
    Credit(PlayerId(), BattleEvent::FirstBlood);
    Fly(0.5f);
    EXPECT_TRUE(Read("Tokens").starts_with(Translate("Badges/FirstBlood"))) << Read("Tokens");
    Credit(PlayerId(), BattleEvent::Kill);  // which pays, but no points
    Fly(0.5f);
    EXPECT_EQ(Read("Tokens"), Translate("Badges/Kill") + "|");
    Fly(2);
    EXPECT_EQ(shown(), 0u);
    Credit(PlayerId(), BattleEvent::AssistStreak2);
    Fly(0.5f);
    EXPECT_EQ(Read("Tokens"), Translate("Badges/AssistStreak2") + "|+3") << "like any assist";
}

TEST_F(BattleFeedsTest, AMothershipIsOnTheRadarUntilItFalls) {
    Enter(VessikRoomType::TeamDeathMatch);
    ASSERT_TRUE(ComesTo(FreeFlightHud));
    const auto& units = Units().GetUnitsById(TeamDeathmatchBattle::MOTHERSHIP_OWNER_1_ID);
    Unit& ship = **std::ranges::find_if(units, [](auto& unit) { return unit->MothershipData() != nullptr; });
    IMothershipEventsManager& events = *ship.MothershipEventsManager();
    const auto isMarked = [&] { return Panel<RadarPanel>(Radar).FindRadarObjectOf(ship.Object()) != nullptr; };
    events.SendMothershipWeakened(ship);
    Wait(0.2f);
    events.SendOnStructureSpawned(ship);  // its guns are back
    Wait(0.2f);
    EXPECT_TRUE(isMarked());
    events.SendMothershipWeakened(ship);
    Wait(0.2f);
    Kill(ship, PlayerId());
    EXPECT_FALSE(isMarked());
}

TEST_F(BattleFeedsTest, TheComputersWarningsStayWhileTheyLastAndGoWithTheAircraft) {
    Enter();
    ASSERT_TRUE(ComesTo(FreeFlightHud));
    Wait(0.1f);
    using enum ComputerCommandType;
    auto warn = [&](ComputerCommandType command) { Player()->EventsManager().CommitComputerCommand(command); };
    auto& messages = Panel<MessagePanel>(Messages);
    messages.SetCommandsActive(false);
    warn(CAUTION);
    messages.SetCommandsActive(true);

    warn(FUELZERO);
    warn(PULL_UP);
    std::set<std::string> seen;
    for (int i = 0; i < 20; ++i) {
        warn(MISSILE);
        Wait(0.1f);
        seen.insert(Read("Messages"));
    }
    EXPECT_EQ(seen, (std::set<std::string>{"MISSILE!|PULL UP!|NO AFTERBURNER FUEL", "MISSILE!|NO AFTERBURNER FUEL"}));
    Wait(1.2f);
    messages.CreateMessage("UP", 1, false);
    EXPECT_EQ(ReadEach("Messages").size(), 2u);

    Player()->Suicide(1);
    EXPECT_EQ(ReadEach("Messages"), Lines{});
}

TEST_F(BattleFeedsTest, ABadgeStandsBelowWhatTheComputerSays) {
    Enter();
    ASSERT_TRUE(ComesTo(FreeFlightHud));
    using enum ComputerCommandType;
    for (ComputerCommandType command : {PULL_UP, FUELZERO, HIT})
        Player()->EventsManager().CommitComputerCommand(command);
    Panel<BadgeLoggerPanel>(BadgeLogger).CreateBadge("Deed", nullptr, 10);
    Wait(0.5f);
    const float lowestLine = Find("Messages").Children().back()->Get<Rect>()->WorldCorners()[0].y;
    EXPECT_GE(lowestLine, Find("Token1/Medal").Get<Rect>()->WorldCorners()[1].y);
}

}  // namespace
}  // namespace Corvane::Falvora
