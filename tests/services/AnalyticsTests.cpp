#include "data/DynamicServer.h"
#include "data/items/Merchandise.h"
#include "data/rewards/AdvertisementTemplate.h"
#include "data/shop/SpecialOffer.h"
#include "tests/services/MetaGameTest.h"

namespace Corvane::Falvora {

using AnalyticsTest = MetaGameTest;
using Texts = std::vector<std::string>;

TEST_F(AnalyticsTest, StepsOfTheStartTellWhoThePlayerIsOnceHeIsKnown) {
    auto& analytics = Get<AnalyticsService>();
    platform.record.Clear();
    analytics.LoadingStep(AnalyticsLoadingStep::START_PRELOADING);
    analytics.SoftCurrencyChange("Quest", 5, "", "", "MainMenu");
    EXPECT_EQ(platform.record.Calls()[0],
              "EventAnalytics.ReportEvent loading_step "
              "step_name=01_start_preloading_sequence time=0 _build_id=manual_build");
    EXPECT_EQ(platform.record.Count("ReportUser"), 0) << "nobody's balance is known yet";

    SignIn();
    analytics.UpdateGlobalData(profile);
    platform.record.Clear();
    analytics.LoadingStep("x");
    EXPECT_TRUE(
        platform.record.Has(" _profileID=500 _level=3 _battles=7 _premium_status=0 _payer=false "
                            "_clan_status=false _region= _build_id=manual_build _mmr=150"));

    analytics.SoftCurrencyChange("buy", -300, "weapon", "Spark", "WeaponShop");
    EXPECT_TRUE(
        platform.record.Has("soft_currency item_id=buy/weapon/Spark value=-300 category=buy screen=WeaponShop"));
    EXPECT_EQ(platform.record.Calls().back(), "EventAnalytics.ReportUser soft_currency_balance=600");
    analytics.UpdateGlobalData(profile);
    EXPECT_TRUE(platform.record.Calls().back().starts_with(
        "EventAnalytics.ReportUser level=3 battles=7 hard_currency_balance=300 soft_currency_balance=900"));
}

TEST_F(AnalyticsTest, EachPartnerHearsWhatConcernsHim) {
    auto& analytics = Get<AnalyticsService>();
    auto purchase = [&](ShopCurrency currency, TableId table) {
        ShopOffer offer;
        offer.Price = 300;
        offer.Currency = currency;
        analytics.ReportPurchase({tables.aircrafts.GetDefaultAircraft(1), std::make_shared<ShopOffer>(offer)}, table,
                                 "AircraftShop");
    };
    auto chest = [&](RewardType type, int item) {
        Reward reward(type, 1, 250);
        if (type == RewardType::Item) reward.ItemData = OfferItem(item);
        analytics.OpenChest(ChestType::Gold, reward, item ? tables.manager.GetStaticDataForItem(item).get() : nullptr);
    };
    AdvertisementTemplate advert;
    advert.Target = AdvertisementTarget::Quest;
    advert.TicketPrice = 2;
    SpecialOffer offer;
    offer.Rewards = {std::make_shared<Reward>(RewardType::Soft, 5), std::make_shared<Reward>(RewardType::Item, 1)};
    offer.ExpirationDateSeconds = 77;
    InAppOffer inapp;
    inapp.InappId = "pack";
    FinishedBattle battle;
    battle.FirstBattle = true;
    battle.Difficulty = 0.5f;
    const std::string battleValues =
        " map= game_mode= duration=0 finish_reason= assists=0 kills=0 deaths=0 team=0 join_time=0 bot_amount=0 "
        "bot_difficulty=0.5 damage=0 damage_received=0 damage_mothership=0 planes_owned= planes_used= player_result= "
        "soft_reward=0 exp_reward=0 chest_reward=";

    struct Case {
        std::function<void()> report;
        Texts told;
    };
    const std::string event = "EventAnalytics.ReportEvent ", social = "SocialNetwork.LogEvent ",
                      attribution = "Attribution.SendEvent ", sent = "EventAnalytics.SendNow";
    const Case cases[] = {
        {[&] { analytics.ReportReward(Reward(RewardType::Soft, 0, 40)); },
         {event + "soft_currency item_id=DailyBonus value=40 category=DailyBonus screen=MainMenu",
          event + "reward source=DailyBonus type=Soft count=40 itemKey=0"}},
        {[&] { purchase(ShopCurrency::Hard, TableId::Aircrafts); },
         {event + "plane_purchase item_id=Finch price=300 currency=Hard",
          event + "hard_currency item_id=buy/aircraft/Finch value=-300 category=buy screen=AircraftShop"}},
        {[&] { purchase(ShopCurrency::Pvp, TableId::Kits); },
         {event + "weapon_purchase type=kit item_id=kit price=300 currency=Pvp"}},
        {[&] { purchase(ShopCurrency::Soft, TableId::Traps); },
         {event + "soft_currency item_id=buy/Traps/Finch value=-300 category=buy screen=AircraftShop"}},
        {[&] { chest(RewardType::Soft, 0); }, {event + "open_chest type=Gold reward=Soft/Soft_250"}},
        {[&] { chest(RewardType::Item, 1); }, {event + "open_chest type=Gold reward=Item/Finch"}},
        {[&] { chest(RewardType::Item, 23); }, {event + "open_chest type=Gold reward=Item/UNKNOWN"}},
        {[&] { analytics.LogAdvertisement(advert, "click", 3); },
         {event + "video_ads_watch placement=Quest action=click ad_type=interstitial ticket_cost=2 tickets_left=3"}},
        {[&] { analytics.LogOfferAction(offer, inapp, 4.99, "show"); },
         {event + "offer offer_name=pack offer_price=4.99 offer_content=Soft/Item offer_left_time=77 "
                  "offer_action=show"}},
        {[&] { analytics.LogFirstBattleEvent("fb_spawn"); },
         {event + "tutorial step=fb_spawn", sent, social + "tutorial_passed sum=1 step=fb_spawn"}},
        {[&] { analytics.TutorialOver(); }, {social + "fb_tutorial_over", attribution + "af_tutorial_over"}},
        {[&] { analytics.LevelUp(7, 50, 1200); },
         {event + "level_up new_lvl=level_07 hard_balance=50 soft_balance=1200",
          social + "fb_mobile_level_achieved sum=50 soft_balance=1200",
          attribution + "af_levelup af_level=7 af_hard_balance=50 af_soft_balance=1200"}},
        {[&] { analytics.LogFinishBattle(battle); },
         {event + "player_battle_finish battle_id=0 first_battle=true" + battleValues,
          social + "battle_finished sum=1 battle_id=0 first_battle=true" + battleValues,
          attribution + "af_finish_battle battle_id=0 first_battle=True" + battleValues}},
        {[] { Log::Warning("nobody's business"); }, {}},
        {[] { Log::Error("for the makers"); }, {"EventAnalytics.ReportError for the makers"}},
    };
    Told();
    for (const Case& each : cases) {
        each.report();
        EXPECT_EQ(Told(), each.told);
    }
}

TEST_F(AnalyticsTest, AFailingPartnerSpoilsOneReportAndBothersNobody) {
    struct FailingAnalytics : DesktopEventAnalytics {
        using DesktopEventAnalytics::DesktopEventAnalytics;
        void ReportEvent(const std::string&, const AnalyticsValues&) override { throw Error("no network"); }
        void ReportError(const std::string& message, const std::string&) override { throw Error(message); }
    } failing(platform.record);
    context.AddInstance<IEventAnalytics>(failing);
    auto& analytics = Get<AnalyticsService>();
    Told();

    LogCapture log;
    analytics.LevelUp(2, 0, 0);
    EXPECT_EQ(Told(), Texts());
    EXPECT_EQ(log.Count(LogLevel::Error), 1);
    EXPECT_TRUE(log.Has(LogLevel::Error, "Analytic event failed: no network: EventAnalyticsPartner"));
    analytics.TutorialOver();
    EXPECT_EQ(Told().size(), 2u);

    Log::Error("something else");  // reporting it fails, too, but not for ever
    EXPECT_EQ(log.Count(LogLevel::Error), 3);
}

}  // namespace Corvane::Falvora
