#include "data/DisplayTexts.h"
#include "data/items/ItemSlotIds.h"
#include "engine/base/Text.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/UserInterface.h"
#include "tests/server/MenuPanelsTest.h"
#include "ui/hangar/aircraft/AircraftSlotItem.h"
#include "ui/hangar/aircraft/AircraftsShopPanel.h"
#include "ui/hangar/aircraft/SelectSlotPanel.h"
#include "ui/hangar/equipment/UIEquipmentListOffer.h"
#include "ui/hangar/statistics/ItemStatistics.h"
#include "ui/hangar/statistics/WeaponStatsWidget.h"
#include "ui/hangar/upgrades/UpgradePanelBase.h"
#include "ui/hangar/upgrades/UpgradePointsElement.h"
#include "ui/hangar/upgrades/UpgradePointsPurchasePanel.h"
#include "ui/hangar/weapons/WeaponStoragePanel.h"
#include "ui/menu/hub/KitsList.h"

namespace Corvane::Falvora {

namespace {

constexpr int PlanePoints = 1;
constexpr int BodyGroup = 0, EngineGroup = 1;
constexpr int SparkKey = 12;

class HangarTest : public MenuPanelsTest {
protected:
    void SetUp() override {
        options.startLevel = 3;
        options.startMoney = 100000;
        Enter();
    }

    Aircraft& Finch() { return *Profile().Aircrafts().front(); }
    Kit& FirstKit() { return *Profile().Kits().front(); }
    /// Until the server has answered all that was asked so far.
    void AwaitAnswers() {
        Tracked listener;
        bool isAnswered = false;
        Get<IProfileManager>().OnItemUpdated.Subscribe(
            &listener, [&](auto& item) { isAnswered |= item->Id == Profile().Kits().back()->Id(); });
        Get<IProfileManager>().SetSlotContent(Profile().Kits().back()->Id(), 0, 0);
        ASSERT_TRUE(run->Frames([&] { return isAnswered; }, 0.001f));
        run->Frame();
    }
    void Buy(std::string_view card) {
        Tap(card);
        Tap("Buy");
        Agree();
    }
    /// It belongs to no aircraft yet, and is among those for his first slot.
    bool FindsSparkInStorage() {
        auto& shop = Get<ItemShopManager>();
        shop.Buy(*shop.GetMerchandise<Weapon>(SparkKey));
        AwaitAnswers();
        GoTo(UiPanel::AircraftHangar);
        Tap("Slot1");
        return run->ComesTo(UiPanel::WeaponStorage);
    }
    /// Into the slot that he looks at. The answer waits on the line.
    void SelectWithoutAnswer(std::string_view card, Server::FaultyLine& line) {
        GoTo(UiPanel::AircraftHangar);
        Tap(card);
        ASSERT_TRUE(run->Frames([&] { return Seen("Select"); }));
        line.holdsAnswers = true;
        Tap("Select");
        ASSERT_TRUE(run->Frames([&] { return line.HasAnswer(); }));
    }
    std::vector<std::string> Names(std::string_view list) {
        std::vector<std::string> names;
        for (auto& child : Seen(list)->Children())
            if (child->IsActive()) names.push_back(child->Name());
        return names;
    }
    template <class T>
    T& Make(const char* path) {
        return run->game.world.Instantiate<T>(*run->game.assets.Load<Template>(path), {.parent = &Panels().Object()});
    }
};

TEST_F(HangarTest, ASecondTapDoesNotUndoTheFirst) {
    GoTo(UiPanel::AircraftShop);
    EXPECT_TRUE(Seen("Cards/Finch/Owned"));
    EXPECT_FALSE(Seen("Cards/Anvil/Owned"));
    Buy("Cards/Anvil");
    ASSERT_TRUE(run->ComesTo(UiPanel::AircraftHangar));
    EXPECT_EQ(FirstKit().Aircraft->Name(), "Anvil");
    EXPECT_EQ(Panels().PreviousState(), UiPanel::MainMenu) << "Back doesn't return to the shop";

    Tap("Cards/Finch");
    ASSERT_TRUE(run->Frames([&] { return Seen("Select"); }));
    Tap("Select");
    Tap("Select");
    AwaitAnswers();
    EXPECT_EQ(FirstKit().Aircraft.get(), &Finch());
    Tap("Unselect");
    Tap("Unselect");
    AwaitAnswers();
    EXPECT_EQ(FirstKit().Aircraft, nullptr);

    GoTo(UiPanel::VisualCustomize);
    Buy("Cards/Crimson");
    ASSERT_TRUE(run->Frames([&] { return Finch().SkinId() != 0; }));
    run->Frame();
    EXPECT_EQ(Names("Cards"), (std::vector<std::string>{"NoSkin", "Crimson", "Desert", "Jungle", "Arctic"}));
    Tap("Cards/NoSkin");
    Tap("Cards/NoSkin");
    AwaitAnswers();
    EXPECT_EQ(Finch().SkinId(), 0);
    Tap("Cards/Crimson");
    Tap("Cards/Crimson");
    AwaitAnswers();
    EXPECT_NE(Finch().SkinId(), 0);
}

TEST_F(HangarTest, ThePaintThatIsBoughtStaysOnMeanwhile) {
    GoTo(UiPanel::VisualCustomize);
    Buy("Cards/Crimson");
    bool wasOff = false;
    ASSERT_TRUE(run->Frames([&] {
        wasOff |= !Finch().Cosmetics[std::string(ItemSlotIds::PLANE_SKIN)];
        return Finch().SkinId() != 0 && Finch().Cosmetics[std::string(ItemSlotIds::PLANE_SKIN)]->EquippedAt() > 0;
    }));
    EXPECT_FALSE(wasOff);
}

TEST_F(HangarTest, FactoryPaintTakesThePaintOffWhateverWasTriedOnSince) {
    GoTo(UiPanel::VisualCustomize);
    Buy("Cards/Crimson");
    ASSERT_TRUE(run->Frames([&] { return Finch().SkinId() != 0; }));
    run->Frame();
    Tap("Cards/Desert");
    Tap("Cards/NoSkin");
    AwaitAnswers();
    EXPECT_EQ(Finch().SkinId(), 0);
    EXPECT_EQ(Finch().Cosmetics[std::string(ItemSlotIds::PLANE_SKIN)], nullptr);
}

TEST_F(HangarTest, ComesBackToTheWeaponThatHeHasUpgraded) {
    auto& shop = Get<ItemShopManager>();
    shop.Buy(*shop.GetMerchandise<Weapon>(SparkKey));
    AwaitAnswers();
    const std::shared_ptr<Weapon> spark = Profile().Weapons().back();
    GoTo(UiPanel::AircraftHangar);
    Tap("Slot1");
    ASSERT_TRUE(run->ComesTo(UiPanel::WeaponStorage));
    Tap("Cards/Spark");
    Tap("ToUpgrades");
    ASSERT_TRUE(run->ComesTo(UiPanel::WeaponUpgrade));
    run->Wait(0.5f);
    run->PressBack();
    ASSERT_TRUE(run->ComesTo(UiPanel::WeaponStorage));
    EXPECT_EQ(Hangar().SelectedWeapon, spark) << "or the next upgrade would be for another one";
    EXPECT_EQ(Finch().Weapons["1"], spark);

    GoTo(UiPanel::AircraftHangar);
    Tap("Slot2");
    ASSERT_TRUE(run->ComesTo(UiPanel::WeaponStorage));
    EXPECT_EQ(Hangar().SelectedWeapon, Finch().GetWeapon("2"));
}

TEST_F(HangarTest, TheChosenCardLeavesItsSizeToNoOther) {
    ASSERT_TRUE(FindsSparkInStorage());
    Tap("Cards/NoWeapon");
    run->Wait(0.5f);
    AwaitAnswers();  // after which the cards are made anew
    run->Wait(0.5f);
    EXPECT_EQ(Seen("Cards/Spark/Card/Icon")->LocalScale(), Vector3(1));
}

TEST_F(HangarTest, TheEmptySlotsCardTakesTheWeaponOff) {
    GoTo(UiPanel::AircraftHangar);
    Tap("Slot1");
    ASSERT_TRUE(run->ComesTo(UiPanel::WeaponStorage));
    Tap("Cards/NoWeapon");
    Tap("Equip");
    AwaitAnswers();
    EXPECT_FALSE(Finch().GetWeapon("1"));
    EXPECT_FALSE(Seen("Equip"));
}

TEST_F(HangarTest, ComesBackToTheAircraftOnWhichHeHasWorked) {
    const auto anvil = BuyAircraft(AnvilKey);
    GoTo(UiPanel::AircraftHangar);
    EXPECT_EQ(Hangar().SelectedAircraft.get(), &Finch()) << "which stands in the kit";
    Tap("Cards/Anvil");
    for (const char* detour : {"ToUpgrades", "ToPaint", "Slot1", "ToBank"}) {
        for (const bool hasBackKey : {true, false}) {
            SCOPED_TRACE(detour);
            ASSERT_TRUE(run->Frames([&] { return Seen(detour); }));
            Tap(detour);
            ASSERT_TRUE(run->Frames([&] { return Panels().CurrentState() != UiPanel::AircraftHangar; }));
            run->Wait(0.5f);
            hasBackKey ? run->PressBack() : Tap("Back");
            ASSERT_TRUE(run->ComesTo(UiPanel::AircraftHangar));
            run->Wait(0.5f);
            EXPECT_EQ(Hangar().SelectedAircraft, anvil);
        }
    }
    GoTo(UiPanel::MainMenu);
    GoTo(UiPanel::AircraftHangar);
    EXPECT_EQ(Hangar().SelectedAircraft.get(), &Finch());
}

TEST_F(HangarTest, AnAircraftThatIsDeliveredLateStandsAmongTheOthersAtOnce) {
    auto& line = LayFaultyLine();
    GoTo(UiPanel::AircraftHangar);
    Tap("ToAircraftShop");
    ASSERT_TRUE(run->ComesTo(UiPanel::AircraftShop));
    line.holdsAnswers = true;
    Buy("Cards/Anvil");
    ASSERT_TRUE(run->Frames([&] { return line.HasAnswer(); }));
    run->Wait(0.5f);
    run->PressBack();
    ASSERT_TRUE(run->ComesTo(UiPanel::AircraftHangar));
    run->Wait(0.5f);
    line.holdsAnswers = false;
    ASSERT_TRUE(run->Frames([&] { return Profile().Aircrafts().size() > 1; }));
    run->Wait(0.5f);
    EXPECT_TRUE(Seen("Cards/Anvil")) << "for which he has paid";
    EXPECT_EQ(Hangar().SelectedAircraft.get(), &Finch());
}

TEST_F(HangarTest, AnEmptySlotGetsItsListAsSoonAsTheFirstAircraftForItIsDelivered) {
    auto& line = LayFaultyLine();
    Hangar().SelectedKit = Profile().Kits().back();
    GoTo(UiPanel::AircraftShop);
    line.holdsAnswers = true;
    Buy("Cards/Anvil");
    ASSERT_TRUE(run->Frames([&] { return line.HasAnswer(); }));
    GoTo(UiPanel::AircraftHangar);
    ASSERT_TRUE(Seen("NoAircraft"));
    line.holdsAnswers = false;
    ASSERT_TRUE(run->Frames([&] { return Profile().Aircrafts().size() > 1; }));
    run->Wait(0.5f);
    EXPECT_FALSE(Seen("NoAircraft"));
    ASSERT_TRUE(Seen("Cards/Anvil")) << "for which he has paid";
    Tap("Select");
    EXPECT_TRUE(run->Frames([&] { return Profile().Kits().back()->Aircraft != nullptr; }));
}

TEST_F(HangarTest, TheHubShowsWhatHeHasPutIntoHisSlotThoughTheAnswerIsLate) {
    const auto anvil = BuyAircraft(AnvilKey);
    auto& line = LayFaultyLine();
    SelectWithoutAnswer("Cards/Anvil", line);
    run->PressBack();
    ASSERT_TRUE(run->ComesTo(UiPanel::MainMenu));
    run->Wait(0.5f);
    line.holdsAnswers = false;
    ASSERT_TRUE(run->Frames([&] { return FirstKit().Aircraft == anvil; }));
    run->Wait(0.5f);
    EXPECT_EQ(Read("NamePlate"), "Anvil");
    EXPECT_EQ(Hangar().SelectedAircraft, anvil) << "in which he goes into battle";
    EXPECT_EQ(On<KitsList>("Kits").Items.front()->Object().FindBelow("Name")->Get<Text>()->GetText(), "Anvil");
}

TEST_F(HangarTest, WhatALateAnswerPutsIntoOneSlotIsOfferedForNoOther) {
    const auto anvil = BuyAircraft(AnvilKey);
    auto& line = LayFaultyLine();
    SelectWithoutAnswer("Cards/Anvil", line);
    GoTo(UiPanel::MainMenu);
    Hangar().SelectedKit = Profile().Kits().back();
    GoTo(UiPanel::AircraftHangar);
    line.holdsAnswers = false;
    ASSERT_TRUE(run->Frames([&] { return FirstKit().Aircraft == anvil; }));
    run->Wait(0.5f);
    EXPECT_EQ(Names("Cards"), std::vector<std::string>{"Finch"});
    EXPECT_EQ(Hangar().SelectedAircraft.get(), &Finch());
    EXPECT_TRUE(Seen("Select"));
}

TEST_F(HangarTest, TheHubWarnsOfAnUnarmedAircraftUntilItIsArmedThoughHeHasLeftTheHangar) {
    const auto weapon = Finch().GetWeapon("1");
    const auto fit = [&](const char* slot, int id) {
        Get<SlotRequests>().Fit(Finch(), Finch().SlotIndexes().At(slot), id);
    };
    for (const char* slot : {"Cannon", "1", "2"}) fit(slot, 0);
    ASSERT_TRUE(run->Frames([&] { return !Finch().HasWeapons(); }));
    EXPECT_TRUE(Seen("Unarmed"));
    fit("1", weapon->Id());
    ASSERT_TRUE(run->Frames([&] { return Finch().HasWeapons(); }));
    run->Frame();
    EXPECT_FALSE(Seen("Unarmed"));
}

TEST_F(HangarTest, PaintThatIsDeliveredLateIsTriedOnNoOtherAircraft) {
    ASSERT_TRUE(BuyAircraft(AnvilKey));
    auto& line = LayFaultyLine();
    GoTo(UiPanel::AircraftHangar);
    GoTo(UiPanel::VisualCustomize);
    line.holdsAnswers = true;
    Buy("Cards/Crimson");
    ASSERT_TRUE(run->Frames([&] { return line.HasAnswer(); }));
    run->PressBack();
    ASSERT_TRUE(run->ComesTo(UiPanel::AircraftHangar));
    Tap("Cards/Anvil");
    GoTo(UiPanel::VisualCustomize);
    line.holdsAnswers = false;
    ASSERT_TRUE(run->Frames([&] { return !Profile().Cosmetics().empty(); }));
    run->Wait(1);
    EXPECT_FALSE(run->Popups().AnyActivePopups()) << "that it doesn't fit";
}

TEST_F(HangarTest, TheAircraftInTheShopStaysWhileHeWalksRoundIt) {
    GoTo(UiPanel::AircraftShop);
    const Ref<Unit> shown = Hangar().CurrentUnit();
    GoTo(UiPanel::FreeLook);
    GoTo(UiPanel::AircraftShop);
    EXPECT_EQ(Hangar().CurrentUnit(), shown.Get());
}

TEST_F(HangarTest, EquipRightAfterAPurchaseLeavesTheWeaponInItsSlot) {
    GoTo(UiPanel::AircraftHangar);
    const float bareMass = ItemStatistics::ValueOf(ParameterId::Mass, Finch());
    EXPECT_EQ(Names("Rows"), (std::vector<std::string>{"SlotCannon", "Slot4", "Slot3", "Slot2", "Slot1"}));
    Tap("Slot4");
    ASSERT_TRUE(run->ComesTo(UiPanel::WeaponShop));
    Tracked listener;
    Get<ItemShopManager>().OnShopPurchase.Subscribe(&listener, [&](auto&) {
        Panels().ChangeState(UiPanel::WeaponStorage, UiStateSwitchMode::Instant);  // sooner than the slot is filled
        Tap("Cards/Lance");
        Tap("Equip");
    });
    Buy("Cards/Lance");
    ASSERT_TRUE(run->ComesTo(UiPanel::WeaponStorage));
    AwaitAnswers();
    ASSERT_TRUE(Finch().GetWeapon("4"));
    EXPECT_EQ(Finch().GetWeapon("4")->Name(), "Lance");
    EXPECT_EQ(ItemStatistics::ValueOf(ParameterId::Mass, Finch()) - bareMass,
              ItemStatistics::ValueOf(ParameterId::Mass, *Finch().GetWeapon("4")))
        << "it weighs what its card says";
    EXPECT_FALSE(Seen("Equip"));

    GoTo(UiPanel::WeaponShop);
    Tap("Cards/Melon250");
    EXPECT_EQ(Finch().Weapons["4"]->Name(), "Melon 250");
    EXPECT_EQ(Read("Cards/Melon250/Card/Lock"), "LVL 4");
    EXPECT_FALSE(Seen("Cards/Melon250/Card/PriceTag"));
    GoTo(UiPanel::MainMenu);
    EXPECT_EQ(Finch().Weapons["4"]->Name(), "Lance") << "what was only tried on comes off";
}

TEST_F(HangarTest, APurchaseIsFittedOnlyOnceAndOnlyWhereItFits) {
    auto& shop = Get<ItemShopManager>();
    Tracked listener;
    shop.OnShopPurchase.Subscribe(&listener, [&](auto& purchase) {  // sooner than the weapon shop hears of it
        if (Hangar().SelectedSlotId == "4")
            Get<SlotRequests>().Send(Finch().Id(), Finch().SlotIndexes().At("4"), purchase->ItemId);
    });
    GoTo(UiPanel::AircraftHangar);
    Tap("Slot4");
    ASSERT_TRUE(run->ComesTo(UiPanel::WeaponShop));
    EXPECT_FALSE(Seen("Free"));
    Buy("Cards/Lance");
    ASSERT_TRUE(run->ComesTo(UiPanel::WeaponStorage));
    AwaitAnswers();
    EXPECT_TRUE(Finch().GetWeapon("4"));

    GoTo(UiPanel::MainMenu);
    Hangar().SelectedSlotId = "Cannon";
    shop.Buy(*shop.GetMerchandise<Weapon>(SparkKey));
    AwaitAnswers();
    AwaitAnswers();  // to what the purchase has set off
    EXPECT_EQ(run->log.Count(LogLevel::Error), 0);
}

TEST_F(HangarTest, AWeaponBoughtForOneAircraftIsNotTriedOnTheNext) {
    const auto anvil = BuyAircraft(AnvilKey);
    GoTo(UiPanel::AircraftHangar);
    Tap("Cards/Anvil");
    Hangar().SelectedSlotId = "1";
    Panels()
        .GetPanel<WeaponStoragePanel>(UiPanel::WeaponStorage)
        ->OnShopPurchase({.ItemId = Finch().GetWeapon("1")->Id()});
    GoTo(UiPanel::WeaponStorage);
    EXPECT_EQ(anvil->Weapons["1"], anvil->GetWeapon("1"));
    EXPECT_FALSE(Seen("Equip"));
}

TEST_F(HangarTest, AFreeWeaponIsBoundOnlyAfterAWarningAndARefusalPutsTheOldOneBack) {
    ASSERT_TRUE(FindsSparkInStorage());
    std::shared_ptr<Weapon> spark = Profile().Weapons().back(), rockets = Finch().GetWeapon("1");

    Tap("Cards/NoWeapon");
    EXPECT_EQ(Finch().Weapons["1"], nullptr);
    Get<SlotRequests>().Send(Finch().Id(), Finch().SlotIndexes().At("1"), 987654);
    ASSERT_NE(run->Message(), "");
    EXPECT_EQ(Finch().Weapons["1"], rockets);
    EXPECT_FALSE(Seen("Equip"));
    CloseMessages();

    EXPECT_TRUE(Seen("Cards/Spark/Free"));
    Tap("Cards/Spark");
    Tap("Equip");
    EXPECT_TRUE(spark->IsFreeForEquip());
    Agree();
    run->Frame();
    bool isOfferedAgain = false;
    EXPECT_TRUE(run->Frames([&] {
        isOfferedAgain |= Seen("Equip") != nullptr;
        return Finch().GetWeapon("1") == spark;
    }));
    EXPECT_FALSE(isOfferedAgain) << "between the two answers";
    AwaitAnswers();
    EXPECT_TRUE(spark->BelongsTo(Finch()));
}

TEST_F(HangarTest, AYesToTheWarningHoldsThoughALateAnswerAboutAnotherSlotComesMeanwhile) {
    auto& shop = Get<ItemShopManager>();
    shop.Buy(*shop.GetMerchandise<Weapon>(SparkKey));
    AwaitAnswers();
    const auto other = Finch().GetWeapon("2");
    auto& line = LayFaultyLine();
    GoTo(UiPanel::AircraftHangar);
    line.holdsAnswers = true;
    Get<SlotRequests>().Fit(Finch(), Finch().SlotIndexes().At("2"), 0);
    Tap("Slot1");
    ASSERT_TRUE(run->ComesTo(UiPanel::WeaponStorage));
    Tap("Cards/Spark");
    Tap("Equip");
    line.holdsAnswers = false;
    ASSERT_TRUE(run->Frames([&] { return !Finch().GetWeapon("2"); }));
    Tap("Buttons/Yes");
    EXPECT_TRUE(run->Frames([&] { return Finch().GetWeapon("1")->Name() == "Spark"; }));
    AwaitAnswers();

    line.holdsAnswers = true;
    Get<SlotRequests>().Fit(Finch(), Finch().SlotIndexes().At("2"), other->Id());
    Tap("Cards/Pepper7");
    ASSERT_TRUE(Seen("Equip"));
    line.holdsAnswers = false;
    ASSERT_TRUE(run->Frames([&] { return Finch().GetWeapon("2") != nullptr; }));
    run->Frame();
    EXPECT_TRUE(Seen("Equip") && Seen("Cards/Pepper7")) << "what he has chosen meanwhile stays chosen";
}

TEST_F(HangarTest, AYesToTheWarningHoldsThoughARequestForAnotherSlotIsRefusedMeanwhile) {
    ASSERT_TRUE(FindsSparkInStorage());
    Tap("Cards/Spark");
    Tap("Equip");
    run->Frame();
    Get<SlotRequests>().Send(Finch().Id(), Finch().SlotIndexes().At("2"), 987654);
    ASSERT_TRUE(run->Frames([&] { return !Seen("Equip"); }));
    Tap("Buttons/Yes");
    ASSERT_TRUE(run->Frames([&] { return Finch().GetWeapon("1")->Name() == "Spark"; }));
    AwaitAnswers();
    EXPECT_FALSE(Seen("Equip")) << "the panel shows the other one";
}

TEST_F(HangarTest, AKitWithNoAircraftLeftForItOffersOnlyTheShop) {
    GoTo(UiPanel::AircraftHangar);
    EXPECT_FALSE(Seen("Select") || Seen("Unselect")) << "his only aircraft stays where it is";
    Hangar().SelectedKit = Profile().Kits().back();
    GoTo(UiPanel::AircraftShop);
    GoTo(UiPanel::AircraftHangar);
    EXPECT_EQ(Hangar().SelectedAircraft, nullptr);
    EXPECT_FALSE(Seen("ToUpgrades") || Seen("Cards/Finch"));
    const Vector2 shop = On<Rect>("ToAircraftShop").ScreenCenter();
    EXPECT_EQ(UserInterface::Of(run->game.world).HitAt(shop), Seen("ToAircraftShop")) << "the notice lies elsewhere";
}

TEST_F(HangarTest, TheSlotChoiceShowsWhatWasBoughtWhateverIsChosenByThen) {
    GoTo<AircraftsShopPanel>(UiPanel::AircraftShop).SetOpenFromMenu(true);
    Buy("Cards/Anvil");
    Tap("Cards/Finch");
    ASSERT_TRUE(run->ComesTo(UiPanel::SelectSlot));
    EXPECT_EQ(On<Image>("Bought").GetSprite(), Get<ShopViewSettings>().GetShopIcon("Anvil"));
}

TEST_F(HangarTest, TheSlotChoiceCanBeLeftAfterARefusal) {
    auto& choice = *Panels().GetPanel<SelectSlotPanel>(UiPanel::SelectSlot);
    choice.Setup({.ItemId = 987654}, nullptr);
    GoTo(UiPanel::SelectSlot);
    Hangar().SelectedKit = Profile().Kits().back();
    Tap("Select");
    Tap("Later");
    EXPECT_TRUE(choice.Shown()) << "it waits for the answer";
    ASSERT_NE(run->Message(), "");
    CloseMessages();
    Tap("Later");
    EXPECT_TRUE(run->ComesTo(UiPanel::MainMenu));
}

TEST_F(HangarTest, TheBackKeyLeavesTheSlotChoiceAsItFoundIt) {
    GoTo<AircraftsShopPanel>(UiPanel::AircraftShop).SetOpenFromMenu(true);
    Buy("Cards/Anvil");
    ASSERT_TRUE(run->ComesTo(UiPanel::SelectSlot));
    run->Wait(0.5f);
    auto& kits = On<KitsList>("Kits");
    kits.OnItemClicked(*kits.Items[1]);
    ASSERT_EQ(Hangar().SelectedKit->Aircraft, nullptr);
    run->PressBack();
    ASSERT_TRUE(run->Frames([&] { return Panels().CurrentState() != UiPanel::SelectSlot; }));
    EXPECT_EQ(Hangar().SelectedKit.get(), &FirstKit()) << "the hub would stand empty";
}

TEST_F(HangarTest, AnUpgradesResultHitsWhatWasAskedForWhateverIsShownByThen) {
    GoTo(UiPanel::AircraftHangar);
    auto& panel = GoTo<UpgradePanelBase>(UiPanel::AircraftUpgrade);
    EXPECT_EQ(Read("Hitpoints/Value"), "1000 + 60");
    std::vector<int> pointsLeft;  // before the next profile tells
    for (int level : {1, 2}) {
        panel.OnGroupSelected(BodyGroup);
        panel.OnUpgradeClicked();
        panel.OnUpgradeClicked();
        EXPECT_EQ(Finch().GetUpgradeLevel(BodyGroup), level);
        panel.OnGroupSelected(EngineGroup);
        ASSERT_TRUE(run->Frames([&] { return !panel.IsWaiting(); }, 0.001f));
        pointsLeft.push_back(panel.PointsCount());
        AwaitAnswers();
        CloseMessages();
    }
    EXPECT_EQ(pointsLeft, (std::vector{15, 5}));
    EXPECT_EQ(Finch().GetUpgradeLevel(EngineGroup), 0);

    // The server knows that the points are too few, and gives no result.
    Profile().UpgradeSuccess(PlanePoints, -100);
    panel.OnGroupSelected(BodyGroup);
    panel.OnUpgradeClicked();
    EXPECT_EQ(Finch().GetUpgradeLevel(BodyGroup), 3);
    panel.OnGroupSelected(EngineGroup);
    GoTo(UiPanel::AircraftHangar);
    EXPECT_NE(run->Message(), "");
    run->Popups().HideCurrentPopup();
    run->Wait(0.5f);
    EXPECT_FALSE(run->Popups().AnyActivePopups()) << "he has been told why";
    EXPECT_FALSE(panel.IsWaiting());
    EXPECT_EQ(Finch().GetUpgradeLevel(BodyGroup), 2);
    EXPECT_EQ(Finch().GetUpgradeLevel(EngineGroup), 0);
}

TEST_F(HangarTest, AnUpgradeDoesNotFailWithThePurchaseBeforeIt) {
    GoTo(UiPanel::AircraftHangar);
    auto& panel = GoTo<UpgradePanelBase>(UiPanel::AircraftUpgrade);
    Get<IShopAccessor>().BuyOffer(987654);
    panel.OnUpgradeClicked();
    ASSERT_TRUE(run->Frames([&] { return !panel.IsWaiting(); }));
    EXPECT_EQ(Finch().GetUpgradeLevel(BodyGroup), 1);
}

TEST_F(HangarTest, PointsThatAreDeliveredLateAreCountedWhereMoreAreSold) {
    auto& line = LayFaultyLine();
    GoTo(UiPanel::AircraftHangar);
    GoTo(UiPanel::AircraftUpgrade);
    Panels()
        .GetPanel<UpgradePointsPurchasePanel>(UiPanel::UpgradePointsPurchase)
        ->SetUpgradePoints(Get<TablesManager>().UpgradePointsTable().GetPointsByGroup(PlanePoints));
    GoTo(UiPanel::UpgradePointsPurchase);
    line.holdsAnswers = true;
    Tap("Pack60");
    Agree();
    ASSERT_TRUE(run->Frames([&] { return line.HasAnswer(); }));
    GoTo(UiPanel::UpgradePointsPurchase);
    line.holdsAnswers = false;
    ASSERT_TRUE(run->Frames([&] { return Profile().UpgradePointsCount(PlanePoints) >= 60; }));
    run->Wait(0.2f);
    EXPECT_NE(Read("Owned").find(std::to_string(Profile().UpgradePointsCount(PlanePoints))), std::string::npos);
}

TEST_F(HangarTest, TheBanksCardShowsItsPointsOnlyWhenTheyHaveBeenBought) {
    auto& card = Make<UpgradePointsElement>("ui/hangar/upgrades/UpgradePointsElement");
    card.SetUpUpgrade(nullptr, "Rockets", 10, 0);
    card.Purchase();
    run->Frame();
    EXPECT_FALSE(run->Popups().AnyActivePopups());

    auto offer = Get<IStaticDataAccessor>().UpgradePointsOffers().front();
    auto unknown = std::make_shared<ShopOffer>(*offer);
    unknown->Key = 987654;
    for (auto& [sold, popup] :
         {std::pair<decltype(offer), UiPanel>{unknown, UiPanel::PopupMessage}, {offer, UiPanel::PopupReward}}) {
        card.SetUpUpgrade(sold, "Planes", 10, 0);
        EXPECT_EQ(TrimBlanks(Read("Cost/Price")), "600");
        card.Purchase();
        Agree();
        card.Purchase();
        run->Frame(0.001f);
        EXPECT_FALSE(Panels().IsPanelOpenedNow(UiPanel::PopupSelection)) << "a second yes would buy nothing";
        ASSERT_TRUE(run->Frames([&] { return run->Popups().AnyActivePopups(); }));
        EXPECT_EQ(run->Popups().CurrentPopup()->Type, popup);
        CloseMessages();
    }
    EXPECT_EQ(Profile().UpgradePointsCount(PlanePoints), 30);
}

TEST_F(HangarTest, TheCardsOfOffersDescribeWeaponsAndAircraft) {
    auto& tables = Get<TablesManager>();
    auto& looks = Get<ShopViewSettings>();
    auto& card = Make<WeaponStatsWidget>("ui/hangar/statistics/WeaponStatsWidget");
    card.Init(*Finch().GetWeapon("2"), tables.WeaponTable(), looks);
    const auto stats = card.Object().GetAllBelow<UIStatSlider>();
    ASSERT_EQ(stats.size(), 4u);
    EXPECT_EQ(stats[1]->Object().FindBelow("Value")->GetBelow<Text>()->GetText().find("1.67"), 3u) << "shots a second";
    card.Init(Finch(), looks, tables.AirctaftTable());
    EXPECT_EQ(Read("Statistic/Value"), "1000");
    Make<UIEquipmentListOffer>("ui/hangar/equipment/UIEquipmentListOffer")
        .GenerateItems(Finch(), Finch().Weapons, looks, tables, 8);
    EXPECT_EQ(Read("Slot2/Name"), "Spark");
    EXPECT_EQ(Read("Slot4/Name"), "Empty");

    const struct {
        float value, most, other;
        float filled, from, to;
    } cases[] = {{50, 100, 75, 0.5f, 0.5f, 0.75f}, {50, 100, 25, 0.5f, 0.25f, 0.5f}, {50, 100, 0, 0.5f, 0.5f, 0.5f},
                 {200, 100, 200.005f, 1, 1, 1},    {20, 40, 0, 0.5f, 0.5f, 0.5f},    {0, 0, 0, 0, 0, 0}};
    for (auto& each : cases) {
        SCOPED_TRACE(each.other);
        On<UIStatSlider>("Statistic").SetValue(each.value, each.most, each.other);
        run->Wait(3);
        EXPECT_NEAR(On<Slider>("Statistic").NormalizedValue(), each.filled, 0.001f);
        EXPECT_NEAR(On<Rect>("Statistic/Bar/Compare").AnchorMin().x, each.from, 0.001f);
        EXPECT_NEAR(On<Rect>("Statistic/Bar/Compare").AnchorMax().x, each.to, 0.001f);
    }

    run->game.texts.SetCurrentLanguage(run->game.texts.LanguageName("ar"));
    auto& sum = On<Text>("Statistic/Value");
    for (const ParameterId stat : {ParameterId::Hitpoints, ParameterId::Speed}) {
        On<UIStatSlider>("Statistic").Setup(stat);
        On<UIStatSlider>("Statistic").SetValue(500, 1000, 620);
        const std::size_t plus = ToCodePoints(sum.GetText()).find(U'+');
        EXPECT_LT(sum.Layout().CaretAt(plus - 2).x, sum.Layout().CaretAt(plus + 3).x) << sum.GetText();
    }
}

/// What nothing asks for in the air.
static bool IsIdle(ParameterId stat, const ItemModel& item) {
    const auto* weapon = dynamic_cast<const Weapon*>(&item);
    if (stat == ParameterId::AmmoCount) return weapon->InfiniteAmmo();
    if (stat == ParameterId::OptimalRange) return weapon->Type() != WeaponType::Cannon;
    return stat == ParameterId::Accuracy;
}

template <class Item>
static void ExpectGainsFromUpgrades(Item& item) {
    constexpr std::string_view Gain = "<color=#1de9b6>";
    for (const auto& [group, parameters] : item.StaticData()->ParametersPerGroup) {
        for (int level = 0; level < item.GetMaxUpgradeLevel(group); ++level) {
            item.SetUpgradeLevel(group, level);
            const auto next = item.Clone();
            next->SetUpgradeLevel(group, level + 1);
            int gains = 0;
            for (const ParameterId stat : ItemStatistics::Showable(parameters)) {
                const float now = ItemStatistics::ValueOf(stat, item), then = ItemStatistics::ValueOf(stat, *next);
                if (now == then) continue;
                SCOPED_TRACE(item.Name() + " " + EnumToText(stat) + " " + std::to_string(level));
                const std::string text = Utility::GetWeaponStatString(now, then, stat);
                const std::size_t gain = text.find(Gain);
                ASSERT_NE(gain, text.npos) << text;
                EXPECT_GT(std::stof(text.substr(gain + Gain.size())), 0) << text;
                EXPECT_FALSE(IsIdle(stat, item)) << text;
                ++gains;
            }
            EXPECT_GT(gains, 0) << item.Name() << " gains nothing by level " << level << " of group " << group;
        }
    }
}

TEST_F(HangarTest, EachUpgradeShowsAGainThatCountsInTheAir) {
    auto& shop = Get<ItemShopManager>();
    for (auto& offered : shop.GetAllAircraftMerchandises()) ExpectGainsFromUpgrades(*offered.Item);
    for (auto& [key, definition] : Get<IStaticDataAccessor>().Weapons())
        if (auto offered = shop.GetMerchandise<Weapon>(key)) ExpectGainsFromUpgrades(*offered->Item);
}

TEST_F(HangarTest, TheShopListsByTierThenCurrencyThenPrice) {
    std::vector<Merchandise<Aircraft>> goods;
    auto add = [&](int key, ShopCurrency currency, int price) {
        goods.push_back({Get<AircraftTable>().GetDefaultAircraft(key),
                         std::make_shared<ShopOffer>(ShopOffer{.Price = price, .Currency = currency})});
    };
    add(1010, ShopCurrency::Soft, 1);
    add(21, ShopCurrency::Hard, 2);
    add(AnvilKey, ShopCurrency::Soft, 900);
    add(ThistleKey, ShopCurrency::Soft, 800);
    std::string names;
    for (auto& aircraft : AircraftsShopPanel::InShopOrder(goods)) names += aircraft->Name() + " ";
    EXPECT_EQ(names, "Thistle Anvil Finch Streak ");
}

}  // namespace

}  // namespace Corvane::Falvora
