#include <map>
#include <set>

#include "data/rewards/RewardTypeMethods.h"
#include "data/rooms/BattleRecords.h"
#include "data/rooms/RoomManager.h"
#include "engine/anim/Animator.h"
#include "engine/sound/SoundOutput.h"
#include "presentation/hangar/ChestInstance.h"
#include "presentation/hangar/HangarChestController.h"
#include "tests/server/MenuTest.h"
#include "ui/menu/progress/quests/QuestsPanel.h"
#include "ui/menu/rewards/AdvertisementRewardOption.h"
#include "ui/menu/rewards/ChestPanel.h"
#include "ui/menu/rewards/RoulettePanel.h"

namespace Corvane::Falvora {
namespace {

class RewardPanels : public MenuTest {
protected:
    template <class Panel = UiPanelBehaviour>
    Panel& Open(UiPanel id) {
        run->Panels()->ChangeState(id, UiStateSwitchMode::Instant);
        run->Wait(0.5f);
        return *run->Panels()->GetPanel<Panel>(id);
    }
    /// Closes the popup that tells of it. None if none comes.
    std::shared_ptr<Reward> TakeReward() {
        auto& popup = run->Popups().CurrentPopup();
        if (!run->Frames([&] { return popup && popup->Type == UiPanel::PopupReward; }, 0.1f)) return nullptr;
        std::shared_ptr<Reward> reward = popup->Rewards.at(0);
        run->PressBack();
        return reward;
    }
    void AgreeToBuyChest() {
        Press("OpenChest");
        run->Frame();
        run->Popups().CurrentPopup()->OnAgree();
        run->Popups().HideCurrentPopup();
    }
    /// Lets frames pass until `isOver`. Gives how often each clip was heard to begin meanwhile.
    std::map<std::string, int> Listen(const std::function<bool()>& isOver) {
        std::map<std::string, int> begun;
        std::vector<std::string> before;
        EXPECT_TRUE(run->Frames([&] {
            std::vector<std::string> now = run->game.world.Part<SoundOutput>()->HeardClips();
            for (const std::string& clip : std::set(now.begin(), now.end()))
                begun[clip] += std::max(int(std::ranges::count(now, clip) - std::ranges::count(before, clip)), 0);
            before = std::move(now);
            return isOver();
        }));
        return begun;
    }
    std::map<std::string, int> Listen(float seconds) {
        return Listen([this, end = run->clock->seconds + seconds] { return run->clock->seconds >= end; });
    }
    /// His own, until the strip runs.
    ChestPanel& BeginToOpenChest() {
        auto& panel = Open<ChestPanel>(UiPanel::Chest);
        EXPECT_TRUE(run->Frames([&] { return Find("OpenChest").IsActive(); }));
        Press("OpenChest");
        EXPECT_TRUE(run->Frames([&] { return panel.RouletteSpin(); }));
        return panel;
    }
    /// Until the server has taken the points, so that its answer can't come too late.
    RoulettePanel& BeginToSpin() {
        auto& panel = Open<RoulettePanel>(UiPanel::Roulette);
        EXPECT_TRUE(run->Frames([&] { return Find("Spin").IsActive(); }));
        panel.StartRoulette();
        EXPECT_TRUE(run->Frames([&] { return Profile().EventMoney() == 0; }, 0.0005f));
        return panel;
    }
    bool ChestButtonWorks() { return Find("OpenChest").Get<Button>()->IsInteractable(); }
};

TEST_F(RewardPanels, TheStripStopsWithEveryEntryInTheMiddleAndAStrangePrizeGoesToThePopup) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    auto& panel = Open<ChestPanel>(UiPanel::Chest);
    Press("PremiumChest");
    run->Wait(0.5f);
    auto entries = panel.Object().GetAllBelow<UIChestItem>();
    ASSERT_EQ(entries.size(), 9u);
    for (UIChestItem* entry : entries) {
        Get<ChestsApi>().OpenChestSuccess(std::make_shared<Reward>(entry->ChestReward()));
        ASSERT_TRUE(panel.RouletteSpin());
        Press("StandartChest");  // which has to wait
        ASSERT_TRUE(run->Frames([&] { return !panel.RouletteSpin(); }, 0.15f));
        run->Wait(0.3f);
        EXPECT_NEAR(entry->Get<Rect>()->ScreenCenter().x, 640, 1);
    }
    EXPECT_FALSE(run->Popups().AnyActivePopups());
    EXPECT_FALSE(run->log.Has(LogLevel::Error, "")) << "paints have no model";

    Get<ChestsApi>().OpenChestSuccess(std::make_shared<Reward>(RewardType::Soft, 7, 7));
    EXPECT_FALSE(panel.RouletteSpin());
    EXPECT_TRUE(TakeReward());
    EXPECT_TRUE(ChestButtonWorks());
}

TEST_F(RewardPanels, AfterARefusedPurchaseTheNextOneOpensJustTheBoughtChest) {
    options.startMoney = 1000;
    ASSERT_NO_FATAL_FAILURE(Enter());
    auto& panel = Open<ChestPanel>(UiPanel::Chest);
    Press("PremiumChest");
    run->Wait(0.5f);
    int opened = 0;
    Get<ChestsApi>().OpenChestSuccess.Subscribe({&panel, [&](const std::shared_ptr<Reward>&) { ++opened; }});

    Refuse([&] { AgreeToBuyChest(); }, [&] { EXPECT_FALSE(ChestButtonWorks()); });
    EXPECT_TRUE(ChestButtonWorks());
    while (run->Popups().AnyActivePopups()) run->PressBack();

    Press("LegendaryChest");
    run->Wait(0.5f);
    AgreeToBuyChest();
    ASSERT_TRUE(run->Frames([&] { return panel.RouletteSpin(); }));
    ASSERT_TRUE(run->Frames([&] { return !panel.RouletteSpin(); }, 0.1f));
    EXPECT_EQ(opened, 1);
    EXPECT_EQ(Profile().UnlimitedChests().size(), 1u) << "his own is still closed";
}

TEST_F(RewardPanels, TheWheelIsFreeAgainAndNoPrizeIsLostWhateverBecomesOfASpin) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    auto& panel = Open<RoulettePanel>(UiPanel::Roulette);
    ASSERT_TRUE(run->Frames([&] { return Find("Slot1").GetBelow<UIRewardItem>(); }));
    EXPECT_EQ(Find("Slot1").GetBelow<UIRewardItem>()->UserReward()->RewardType, RewardType::Item) << "the aircraft";

    panel.StartRoulette();
    run->PressBack();
    EXPECT_TRUE(panel.Shown());
    ASSERT_TRUE(run->Frames([&] { return Profile().EventMoney() == 0; }, 0.001f));
    Open(UiPanel::MainMenu);
    EXPECT_TRUE(TakeReward()) << "cut short";

    Open(UiPanel::Roulette);
    panel.StartRoulette();
    ASSERT_TRUE(run->Frames([&] { return !panel.IsSpinning(); }, 0.001f));
    EXPECT_FALSE(run->log.Has(LogLevel::Error, "No item number")) << "refused: he has no points";

    panel.StartRoulette();
    ASSERT_TRUE(panel.IsSpinning());
    auto stranger = std::make_shared<Reward>(RewardType::Soft, 7, 7);
    Get<DynamicServer>().OnRouletteRewardReceived(stranger);
    ASSERT_TRUE(run->Frames([&] { return !panel.IsSpinning(); }, 0.1f));
    EXPECT_TRUE(run->log.Has(LogLevel::Error, "No item number received!"));
    bool wasShown = run->Frames([&] {
        auto popup = run->Popups().CurrentPopup();
        if (popup) run->Popups().HideCurrentPopup();
        return popup && popup->Rewards == RewardList{stranger};
    });
    EXPECT_TRUE(wasShown) << "it is on no slot";
}

TEST_F(RewardPanels, TheEventIsAnnouncedOnceAlsoIfHeLeavesByTheBackKey) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    ASSERT_TRUE(run->Frames([&] { return !Get<RouletteService>().RouletteRewards().empty(); }));
    EventPeriod period = Get<RouletteService>().Period();
    period.Name = "Harvest";
    Get<DynamicServer>().OnEventPeriod(period);
    Open(UiPanel::GameModes);
    run->PressBack();
    ASSERT_TRUE(run->ComesTo(UiPanel::EventPopupMessage));
    EXPECT_EQ(Find("Prize1").Get<UIRewardItem>()->UserReward()->RewardType, RewardType::Item) << "aircraft first";
    run->PressBack();
    run->Wait(3);
    EXPECT_EQ(run->Panels()->CurrentState(), UiPanel::MainMenu);
}

TEST_F(RewardPanels, TheWheelTakesThePlaceOfItsAnnouncement) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    Open(UiPanel::EventPopupMessage);
    Press("ToWheel");
    ASSERT_TRUE(run->ComesTo(UiPanel::Roulette));
    for (const char* button : {"CloseEvent", "ToWheel"}) {
        Press("AboutEvent");
        ASSERT_TRUE(run->ComesTo(UiPanel::EventPopupMessage));
        Press(button);
        ASSERT_TRUE(run->ComesTo(UiPanel::Roulette)) << button;
    }
    Open(UiPanel::Bank);
    run->PressBack();
    ASSERT_TRUE(run->ComesTo(UiPanel::Roulette));
    run->PressBack();
    EXPECT_TRUE(run->ComesTo(UiPanel::MainMenu));
}

TEST_F(RewardPanels, ABonusThatMidnightBringsBackWaitsForThePlayerOnTheHub) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    const auto tellTickets = [&](int count) {
        Get<VessikAccess>().OnResponse("UpdateAds", Json::Object({{"tickets", count}, {"ads", Json::Array()}}));
    };
    tellTickets(0);
    Get<IRoomNetworkManager>().OnResultReceived(std::make_shared<BattleResult>());
    Open(UiPanel::AircraftHangar);
    tellTickets(9);
    run->Wait(1);
    EXPECT_EQ(run->Panels()->CurrentState(), UiPanel::AircraftHangar);
    run->PressBack();
    EXPECT_TRUE(run->ComesTo(UiPanel::MenuAdvertisement));
}

TEST_F(RewardPanels, TheHubShowsAnEventOfWhichItHearsLate) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    ASSERT_TRUE(run->Frames([&] { return Get<RouletteService>().Active(); }));
    EventPeriod period = Get<RouletteService>().Period();
    Get<DynamicServer>().OnEventPeriod({});
    EXPECT_FALSE(Find("Event").IsActive());
    Get<DynamicServer>().OnEventPeriod(period);
    EXPECT_TRUE(Find("Event").IsActive());
}

TEST_F(RewardPanels, BackDuringTheStripShowsThePrizeOnceAndLeavesAPanelThatWorks) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    for (float seconds : {0.5f, ChestPanel::SPIN_TIME + 1}) {  // at full speed, and while it slows down
        auto& panel = Open<ChestPanel>(UiPanel::Chest);
        Press("PremiumChest");
        run->Wait(0.5f);
        auto prize = std::make_shared<Reward>(panel.Object().GetBelow<UIChestItem>()->ChestReward());
        EXPECT_TRUE(ChestButtonWorks());
        Get<ChestsApi>().OpenChestSuccess(prize);
        run->Wait(seconds);
        ASSERT_TRUE(panel.RouletteSpin());
        run->PressBack();
        EXPECT_EQ(TakeReward(), prize);
        EXPECT_EQ(Listen(4)["RouletteTick"], 0);
        EXPECT_EQ(run->Panels()->CurrentState(), UiPanel::MainMenu);
        EXPECT_FALSE(run->Popups().AnyActivePopups());
    }
}

TEST_F(RewardPanels, BackWaitsForTheWheelWhichTicksAndRings) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    auto& panel = BeginToSpin();
    run->PressBack();
    Press("LeaveWheel");
    auto heard = Listen([&] { return !panel.IsSpinning(); });
    EXPECT_GT(heard["RouletteTick"], 10);
    EXPECT_EQ(heard["Badge"], 1);
    EXPECT_EQ(Listen(0.2f)["Reward"], 1);
    EXPECT_TRUE(TakeReward());
    EXPECT_EQ(run->Panels()->CurrentState(), UiPanel::Roulette);
    run->Wait(0.5f);
    run->PressBack();
    EXPECT_TRUE(run->ComesTo(UiPanel::MainMenu));
}

TEST_F(RewardPanels, ABattleThatIsFoundWhileAChestOpensShowsThePrize) {
    options.testCommands = true;
    options.searchSeconds = 600;
    ASSERT_NO_FATAL_FAILURE(Enter());
    Press("Battle");
    ASSERT_TRUE(run->Frames([&] { return Get<RoomManager>().CurrentWaiting() != nullptr; }));
    Ref<ChestPanel> panel = &BeginToOpenChest();
    Get<VessikAccess>().Send(Server::Request("TestMatch"));
    ASSERT_TRUE(run->Frames([&] { return Get<RoomManager>().CurrentWaiting() == nullptr; }, 0.0005f));
    bool wasRevealed = false;
    ASSERT_TRUE(run->Frames([&] {
        wasRevealed |= panel && panel->Object().FindBelow("Prize")->IsActive();
        return !panel;
    }));
    ASSERT_FALSE(wasRevealed) << "the battle came too late to cut it short";

    auto prize = TakeReward();
    ASSERT_TRUE(prize);
    EXPECT_EQ(prize->RewardType, RewardType::UpgradePoints);
    EXPECT_TRUE(run->Frames([&] { return run->Panels()->IsPanelOpenedNow(UiPanel::RespawnMenu); }));
    EXPECT_TRUE(Profile().UnlimitedChests().empty());
    EXPECT_FALSE(run->log.Has(LogLevel::Error, ""));
}

TEST_F(RewardPanels, ANewLevelWaitsForTheEndOfABattleEvenIfItStandsWhenThatBegins) {
    options.testCommands = true;
    options.searchSeconds = 600;
    ASSERT_NO_FATAL_FAILURE(Enter());
    auto& rooms = Get<RoomManager>();
    const auto search = [&] {
        rooms.SearchRandomGame(VessikRoomType::All);
        return run->Frames([&] { return rooms.CurrentWaiting() != nullptr; });
    };
    ASSERT_TRUE(search());
    Get<VessikAccess>().Send(Server::Request("TestProgress"));
    ASSERT_TRUE(run->Frames([&] { return Profile().NewLevel().has_value(); }));
    run->Wait(1);
    EXPECT_EQ(run->Panels()->CurrentState(), UiPanel::MainMenu) << "a battle would cut it off";
    rooms.CancelSearch();
    Get<DynamicServer>().UpdateUserProfile();
    ASSERT_TRUE(run->ComesTo(UiPanel::Levelup));

    ASSERT_TRUE(search());
    Get<VessikAccess>().Send(Server::Request("TestMatch"));
    ASSERT_TRUE(run->Frames([&] { return run->Panels() && run->Panels()->IsPanelOpenedNow(UiPanel::RespawnMenu); }));
    rooms.QuitRoom();
    ASSERT_TRUE(run->Frames([&] {
        const UiPanel panel = run->Panels() ? run->Panels()->CurrentState() : UiPanel::Undefined;
        if (panel == UiPanel::Quests) run->PressBack();  // where a task is done
        return panel == UiPanel::Levelup;
    })) << EnumToText(run->Panels()->CurrentState());
    run->Wait(0.5f);
    Press("TakeLevel");
    EXPECT_TRUE(TakeReward());
}

TEST_F(RewardPanels, MoreForTheLastBattleIsNotOfferedWhileTheNextIsSought) {
    options.searchSeconds = 600;
    ASSERT_NO_FATAL_FAILURE(Enter());
    auto& rooms = Get<RoomManager>();
    auto& server = Get<DynamicServer>();
    rooms.SearchRandomGame(VessikRoomType::All);
    ASSERT_TRUE(run->Frames([&] { return rooms.CurrentWaiting() != nullptr; }));
    server.OnResultReceived(std::make_shared<BattleResult>());
    server.UpdateUserProfile();
    run->Wait(1);
    EXPECT_EQ(run->Panels()->CurrentState(), UiPanel::MainMenu) << "a battle would cut it off";
    rooms.CancelSearch();
    server.UpdateUserProfile();
    EXPECT_TRUE(run->ComesTo(UiPanel::MenuAdvertisement));
}

TEST_F(RewardPanels, AChestTicksOpensAndTellsByItsSoundHowRareThePrizeIs) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    auto& panel = Open<ChestPanel>(UiPanel::Chest);
    Press("LegendaryChest");
    ASSERT_TRUE(run->Frames([&] { return Get<HangarChestController>().CurrentChest() && Find("Cost").IsActive(); }));
    std::map<Rarity, std::shared_ptr<Reward>> prizes;
    for (UIChestItem* entry : panel.Object().GetAllBelow<UIChestItem>()) {
        const ChestReward& reward = entry->ChestReward();
        prizes[RewardTypeMethods::GetRarity(reward.RewardType, reward.TypeValue(), Get<TablesManager>())] =
            std::make_shared<Reward>(reward);
    }
    int closings = 0;
    for (Rarity rarity : {Rarity::Standart, Rarity::Premium, Rarity::Legemdary}) {
        Get<ChestsApi>().OpenChestSuccess(prizes.at(rarity));
        auto running = Listen([&] { return !panel.RouletteSpin(); });
        EXPECT_GT(running["RouletteTick"], 10);
        EXPECT_EQ(running["ChestClose"], std::exchange(closings, 1));
        auto opening = Listen(3);
        EXPECT_EQ(opening["ChestOpen"], 1);
        EXPECT_EQ(opening["Reward"], rarity == Rarity::Premium);
        EXPECT_EQ(opening["LevelUp"], rarity == Rarity::Legemdary);
    }
}

TEST_F(RewardPanels, AChestThatGivesGoldForWhatHeHasStandsStillAgain) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    auto& panel = Open<ChestPanel>(UiPanel::Chest);
    Press("PremiumChest");
    auto& stage = Get<HangarChestController>();
    ASSERT_TRUE(run->Frames([&] { return stage.CurrentChest() && stage.CurrentChest()->Rarity() == Rarity::Premium; }));
    auto prize = std::make_shared<Reward>(panel.Object().GetBelow<UIChestItem>()->ChestReward());
    prize->CompensationAmount = 75;
    Get<ChestsApi>().OpenChestSuccess(prize);
    const auto& animator = *stage.CurrentChest()->Object().GetBelow<Animator>();
    run->Wait(0.5f);
    EXPECT_TRUE(animator.IsIn("Rattling"));
    EXPECT_EQ(TakeReward(), prize);
    run->Wait(0.5f);
    EXPECT_FALSE(animator.IsIn("Rattling"));
    EXPECT_TRUE(ChestButtonWorks());
}

TEST_F(RewardPanels, AChestTellsNoChanceOfWhatHeHas) {
    constexpr int NeedleKey = 1005;
    options.startLevel = 5;
    options.startMoney = 50000;
    ASSERT_NO_FATAL_FAILURE(Enter());
    auto& panel = Open<ChestPanel>(UiPanel::Chest);
    Press("PremiumChest");
    run->Wait(0.5f);
    const auto isChanceTold = [&] {
        auto entries = panel.Object().GetAllBelow<UIChestItem>();
        std::ranges::find(entries, NeedleKey, [](auto* each) { return each->ChestReward().TypeValue(); })[0]
            ->ShowHint();
        auto& hint = run->Panels()->GetPanel(UiPanel::PopupHint).Object();
        return hint.FindBelow("Message")->GetBelow<Text>()->GetText().find("Chance: 2%") != std::string::npos;
    };
    EXPECT_TRUE(isChanceTold());
    ASSERT_TRUE(BuyAircraft(NeedleKey));
    EXPECT_FALSE(isChanceTold());
}

TEST_F(RewardPanels, TheChestStaysInThePictureUntilItsPanelHasMovedOut) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    const SceneObject& panel = Open(UiPanel::Chest).Object();
    auto& stage = Get<HangarChestController>();
    ASSERT_TRUE(run->Frames([&] { return stage.CurrentChest() != nullptr; }));
    run->Panels()->ChangeState(UiPanel::Bank);
    ASSERT_TRUE(run->Frames([&] { return !panel.IsActive() || !stage.CurrentChest(); }));
    EXPECT_FALSE(panel.IsActive());
    EXPECT_FALSE(stage.CurrentChest());
}

TEST_F(RewardPanels, TheHangarLightsUpOnlyWithItsOwnPanels) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    Open(UiPanel::Bank);
    SceneObject& backdrop = *run->Panels()->Object().FindChild("Backdrop");
    run->Panels()->ChangeState(UiPanel::Chest);
    while (run->Panels()->IsSwitching()) {
        EXPECT_EQ(Rect::Of(backdrop).EffectAlpha(), 1);
        run->Frame();
    }
    run->Wait(0.5f);
    EXPECT_FALSE(backdrop.IsActive());

    run->Panels()->ChangeState(UiPanel::MainMenu);
    while (run->Panels()->IsSwitching()) run->Frame();
    EXPECT_GT(Rect::Of(backdrop).EffectAlpha(), 0.8f) << "it lights up with the hub";
    run->Wait(0.5f);
    EXPECT_FALSE(backdrop.IsActive());
}

TEST_F(RewardPanels, CoinsRingWhileTheyFlyAndALevelHasItsFanfare) {
    options.testCommands = true;
    ASSERT_NO_FATAL_FAILURE(Enter());
    Listen(2);  // until all is quiet
    Get<VessikAccess>().Send(Server::Request("TestProgress"));
    ASSERT_TRUE(run->ComesTo(UiPanel::Levelup));
    EXPECT_EQ(Listen(0.2f)["LevelUp"], 1);
    run->Panels()->ChangeState(UiPanel::TutorialRewards, UiStateSwitchMode::Instant);
    EXPECT_EQ(Listen(0.2f)["Reward"], 1) << "so has the first flight";

    auto& quests = Open<QuestsPanel>(UiPanel::Quests);
    ASSERT_TRUE(run->Frames([&] { return quests.GetCompletedQuestButton(); }));
    Listen(3);
    run->Tap(*quests.GetCompletedQuestButton()->Get<Button>());
    EXPECT_EQ(Listen(0.3f)["Reward"], 1);
    EXPECT_TRUE(run->Panels()->Object().FindBelow("Particle"));
}

TEST_F(RewardPanels, AnAdvertBringsTheChosenReward) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    auto options = Open(UiPanel::MenuAdvertisement).Object().GetAllBelow<AdvertisementRewardOption>();
    ASSERT_EQ(options.size(), 4u);
    options.back()->Choose();
    ASSERT_TRUE(run->Frames([&] { return Find("Video").IsActive(); }));
    run->PressBack();
    EXPECT_TRUE(run->Panels()->IsPanelOpenedNow(UiPanel::MenuAdvertisement));
    auto reward = TakeReward();
    ASSERT_TRUE(reward);
    EXPECT_EQ(reward->RewardType, RewardType::Chest);
}

}  // namespace
}  // namespace Corvane::Falvora
