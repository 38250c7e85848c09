#include "tests/server/MenuTest.h"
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
    ASSERT_NO_FATAL_FAILURE(Enter());
    auto& panel = Open<ChestPanel>(UiPanel::Chest);
    Press("PremiumChest");
    run->Wait(0.5f);
    int opened = 0;
    Get<ChestsApi>().OpenChestSuccess.Subscribe({&panel, [&](const std::shared_ptr<Reward>&) { ++opened; }});

    AgreeToBuyChest();
    EXPECT_FALSE(ChestButtonWorks());
    Get<DynamicServer>().OnError(VessikError::CannotPurchase, "");
    EXPECT_TRUE(ChestButtonWorks());
    ASSERT_TRUE(run->Frames([&] { return Profile().UnlimitedChests().size() == 2; })) << "it is his, but stays closed";
    while (run->Popups().AnyActivePopups()) run->PressBack();

    Press("StandartChest");
    run->Wait(0.5f);
    AgreeToBuyChest();
    ASSERT_TRUE(run->Frames([&] { return panel.RouletteSpin(); }));
    ASSERT_TRUE(run->Frames([&] { return !panel.RouletteSpin(); }, 0.1f));
    EXPECT_EQ(opened, 1);
    ASSERT_EQ(Profile().UnlimitedChests().size(), 2u);
    EXPECT_EQ(Profile().UnlimitedChests().back()->Id, Get<ChestsTable>().GetChest("PremiumChest")->Key());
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
