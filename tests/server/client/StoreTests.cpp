#include "core/ServerUtcTime.h"
#include "core/contexts/LevelLoadingUtils.h"
#include "data/DynamicServer.h"
#include "engine/sound/SoundOutput.h"
#include "engine/ui/ScrollView.h"
#include "net/VessikAccess.h"
#include "tests/server/ShopTest.h"
#include "ui/framework/WeaponUiUtilities.h"
#include "ui/menu/store/OfferInfoPanel.h"
#include "ui/menu/store/OfferWidget.h"
#include "ui/menu/store/UIOfferItemDescription.h"

namespace Corvane::Falvora {
namespace {

class StoreTest : public ShopTest {
protected:
    static constexpr int RookieOffer = 1, NeedleOffer = 2, GoldInSmallestPack = 100;

    void ShowReceipt(const std::string& receipt, const std::string& product) {
        Get<VessikAccess>().Send(
            VessikRequest::Command("InappReceipt").Parameter("receipt", receipt).Parameter("product", product));
        AwaitServer();
    }
    static std::shared_ptr<SpecialOffer> Offer(int id, RewardList rewards, int secondsLeft = 600) {
        return std::make_shared<SpecialOffer>(
            SpecialOffer{id, std::move(rewards), ServerUtcTime::Seconds() + secondsLeft});
    }
    static std::shared_ptr<Reward> Some(RewardType type) { return std::make_shared<Reward>(type, 1, 1); }
};

TEST_F(StoreTest, AReceiptIsGrantedOnceAlsoWhenThePurchaseWasCutOff) {
    Enter();
    const int gold = Profile().Hard();
    ShowReceipt("a1", "no_such_product");
    EXPECT_FALSE(Profile().IsPayer());
    ShowReceipt("b2", "gold_1");
    ShowReceipt("b2", "gold_1");
    EXPECT_EQ(Profile().Hard(), gold + GoldInSmallestPack);
    EXPECT_TRUE(Profile().IsPayer());

    // The answer to the first was lost, and the second never left the device.
    const std::string key = "OPEN_RECEIPTS" + std::to_string(Profile().Id());
    World::Need<Preferences>().SetString(key, "b2 gold_1 c3 gold_1");
    run.reset();
    run = std::make_unique<Server::GameRun>(folder / "device", folder, Address().gateway);
    ASSERT_TRUE(run->ComesTo(UiPanel::MainMenu));
    AwaitServer();
    EXPECT_EQ(Profile().Hard(), gold + 2 * GoldInSmallestPack);
    EXPECT_EQ(World::Need<Preferences>().GetString(key), "");
}

TEST_F(StoreTest, WhatHeHasBoughtIsHisThoughTheGameStartsAgainBeforeTheStoreAnswers) {
    Enter();
    const int gold = Profile().Hard();
    const Ref<VessikAccess> before = &Get<VessikAccess>();
    LevelLoadingUtils::ReloadApplication();
    ASSERT_TRUE(run->Frames([&] { return before.IsDestroyed() && run->game.world.rootContext; }));
    run->game.platform.store.OnBought("gold_1");
    ASSERT_TRUE(run->ComesTo(UiPanel::MainMenu));
    AwaitServer();
    EXPECT_EQ(Profile().Hard(), gold + GoldInSmallestPack);
}

TEST_F(StoreTest, OnlyAnOfferThatIsMadeToHimIsGrantedAndCountsForTheBankQuest) {
    Enter();
    std::vector<std::string> completed;
    Get<DynamicServer>().OnQuestTaskComplete.Subscribe(
        &Hangar(), [&](const std::string& task, int) { completed.push_back(task); });
    ShowReceipt("a1", "offer_needle");
    EXPECT_FALSE(Profile().IsPayer()) << "his level is too low";
    EXPECT_TRUE(completed.empty());

    ShowReceipt("b2", "offer_rookie");
    EXPECT_EQ(completed, std::vector<std::string>{"BuyBank"});
    const int credits = Profile().Soft();
    ShowReceipt("c3", "offer_rookie");
    EXPECT_EQ(Profile().Soft(), credits) << "it has ended";
}

TEST_F(StoreTest, AnOfferEndsWhenHeBuysItsAircraftInTheShopAndCostsNothingAnyMore) {
    constexpr int LanternKey = 1004;
    options.startLevel = 3;
    options.startMoney = 20000;
    Enter();
    AwaitServer();
    const auto countCards = [this] {
        return std::ranges::count_if(Find("Carousel").GetAllBelow<OfferWidget>(),
                                     [](const OfferWidget* card) { return card->Object().IsActive(); });
    };
    ASSERT_EQ(countCards(), 3);
    ASSERT_TRUE(BuyAircraft(LanternKey));
    AwaitServer();
    EXPECT_EQ(countCards(), 2);

    const int gold = Profile().Hard();
    ShowReceipt("a1", "offer_lantern");
    EXPECT_FALSE(Profile().IsPayer()) << "he had paid before he heard of its end";
    EXPECT_EQ(Profile().Hard(), gold);
}

TEST_F(StoreTest, AnOfferedWeaponsTagsAreListed) {
    Enter();
    auto& list = run->game.world.Instantiate<UIOfferItemDescription>(
        *run->game.assets.Load<Template>("ui/menu/store/UIOfferItemDescription"), {.parent = &run->Panels()->Object()});
    std::size_t allTags = 0;
    for (auto& weapon : Profile().Weapons()) {
        list.CreateItems(*weapon, Get<ShopViewSettings>(), 0);
        const std::size_t tags = WeaponUiUtilities::GetTagsFor(*weapon).size();
        EXPECT_EQ(list.Object().GetAllBelow<UIDescriptionItem>().size(), tags);
        allTags += tags;
    }
    EXPECT_GT(allTags, 0u);
}

TEST_F(StoreTest, AConfirmedPurchaseIsHeard) {
    Enter();
    auto isHeard = [&] {
        auto clips = run->game.world.Part<SoundOutput>()->HeardClips();
        return std::ranges::any_of(clips, [](auto& clip) { return clip.find("Purchase") != clip.npos; });
    };
    EXPECT_FALSE(isHeard());
    Get<ItemShopManager>().BuyOffer(*Get<IStaticDataAccessor>().UpgradePointsOffers().front());
    EXPECT_TRUE(run->Frames(isHeard));
}

TEST_F(StoreTest, AStoreThatFailsGivesNothingAndSaysSo) {
    Enter();
    const int gold = Profile().Hard();
    run->game.platform.store.mood = StandInMood::Fails;
    Get<IBilling>().Buy(*BillingExtensions::FindFirstOfferOf(Get<IBilling>(), InAppType::Hard), Profile().Id());
    EXPECT_NE(run->Message().find("No real money"), std::string::npos);
    run->Wait(0.5f);
    run->Tap(*run->Panels()->GetPanel(UiPanel::PopupSelection).Object().FindBelow("Yes")->Get<Button>());
    EXPECT_TRUE(run->Frames([&] { return run->Panels()->IsPanelOpenedNow(UiPanel::PopupMessage); }));
    AwaitServer();
    EXPECT_EQ(Profile().Hard(), gold);
}

TEST_F(StoreTest, PricesAppearWhenASlowStoreTellsThem) {
    Start();
    std::filesystem::create_directory(folder / "device");
    run = std::make_unique<Server::GameRun>(folder / "device", folder, Address().gateway);
    DesktopStore& store = run->game.platform.store;
    store.mood = StandInMood::Silent;
    ASSERT_TRUE(run->ComesTo(UiPanel::MainMenu));
    AwaitServer();
    run->Panels()->ChangeState(UiPanel::Bank, UiStateSwitchMode::Instant);
    run->Wait(0.5f);
    EXPECT_EQ(Find("BuyPack").GetBelow<Text>()->GetText(), "ERR");
    Press("BuyPack");
    EXPECT_NE(run->Message().find("Nothing has been charged"), std::string::npos);

    store.mood = StandInMood::Friendly;
    store.Initialize({"gold_1"});
    run->Wait(0.5f);
    EXPECT_EQ(Find("BuyPack").GetBelow<Text>()->GetText(), "$0.99");
}

TEST_F(StoreTest, AnUnknownOfferIsLeftOutAndTheOthersAreShown) {
    Enter();
    AwaitServer();
    Get<DynamicServer>().PersonalOffersGranted(SpecialOfferList{
        Offer(999, {Some(RewardType::Soft)}), Offer(NeedleOffer, {}), Offer(RookieOffer, {Some(RewardType::Hard)})});
    EXPECT_EQ(Find("Carousel").GetAllBelow<OfferWidget>().size(), 1u);
    EXPECT_TRUE(run->log.Has(LogLevel::Warning, "Special offer 999"));
}

TEST_F(StoreTest, OffersAreSortedIntoKinds) {
    Enter();
    using enum RewardType;
    auto kindOf = [&](const std::shared_ptr<SpecialOffer>& offer) {
        return OffersFilterMethods::GetOfferType(*offer, Get<TablesManager>(), Get<IBilling>());
    };
    auto aircraft = Some(Item);
    aircraft->ItemData = OfferItem(AnvilKey);
    EXPECT_EQ(kindOf(Offer(RookieOffer, {aircraft})), OfferType::Aircrafts);
    EXPECT_EQ(kindOf(Offer(RookieOffer, {Some(Soft), Some(Hard)})), OfferType::Consumables);
    EXPECT_EQ(kindOf(Offer(RookieOffer, {Some(Soft), Some(Soft), Some(Soft)})), OfferType::Special);
    EXPECT_EQ(kindOf(Offer(RookieOffer, {Some(Soft), Some(Soft), Some(Soft)}, -5)), OfferType::Consumables);

    SpecialOfferList offers{Offer(RookieOffer, {Some(Chest)}), Offer(NeedleOffer, {Some(Hard)})};
    EXPECT_EQ(OffersFilterMethods::GetOrderedOffers(offers, Get<IBilling>(), OfferType::Consumables).front(),
              offers.back());
}

TEST_F(StoreTest, AnOfferThatTakesAnothersRowShowsItsTilesFromTheFirst) {
    Enter();
    GoTo(UiPanel::SpecialOffer);
    AwaitServer();
    const auto some = [](int count) { return RewardList(std::size_t(count), Some(RewardType::Soft)); };
    Get<DynamicServer>().PersonalOffersGranted(SpecialOfferList{Offer(NeedleOffer, some(6))});
    run->Frame();
    On<ScrollView>("Many").SetHorizontalPosition(1);
    run->Frame();
    EXPECT_LT(On<Rect>("Tiles").AnchoredPosition().x, 0);

    Get<DynamicServer>().PersonalOffersGranted(SpecialOfferList{Offer(RookieOffer, some(4))});
    run->Frame();
    EXPECT_EQ(On<Rect>("Tiles").AnchoredPosition().x, 0);
}

TEST_F(StoreTest, AnAnnouncedOfferClosesOnlyForItsOwnPurchaseAndOnlyWhileItIsShown) {
    options.startLevel = OfferService::LowestLevel;
    Enter();
    auto endPurchase = [&](const std::string& product) {
        Get<IBilling>().OnInappError(product);
        run->Wait(1);
        return run->Panels()->CurrentState();
    };
    Get<DynamicServer>().SpecialOfferGranted(Offer(RookieOffer, {Some(RewardType::Hard)}));
    ASSERT_TRUE(run->ComesTo(UiPanel::OfferInfo));
    run->Frame();
    const Vector2 close = Find("CloseOffer").Get<Rect>()->ScreenCenter();
    run->game.input.FingerDown(1, close);
    run->Frame();
    run->game.input.FingerUp(1, close);
    EXPECT_EQ(endPurchase("gold_1"), UiPanel::OfferInfo) << "the tap was meant for the hub";

    run->Panels()->ChangeState(UiPanel::Bank, UiStateSwitchMode::Instant);
    EXPECT_EQ(endPurchase("offer_rookie"), UiPanel::Bank);
    run->Panels()->GoBack();
    EXPECT_TRUE(run->ComesTo(UiPanel::MainMenu)) << "the offer is done with";
}

TEST_F(StoreTest, AnOfferThatIsGrantedWhileHeReadsTheNextIsNotSoldAgain) {
    options.startLevel = 3;
    Enter();
    AwaitServer();
    auto& panel = *Panels().GetPanel<OfferInfoPanel>(UiPanel::OfferInfo);
    const SpecialOfferList offers = Get<OfferService>().GetCurrentPersonalOffers();
    const auto rookie = *std::ranges::find(offers, RookieOffer, &SpecialOffer::OfferId);
    panel.SetupElement(rookie, OffersFilterMethods::OffersByDefault(), OfferType::Special);
    GoTo(UiPanel::OfferInfo);
    Tap("BuyShown");
    Agree();
    Tap("NextOffer");
    EXPECT_TRUE(run->ComesTo(UiPanel::MainMenu));
}

}  // namespace
}  // namespace Corvane::Falvora
