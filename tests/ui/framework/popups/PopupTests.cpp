#include "engine/base/DateTime.h"
#include "engine/base/Text.h"
#include "engine/ui/Control.h"
#include "engine/ui/Text.h"
#include "tests/ui/PanelTest.h"
#include "ui/framework/popups/UIPopupQuestNotification.h"
#include "ui/framework/popups/UIPopupReward.h"

namespace Corvane::Falvora {
namespace {

using enum UiPanel;

struct PopupTest : PanelTest {
    std::shared_ptr<const PopupData> Ask(std::string text, PopupData data = {}) {
        data.Text = std::move(text);
        data.Type = PopupSelection;
        data.OnAgree = {&answers, [this] { answers.all += "yes "; }};
        data.OnCancellation = {&answers, [this] { answers.all += "no "; }};
        return popups.ShowPopup(std::move(data));
    }
    UIPopup& Shown() { return *panels.GetPanel<UIPopup>(popups.CurrentPopup()->Type); }
    Vector2 PlaceOf(const char* object) { return Shown().Object().FindBelow(object)->Get<Rect>()->ScreenCenter(); }
    void Tap(Vector2 place) {
        input.FingerDown(1, place);
        world.Frame();
        input.FingerUp(1, place);
        world.Frame();
    }
    std::string TextOf(const char* object) { return Shown().Object().FindBelow(object)->GetBelow<Text>()->GetText(); }

    struct Answers : Tracked {
        std::string all;
    } answers;
};

TEST_F(PopupTest, TheNewestComesFirstAndTheOthersFollow) {
    auto first = Ask("first"), second = Ask("second");
    EXPECT_FALSE(popups.AnyActivePopups());
    world.Frame();
    EXPECT_TRUE(popups.IsActivePopup(second));
    EXPECT_EQ(TextOf("Message"), "second");
    popups.HidePopup(first);
    EXPECT_TRUE(popups.AnyActivePopups()) << "one that waits isn't closed";

    Shown().OnClickOkay();
    world.Frame();
    EXPECT_TRUE(popups.IsActivePopup(first));
    Shown().OnClickNo();
    EXPECT_EQ(answers.all, "yes no ");
    EXPECT_FALSE(popups.AnyActivePopups());
    EXPECT_FALSE(IsSeen(PopupSelection));
}

TEST_F(PopupTest, TheBackKeyClosesWhatMayBeSkippedAndAnswersNothing) {
    Ask("must be answered", {.Skipable = false});
    world.Frame();
    PressBack();
    EXPECT_TRUE(popups.AnyActivePopups());
    Shown().OnClickNo();

    Ask("waits");
    Ask("may be skipped");
    world.Frame();
    PressBack();
    EXPECT_EQ(TextOf("Message"), "waits");
    PressBack();
    EXPECT_EQ(answers.all, "no ");
    EXPECT_FALSE(popups.AnyActivePopups());
    Wait(0.3f);
    EXPECT_FALSE(IsSeen(PopupSelection));
}

TEST_F(PopupTest, ASecondTapNeitherAnswersAQuestionUnreadNorGoesThroughIt) {
    Ask("second");
    Ask("first");
    world.Frame();
    const Vector2 yes = PlaceOf("Yes");
    Tap(yes);
    EXPECT_EQ(UserInterface::Of(world).HitAt(yes), &Shown().Object()) << "its veil";
    input.FingerDown(1, yes);
    Wait(0.5f);
    input.FingerUp(1, yes);
    world.Frame();
    EXPECT_EQ(answers.all, "") << "that finger came down too early";

    Tap(yes);
    Tap(yes);
    EXPECT_EQ(answers.all, "yes ");
    EXPECT_EQ(TextOf("Message"), "second");
    Wait(0.5f);
    Tap(yes);
    EXPECT_EQ(answers.all, "yes yes ");
}

TEST_F(PopupTest, AQuestionThatIsWithdrawnTakesNoAnswerNorDoesTheNextOneInItsPlace) {
    input.SetControls(*GameAssets().Load<ControlMap>("settings/Controls"));
    Ask("third");
    Ask("second");
    Ask("first");
    Wait(0.5f);
    const Vector2 yes = PlaceOf("Yes");
    PressBack();
    EXPECT_EQ(TextOf("Message"), "second");
    Tap(yes);
    input.GamepadDown(GamepadButton::A);
    world.Frames(2);
    EXPECT_EQ(answers.all, "") << "it has only just come up";

    Wait(0.5f);
    PressBack();
    Wait(0.5f);
    UIPopup& last = Shown();
    PressBack();
    EXPECT_TRUE(last.Object().IsActive()) << "it fades";
    Tap(yes);
    EXPECT_EQ(answers.all, "");

    popups.ShowPopup({.Type = PopupRateUs});
    Wait(0.5f);
    const Vector2 star = PlaceOf("Star5");
    PressBack();
    Tap(star);
    EXPECT_FALSE(platform.record.Has("OpenStorePage"));
}

TEST_F(PopupTest, AGamepadAnswersOneQuestionWithEachPressButNoneUnread) {
    input.SetControls(*GameAssets().Load<ControlMap>("settings/Controls"));
    const auto press = [this](GamepadButton button) {
        input.GamepadDown(button);
        input.GamepadUp(button);
        world.Frames(2);
    };
    Ask("second");
    Ask("first");
    world.Frame();
    press(GamepadButton::A);
    EXPECT_EQ(answers.all, "") << "that was meant for a missile";
    Wait(0.6f);
    press(GamepadButton::A);
    Wait(0.6f);
    EXPECT_EQ(answers.all, "yes ");
    struct Pilot : Component {
        static void Describe(Type<Pilot>& type) { type.RunsAt(FrameOrder::PilotInput); }
        void OnFrame() override { flares += Input::Current().IsHeld("RocketTrap"); }
        int flares = 0;
    };
    Pilot& pilot = world.Create("Pilot").Add<Pilot>();
    press(GamepadButton::B);
    EXPECT_EQ(answers.all, "yes no ");
    EXPECT_EQ(pilot.flares, 0) << "that press was the answer";
    press(GamepadButton::B);
    EXPECT_EQ(pilot.flares, 1);
}

TEST_F(PopupTest, CaptionsAndPlacesAreThoseOfEachRequest) {
    Ask("a", {.Header = "Straße", .RightButtonText = "Launch", .CustomPriority = UiPanelPriority::TutorialTop});
    world.Frame();
    EXPECT_EQ(TextOf("Header"), ToUpper("Straße"));
    EXPECT_EQ(TextOf("Yes"), "Launch");
    EXPECT_EQ(Shown().Priority(), UiPanelPriority::TutorialTop);
    Shown().OnClickOkay();

    Ask("b");
    world.Frame();
    EXPECT_EQ(TextOf("Yes"), Translate("PopupYes"));
    EXPECT_FALSE(Shown().Object().FindBelow("Header")->IsActive());
    EXPECT_EQ(Shown().Priority(), UiPanelPriority::Top);
}

TEST_F(PopupTest, ARequestThatNobodyCanShowIsDroppedAndTheGameGoesOn) {
    struct Ticked : Tracked, IUpdatable {
        int ticks = 0;
        void Update(float) override { ++ticks; }
    } later;
    Get<Updater>().StartUpdate(&later);
    auto good = Ask("good");
    popups.ShowPopup({.Text = "lost", .Type = PopupQuest});  // not in this scene
    popups.ShowPopup({.Text = "no popup", .Type = MainMenuHeader});
    LogCapture log;
    world.Frames(3);
    EXPECT_TRUE(log.Has(LogLevel::Error, "This scene has no popup PopupQuest to show: lost"));
    EXPECT_TRUE(popups.IsActivePopup(good));
    EXPECT_EQ(later.ticks, 3);

    Open("panels/Scene");  // it goes with its scene
    world.Frame();
    EXPECT_FALSE(popups.CurrentPopup());
    EXPECT_EQ(later.ticks, 5);
    EXPECT_EQ(log.Count(LogLevel::Error), 2);
}

TEST_F(PopupTest, AMessageBehindAQuestionOutlivesTheSceneOfBoth) {
    Ask("Leave the battle?");
    world.Frame();
    popups.ShowPopup({.Text = "The server is gone", .Type = PopupMessage});
    panels.Object().Destroy();
    world.Frames(3);  // nothing can be shown while the next scene loads
    Open("panels/Scene");
    world.Frame();
    ASSERT_TRUE(popups.CurrentPopup());
    EXPECT_EQ(popups.CurrentPopup()->Text, "The server is gone");
}

TEST_F(PopupTest, ARewardStandsInEachSceneUntilItIsTaken) {
    auto reward = popups.ShowPopup({.Type = PopupReward});
    Wait(2);
    Open("panels/Scene");
    world.Frame();
    ASSERT_TRUE(popups.IsActivePopup(reward));
    popups.HideCurrentPopup();
    Open("panels/Scene");
    world.Frame();
    EXPECT_FALSE(popups.CurrentPopup());
}

TEST_F(PopupTest, AFailingAnswerStillClosesThePopup) {
    ExpectExceptions();
    popups.ShowPopup({.Type = PopupMessage, .OnAgree = {&answers, [] { throw InvalidOperationError("Too late"); }}});
    world.Frame();
    LogCapture log;
    Shown().OkButton()->Click();
    EXPECT_TRUE(log.Has(LogLevel::Error, "Too late"));
    EXPECT_FALSE(popups.AnyActivePopups());
}

TEST_F(PopupTest, WhoLikesTheGameIsLedToTheStore) {
    for (bool likesIt : {false, true}) {
        auto asked = popups.ShowPopup({.Type = PopupRateUs, .ShowReason = "new_player"});
        world.Frame();
        auto shownAt = ParseNumber<int64_t>(preferences.GetString("RATEUS_TIME"));
        ASSERT_TRUE(shownAt);
        EXPECT_LT((DateTime::FromUnixTicks(Time::UnixTicks()) - DateTime::FromBinary(*shownAt)).TotalSeconds(), 60);
        EXPECT_EQ(TextOf("StarsMessage"), "HOW DO YOU LIKE <color=orange>FALVORA</color>?");

        Shown().Object().FindBelow(likesIt ? "Star5" : "Star4")->Get<Button>()->Click();
        EXPECT_EQ(preferences.GetInt("RATEUS"), likesIt ? 4 : 3);
        EXPECT_EQ(popups.IsActivePopup(asked), !likesIt);
        EXPECT_EQ(platform.record.Has("OpenStorePage"), likesIt);
        if (!likesIt) Shown().Object().FindBelow("Sent")->Get<Button>()->Click();
        world.Frame();
        EXPECT_EQ(TextOf("Message"), Translate("UIRateUsGratitude"));
        Shown().OnClickOkay();
    }
}

TEST_F(PopupTest, RewardsOfOneKindStandInOneCell) {
    auto reward = [](RewardType type, int count, int value) {
        auto made = std::make_shared<Reward>();
        made->RewardType = type;
        made->DataValue1 = count;
        made->DataValue2 = value;
        return made;
    };
    RewardList rewards{reward(RewardType::Soft, 100, 0), reward(RewardType::Premium, 7, 1),
                       reward(RewardType::Soft, 50, 0), reward(RewardType::Hard, 1, 0)};
    popups.ShowPopup({.Header = "unseen", .Type = PopupReward, .Rewards = rewards});
    world.Frame();
    std::vector<std::string> cells;
    for (auto& cell : Shown().Object().FindBelow("Rewards")->Children())
        cells.push_back(cell->FindBelow("Number")->Get<Text>()->GetText() + " " +
                        cell->FindBelow("Name")->Get<Text>()->GetText());
    EXPECT_EQ(cells, (std::vector<std::string>{"150 Credits", " Premium time", "1 Gold"}));
    EXPECT_EQ(rewards[0]->CountValue(), 100) << "the player's own record stays as it is";
    EXPECT_EQ(TextOf("Header"), ToUpper(Translate("UIYouGotReward")));
}

TEST_F(PopupTest, TheNoticeOfACompletedTaskShowsTheLatestAtOnce) {
    auto& notice = world.Instantiate<UIPopupQuestNotification>(
        *GameAssets().Load<Template>("ui/popups/UIPopupQuestNotification"), {.parent = &panels.Object()});
    for (const char* task : {"PlayMatch", "WinMatch"}) {
        notice.ShowQuestComplete(task, 1);
        notice.Object().SetActive(true);
        Wait(0.5f);
    }
    EXPECT_EQ(notice.Object().FindBelow("Description")->Get<Text>()->GetText(), "Win 1 battle");
}

}  // namespace
}  // namespace Corvane::Falvora
