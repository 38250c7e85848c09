#include "battle/BattleUnitsHolder.h"
#include "core/SceneLoader.h"
#include "engine/ui/Toggle.h"
#include "net/VessikAccess.h"
#include "services/rewards/RewardsHolder.h"
#include "tests/server/MenuTest.h"
#include "ui/menu/hub/GameModesPanel.h"
#include "ui/menu/hub/MainMenuUiPanel.h"
#include "ui/menu/store/BuyButton.h"

namespace Corvane::Falvora {
namespace {

class Hub : public MenuTest {
protected:
    Hub() { options.searchSeconds = 600; }

    MainMenuUiPanel& Panel() { return *run->Panels()->GetPanel<MainMenuUiPanel>(UiPanel::MainMenu); }
    KitsList& Kits() { return *Panel().Object().GetBelow<KitsList>(true); }
    BuyButton& NewBuyButton() {
        auto model = run->game.assets.Load<Template>("ui/parts/BuyButton");
        return run->game.world.Instantiate<BuyButton>(*model, {.parent = &Panel().Object()});
    }
    void TapWhereIs(const char* name) { run->Tap(Find(name).Get<Rect>()->ScreenCenter()); }
    bool Answered(BuyButton& button) {
        return run->Frames([&] { return !button.IsAwaiting(); });
    }
};

TEST_F(Hub, SellsASlotAndItsArrowsPassOverEmptyOnes) {
    options.startLevel = 4, options.startMoney = 100000;
    ASSERT_NO_FATAL_FAILURE(Enter());
    run->Tap(*Panel().GetNewSlotItem()->Object().GetBelow<Button>());
    EXPECT_FALSE(run->Panels()->IsPanelOpenedNow(UiPanel::MainMenuHeader));
    Press("BuyKit");
    ASSERT_TRUE(run->Frames([&] { return !Find("KitPopup").IsActive(); }));
    EXPECT_TRUE(run->Panels()->IsPanelOpenedNow(UiPanel::MainMenuHeader));
    ASSERT_EQ(Kits().Items.size(), 4u) << "three kits, and the next for sale";

    auto anvil = BuyAircraft(AnvilKey);
    std::shared_ptr<Kit> third = Kits().Items[2]->Content;
    Get<IProfileManager>().SetSlotContent(third->Id(), 0, anvil->Id());
    ASSERT_TRUE(run->Frames([&] { return third->Aircraft == anvil; }));
    run->Panels()->GoBack(UiStateSwitchMode::Instant);
    EXPECT_FALSE(Find("PreviousAircraft").IsActive());

    Press("NextAircraft");
    EXPECT_EQ(Hangar().SelectedAircraft, anvil);
    EXPECT_EQ(Hangar().GetSlotNumber(), 3);
    EXPECT_EQ(Hangar().AircraftsForSelectedKit(), ItemList<Aircraft>{anvil});
    EXPECT_EQ(Profile().SelectedKitId(), third->Id());
    EXPECT_EQ(Find("NamePlate").GetBelow<Text>()->GetText(), "Anvil");
    EXPECT_FALSE(Find("NextAircraft").IsActive());
    Press("PreviousAircraft");
    EXPECT_EQ(Hangar().GetSlotNumber(), 1);

    EXPECT_EQ(Panel().GetFreeSlotItem(), Kits().Items[1]->Get<Rect>());
    EXPECT_EQ(Panel().GetSlotWithAircraft(2), Kits().Items[2]->Get<Rect>());
    EXPECT_EQ(Panel().GetSlotWithAircraft(5), Kits().Items[1]->Get<Rect>());
}

TEST_F(Hub, ASlotIsNotOfferedAgainWhileItsPurchaseIsOnItsWay) {
    options.startLevel = 4, options.startMoney = 100000;
    ASSERT_NO_FATAL_FAILURE(Enter());
    const auto askForSlot = [&] { run->Tap(*Panel().GetNewSlotItem()->Object().GetBelow<Button>()); };
    askForSlot();
    Press("BuyKit");
    Press("CloseKitPopup");
    askForSlot();
    EXPECT_FALSE(Find("KitPopup").IsActive());
    EXPECT_TRUE(run->Frames([&] { return Kits().Items.size() == 4; })) << "three kits, and the next for sale";
}

TEST_F(Hub, TheAircraftThatItShowsGoesIntoBattle) {
    options.startMoney = 100000;
    ASSERT_NO_FATAL_FAILURE(Enter());
    auto anvil = BuyAircraft(AnvilKey);
    std::shared_ptr<Kit> second = Profile().Kits().back();
    Get<IProfileManager>().SetSlotContent(second->Id(), 0, anvil->Id());
    ASSERT_TRUE(run->Frames([&] { return second->Aircraft == anvil; }));
    EXPECT_NE(Profile().SelectedKitId(), second->Id());

    Hangar().SelectedKit = second;  // as the hangar, the shop and the lessons do
    run->Panels()->ChangeState(UiPanel::AircraftHangar, UiStateSwitchMode::Instant);
    run->Panels()->ChangeState(UiPanel::MainMenu, UiStateSwitchMode::Instant);
    EXPECT_EQ(Find("NamePlate").GetBelow<Text>()->GetText(), "Anvil");
    EXPECT_EQ(Profile().SelectedKitId(), second->Id());
}

TEST_F(Hub, WhoEmptiesHisSlotWhileABattleIsSoughtFliesAllTheSame) {
    options.testCommands = true;
    options.startMoney = 100000;
    ASSERT_NO_FATAL_FAILURE(Enter());
    BuyAircraft(AnvilKey);
    Press("Battle");
    run->Panels()->ChangeState(UiPanel::AircraftHangar, UiStateSwitchMode::Instant);
    ASSERT_TRUE(run->Frames([&] { return Find("Unselect").IsActive(); }));
    Press("Unselect");
    ASSERT_TRUE(run->Frames([&] { return !Profile().CheckReadyForBattle(false); }));
    Get<VessikAccess>().Send(Server::Request("TestMatch"));
    const auto units = [&] {
        Context* scene = run->game.world.scenes->Active().context;
        return scene ? scene->TryResolve<BattleUnitsHolder>() : nullptr;
    };
    ASSERT_TRUE(run->Frames(units));
    EXPECT_TRUE(run->Frames([&] { return units()->Player(); }));
}

TEST_F(Hub, AsksHowHeLikesTheGameOnceThereIsNothingElseToTell) {
    options.testCommands = true;
    ASSERT_NO_FATAL_FAILURE(Enter());
    const auto isAsked = [this] {
        const auto& popup = run->Popups().CurrentPopup();
        return popup && popup->Type == UiPanel::PopupRateUs;
    };
    Get<VessikAccess>().Send(Server::Request("TestProgress"));  // victories, and a new level
    ASSERT_TRUE(run->ComesTo(UiPanel::Levelup));
    run->Wait(0.5f);
    Press("TakeLevel");
    ASSERT_TRUE(run->Frames([&] { return run->Popups().AnyActivePopups(); }));
    for (; run->Popups().AnyActivePopups(); run->PressBack()) EXPECT_FALSE(isAsked());
    run->Wait(2);
    EXPECT_FALSE(isAsked());

    run.reset();
    run = std::make_unique<Server::GameRun>(folder / "device", folder, Address().gateway);
    EXPECT_TRUE(run->Frames(isAsked));
}

TEST_F(Hub, WhatABattleHasBroughtIsToldBeforeAnythingElseOpens) {
    options.testCommands = true;
    ASSERT_NO_FATAL_FAILURE(Enter());
    run->Panels()->ChangeState(UiPanel::GameModes, UiStateSwitchMode::Instant);
    Get<VessikAccess>().Send(Server::Request("TestProgress"));
    ASSERT_TRUE(run->Frames([&] { return Profile().NewLevel().has_value(); }));
    const RewardList rewards = {std::make_shared<Reward>(RewardType::Soft, 850)};
    run->Get<RewardsHolder>().PaddingRewards = rewards;
    run->Get<SceneLoader>().LoadMenu();
    ASSERT_TRUE(run->Frames([&] { return run->Popups().AnyActivePopups(); }));
    EXPECT_EQ(run->Popups().CurrentPopup()->Rewards, rewards) << "a quest that he claims first would swallow them";
}

TEST_F(Hub, ABeginnerIsSentAmongBeginnersAndAFailedSearchEndsOnce) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    Press("Battle");
    run->Wait(0.5f);
    const Vector2 cancel = Rect::Of(Find("CancelSearch")).ScreenCenter();
    for (int tap = 0; tap < 2; ++tap) run->Tap(cancel);
    EXPECT_FALSE(Get<RoomManager>().IsWaiting()) << "the battle button has come back below his finger";

    Press("ToModes");
    ASSERT_TRUE(run->ComesTo(UiPanel::GameModes));
    EXPECT_EQ(run->Read("ChosenName"), "First Battles");
    std::vector<std::pair<VessikRoomType, bool>> cards;
    for (auto* card : Find("Modes").GetAllBelow<UIGameModeElement>())
        cards.emplace_back(card->GameMode(), card->IsAvailable());
    EXPECT_EQ(cards, (decltype(cards){{VessikRoomType::TeamDeathMatch, true},
                                      {VessikRoomType::PathFlight, false},
                                      {VessikRoomType::Mothership, false},
                                      {VessikRoomType::DeathMatch, false}}));
    run->log.Clear();
    Press("StartMode");
    ASSERT_TRUE(run->ComesTo(UiPanel::MainMenu));
    EXPECT_TRUE(run->log.Has(LogLevel::Information, "BeginnerTdm"));
    ASSERT_TRUE(run->Frames([&] { return Get<RoomManager>().CurrentWaiting() != nullptr; }));
    EXPECT_TRUE(Find("Search").IsActive());
    EXPECT_FALSE(Find("Battle").IsActive());

    Get<IRoomNetworkManager>().OnError(VessikError::GameSearchTimeout, "");
    run->Wait(1);
    EXPECT_FALSE(Find("Search").IsActive());
    EXPECT_TRUE(Find("Battle").IsActive());
    EXPECT_FALSE(run->log.Has(LogLevel::Error, "during another animation"));
    EXPECT_EQ(BattleSearch::FormatTime(3725), "02:05");
}

TEST_F(Hub, ASecondTapOnTheBattleButtonDoesNotEndTheSearch) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    TapWhereIs("CancelSearch");
    run->Wait(0.2f);
    TapWhereIs("CancelSearch");
    EXPECT_TRUE(Get<RoomManager>().IsWaiting());
    run->Wait(0.5f);
    TapWhereIs("CancelSearch");
    EXPECT_FALSE(Get<RoomManager>().IsWaiting());
}

TEST_F(Hub, ATapThatWasMeantForItClosesNoNewsUnseen) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    using enum UiPanel;
    const std::pair<UiPanel, const char*> news[] = {{Levelup, "TakeLevel"},
                                                    {DailyReward, "TakeDaily"},
                                                    {EventPopupMessage, "ToWheel"},
                                                    {MenuAdvertisement, "CloseAdverts"},
                                                    {NewsForceNotification, "CloseNews"}};
    for (auto& [panel, button] : news) {
        SCOPED_TRACE(button);
        run->Panels()->ChangeState(panel, UiStateSwitchMode::Instant);
        run->Frame();
        TapWhereIs(button);
        run->Wait(0.3f);
        EXPECT_EQ(run->Panels()->CurrentState(), panel);
        run->Wait(0.3f);
        if (run->Panels()->CurrentState() == panel) TapWhereIs(button);
        run->Wait(0.5f);
        EXPECT_NE(run->Panels()->CurrentState(), panel);
        while (run->Popups().AnyActivePopups()) run->PressBack();
        run->Panels()->ChangeState(MainMenu, UiStateSwitchMode::Instant);
    }
}

TEST_F(Hub, TheSearchAsAPanelTellsTheTimesAndEndsWhenItIsLeft) {
    options.searchSeconds = 600;
    ASSERT_NO_FATAL_FAILURE(Enter());
    Press("Battle");
    ASSERT_TRUE(run->Frames([&] { return Get<RoomManager>().CurrentWaiting() != nullptr; }));
    run->Panels()->ChangeState(UiPanel::Battle, UiStateSwitchMode::Instant);
    run->Wait(2.5f);
    EXPECT_TRUE(run->Read("Times").ends_with("10:00 (00:02)")) << run->Read("Times");
    run->PressBack();
    ASSERT_TRUE(run->ComesTo(UiPanel::MainMenu));
    EXPECT_FALSE(Get<RoomManager>().IsWaiting());
    EXPECT_TRUE(Find("Battle").IsActive());
}

TEST_F(Hub, ABattleThatTakesHimOutOfTheHangarLeavesHisAircraftAsItWas) {
    options.testCommands = true;
    ASSERT_NO_FATAL_FAILURE(Enter());
    const std::shared_ptr<Aircraft> own = Hangar().SelectedAircraft;
    const std::shared_ptr<Weapon> fitted = own->GetWeapon("1");
    ASSERT_TRUE(fitted);
    Get<RoomManager>().SearchRandomGame(VessikRoomType::All);
    ASSERT_TRUE(run->Frames([&] { return Get<RoomManager>().CurrentWaiting() != nullptr; }));

    Hangar().SelectedSlotId = "1";
    run->Panels()->ChangeState(UiPanel::WeaponStorage, UiStateSwitchMode::Instant);
    Press("NoWeapon");
    EXPECT_EQ(own->Weapons["1"], nullptr) << "he only looks what it would be like";
    Get<VessikAccess>().Send(Server::Request("TestMatch"));
    ASSERT_TRUE(run->Frames([&] { return run->Panels() && run->Panels()->IsPanelOpenedNow(UiPanel::RespawnMenu); }));
    Get<RoomManager>().QuitRoom();
    ASSERT_TRUE(run->ComesTo(UiPanel::MainMenu));
    EXPECT_EQ(own->Weapons["1"], fitted);
}

TEST_F(Hub, AtTheHighestLevelTheHeaderPromisesNoOther) {
    options.startLevel = 50;
    ASSERT_NO_FATAL_FAILURE(Enter());
    EXPECT_EQ(run->Read("Level"), "50");
    EXPECT_EQ(run->Read("NextLevel"), "");
}

TEST_F(Hub, ANewModeIsMarkedUntilThePlayerHasSeenIt) {
    options.startLevel = 5;
    ASSERT_NO_FATAL_FAILURE(Enter());
    run->Panels()->ChangeState(UiPanel::MainMenu, UiStateSwitchMode::Instant);  // past what greets such a player
    EXPECT_TRUE(Find("NewMode").IsActive());
    run->Panels()->ChangeState(UiPanel::GameModes, UiStateSwitchMode::Instant);
    run->Panels()->GoBack(UiStateSwitchMode::Instant);
    EXPECT_FALSE(Find("NewMode").IsActive());
}

TEST_F(Hub, BackClosesOnlyThePopupThatIsOpen) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    run->Tap(*Panel().GetNewSlotItem()->Object().GetBelow<Button>());
    ASSERT_TRUE(run->Frames([&] { return run->Popups().AnyActivePopups(); }));
    EXPECT_TRUE(run->Popups().CurrentPopup()->Text.ends_with(" 4")) << "the level that the slot takes";
    EXPECT_FALSE(Find("KitPopup").IsActive());
    run->PressBack();
    run->Wait(0.5f);
    EXPECT_FALSE(run->Popups().AnyActivePopups());
}

TEST_F(Hub, ABuyButtonAsksBuysOnceAndThenShowsWhatWasQueued) {
    options.startMoney = 100000;
    ASSERT_NO_FATAL_FAILURE(Enter());
    BuyButton &button = NewBuyButton(), &other = NewBuyButton();
    int heardHere = 0, heardThere = 0;
    button.OnShopPurchase.Subscribe(&button, [&](auto&) { ++heardHere; });
    other.Setup(ThistleKey, true, 0, {}, {&other, [&](auto&) { ++heardThere; }});
    button.Setup(AnvilKey);
    EXPECT_FALSE(button.OverrideCurrentOffer(Get<ItemShopManager>().GetMerchandise<Aircraft>(ThistleKey)->Offer));

    button.Buy();
    ASSERT_TRUE(run->Frames([&] { return run->Popups().AnyActivePopups(); }));
    EXPECT_FALSE(button.IsAwaiting());
    run->Panels()->GetPanel<UIPopup>(UiPanel::PopupSelection)->OnClickOkay();
    button.SkipDialogOnce();
    button.Buy();
    button.Setup(ThistleKey);
    EXPECT_EQ(button.Object().GetBelow<Text>()->GetText(), "9 000");
    ASSERT_TRUE(Answered(button));
    EXPECT_EQ(button.Object().GetBelow<Text>()->GetText(), other.Object().GetBelow<Text>()->GetText());
    run->Wait(0.5f);
    EXPECT_EQ(Profile().Aircrafts().size(), 2u);
    EXPECT_EQ(heardHere, 1);
    EXPECT_EQ(heardThere, 0);
}

TEST_F(Hub, AQuestionIsSparedUntilThatItemIsBoughtAndForNoOther) {
    options.startMoney = 100000;
    ASSERT_NO_FATAL_FAILURE(Enter());
    BuyButton& button = NewBuyButton();
    const auto wasTold = [&] {
        run->Wait(0.3f);
        const bool isTold = run->Popups().AnyActivePopups();
        while (run->Popups().AnyActivePopups()) run->PressBack();
        return isTold;
    };
    const auto isAsked = [&] {
        button.Buy();
        return wasTold();
    };
    button.Setup(ThistleKey);
    button.SkipDialogOnce();
    button.Setup(AnvilKey);
    EXPECT_TRUE(isAsked());

    button.SkipDialogOnce();
    Refuse([&] { button.Buy(); });
    EXPECT_TRUE(wasTold());
    EXPECT_FALSE(isAsked());
    ASSERT_TRUE(Answered(button));
    EXPECT_TRUE(isAsked());
}

TEST_F(Hub, AfterARefusalAWeaponIsBoughtForTheAircraftThatIsShownByThen) {
    options.startMoney = 100000;
    ASSERT_NO_FATAL_FAILURE(Enter());
    const auto finch = Profile().Aircrafts().front(), anvil = BuyAircraft(AnvilKey);
    run->Wait(0.5f);
    const int weapon = Profile().Weapons().back()->Key();  // which both can carry
    const std::size_t owned = Profile().Weapons().size();
    BuyButton& button = NewBuyButton();
    const auto buy = [&] {
        button.SkipDialogOnce();
        button.Buy();
    };
    button.Setup(weapon, true, finch->Id());
    Refuse(buy, [&] { button.Setup(weapon, true, anvil->Id(), "one more"); });
    while (run->Popups().AnyActivePopups()) run->PressBack();
    button.Buy();
    EXPECT_TRUE(run->Message().starts_with("Do you want to buy one more for ")) << run->Message();
    while (run->Popups().AnyActivePopups()) run->PressBack();
    buy();
    ASSERT_TRUE(run->Frames([&] { return Profile().Weapons().size() > owned; }));
    EXPECT_TRUE(Profile().Weapons().back()->BelongsTo(*anvil));
}

TEST_F(Hub, ABuyButtonOutlivesARefusalAndMayGoBeforeTheAnswer) {
    options.startMoney = 100000;
    ASSERT_NO_FATAL_FAILURE(Enter());
    BuyButton& button = NewBuyButton();
    auto unknown = *Get<ItemShopManager>().GetMerchandise<ItemModel>(AnvilKey);
    ShopOffer offer = *unknown.Offer;
    offer.Key = 987654;
    unknown.Offer = std::make_shared<ShopOffer>(offer);
    button.Setup(AnvilKey, false, 0, {}, {}, unknown);
    button.Buy();
    EXPECT_TRUE(button.IsAwaiting());
    ASSERT_TRUE(Answered(button));

    button.Setup(AnvilKey, false);
    button.Buy();
    button.Object().Destroy();
    EXPECT_TRUE(run->Frames([&] { return Profile().Aircrafts().size() == 2; }));
}

}  // namespace
}  // namespace Corvane::Falvora
