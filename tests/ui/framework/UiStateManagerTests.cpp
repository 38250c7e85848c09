#include "tests/ui/PanelTest.h"
#include "ui/framework/UiConstants.h"
#include "ui/framework/loading/ScreenFade.h"

namespace Corvane::Falvora {
namespace {

using enum UiPanel;
using enum UiStateSwitchMode;

struct StateManagerTest : PanelTest {
    StateManagerTest() {
        Get<TutorialService>().OnTriggerReceived.Subscribe(&listener, [this](const TutorialTrigger& trigger) {
            for (UiPanel panel : EnumValues<UiPanel>()) {
                std::string name = EnumToText(panel);
                if (trigger.IsValidFor(TutorialTriggerType::PanelOpened, name)) heard += "+" + name + " ";
                if (trigger.IsValidFor(TutorialTriggerType::PanelClosed, name)) heard += "-" + name + " ";
            }
        });
    }
    /// What the tutorial has heard since the last call: "-MainMenu +Settings ".
    std::string Heard() { return std::exchange(heard, ""); }

    struct Listener : Tracked {
    } listener;
    std::string heard;
};

TEST_F(StateManagerTest, BackLeadsTheWayThatThePlayerCame) {
    GoTo(AircraftHangar);
    GoTo(AircraftShop);
    GoTo(Settings);
    EXPECT_EQ(panels.PreviousState(), AircraftShop);
    GoTo(AircraftShop);  // the one before: that is going back
    EXPECT_EQ(panels.PreviousState(), AircraftHangar);
    GoTo(Settings, false);  // leaves no trace
    panels.GoBack(Instant);
    EXPECT_EQ(panels.CurrentState(), AircraftHangar);
    panels.GoBack(Instant);
    EXPECT_EQ(panels.CurrentState(), MainMenu);
    EXPECT_EQ(panels.PreviousState(), MainMenu) << "home, there is no way back";

    panels.InjectFirst(Settings);  // with nothing to go back to it is shown now
    Wait(0.3f);
    EXPECT_EQ(panels.CurrentState(), Settings);
    panels.InjectFirst(AircraftHangar);
    EXPECT_EQ(panels.CurrentState(), Settings);
    panels.GoBack(Instant);
    EXPECT_EQ(panels.CurrentState(), AircraftHangar);
}

TEST_F(StateManagerTest, CompanionsOfBothStatesStayOpen) {
    Heard();
    GoTo(AircraftHangar);
    EXPECT_EQ(Heard(), "-MainMenu +AircraftHangar ");
    GoTo(AircraftShop);
    EXPECT_EQ(Heard(), "-AircraftHangar +AircraftShop +WeaponStorage ");
    GoTo(Levelup);
    EXPECT_EQ(Heard(), "-MainMenuHeader -WeaponStorage -AircraftShop +Levelup ");
    GoTo(MainMenu);
    Heard();
    GoTo(Settings);  // over the hub
    EXPECT_EQ(Heard(), "-MainMenuHeader +Settings ") << "the hub stays open and isn't opened again";
    EXPECT_TRUE(IsSeen(MainMenu));

    GoTo(MainMenu);
    GoTo(AircraftHangar);
    GoTo(Settings);
    EXPECT_TRUE(panels.IsPanelOpenedNow(MainMenu) && IsSeen(MainMenu)) << "also when it was closed in between";
}

TEST_F(StateManagerTest, AnAnimatedSwitchLetsTheOldPanelMoveOut) {
    struct Times : Tracked {
        std::vector<UiPanel> changing, changed;
    } times;
    panels.OnStateChanging.Subscribe(&times, [&](UiPanel, UiPanel to) { times.changing.push_back(to); });
    panels.OnStateChanged.Subscribe(&times, [&](UiPanel, UiPanel to) { times.changed.push_back(to); });

    panels.ChangeState(AircraftHangar);
    EXPECT_TRUE(IsSeen(MainMenu) && !IsSeen(AircraftHangar));
    EXPECT_EQ(times.changing, std::vector{AircraftHangar});
    EXPECT_TRUE(times.changed.empty());
    Wait(UiConstants::AnimationDuration() + 0.05f);
    EXPECT_TRUE(!IsSeen(MainMenu) && IsSeen(AircraftHangar));
    EXPECT_TRUE(IsSeen(MainMenuHeader)) << "a companion of both";
    EXPECT_EQ(times.changed, std::vector{AircraftHangar});

    panels.HideAdditionalPanel(MainMenu, true);
    EXPECT_FALSE(IsSeen(MainMenu)) << "closing a closed panel doesn't show it";

    // The shop has no way of its own to move out, but its shelf has.
    GoTo(AircraftShop);
    panels.ChangeState(Levelup);
    Wait(UiConstants::AnimationDuration() - 0.05f);
    EXPECT_TRUE(IsSeen(AircraftShop) && !IsSeen(Levelup));
    Wait(0.1f);
    EXPECT_TRUE(!IsSeen(AircraftShop) && !IsSeen(WeaponStorage) && IsSeen(Levelup));
}

TEST_F(StateManagerTest, RequestsDuringASwitchAreRefusedAndChangeNothing) {
    GoTo(AircraftHangar);
    GoTo(AircraftShop);
    for (UiStateSwitchMode mode : {Animation, Fade}) {
        panels.ChangeState(Settings, mode);
        LogCapture log;
        panels.ChangeState(MainMenu);
        panels.GoBack();
        EXPECT_TRUE(
            log.Has(LogLevel::Error, "Trying to change state to MainMenu mode Animation during another animation!"));
        EXPECT_EQ(log.Count(LogLevel::Error), 2);
        Wait(1);
        EXPECT_EQ(panels.CurrentState(), Settings);
        EXPECT_EQ(panels.PreviousState(), AircraftShop) << "an impatient Back doesn't skip a panel";
        panels.GoBack(Instant);
    }
}

TEST_F(StateManagerTest, APanelThatFailsDoesNotBlockTheNextSwitch) {
    ExpectExceptions();
    for (UiStateSwitchMode mode : {Animation, Fade, Instant}) {
        LogCapture log;
        panels.ChangeState(Statistics, mode);
        Wait(1);
        EXPECT_TRUE(log.Has(LogLevel::Error, "This panel can't be shown"));
        EXPECT_EQ(panels.CurrentState(), Statistics) << "so that Back finds it";
        EXPECT_FALSE(Get<ScreenFade>().Object().IsActive()) << "the screen doesn't stay black";
        panels.ChangeState(AircraftHangar, mode);
        Wait(1);
        EXPECT_EQ(panels.CurrentState(), AircraftHangar);
        GoTo(MainMenu);
    }

    EXPECT_THROW(panels.ChangeState(Quests), ArgumentError);
    EXPECT_EQ(panels.CurrentState(), MainMenu);
    EXPECT_EQ(panels.PreviousState(), MainMenu) << "nor does it stand on the way back";
}

TEST_F(StateManagerTest, OfTwoStartPopupsTheSecondWaits) {
    GoTo(Levelup);
    EXPECT_FALSE(UiStateManager::ShowRewards());
    GoTo(DailyReward);
    EXPECT_EQ(panels.CurrentState(), Levelup);
    panels.GoBack(Instant);
    EXPECT_EQ(panels.CurrentState(), DailyReward);
    GoTo(MainMenu);
    EXPECT_TRUE(UiStateManager::ShowRewards());
}

TEST_F(StateManagerTest, WhatComesDuringTheReturnToTheRootIsShownAfterIt) {
    for (UiStateSwitchMode mode : {Animation, Fade}) {
        GoTo(AircraftHangar);
        panels.GoBack(mode);
        panels.InjectFirst(Settings);
        Wait(1);
        EXPECT_EQ(panels.CurrentState(), Settings);
        GoTo(MainMenu);
    }
}

TEST_F(StateManagerTest, HigherPrioritiesAreDrawnOverLowerOnes) {
    GoTo(AircraftHangar);
    GoTo(Settings);
    auto places = [&](std::initializer_list<UiPanel> ids) {
        std::vector<int> all;
        for (UiPanel id : ids) all.push_back(panels.GetPanel(id).Object().SiblingIndex());
        return all;
    };
    EXPECT_TRUE(std::ranges::is_sorted(places({MainMenu, AircraftHangar, Settings, MainMenuHeader})));
    EXPECT_EQ(panels.Object().Child(0).Name(), "Background");

    panels.GetPanel(MainMenuHeader).SetPriorityOverride(UiPanelPriority::Lowest);
    panels.UpdatePanelsOrder();
    EXPECT_TRUE(std::ranges::is_sorted(places({MainMenuHeader, MainMenu, AircraftHangar, Settings})));
    panels.GetPanel(MainMenuHeader).SetPriorityOverride(UiPanelPriority::NotSet);
    EXPECT_EQ(panels.GetPanel(MainMenuHeader).Priority(), UiPanelPriority::Top);
}

}  // namespace
}  // namespace Corvane::Falvora
