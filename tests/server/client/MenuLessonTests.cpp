#include "data/DynamicServer.h"
#include "data/StaticGameConfig.h"
#include "engine/ui/Control.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/UserInterface.h"
#include "tests/server/MenuTest.h"
#include "tutorial/TutorialDependencyResolver.h"
#include "tutorial/TutorialUtils.h"
#include "tutorial/steps/MenuSteps.h"
#include "tutorial/ui/TutorialMessagePanel.h"

namespace Corvane::Falvora {

namespace {

class MenuLessonTest : public MenuTest {
protected:
    static constexpr int CheapAnvil = 90001, CheapLance = 90002;

    template <class Step>
    std::shared_ptr<Step> Make() {
        return Get<TutorialDependencyResolver>().CreateStep<Step>();
    }
    TutorialMessagePanel& Overlay() { return *run->Panels()->GetPanel<TutorialMessagePanel>(UiPanel::TutorialMessage); }
    std::string Advice() { return Overlay().Object().FindBelow("Advice")->Get<Text>()->GetText(); }
    Rect* ButtonWithId(const char* id) { return TutorialUtils::GetTargetButtonForTutorial(*run->Panels(), id); }
    /// When this frame ends: then the next touch comes, before any component has its turn.
    bool IsLockedNow(const char* id) {
        auto& interface = UserInterface::Of(World::Current());
        interface.OnLayout();
        SceneObject* hit = interface.HitAt(ButtonWithId(id)->ScreenCenter());
        return hit && hit->GetAbove<TutorialMessagePanel>();
    }
    bool IsLocked(const char* id) {
        run->Wait(0.4f);
        return IsLockedNow(id);
    }
    /// Whether the server sells it.
    bool Buy(int offer) {
        int money = Profile().Soft();
        isAnswered = false;
        Tracked listener;
        Get<DynamicServer>().OnShopPurchase.Subscribe(&listener, [&](auto&) { isAnswered = true; });
        Get<ItemShopManager>().BuyOffer(*Get<ItemShopManager>().GetOfferById(offer));
        EXPECT_TRUE(run->Frames([&] { return isAnswered || run->Popups().AnyActivePopups(); }));
        while (run->Popups().AnyActivePopups()) run->PressBack();
        return Profile().Soft() < money;
    }

    bool isAnswered = false;  // the last purchase
};

}  // namespace

TEST_F(MenuLessonTest, AMessageIsTypedInRealTimeAndNamesItsItems) {
    Enter();
    Time::SetScale(0);
    TutorialUtils::ShowTutorialMessage(*run->Panels(), "Menu_Tutorial/BuyAircraft", {"aircraft:1002"});
    EXPECT_EQ(Advice(), "");
    EXPECT_TRUE(run->Frames([&] { return Advice().starts_with("Graduates get the Anvil at"); }));

    Promise replaced = Overlay().AnimateMessage("Menu_Tutorial/Upgraded");
    Promise typed = Overlay().AnimateMessage("Nonsense");
    EXPECT_TRUE(run->Frames([&] { return typed.IsResolved(); }));
    EXPECT_EQ(Advice(), "Localization not found: Nonsense");
    EXPECT_FALSE(replaced.IsDone());
    EXPECT_TRUE(Overlay().AnimateMessage("Nonsense").IsResolved()) << "it stands there already";
    EXPECT_THROW(Overlay().AnimateMessage("Menu_Tutorial/BuyAircraft", {"aircraft"}), ArgumentError);
}

TEST_F(MenuLessonTest, TheLockerLetsOnlyTheShownButtonAndPopupsBeTouched) {
    Enter();
    auto point = [&](const char* id, bool locks) {
        TutorialUtils::ShowTutorialMessageWithLocker(*run->Panels(), "Menu_Tutorial/Farewell", id,
                                                     {.SpriteName = "Round", .LockerActive = locks});
    };
    point("main_menu_aircraft_position_1", true);
    EXPECT_FALSE(IsLocked("main_menu_aircraft_position_1"));
    EXPECT_TRUE(IsLocked("main_menu_fight"));

    run->Popups().ShowPopup({.Type = UiPanel::PopupReward});
    EXPECT_FALSE(IsLocked("popup_reward_confirm"));
    point("main_menu_aircraft_position_1", true);
    EXPECT_FALSE(IsLockedNow("popup_reward_confirm")) << "a press would be lost";
    run->PressBack();
    TutorialUtils::HideTutorialMarker();
    EXPECT_TRUE(IsLocked("main_menu_aircraft_position_1"));
    run->Frame(4);
    EXPECT_TRUE(IsLocked("main_menu_aircraft_position_1")) << "while he took a call, the answer couldn't come";
    run->Wait(3);
    EXPECT_FALSE(IsLocked("main_menu_fight")) << "the server's answer doesn't come";
    point("new_slot", false);
    EXPECT_FALSE(IsLocked("main_menu_fight"));

    LogCapture log;
    EXPECT_THROW(point("buy_plane_x", true), ArgumentError);
    EXPECT_THROW(point("self_destruct", true), InvalidOperationError);
    EXPECT_TRUE(log.Has(LogLevel::Error, "Button id self_destruct not supported!"));
}

TEST_F(MenuLessonTest, NoLineShowsBetweenTheShadesAroundTheShownButton) {
    Enter();
    const Rect& opening = Rect::Of(*Overlay().Object().FindBelow("Opening"));
    for (const glm::ivec2 screen : {glm::ivec2(1366, 728), glm::ivec2(1920, 1080)}) {
        run->game.input.Resize(screen);
        run->Wait(0.1f);
        TutorialUtils::ShowTutorialMessageWithLocker(*run->Panels(), "Menu_Tutorial/NewSlot", "new_slot", {});
        run->Wait(0.1f);
        for (Vector3 corner : opening.WorldCorners())
            EXPECT_LT(glm::distance(Vector2(corner), Vector2(glm::round(corner))), 0.01f) << screen.x;
        TutorialUtils::HideTutorialMarker();
        EXPECT_GE(opening.WorldCorners().front().y, float(screen.y) / 2) << "all is shaded, so it lies outside";
    }
}

TEST_F(MenuLessonTest, TheShownButtonIsScrolledIntoSight) {
    Enter();
    run->Panels()->ChangeState(UiPanel::Quests, UiStateSwitchMode::Instant);
    // The server answers in turn, so the list comes before the profile.
    bool hasList = false;
    Tracked listener;
    Get<DynamicServer>().OnUserProfileUpdated.Subscribe(&listener, [&](auto&) { hasList = true; });
    Get<DynamicServer>().RefreshProfile();
    ASSERT_TRUE(run->Frames([&] { return hasList; }));
    run->Wait(0.5f);
    Rect* claim = ButtonWithId("completed_quest");
    ASSERT_TRUE(claim);
    claim->Object().GetAbove<ScrollView>()->SetVerticalPosition(0);
    run->Wait(0.2f);
    TutorialUtils::ShowTutorialMessageWithLocker(*run->Panels(), "Menu_Tutorial/ClaimQuest", "completed_quest",
                                                 {.SpriteName = "Round"});
    run->Wait(0.2f);
    SceneObject* hit = UserInterface::Of(World::Current()).HitAt(claim->ScreenCenter());
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->GetAbove<Button>(), claim->Get<Button>()) << "it is " << hit->Name();
}

TEST_F(MenuLessonTest, AStepThatBeginsDuringASwitchWaitsForItsEnd) {
    Enter();
    auto toHub = Make<ShowPanelTutorialStep>();
    toHub->Setup(UiPanel::MainMenu);
    auto toAircraft = Make<ShowPlaneInHangarTutorialStep>();
    toAircraft->Setup(21);
    for (auto [step, goal] : {std::pair<ITutorialStep*, UiPanel>{toAircraft.get(), UiPanel::AircraftHangar},
                              {toHub.get(), UiPanel::MainMenu}}) {
        run->Panels()->ChangeState(UiPanel::GameModes, UiStateSwitchMode::Fade);
        Promise done = step->ExecuteStep();
        EXPECT_TRUE(run->Frames([&] { return done.IsResolved(); }));
        EXPECT_EQ(run->Panels()->CurrentState(), goal);
    }
}

TEST_F(MenuLessonTest, TheQuestionForARatingEndsWithTheBackKeyToo) {
    Enter();
    auto step = Make<ShowRateUsAfterTutorialStep>();
    EXPECT_TRUE(step->ExecuteStep().IsResolved()) << "the project doesn't ask";
    const_cast<StaticGameConfig*>(Get<IStaticDataAccessor>().GameConfig())->Project.ShowRateUsAfterTutorial = true;
    Promise done = step->ExecuteStep();
    run->Wait(0.5f);
    EXPECT_FALSE(done.IsDone());
    run->PressBack();
    EXPECT_TRUE(run->Frames([&] { return done.IsResolved(); }));
}

TEST_F(MenuLessonTest, AnOfferIsReplacedOnlyByOneForTheSameItem) {
    Enter();
    run->Panels()->ChangeState(UiPanel::AircraftShop, UiStateSwitchMode::Instant);
    auto step = Make<ReplaceOfferStep>();
    for (auto [offer, error] : {std::pair{CheapLance, "Offer keys mismatch!"}, {1, "newOffer"}}) {
        step->Setup("confirm_buy_plane", offer);
        Promise result = step->ExecuteStep();
        ASSERT_TRUE(result.IsRejected());
        EXPECT_EQ(result.GetFailure().message, error);
    }
}

TEST_F(MenuLessonTest, TheTutorialsOffersAreSoldOnceAndNotAfterTheirLesson) {
    options.hasTutorial = true;
    options.lastLesson = {2, 5};
    Enter();
    EXPECT_TRUE(Buy(CheapAnvil));
    EXPECT_EQ(Profile().TutorialProgressMarker(), 6) << "the purchase completes its lesson";
    EXPECT_FALSE(Buy(CheapAnvil));
    EXPECT_TRUE(isAnswered) << "he presses again since the first answer was lost";
    Get<IProfileManager>().SendProgressMarker(8);
    EXPECT_FALSE(Buy(CheapLance));
    EXPECT_FALSE(isAnswered);
}

}  // namespace Corvane::Falvora
