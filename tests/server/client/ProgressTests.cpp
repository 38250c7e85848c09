#include <atomic>

#include "core/ServerUtcTime.h"
#include "data/StaticServer.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextField.h"
#include "server/players/Database.h"
#include "services/news/NotificationBoardService.h"
#include "services/offers/OfferService.h"
#include "services/roulette/RouletteService.h"
#include "tests/server/ShopTest.h"
#include "ui/menu/progress/news/NotificationBoardContent.h"
#include "ui/menu/progress/news/NotificationListElement.h"
#include "ui/menu/progress/profile/ProfileAchievements.h"
#include "ui/menu/progress/profile/ProfilePanel.h"
#include "ui/menu/progress/quests/MoveToPosition.h"
#include "ui/menu/progress/quests/QuestItem.h"
#include "ui/menu/progress/quests/QuestTaskItem.h"
#include "ui/menu/progress/quests/QuestsPanel.h"
#include "ui/menu/progress/rewards/DailyRewardItem.h"
#include "ui/menu/progress/rewards/SessionRewardsPanel.h"
#include "ui/menu/store/BankChestsTab.h"
#include "ui/menu/store/BankCurrencyTab.h"

namespace Corvane::Falvora {

/// The server's date stands still until the test turns it.
class Calendar : public SystemClock {
public:
    std::int64_t UnixTicks() override { return unixSeconds * 10'000'000; }

    std::atomic<std::int64_t> unixSeconds = 0;
};

class Progress : public ShopTest {
protected:
    void Open(UiPanel panel) { run->Panels()->ChangeState(panel, UiStateSwitchMode::Instant); }
    /// Its first task, to start the game, is done. Gives that task's row.
    SceneObject& OpenQuests() {
        Open(UiPanel::Quests);
        bool hasList = false;
        Tracked listener;
        Get<QuestService>().OnQuestUpdate.Subscribe({&listener, [&] { hasList = true; }});
        EXPECT_TRUE(run->Frames([&] { return hasList; }));
        run->Wait(0.5f);
        return *run->Panels()->GetPanel<QuestsPanel>(UiPanel::Quests)->GetCompletedQuestButton()->Object().Parent();
    }
    void Claim(SceneObject& row) { run->Tap(*row.FindBelow("Claim")->Get<Button>()); }
    /// It waits on the line.
    void ClaimWithoutAnswer(SceneObject& row, Server::FaultyLine& line) {
        line.holdsAnswers = true;
        Claim(row);
        ASSERT_TRUE(run->Frames([&] { return line.HasAnswer(); }));
    }
    bool AnythingFlies() { return run->Panels()->Object().FindBelow("Particle") != nullptr; }

    TextField& NameField() { return *Find("NameField").Get<TextField>(); }
    /// Gives what the game says to it.
    std::string Rename(const std::string& name) {
        NameField().SetText(name);
        NameField().OnEndEdit(name);
        run->Wait(0.5f);
        return run->Popups().CurrentPopup() ? run->Popups().CurrentPopup()->Text : "";
    }
    void Dismiss() {
        run->PressBack();
        run->Wait(0.5f);
    }
};

TEST(QuestBar, EachChestFillsItsOwnPiece) {
    const std::pair<float, std::array<float, 3>> cases[] = {
        {10, {10 / 45.0f, 0, 0}}, {20, {20 / 30.0f, 0, 0}}, {40, {1, 0.5f, 0}}, {100, {1, 1, 0.5f}}};
    for (auto& [points, fills] : cases)
        for (int chest = 0; chest < 3; ++chest)
            EXPECT_FLOAT_EQ(QuestItem::GetChestFill(chest, 3, points), fills[chest]) << points;
}

TEST(BadgeWall, TheMostFrequentComeFirstAndEqualOnesKeepTheirOrder) {
    using enum BattleEvent;
    using Badges = std::vector<std::pair<BattleEvent, int>>;
    BattleStatistics statistics;
    for (auto [event, count] :
         Badges{{Revenge, 2}, {Death, 9}, {KillStreak6, 0}, {Assist, 0}, {Kill, 2}, {FirstBlood, 5}})
        statistics.Add(event, count);
    EXPECT_EQ(ProfileAchievements::SelectBadges(statistics),
              (Badges{{FirstBlood, 5}, {Kill, 2}, {Revenge, 2}, {Assist, 0}}));
}

TEST_F(Progress, AClaimThatIsCutShortCanBeMadeAgainAndEndsEvenIfItsFlightIsKilled) {
    Enter();
    const int before = Profile().Soft();
    Claim(OpenQuests());
    run->Wait(0.3f);
    EXPECT_TRUE(AnythingFlies());
    Open(UiPanel::MainMenu);
    run->Wait(2);
    EXPECT_FALSE(AnythingFlies());

    SceneObject& row = OpenQuests();
    EXPECT_EQ(Profile().Soft(), before);
    Claim(row);
    Claim(row);
    run->Wait(0.3f);
    row.FindBelow("Reward")->GetBelow<MoveToPosition>()->Object().SetActive(false);
    ASSERT_TRUE(run->Frames([&] { return Profile().Soft() == before + 200; }));
    run->Wait(0.5f);
    EXPECT_FALSE(run->Popups().AnyActivePopups()) << "neither the reward once more, nor a refusal of a second claim";
}

TEST_F(Progress, QuestsThatOpenByThemselvesTakeNoTapThatWasMeantForTheHub) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    const Vector2 claim = Rect::Of(*OpenQuests().FindBelow("Claim")).ScreenCenter();
    Open(UiPanel::MainMenu);
    run->Wait(0.5f);
    Open(UiPanel::Quests);
    const auto& list = *Panels().GetPanel(UiPanel::Quests).Object().FindBelow("Content")->Get<CanvasGroup>();
    ASSERT_TRUE(run->Frames([&] { return list.Alpha() == 1; }, 0.001f));
    run->Tap(claim);
    EXPECT_FALSE(AnythingFlies());
    run->Wait(0.5f);
    run->Tap(claim);
    EXPECT_TRUE(AnythingFlies());
}

TEST_F(Progress, ALostAnswerNeitherDoublesAClaimNorLeavesATaskAsItWas) {
    Enter();
    const int before = Profile().Soft();
    SceneObject& row = OpenQuests();
    const QuestTask done = *Get<QuestService>().DailyQuest()->Tasks().front();
    Claim(row);
    run->Wait(0.3f);
    Get<DynamicServer>().OnError(VessikError::ReadWriteError, "");  // while the reward flies
    Claim(row);
    auto& task = *row.Get<QuestTaskItem>();
    ASSERT_TRUE(run->Frames([&] { return !task.IsCompleted(); }));
    run->Wait(1);
    CloseMessages();
    EXPECT_EQ(Profile().Soft(), before + 200);

    // The server has granted this one, but the game hasn't heard of it.
    QuestClaimAnimationHandler handler;
    task.SetupItem(std::make_shared<QuestTask>(done), handler, {});
    Claim(row);
    EXPECT_TRUE(run->Frames([&] { return !task.IsCompleted(); }));
}

TEST_F(Progress, ATabThatIsOpenedAgainOffersNoTaskThatHeHasClaimed) {
    options.testCommands = true;
    ASSERT_NO_FATAL_FAILURE(Enter());
    Get<VessikAccess>().Send(Server::Request("TestProgress"));  // three battles
    const SceneObject& list = *OpenQuests().Parent();
    const auto open = [&] {
        std::vector<QuestTaskItem*> rows = list.GetAllBelow<QuestTaskItem>();
        std::erase_if(rows, [](auto* row) { return !row->IsCompleted(); });
        return rows;
    };
    const std::vector<QuestTaskItem*> done = open();
    ASSERT_EQ(done.size(), 2u);
    Claim(done[0]->Object());
    run->Wait(0.5f);
    Claim(done[1]->Object());
    ASSERT_TRUE(run->Frames([&] {
        return std::ranges::count(Get<QuestService>().DailyQuest()->Tasks(), TaskStatus::RewardReceived,
                                  [](auto& task) { return task->Status; }) > 0;
    }));
    ASSERT_TRUE(AnythingFlies()) << "the second is on its way";
    for (const char* tab : {"Tabs/Weekly", "Tabs/Daily"}) run->Tap(Rect::Of(*Seen(tab)).ScreenCenter());
    run->Wait(0.5f);
    EXPECT_EQ(open().size(), 1u) << "the server would refuse the other";
}

TEST_F(Progress, ATaskIsClaimedOnceThoughItsTabIsOpenedAgainBeforeTheAnswer) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    auto& line = LayFaultyLine();
    SceneObject& row = OpenQuests();
    ClaimWithoutAnswer(row, line);
    for (const char* tab : {"Tabs/Weekly", "Tabs/Daily"}) run->Tap(Rect::Of(*Seen(tab)).ScreenCenter());
    Claim(row);
    line.holdsAnswers = false;
    run->Wait(1.5f);
    AwaitServer();
    EXPECT_FALSE(run->Popups().AnyActivePopups()) << "that it isn't ready";
}

TEST_F(Progress, ATaskWhoseAnswerWasLostIsNotClaimedAgainOnceTheListHasCome) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    auto& line = LayFaultyLine();
    SceneObject& row = OpenQuests();
    ClaimWithoutAnswer(row, line);
    line.Cut();
    ASSERT_NE(run->Message(), "");
    CloseMessages();
    const int task = Get<QuestService>().DailyQuest()->Tasks().front()->Key;
    Get<DynamicServer>().RefreshProfile();
    Claim(row);
    ASSERT_TRUE(run->Frames([&] { return Get<QuestService>().IsTaskRewarded(task); }, 0.0002f))
        << "as the reward flies";
    EXPECT_TRUE(run->Frames([&] { return !row.Get<QuestTaskItem>()->IsCompleted(); }));
    AwaitServer();
    EXPECT_FALSE(run->log.Has(LogLevel::Error, "This task has no reward for you"));
}

TEST_F(Progress, AClaimThatTheServerFailsToStoreCanBeMadeAgain) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    const int before = Profile().Soft();
    SceneObject& row = OpenQuests();
    Server::Database disk(folder / "players.db");
    disk.Run("CREATE TRIGGER full BEFORE UPDATE ON players BEGIN SELECT RAISE(FAIL, 'disk is full'); END");
    Claim(row);
    EXPECT_NE(run->Message(), "");
    CloseMessages();
    disk.Run("DROP TRIGGER full");
    Claim(row);
    EXPECT_TRUE(run->Frames([&] { return Profile().Soft() == before + 200; }));
}

TEST_F(Progress, AClaimThatIsRefusedSwallowsNoLaterReward) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    auto& line = LayFaultyLine();
    SceneObject& row = OpenQuests();
    AwaitServer();
    line.holdsCommands = true;
    Claim(row);
    ASSERT_TRUE(run->Frames([&] { return line.HasCommand(); }));
    line.Refuse(VessikError::QuestRewardError);
    ASSERT_TRUE(run->Frames([&] { return run->log.Has(LogLevel::Error, "QuestRewardError"); }));
    run->Wait(0.5f);
    CloseMessages();

    Get<NotificationBoardService>().TakeReward(1);
    EXPECT_TRUE(run->Frames([&] { return run->Popups().AnyActivePopups(); }));
}

TEST_F(Progress, ClosingTheQuestsDuringAClaimSwallowsNoLaterReward) {
    Enter();
    const int before = Profile().Soft();
    Claim(OpenQuests());
    ASSERT_TRUE(run->Frames([&] { return !AnythingFlies(); }));
    run->Frame();             // the request goes out
    Open(UiPanel::MainMenu);  // before the server's answer
    ASSERT_TRUE(run->Frames([&] { return Profile().Soft() > before; }));
    run->Wait(0.5f);
    while (run->Popups().AnyActivePopups()) Dismiss();

    Open(UiPanel::Quests);
    Get<NotificationBoardService>().TakeReward(1);
    EXPECT_TRUE(run->Frames([&] { return run->Popups().AnyActivePopups(); }));
}

TEST_F(Progress, EachTaskLeadsToWhereItIsDone) {
    options.searchSeconds = 600;
    ASSERT_NO_FATAL_FAILURE(Enter());
    QuestClaimAnimationHandler handler;
    auto goTo = [&](const char* taskName) {
        Open(UiPanel::MainMenu);
        SceneObject& row = OpenQuests();
        auto task = std::make_shared<QuestTask>();
        task->Name = taskName;
        task->Goal = 1;
        row.Get<QuestTaskItem>()->SetupItem(task, handler, {});
        run->Tap(*row.FindBelow("GoTo")->Get<Button>());
        run->Wait(1);
        return Panels().CurrentState();
    };
    using enum UiPanel;
    const std::pair<const char*, UiPanel> ways[] = {
        {"EnterGame", MainMenu},          {"GetSessionReward", SessionRewards}, {"DestroyMothership", GameModes},
        {"WatchAdds", MenuAdvertisement}, {"UpgradeMissile", AircraftHangar},   {"SomethingNew", Quests}};
    for (auto& [task, panel] : ways) EXPECT_EQ(goTo(task), panel) << task;
    EXPECT_EQ(goTo("OpenPremiumChest"), Bank);
    EXPECT_TRUE(Panels().GetPanel(Bank).Object().GetBelow<BankChestsTab>());
    EXPECT_EQ(goTo("BuyBank"), Bank);
    EXPECT_TRUE(Panels().GetPanel(Bank).Object().GetBelow<BankGoldTab>());

    Get<VessikAccess>().OnResponse("UpdateAds", Json::Parse(R"({"tickets": 0, "ads": []})"));
    EXPECT_EQ(goTo("WatchAdds"), Quests);
    Tap("Buttons/No");
    EXPECT_FALSE(Get<RoomManager>().IsWaiting());
    goTo("WatchAdds");
    Agree();
    run->Frame();
    EXPECT_TRUE(Seen("Search")) << "a battle in place of the advert";
}

TEST_F(Progress, TheCalendarMarksTheDaysThatAreOverAndBringsTodayIntoView) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    for (int today : {1, 9, 14}) {
        Get<VessikAccess>().OnResponse("DailyBonus", today);
        World::Need<Preferences>().SetInt(PlayerPreferences::DAILY_REWARD_DAY, today);  // or the hub opens it again
        auto days = GoTo(UiPanel::DailyReward).Object().GetAllBelow<DailyRewardItem>();
        ASSERT_EQ(days.size(), 14u);
        for (int day = 1; day <= 14; ++day) {
            EXPECT_EQ(days[day - 1]->Object().FindBelow("Complete")->IsActive(), day < today) << day;
            EXPECT_EQ(days[day - 1]->Object().FindBelow("Chosen")->IsActive(), day == today) << day;
        }
        for (const float width : {1280.0f, 960.0f, 1600.0f, 1280.0f}) {
            run->game.input.Resize({width, 720});
            run->Wait(0.2f);
            const Rect& view = Rect::Of(Find("Calendar"));
            for (const Vector3& corner : days[today - 1]->Get<Rect>()->WorldCorners()) {
                const float x = view.Object().PointToLocal(corner).x;
                EXPECT_TRUE(x > view.LocalBox().min.x - 1 && x < view.LocalBox().max.x + 1) << today << " " << width;
            }
        }
        auto reward = days[today - 1]->UserReward();
        Tap("TakeDaily");
        run->Wait(1);
        ASSERT_TRUE(run->Popups().CurrentPopup());
        EXPECT_EQ(run->Popups().CurrentPopup()->Rewards, RewardList{reward});
        CloseMessages();
    }
}

TEST_F(Progress, AtMidnightGiftsAndTasksAreRenewedBeforeHisEyes) {
    constexpr std::int64_t Midnight = 1'800'057'600;
    auto calendar = std::make_shared<Calendar>();
    calendar->unixSeconds = Midnight - 5;
    options.clock = Server::Clock(calendar);
    options.testCommands = true;
    ASSERT_NO_FATAL_FAILURE(Enter());
    GoTo(UiPanel::SessionRewards);
    Get<VessikAccess>().Send(Server::Request("TestProgress"));
    ASSERT_TRUE(run->Frames([&] { return Seen("Receive"); }));
    Tap("Receive");
    ASSERT_TRUE(run->Frames([&] { return Seen("Received"); }));
    CloseMessages();

    calendar->unixSeconds = Midnight + 1;
    EXPECT_TRUE(run->Frames([&] { return !Seen("Received") && !Seen("Receive") && Read("Period/Time") != ""; }));

    calendar->unixSeconds = Midnight + 86400 - 2;
    Get<VessikAccess>().Send(Server::Request("TestProgress"));
    OpenQuests();
    const auto countDone = [&] {
        return std::ranges::count_if(Panels().Object().GetAllBelow<Rect>(), [](const Rect* rect) {
            return rect->Object().Name() == "Claim" && rect->Object().IsActive();
        });
    };
    ASSERT_TRUE(run->Frames([&] { return countDone() > 1; }));
    calendar->unixSeconds = Midnight + 86400 + 1;
    EXPECT_TRUE(run->Frames([&] { return countDone() == 1; })) << "the new task to start the game, and no other";
}

TEST_F(Progress, OnTheHubMidnightBringsNewGiftsAndOffers) {
    constexpr std::int64_t Midnight = 1'800'057'600;
    auto calendar = std::make_shared<Calendar>();
    calendar->unixSeconds = Midnight - 10;
    options.clock = Server::Clock(calendar);
    options.testCommands = true;
    ASSERT_NO_FATAL_FAILURE(Enter());
    Get<VessikAccess>().Send(Server::Request("TestProgress"));
    ASSERT_TRUE(run->ComesTo(UiPanel::Levelup));
    run->Wait(0.5f);
    Tap("TakeLevel");
    ASSERT_TRUE(run->Frames([&] { return run->Popups().AnyActivePopups(); }));
    CloseMessages();
    ASSERT_TRUE(run->Frames([&] { return Seen("GiftReady") && Seen("OfferCards/OfferCard"); }));

    calendar->unixSeconds = Midnight + 1;
    EXPECT_TRUE(run->Frames([&] { return !Seen("GiftReady"); }));
    std::int64_t day = Midnight;
    const auto hasOffer = [&] {
        const auto& offers = Get<OfferService>().GetCurrentPersonalOffers();
        return !offers.empty() && offers.front()->ExpirationDateSeconds > day;
    };
    EXPECT_TRUE(run->Frames(hasOffer));
    EXPECT_TRUE(Seen("OfferCards/OfferCard"));

    for (const UiPanel page : {UiPanel::SpecialOffer, UiPanel::SessionRewards}) {
        day += 86400;  // the second time another event begins, too
        calendar->unixSeconds = day - 5;
        Get<DynamicServer>().RefreshProfile();  // which also sets the game's clock
        GoTo(page);
        AwaitServer();
        calendar->unixSeconds = day + 1;
        EXPECT_TRUE(run->Frames([&] { return hasOffer() && Get<RouletteService>().Active(); }))
            << "also while this page is open: " << EnumToText(page);
    }

    bool hasList = false;
    Tracked listener;
    Get<OfferService>().SpecialOffersReceived.Subscribe({&listener, [&] { hasList = true; }});
    Get<VessikAccess>().Disconnect();
    AwaitServer();
    EXPECT_TRUE(run->Frames([&] { return hasList; })) << "the last one may have been lost with the line";
}

TEST_F(Progress, AClockThatIsSetAsksTheServerOnceAndIsSetRight) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    int profiles = 0;
    Tracked listener;
    Get<IProfileManager>().OnUserProfileUpdated.Subscribe({&listener, [&](const auto&) { ++profiles; }});
    const std::int64_t before = ServerUtcTime::Seconds();
    for (const int hours : {48, -1, 1}) {
        SCOPED_TRACE(hours);
        profiles = 0;
        run->clock->startTicks += std::int64_t{hours} * 3600 * 10'000'000;
        ASSERT_TRUE(run->Frames([&] { return profiles > 0; }));
        for (int answers = 0; answers < 3; ++answers) AwaitServer();
        EXPECT_EQ(profiles, 1);
        EXPECT_NEAR(double(ServerUtcTime::Seconds()), double(before), 900);
    }
}

TEST_F(Progress, ALevelOfWhichANewConnectionTellsAgainIsShownOnce) {
    options.testCommands = true;
    ASSERT_NO_FATAL_FAILURE(Enter());
    Get<VessikAccess>().Send(Server::Request("TestProgress"));
    ASSERT_TRUE(run->ComesTo(UiPanel::Levelup));
    run->Wait(0.5f);
    Get<VessikAccess>().Disconnect();
    AwaitServer();
    Tap("TakeLevel");
    ASSERT_TRUE(run->Frames([&] { return run->Popups().AnyActivePopups(); }));
    CloseMessages();
    run->Wait(2);
    EXPECT_EQ(Panels().CurrentState(), UiPanel::MainMenu);
}

TEST_F(Progress, ALevelIsShownAtTheNextStartUnlessItsRewardWasTakenOnAnotherDevice) {
    options.testCommands = true;
    ASSERT_NO_FATAL_FAILURE(Enter());
    Get<VessikAccess>().Send(Server::Request("TestProgress"));
    ASSERT_TRUE(run->ComesTo(UiPanel::Levelup));
    const auto startAgain = [&] {
        run.reset();
        run = std::make_unique<Server::GameRun>(folder / "device", folder, Address().gateway);
        ASSERT_TRUE(run->ComesTo(UiPanel::MainMenu));
        run->Wait(2);
    };
    startAgain();
    EXPECT_EQ(Panels().CurrentState(), UiPanel::Levelup);
    Get<VessikAccess>().Send(Server::Request("LevelReward"));  // as the other one does
    AwaitServer();
    startAgain();
    EXPECT_EQ(Panels().CurrentState(), UiPanel::MainMenu);
}

TEST_F(Progress, WhatArrivesDuringTheDailyRewardIsShownAfterIt) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    GoTo(UiPanel::DailyReward);
    Get<VessikAccess>().OnResponse(
        "UserRewards", Json::Parse(R"({"action_type":1,"rewards":[{"reward_type":0,"value":7,"count":0}]})"));
    Tap("TakeDaily");
    EXPECT_TRUE(run->Frames([&] {
        const auto popup = run->Popups().CurrentPopup();
        if (popup && popup->Rewards.front()->CountValue() == 7) return true;
        run->Popups().HideCurrentPopup();
        return false;
    }));
}

TEST_F(Progress, ADailyRewardThatIsCollectedDuringAnOutageArrivesOnceAlsoInTheNextRun) {
    options.greets = options.testCommands = true;
    Start();
    options.gatewayPort = Address().gateway;
    options.commandPort = Address().commands;
    options.relayPort = Address().relay;
    std::filesystem::create_directory(folder / "device");
    const auto startGame = [this] {
        run.reset();
        run = std::make_unique<Server::GameRun>(folder / "device", folder, Address().gateway);
    };
    constexpr int GunPoints = 2;
    const auto count = [&] { return Profile().Soft() + Profile().UpgradePointsCount(GunPoints); };
    for (const bool endsGame : {false, true}) {
        startGame();
        ASSERT_TRUE(run->Frames([&] {
            const UiPanel panel = run->Panels() ? Panels().CurrentState() : UiPanel::Undefined;
            if (panel == UiPanel::EventPopupMessage || panel == UiPanel::NewsForceNotification) run->PressBack();
            return panel == UiPanel::DailyReward;
        }));
        run->Wait(1);
        const int reward = Get<StaticServer>().DailyRewards().at(Profile().DailyRewardDay() - 1)->CountValue();
        const int expected = count() + reward;
        Stop();
        Tap("TakeDaily");
        run->Wait(1);
        CloseMessages();
        Start();
        if (endsGame) startGame();
        EXPECT_TRUE(run->Frames([&] { return run->Panels() && count() == expected; }));
        Get<VessikAccess>().Send(Server::Request("TestNextDay"));
        AwaitServer();
    }
}

TEST_F(Progress, ADailyRewardThatStandsOpenOverNightIsShownOnce) {
    options.greets = options.testCommands = true;
    Start();
    std::filesystem::create_directory(folder / "device");
    run = std::make_unique<Server::GameRun>(folder / "device", folder, Address().gateway);
    const auto isOpen = [&] {
        const UiPanel panel = run->Panels() ? Panels().CurrentState() : UiPanel::Undefined;
        if (panel == UiPanel::EventPopupMessage || panel == UiPanel::NewsForceNotification) run->PressBack();
        return panel == UiPanel::DailyReward;
    };
    ASSERT_TRUE(run->Frames(isOpen));
    constexpr int GunPoints = 2;
    const auto count = [&] { return Profile().Soft() + Profile().UpgradePointsCount(GunPoints); };
    const int before = count();
    Get<VessikAccess>().Send(Server::Request("TestNextDay"));
    AwaitServer();
    Get<VessikAccess>().Disconnect();  // as when the lid is closed
    AwaitServer();

    int shown = 0;
    for (int tries = 0; tries < 6; ++tries) {
        run->Wait(1);
        if (const auto popup = run->Popups().CurrentPopup()) {
            for (auto& reward : popup->Rewards) shown += reward->CountValue();
            run->Popups().HideCurrentPopup();
        } else if (isOpen()) {
            Tap("TakeDaily");
        }
    }
    EXPECT_GT(shown, 0);
    EXPECT_EQ(shown, count() - before);
}

TEST_F(Progress, TheWheelStaysWhenOneEventFollowsTheOther) {
    constexpr std::int64_t NextEvent = 1'800'230'400;
    auto calendar = std::make_shared<Calendar>();
    calendar->unixSeconds = NextEvent - 5;
    options.clock = Server::Clock(calendar);
    ASSERT_NO_FATAL_FAILURE(Enter());
    EXPECT_TRUE(Seen("Event"));

    calendar->unixSeconds = NextEvent + 1;
    ASSERT_TRUE(run->Frames([&] { return Profile().UserSessionReward()->FinishedIn > NextEvent; }));
    Open(UiPanel::Bank);
    Open(UiPanel::MainMenu);
    EXPECT_TRUE(run->Frames([&] { return Seen("Event"); }));
}

TEST_F(Progress, ARefusedGiftCanBeAskedForAgain) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    auto& panel = GoTo<SessionRewardsPanel>(UiPanel::SessionRewards);
    for (int attempt : {1, 2}) {
        panel.ReceiveItem(0);  // which isn't ready
        EXPECT_TRUE(run->Frames([&] { return run->Popups().AnyActivePopups(); })) << attempt;
        CloseMessages();
    }
}

TEST_F(Progress, ATapOnTheHeadlineDoesNotAskForItsRewardOnceMore) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    GoTo(UiPanel::NotificationBoard);
    ASSERT_TRUE(run->Frames([&] { return Seen("TakeNews"); }));
    Tap("TakeNews");
    Tap("Headlines");
    Tap("TakeNews");
    ASSERT_TRUE(run->Frames([&] { return !Seen("TakeNews"); }));
    AwaitServer();
    EXPECT_FALSE(run->log.Has(LogLevel::Error, "This news has no reward for you"));
}

TEST_F(Progress, ADoubleTapRemovesNoNewsUnread) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    auto& news = Get<NotificationBoardService>();
    news.TakeReward(3);
    GoTo(UiPanel::NotificationBoard);
    ASSERT_TRUE(run->Frames([&] { return Seen("RemoveNews"); }));
    CloseMessages();
    run->Wait(0.5f);
    const Vector2 button = Seen("RemoveNews")->Get<Rect>()->ScreenCenter();
    run->Tap(button);
    run->Frame(0.5f);  // however long it takes until the next one can be seen
    ASSERT_TRUE(run->Frames([&] { return Seen("RemoveNews"); }, 0.001f));
    run->Tap(button);
    EXPECT_EQ(news.Entries().size(), 2u);
    run->Wait(0.5f);
    run->Tap(button);
    EXPECT_EQ(news.Entries().size(), 1u);
}

TEST_F(Progress, UrgentNewsThatHeReadsOnTheBoardAreNewNoLonger) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    // As who comes back while he is on the hub hears it: with its text.
    Get<VessikAccess>().OnResponse(
        "ForceNewsNotification",
        Json::Parse(R"([{"key":1,"title":"","created_at":0,"status":0,"text":"","rewards":[]}])"));
    auto& news = Get<NotificationBoardService>();
    auto& board = GoTo<UiPanelBehaviour>(UiPanel::NotificationBoard);
    ASSERT_TRUE(run->Frames([&] { return news.Entries().size() == 3 && news.Entries().front()->Watched(); }));
    const int unread = news.UnreadMessages();
    board.Object().GetAllBelow<NotificationListElement>().back()->Open();
    EXPECT_TRUE(run->Frames([&] { return news.Entries().back()->Watched(); }));
    EXPECT_EQ(news.UnreadMessages(), unread - 1);
}

TEST_F(Progress, EachPieceOfNewsBeginsWithItsFirstLine) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    GoTo(UiPanel::NotificationBoard);
    ASSERT_TRUE(run->Frames([&] { return Seen("Page"); }));
    auto& page = On<ScrollView>("Page");
    const auto read = [&](int id) {
        auto news = std::make_shared<NotificationBoardEntry>();
        news->Id = id;
        news->Content = std::string(50, '\n');
        On<NotificationBoardContent>("Article").SetContent(news);
        run->Frame();
        return page.VerticalPosition();
    };
    EXPECT_EQ(read(101), 1);
    page.SetVerticalPosition(0);
    run->Frame();
    EXPECT_EQ(read(101), 0) << "it is only told anew, as when its reward was taken";
    EXPECT_EQ(read(102), 1);
}

TEST_F(Progress, AHintGoesWithItsPanel) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    OpenQuests();
    Tap("Chest1/Box");
    ASSERT_TRUE(Seen("PopupRewardsHint"));
    run->PressBack();
    run->Wait(0.5f);
    EXPECT_FALSE(Seen("PopupRewardsHint"));
}

TEST_F(Progress, APaidNameThatIsNeverGrantedIsGivenUpInTime) {
    options.startMoney = 100'000;
    ASSERT_NO_FATAL_FAILURE(Enter());
    Open(UiPanel::Profile);
    Rename("Free");
    Agree();
    ASSERT_TRUE(run->Frames([&] { return Profile().Name() == "Free"; }));
    run->Wait(0.5f);
    // The server answers the purchase, but with something else.
    auto& tables = Get<StaticServer>();
    const_cast<ShopOffer&>(*tables.OtherOffers().At(OtherOfferType::ChangeName)).Key =
        tables.ChestShopOffers().front()->Key;

    Rename("Paid");
    Agree();
    const double deadline = run->clock->seconds + ProfilePanel::NICKNAME_CHANGE_TIMEOUT;
    ASSERT_TRUE(run->Frames([&] { return Profile().UnlimitedChests().size() == 2; }, 0.001f));
    run->Wait(float(deadline - run->clock->seconds) - 0.5f);
    EXPECT_EQ(NameField().GetText(), "Paid");
    EXPECT_FALSE(run->Popups().AnyActivePopups());
    run->Wait(1);
    EXPECT_EQ(NameField().GetText(), "Free");
    ASSERT_TRUE(run->Popups().CurrentPopup());
    EXPECT_EQ(run->Popups().CurrentPopup()->Text, Translate("Errors/UsernameRenewalTimeout"));
}

TEST_F(Progress, ANameThatIsNotTakenGivesWayToTheOldOne) {
    options.startMoney = 10;
    Enter();
    Open(UiPanel::Profile);
    const std::pair<std::string, const char*> refusals[] = {
        {Profile().Name(), "This is your name already."},
        {Profile().Name() + " ", "This is your name already."},
        {"<b>Bold", "A name can't have angle brackets."},
        {"Al", "A name needs at least 3 characters."},
        {"Thirteen long", "A name may have 12 characters at most."}};
    for (auto& [name, reason] : refusals) {
        EXPECT_EQ(Rename(name), reason);
        EXPECT_EQ(NameField().GetText(), Profile().Name());
        Dismiss();
    }
    Rename("Unanswered");
    Dismiss();
    EXPECT_EQ(NameField().GetText(), Profile().Name());

    Rename("Twelve signs");
    Agree();
    ASSERT_TRUE(run->Frames([&] { return Profile().Name() == "Twelve signs"; }));
    run->Wait(0.5f);
    EXPECT_EQ(Rename("Too dear"), "The name Too dear costs 50 gold. Do you want it?");
    Agree();
    ASSERT_TRUE(run->Frames(
        [&] { return run->Popups().CurrentPopup() && run->Popups().CurrentPopup()->Type == UiPanel::PopupMessage; }));
    run->Wait(0.2f);
    EXPECT_EQ(NameField().GetText(), "Twelve signs");

    EXPECT_EQ(ProfilePanel::GetPlayTimeText(59 * 60 + 59), "59 min");
    EXPECT_EQ(ProfilePanel::GetPlayTimeText(24 * 3600 + 30 * 60), "24 h 30 min");
}

}  // namespace Corvane::Falvora
