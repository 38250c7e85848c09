#include <fstream>

#include "core/SceneLoader.h"
#include "core/ServerUtcTime.h"
#include "data/BattleSettings.h"
#include "data/DynamicServer.h"
#include "data/rooms/RoomManager.h"
#include "data/tables/MapsTable.h"
#include "engine/input/Input.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "services/offers/IOfferInfoPanel.h"
#include "services/offers/OfferService.h"
#include "services/rewards/RewardsManager.h"
#include "services/shop/ItemShopManager.h"
#include "tests/services/MetaGameTest.h"
#include "tutorial/NetworkPlayerData.h"
#include "tutorial/TutorialService.h"
#include "ui/framework/loading/ScreenFade.h"
#include "ui/framework/popups/UIPopup.h"

namespace Corvane::Falvora {

namespace {

class TestMenu : public UiStateManager {
public:
    using Base = UiStateManager;
};

class TestOfferPanel : public UiPanelBehaviour, public IOfferInfoPanel {
public:
    using Base = UiPanelBehaviour;
    bool PopupIsShown() const override { return isShown; }
    void SetupElementPopup(const std::shared_ptr<SpecialOffer>& offer) override { offers.push_back(offer->OfferId); }

    bool isShown = false;
    std::vector<int> offers;
};

/// What greets the player in a menu that has nothing but the panels for it.
class MenuNewsTest : public MetaGameTest {
protected:
    MenuNewsTest() {
        world.AddPart<Input>();
        KnownTypes::Add<TestMenu, TestOfferPanel, UiPanelBehaviour, UIPopup>();
        WriteTemplate("PopupReward", "UIPopup Id='PopupReward'");
        for (std::string panel : {"Levelup", "MainMenu", "WeaponShop", "Bank"})
            WriteTemplate(panel, "UiPanelBehaviour Id='" + panel + "'");
        WriteTemplate("OfferInfo", "TestOfferPanel Id='OfferInfo'");
        WriteTemplate("Menu", "TestMenu panelsToCreate='PopupReward, Levelup, MainMenu, WeaponShop, Bank, OfferInfo'");
        SceneObject& fader = world.Create("Fader");
        fader.Add<Image>();
        context.AddInstance(fader.Add<ScreenFade>());
        context.AddInstance(world.Create("SceneLoader").Add<SceneLoader>());
        context.AddInstance<IRoomNetworkManager>(server);
        context.Add<UIPopupsManager>();
        context.Add<BattleSettings>();
        context.Add<MapsTable>();
        context.Add<RoomManager>();
        context.Add<NetworkPlayerData>().As<ITutorialPlayerData>();
        context.Add<TutorialDependencyResolver>();
        context.Add<TutorialService>().As<ITutorialTriggers>();
        world.rootContext = &context;
        menu = &world.Instantiate<TestMenu>(*Assets(folder).Load<Template>("Menu"));
        context.AddInstance<UiStateManager>(*menu);
        SignIn();
        Go(UiPanel::MainMenu);
    }
    ~MenuNewsTest() override { world.rootContext = nullptr; }

    void WriteTemplate(const std::string& name, const std::string& component) {
        std::ofstream(folder / (name + ".xml")) << "<Object><" << component << "/></Object>";
    }
    void Go(UiPanel panel) { menu->ChangeState(panel, UiStateSwitchMode::Instant); }
    /// What the next popup shows, after the one before is closed; empty if there is none.
    RewardList NextPopup() {
        auto& popups = Get<UIPopupsManager>();
        popups.HideCurrentPopup();
        world.Frame();
        return popups.CurrentPopup() ? popups.CurrentPopup()->Rewards : RewardList();
    }

    TestMenu* menu = nullptr;
};

}  // namespace

TEST_F(MenuNewsTest, RewardsWaitUntilTheMenuCanShowThem) {
    auto& holder = Get<RewardsHolder>();
    auto& manager = Get<RewardsManager>();
    auto give = [&] { Say("UserRewards", R"({"action_type":1,"rewards":[{"reward_type":0,"value":5,"count":0}]})"); };
    Go(UiPanel::Levelup);
    give();
    give();
    EXPECT_EQ(platform.record.Count("ReportEvent reward source=Administrator"), 2);
    RewardList pending = holder.PaddingRewards;
    EXPECT_EQ(pending.size(), 2u);
    EXPECT_EQ(NextPopup(), RewardList());

    Go(UiPanel::MainMenu);
    manager.ShowReward(pending[0]);  // will be shown anyway
    EXPECT_EQ(NextPopup(), RewardList());
    manager.ShowRewards();
    EXPECT_EQ(NextPopup(), pending);
    EXPECT_TRUE(holder.PaddingRewards.empty());

    // Others show some rewards themselves.
    ManualRewardFilter all;
    {
        RewardSourceFilter administrators(RewardSource::Administrator);
        manager.RegisterRewardPopupFilter(administrators);
        manager.RegisterRewardPopupFilter(all);
        all.SetCurrentState(true);
        give();
        EXPECT_EQ(NextPopup(), RewardList());
        EXPECT_TRUE(holder.PaddingRewards.empty());
        EXPECT_FALSE(all.IsRewardValid(*pending[0])) << "armed for one time only";
    }
    give();
    EXPECT_EQ(NextPopup().size(), 1u) << "the first filter is gone";
}

TEST_F(MenuNewsTest, OffersAreAnnouncedOnceAndOnlyToThoseWhoKnowTheGame) {
    struct Progress : ITutorialProgress {
        void ValidateTutorialProgress() override {}
        bool IsTutorialCompleted() const override { return true; }
    } progress;
    context.AddInstance<ITutorialProgress>(progress);
    auto& service = Get<OfferService>();
    auto& panel = *menu->GetPanel<TestOfferPanel>(UiPanel::OfferInfo);
    auto offer = [](int id, int64_t secondsLeft) {
        return FormatText(R"({{"key":{0},"reward":[],"exp_date":{1})", id, ServerUtcTime::Seconds() + secondsLeft) +
               "}";
    };
    Say("OfferEvent", offer(1, 60));
    EXPECT_TRUE(panel.offers.empty()) << "level 3";

    Say("UpdateProfile", ProfileMessage({{"level", 5}}));
    Get<RoomManager>().SearchRandomGame(VessikRoomType::All);
    Say("OfferEvent", offer(2, 60));
    EXPECT_TRUE(panel.offers.empty()) << "a battle would cut it off";
    Get<RoomManager>().CancelSearch();
    Say("PersonalOffers", "[" + offer(1, 0) + "," + offer(2, 1) + "," + offer(3, 60) + "]");
    EXPECT_EQ(panel.offers, std::vector{2});
    EXPECT_TRUE(profile.IsOfferShown);
    EXPECT_EQ(service.GetCurrentPersonalOffers().size(), 3u);
    EXPECT_FALSE(service.IsSpecialOfferAvailable(*service.GetCurrentSpecialOffer()));

    panel.isShown = true;
    Say("OfferEvent", offer(4, 60));
    panel.isShown = false;
    Say("OfferEvent", offer(2, 60));
    EXPECT_EQ(panel.offers, std::vector{2});
    Get<UIPopupsManager>().Show(UiPanel::PopupRateUs, "", "");
    Say("OfferEvent", offer(4, 60));
    EXPECT_EQ(panel.offers, std::vector{2}) << "he has been asked enough";
}

TEST_F(MenuNewsTest, APurchaseCountsForTheScreenBeforeTheBank) {
    auto content = std::make_shared<OfferItem>(3);
    Get<ShopOfferTable>().OfferDataPerKey.Add(0, content);
    auto& shop = Get<ItemShopManager>();
    for (UiPanel screen : {UiPanel::WeaponShop, UiPanel::Bank}) {
        Go(screen);
        shop.BuyOffer(ShopOffer());
        Answer("ShopPurchase", R"({"key":0,"price":1,"price_type":0,"item_key":1,"opt_value":0,"required_key":0,
                                "created_item_id":40})");
    }
    EXPECT_EQ(platform.record.Count("soft_currency item_id=buy/weapon/Spark value=0 category=buy screen=WeaponShop"),
              2);
}

}  // namespace Corvane::Falvora
