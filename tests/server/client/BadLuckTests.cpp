#include <fstream>

#include "core/ServerUtcTime.h"
#include "data/DynamicServer.h"
#include "data/StaticServer.h"
#include "engine/ui/TextField.h"
#include "engine/ui/Toggle.h"
#include "net/NetworkSettings.h"
#include "net/VessikAccess.h"
#include "services/offers/OfferService.h"
#include "tests/server/ShopTest.h"
#include "ui/hangar/aircraft/AircraftsShopPanel.h"
#include "ui/menu/hub/KitsList.h"
#include "ui/menu/hub/MainMenuUiPanel.h"
#include "ui/menu/store/BuyButton.h"

namespace Corvane::Falvora {
namespace {

/// The menu before a shop whose data the test has changed.
class ChangedShop : public ShopTest {
public:
    static constexpr int GunPoints = 2, SparkKey = 12;

    ChangedShop() {
        options.content = folder / "content";
        std::filesystem::copy("server/data", options.content);
        options.startMoney = 1'000'000;
    }

    void Change(const char* file, const std::function<void(Server::Json&)>& change) {
        Server::Json data = Server::Json::parse(std::ifstream(options.content / file));
        change(data);
        std::ofstream(options.content / file) << data;
    }

    void OpenBankTab(const std::string& name) {
        GoTo(UiPanel::Bank);
        On<Toggle>("BankTabs/" + name).SetOn(true);
        AwaitServer();
        run->Wait(0.3f);
    }

    /// The server does what he asks for, but the line breaks before he hears of it, and comes back.
    void LoseAnswer(Server::FaultyLine& line, const std::function<void()>& press) {
        AwaitServer();  // or it might break with the answer to what he asked before
        line.holdsAnswers = true;
        press();
        EXPECT_TRUE(run->Frames([&] { return line.HasAnswer(); }));
        line.Cut();
        EXPECT_TRUE(run->Frames([&] { return Panels().IsPanelOpenedNow(UiPanel::PopupMessage); }, 0.05f));
        CloseMessages();
        for (int answers = 0; answers < 2; ++answers) AwaitServer();
        run->Wait(0.5f);
    }
};

// ---- in the middle of a purchase ----

enum class Goods { Gold, Offer, UpgradePoints, Weapon, BoughtChest, OwnChest, EventPoints, Spin, Name, Upgrade };

class BadLuck : public ChangedShop, public testing::WithParamInterface<Goods> {
protected:
    static constexpr int Tries = 7;

    /// In whatever each is counted.
    struct Ledger {
        int paid, got;

        bool operator==(const Ledger&) const = default;
        Ledger operator-(const Ledger& other) const { return {paid - other.paid, got - other.got}; }
        friend void PrintTo(const Ledger& ledger, std::ostream* out) {
            *out << "paid " << ledger.paid << ", got " << ledger.got;
        }
    };

    /// How the player comes to the goods, buys them, and counts them; and how many seconds the show lasts.
    struct Way {
        std::function<void()> approach, buy;
        std::function<Ledger()> count;
        float seconds = 0.5f;
    };

    Way WayTo(Goods goods) {
        auto tap = [this](const char* button) { return [=, this] { TapAndAgree(button); }; };
        auto charges = [this] { return run->game.platform.record.Count("Store.Buy"); };
        auto points = [this] { return Profile().UpgradePointsCount(GunPoints); };
        auto chests = [this] { return int(Profile().UnlimitedChests().size()); };
        // clang-format off
        switch (goods) {
            case Goods::Gold:
                return {[this] { OpenBankTab("Gold"); }, tap("BuyPack"),
                        [=, this] { return Ledger{charges(), Profile().Hard()}; }, 1.5f};
            case Goods::Offer:
                return {[this] { OpenBankTab("Supplies"); }, tap("BuyOffer"),
                        [=] { return Ledger{charges(), points()}; }, 1.5f};
            case Goods::UpgradePoints:
                return {[this] { OpenBankTab("Points"); }, tap("PointPack"),
                        [this] { return Ledger{-Profile().Soft(), Profile().UpgradePointsCount(1)}; }};
            case Goods::Weapon:
                return {[this] { PutWeaponOnSale(); }, tap("SellWeapon"),
                        [this] { return Ledger{-Profile().Soft(), int(Profile().Weapons().size())}; }};
            case Goods::BoughtChest:
                return {[this] { ShowChests(0); }, tap("OpenChest"),
                        [=, this] { return Ledger{-Profile().Hard(), points() + chests()}; }, 8};
            case Goods::OwnChest:
                return {[this] { ShowChests(Tries); }, tap("OpenChest"),
                        [=] { return Ledger{-chests(), points()}; }, 8};
            case Goods::EventPoints:
                return {[this] { GoTo(UiPanel::Roulette); Tap("MorePoints"); run->Frame(); }, tap("ForGold1"),
                        [this] { return Ledger{-Profile().Hard(), Profile().EventMoney()}; }};
            case Goods::Spin:
                return {[this] { GoTo(UiPanel::Roulette); }, tap("Spin"),
                        [=, this] { return Ledger{-Profile().EventMoney(), points()}; }, 9};
            case Goods::Name:
                return {[this] { UseUpFreeNames(); }, [this] { Rename(); },
                        [this] { return Ledger{-Profile().Hard(), _renames + Profile().UserNameChangeAttemptsLeft()}; }};
            case Goods::Upgrade:
                return {[this] { GoTo(UiPanel::AircraftHangar); GoTo(UiPanel::AircraftUpgrade); }, tap("Upgrade"),
                        [this] { return Ledger{-Profile().UpgradePointsCount(1),
                                               Profile().Aircrafts().front()->GetUpgradeLevel(0)}; }, 3};
        }
        // clang-format on
        return {};
    }

    /// Chests, wheel and offers hold one point for guns, so that prizes can be counted.
    void SetUp() override {
        const Server::Json prize = {{"points", "Guns"}}, prizes = {{{"points", "Guns"}, {"chance", 100}}};
        Change("progress.json", [&](Server::Json& data) { data["event"]["wheel"] = prizes; });
        Change("shop.json", [&](Server::Json& data) {
            for (Server::Json& chest : data["chests"]) chest["contents"] = prizes;
            data["special_offers"].clear();
            for (int key = 1; key <= Tries; ++key) {
                data["special_offers"].push_back(
                    {{"key", key}, {"product", "offer_" + std::to_string(key)}, {"level", 1}, {"reward", prize}});
            }
        });
        Change("upgrades.json", [](Server::Json& data) {
            data["plans"]["aircraft"]["prices"] = data["plans"]["aircraft"]["chances"] = std::vector(Tries + 1, 1);
        });
        ASSERT_NO_FATAL_FAILURE(Enter());
        AwaitServer();
        line = &LayFaultyLine();
        SetPatience(Endless);
        AwaitServer();
    }

    static constexpr double Endless = 1000;
    void SetPatience(double seconds) { Get<NetworkSettings>().PurchaseTimeLimit = float(seconds); }

    void Await(const std::function<bool()>& isTrue) { ASSERT_TRUE(run->Frames(isTrue, 0.1f)); }
    /// By itself the game must say what has happened, and be signed in again.
    void AwaitComplaintAndReturn() {
        Await([&] { return Panels().IsPanelOpenedNow(UiPanel::PopupMessage); });
        SetPatience(Endless);
        Await([&] { return Get<VessikAccess>().State() == VessikConnectionState::Authorized; });
    }
    void Settle(float seconds) {
        run->Wait(1.2f);  // the store's own time
        for (int answers = 0; answers < 2; ++answers) AwaitServer();
        run->Wait(seconds);
        CloseMessages();
    }

    Server::FaultyLine* line = nullptr;
    std::function<void()> readQuestion = [] {};

private:
    void AgreeIfAsked() {
        run->Frame();
        readQuestion();
        if (Panels().IsPanelOpenedNow(UiPanel::PopupSelection)) Tap("Buttons/Yes");
        if (Seen("Agree")) Tap("Agree");
        run->Wait(0.3f);
    }
    void TapAndAgree(const char* button) {
        Tap(button);
        AgreeIfAsked();
    }

    void PutWeaponOnSale() {
        SceneObject& button = run->game.world.Instantiate(*run->game.assets.Load<Template>("ui/parts/BuyButton"),
                                                          {.parent = &Panels().GetPanel(UiPanel::MainMenu).Object()});
        button.SetName("SellWeapon");
        button.Get<BuyButton>()->Setup(Profile().Weapons().front()->Key());
    }
    void ShowChests(int owned) {
        ChestsTable& table = Get<ChestsTable>();
        auto kind = std::ranges::find(table.ChestsList(), "PremiumChest", &ChestTemplate::Name);
        for (int i = 0; i < owned; ++i) {
            Get<ItemShopManager>().BuyOffer(*table.GetChestOffer(**kind));
            AwaitServer();
        }
        GoTo(UiPanel::Chest);
        Tap("Kinds/PremiumChest");
        Await([&] { return Seen("OpenChest") != nullptr; });
    }
    void Rename() {
        On<TextField>("NameField").OnEndEdit("Name" + std::to_string(++_namesTried));
        AgreeIfAsked();
    }
    void UseUpFreeNames() {
        GoTo(UiPanel::Profile);
        Get<DynamicServer>().OnUsernameChange.Subscribe(&_listener, [this](const std::string&, int) { ++_renames; });
        while (Profile().UserNameChangeAttemptsLeft() > 0) {
            Rename();
            AwaitServer();
        }
    }

    Tracked _listener;
    int _namesTried = 0, _renames = 0;
};

TEST_P(BadLuck, WhoTriesAgainUntilHeHasItPaysOnceAndGetsItOnce) {
    const Way way = WayTo(GetParam());
    auto buyIntoSilence = [&] {
        line->holdsCommands = true;
        way.buy();
        Await([&] { return line->HasCommand(); });
    };
    // clang-format off
    const std::pair<const char*, std::function<void()>> lucks[] = {
        {"told that the server is away, and back as he presses again", [&] {
            constexpr int NobodysPort = 1;
            CallAnew(NobodysPort);
            way.buy();
            Await([&] { return Panels().IsPanelOpenedNow(UiPanel::PopupMessage); });
            CloseMessages();
            CallAnew(line->Port());
            if (GetParam() == Goods::Gold || GetParam() == Goods::Offer) return;  // those he has paid for
            const int got = way.count().got;
            way.buy();
            Settle(way.seconds);
            EXPECT_GT(way.count().got, got);
        }},
        {"refused", [&] {
            buyIntoSilence();
            line->Refuse(GetParam() == Goods::OwnChest  ? VessikError::CanNotOpenChest
                         : GetParam() == Goods::Upgrade ? VessikError::CannotUpgradeWeapon
                                                        : VessikError::CannotPurchase);
            AwaitComplaintAndReturn();
        }},
        {"answered late, after he has pressed again", [&] {
            buyIntoSilence();
            run->Wait(way.seconds + 1);
            way.buy();
            line->holdsCommands = false;
        }},
        {"never answered", [&] {
            buyIntoSilence();
            SetPatience(0);
            AwaitComplaintAndReturn();
        }},
        {"cut off before the server hears of it", [&] {
            buyIntoSilence();
            line->Cut();
            AwaitComplaintAndReturn();
        }},
        {"cut off before its answer", [&] {
            line->holdsAnswers = true;
            way.buy();
            Await([&] { return line->HasAnswer(); });
            line->Cut();
            AwaitComplaintAndReturn();
        }},
    };
    // clang-format on

    way.approach();
    CloseMessages();
    const Ledger start = way.count();
    way.buy();
    Settle(way.seconds);
    const Ledger once = way.count() - start;
    ASSERT_GT(once.paid, 0);
    ASSERT_GT(once.got, 0);

    for (auto& [name, strike] : lucks) {
        SCOPED_TRACE(name);
        const Ledger before = way.count();
        ASSERT_NO_FATAL_FAILURE(strike());
        Settle(way.seconds);
        if (way.count().got == before.got) {
            way.buy();
            Settle(way.seconds);
        }
        EXPECT_EQ(way.count() - before, once) << "as the game knows it";
        Get<DynamicServer>().RefreshProfile();
        AwaitServer();
        ASSERT_EQ(way.count() - before, once) << "in the server's books";
    }
    if (GetParam() == Goods::BoughtChest) EXPECT_TRUE(Seen("OpenChest/Free")) << "the last is his, and still closed";
}

TEST_P(BadLuck, WhoIsAskedAgainBeforeHeKnowsThatHeHasItPaysOnce) {
    const Way way = WayTo(GetParam());
    way.approach();
    CloseMessages();
    const Ledger first = way.count();
    way.buy();
    Settle(way.seconds);
    const Ledger start = way.count();
    line->holdsAnswers = true;
    way.buy();
    Await([&] { return line->HasAnswer(); });
    line->Cut();
    Await([&] { return Panels().IsPanelOpenedNow(UiPanel::PopupMessage); });
    CloseMessages();
    ASSERT_NE(Get<VessikAccess>().State(), VessikConnectionState::Authorized);

    readQuestion = [&] { Await([&] { return way.count() != start; }); };
    way.buy();
    Settle(way.seconds);
    EXPECT_EQ(way.count() - start, start - first);
}

INSTANTIATE_TEST_SUITE_P(, BadLuck,
                         testing::Values(Goods::Gold, Goods::Offer, Goods::UpgradePoints, Goods::Weapon,
                                         Goods::BoughtChest, Goods::OwnChest, Goods::EventPoints, Goods::Spin,
                                         Goods::Name, Goods::Upgrade),
                         [](auto& each) { return EnumToText(each.param); });

TEST_F(ChangedShop, WhatIsBoughtAsTheLineBreaksIsHisAndNotForSaleAgain) {
    options.startLevel = 9;
    ASSERT_NO_FATAL_FAILURE(Enter());
    auto& line = LayFaultyLine();
    AwaitServer();
    run->Tap(*Panels().GetPanel<MainMenuUiPanel>(UiPanel::MainMenu)->GetNewSlotItem()->Object().GetBelow<Button>());
    LoseAnswer(line, [&] { Tap("BuyKit"); });
    EXPECT_FALSE(Seen("KitPopup"));
    EXPECT_EQ(On<KitsList>("Kits").Items.size(), Profile().Kits().size() + 1) << "and the next for sale";

    GoTo(UiPanel::VisualCustomize);
    Tap("Cards/Crimson");
    LoseAnswer(line, [&] {
        Tap("Buy");
        Agree();
    });
    EXPECT_FALSE(Seen("Buy"));
    EXPECT_NE(Profile().Aircrafts().front()->SkinId(), 0) << "he wears it";
}

TEST_F(ChangedShop, AKitThatIsBeingBoughtIsForSaleNowhereElse) {
    options.startLevel = 9;
    ASSERT_NO_FATAL_FAILURE(Enter());
    auto& line = LayFaultyLine();
    AwaitServer();
    line.holdsAnswers = true;
    GoTo(UiPanel::SelectSlot);
    auto& kits = On<KitsList>("Kits");
    kits.OnItemClicked(*kits.Items.back());
    Tap("BuyKit");
    GoTo<MainMenuUiPanel>(UiPanel::MainMenu).GetNewSlotItem()->Object().GetBelow<Button>()->Click();
    EXPECT_FALSE(Seen("BuyKit"));
    line.holdsAnswers = false;
    ASSERT_TRUE(run->Frames([&] { return Profile().Kits().size() == 3; }));
    run->Wait(0.2f);
    EXPECT_EQ(On<KitsList>("Kits").Items.size(), 4u) << "three kits, and the next for sale";
}

TEST_F(ChangedShop, OfTwoPurchasesThatAreCutOffOnlyTheOneThatArrivedCounts) {
    options.startLevel = 3;
    ASSERT_NO_FATAL_FAILURE(Enter());
    const std::shared_ptr<Aircraft> finch = Profile().Aircrafts().front(), anvil = BuyAircraft(AnvilKey);
    ASSERT_TRUE(anvil);
    AwaitServer();
    auto& line = LayFaultyLine();
    AwaitServer();
    auto& shop = Get<ItemShopManager>();
    std::vector<int> bought;
    Tracked listener;
    shop.OnShopPurchase.Subscribe(&listener, [&](auto& purchase) { bought.push_back(purchase->ItemId); });
    const auto spark = *shop.GetMerchandise<Weapon>(SparkKey);
    LoseAnswer(line, [&] {
        shop.Buy(spark, finch->Id());
        ASSERT_TRUE(run->Frames([&] { return line.HasAnswer(); }));
        line.holdsCommands = true;
        shop.Buy(spark, anvil->Id());
    });
    EXPECT_EQ(bought, std::vector<int>{Profile().Weapons().back()->Id()});

    const ShopOffer& points = *Get<StaticServer>().UpgradePointsOffers().front();
    std::vector<int> packs;
    const auto buyPoints = [&](int count) {
        shop.BuyOffer(points, count, {&listener, [&, count](const std::shared_ptr<ShopPurchaseData>& confirmation) {
                                          if (confirmation) packs.push_back(count);
                                      }});
    };
    LoseAnswer(line, [&] {
        buyPoints(50);
        ASSERT_TRUE(run->Frames([&] { return line.HasAnswer(); }));
        line.holdsCommands = true;
        buyPoints(10);
    });
    EXPECT_EQ(packs, std::vector{50});
}

TEST_F(ChangedShop, AWeaponWhoseConfirmationIsLostGoesIntoTheSlotForWhichHeHasBoughtIt) {
    options.startLevel = 3;
    ASSERT_NO_FATAL_FAILURE(Enter());
    auto& line = LayFaultyLine();
    AwaitServer();
    GoTo(UiPanel::AircraftHangar);
    Tap("Slot4");
    ASSERT_TRUE(run->ComesTo(UiPanel::WeaponShop));
    Tap("Cards/Lance");
    LoseAnswer(line, [&] {
        Tap("Buy");
        Agree();
        Hangar().SelectedSlotId = "3";  // he has gone on
    });
    AwaitServer();
    const Aircraft& finch = *Profile().Aircrafts().front();
    ASSERT_TRUE(finch.GetWeapon("4"));
    EXPECT_EQ(finch.GetWeapon("4")->Name(), "Lance");
}

TEST_F(ChangedShop, PointsThatAreBoughtAsTheLineBreaksAreShownOnceItIsBack) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    auto& line = LayFaultyLine();
    AwaitServer();
    OpenBankTab("Points");
    LoseAnswer(line, [&] {
        Tap("PointPack");
        Agree();
    });
    EXPECT_TRUE(Panels().IsPanelOpenedNow(UiPanel::PopupReward));
}

TEST_F(ChangedShop, APrizeThatIsWonAsTheLineBreaksIsShownOnceItIsBack) {
    Change("shop.json", [](Server::Json& data) {
        const Server::Json prizes[] = {{{"soft", 700}, {"chance", 100}},
                                       {{"points", "Guns"}, {"count", 7}, {"chance", 100}},
                                       {{"item", "Sleet 12"}, {"chance", 100}}};
        for (size_t i = 0; i < std::size(prizes); ++i) data["chests"][i]["contents"] = Server::Json::array({prizes[i]});
    });
    Change("progress.json",
           [](Server::Json& data) { data["event"]["wheel"] = {{{"chest", "PremiumChest"}, {"chance", 100}}}; });
    ASSERT_NO_FATAL_FAILURE(Enter());
    auto& line = LayFaultyLine();
    AwaitServer();
    auto& table = Get<ChestsTable>();
    for (const std::string kind : {"StandartChest", "PremiumChest", "LegendaryChest"}) {
        SCOPED_TRACE(kind);
        Get<ItemShopManager>().BuyOffer(
            *table.GetChestOffer(**std::ranges::find(table.ChestsList(), kind, &ChestTemplate::Name)));
        AwaitServer();
        GoTo(UiPanel::Chest);
        Tap("Kinds/" + kind);
        run->Wait(0.5f);
        LoseAnswer(line, [&] { Tap("OpenChest"); });
        EXPECT_TRUE(run->Frames([&] { return Seen("Prize"); }, 0.1f));
        GoTo(UiPanel::MainMenu);
    }
    GoTo(UiPanel::Roulette);
    LoseAnswer(line, [&] {
        Tap("Spin");
        run->Frame();
        Tap("Agree");
    });
    EXPECT_TRUE(Panels().IsPanelOpenedNow(UiPanel::PopupReward));
}

TEST_F(ChangedShop, WhatHeGetsAsTheLineBreaksIsNotOfferedAgain) {
    options.startLevel = 3;
    ASSERT_NO_FATAL_FAILURE(Enter());
    ASSERT_TRUE(BuyAircraft(AnvilKey));
    auto& line = LayFaultyLine();
    AwaitServer();
    const auto expectOnlyOnce = [&](const char* button) {
        ASSERT_TRUE(run->Frames([&] { return Seen(button); })) << button;
        run->Wait(0.5f);
        LoseAnswer(line, [&] { Tap(button); });
        EXPECT_FALSE(Seen(button)) << button;
    };
    GoTo(UiPanel::Quests);
    expectOnlyOnce("Claim");
    GoTo(UiPanel::NotificationBoard);
    expectOnlyOnce("TakeNews");
    GoTo(UiPanel::AircraftHangar);
    Tap("Cards/Anvil");
    expectOnlyOnce("Select");

    GoTo<AircraftsShopPanel>(UiPanel::AircraftShop).SetOpenFromMenu(true);
    Tap("Cards/Lantern");
    Tap("Buy");
    Agree();
    ASSERT_TRUE(run->ComesTo(UiPanel::SelectSlot));
    expectOnlyOnce("Select");

    // It is bought, but that it comes into its slot isn't heard by him, or by the server.
    for (bool& holds : {std::ref(line.holdsAnswers), std::ref(line.holdsCommands)}) {
        GoTo<AircraftsShopPanel>(UiPanel::AircraftShop).SetOpenFromMenu(false);
        Tap("Cards/Anvil");
        const std::size_t before = Profile().Aircrafts().size();
        Tap("Buy");
        Agree();
        ASSERT_TRUE(run->Frames([&] { return Profile().Aircrafts().size() > before; }, 0.001f));
        holds = true;
        ASSERT_TRUE(run->Frames([&] { return line.HasAnswer() || line.HasCommand(); }));
        line.Cut();
        EXPECT_TRUE(run->ComesTo(UiPanel::AircraftHangar)) << "a lesson would wait for it for ever";
        EXPECT_GT(Profile().Aircrafts().back()->EquippedAt(), 0);
        CloseMessages();
    }

    GoTo(UiPanel::AircraftHangar);
    Tap("Slot1");
    ASSERT_TRUE(run->ComesTo(UiPanel::WeaponStorage));
    const std::string weapon = "Cards/" + Hangar().SelectedWeapon->ResourcesName();
    for (const std::string& choice : {std::string("Cards/NoWeapon"), weapon}) {
        Tap(choice);
        expectOnlyOnce("Equip");
        Tap(choice);
        EXPECT_FALSE(Seen("Equip")) << choice << " sits there, and a weapon would come out again";
    }
}

TEST_F(ChangedShop, OnABadLineASecondTapStillDoesNotUndoTheFirst) {
    options.startLevel = 3;
    ASSERT_NO_FATAL_FAILURE(Enter());
    auto& line = LayFaultyLine();
    AwaitServer();
    const auto isPainted = [&] { return Profile().Aircrafts().front()->SkinId() != 0; };
    GoTo(UiPanel::VisualCustomize);
    Tap("Cards/Crimson");
    Tap("Buy");
    Agree();
    ASSERT_TRUE(run->Frames(isPainted));
    for (const bool breaks : {false, true}) {
        for (const char* paint : {"Cards/NoSkin", "Cards/Crimson"}) {
            SCOPED_TRACE(std::string(paint) + (breaks ? ", and the line breaks" : ", and the answer is late"));
            const bool wasPainted = isPainted();
            line.holdsAnswers = true;
            Tap(paint);
            ASSERT_TRUE(run->Frames([&] { return line.HasAnswer(); }));
            if (breaks) {
                line.Cut();
                ASSERT_TRUE(run->Frames([&] { return Panels().IsPanelOpenedNow(UiPanel::PopupMessage); }));
                CloseMessages();
                ASSERT_NE(Get<VessikAccess>().State(), VessikConnectionState::Authorized);
            } else {
                run->Wait(12);
            }
            Tap(paint);
            line.holdsAnswers = false;
            for (int answers = 0; answers < 2; ++answers) AwaitServer();
            EXPECT_NE(isPainted(), wasPainted);
            EXPECT_FALSE(run->Popups().AnyActivePopups());
        }
    }

    line.holdsCommands = true;
    Tap("Cards/NoSkin");
    ASSERT_TRUE(run->Frames([&] { return line.HasCommand(); }));
    line.Refuse(VessikError::Unknown);
    EXPECT_NE(run->Message(), "");
    EXPECT_EQ(Read("Choice/Name"), "Crimson") << "which he still wears";
}

TEST_F(ChangedShop, WhileAChestOpensNoOtherOneDoes) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    auto& table = Get<ChestsTable>();
    for (const char* kind : {"PremiumChest", "LegendaryChest"})
        Get<ItemShopManager>().BuyOffer(
            *table.GetChestOffer(**std::ranges::find(table.ChestsList(), kind, &ChestTemplate::Name)));
    const auto owned = [this] {
        std::vector<int> keys;
        for (auto& chest : Profile().UnlimitedChests()) keys.push_back(chest->Id);
        return keys;
    };
    ASSERT_TRUE(run->Frames([&] { return owned().size() == 3; }));
    const std::vector<int> before = owned();

    auto& line = LayFaultyLine();
    AwaitServer();
    GoTo(UiPanel::Chest);
    line.holdsCommands = true;
    for (const char* kind : {"Kinds/StandartChest", "Kinds/PremiumChest"}) {
        Tap(kind);
        ASSERT_TRUE(run->Frames([&] { return Seen("OpenChest"); }));
        run->Wait(0.3f);
        Tap("OpenChest");
    }
    line.holdsCommands = false;
    AwaitServer();
    EXPECT_EQ(owned(), std::vector(before.begin() + 1, before.end()));
}

// ---- nothing to buy ----

TEST_F(ChangedShop, OffersThatExpireLeaveEveryListButNotTheReadersHands) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    auto expireSoon = [&] {
        AwaitServer();
        auto offer = std::make_shared<SpecialOffer>(*Get<OfferService>().GetCurrentPersonalOffers().at(0));
        offer->ExpirationDateSeconds = ServerUtcTime::Seconds() + 3;
        Get<DynamicServer>().PersonalOffersGranted({offer});
        run->Frame();
    };
    AwaitServer();
    const auto offers = Get<OfferService>().GetCurrentPersonalOffers();
    auto expiresIn = [&](const char* card) {
        Get<DynamicServer>().PersonalOffersGranted(offers);
        expireSoon();
        EXPECT_TRUE(Seen(card)) << card;
        run->Wait(4);
        EXPECT_FALSE(Seen(card)) << card;
    };
    expiresIn("OfferCard");
    GoTo(UiPanel::SpecialOffer);
    expiresIn("Offer");
    EXPECT_TRUE(Seen("NoOffers"));
    OpenBankTab("Bundles");
    expiresIn("Offer");
    EXPECT_TRUE(Seen("NoOffers"));

    expireSoon();
    Tap("Details");
    run->Wait(4);
    ASSERT_EQ(Panels().CurrentState(), UiPanel::OfferInfo);
    EXPECT_EQ(Read("TimeLeft").find_first_of("-123456789"), std::string::npos);
    const int credits = Profile().Soft();
    Tap("BuyShown");
    Agree();
    EXPECT_TRUE(run->ComesTo(UiPanel::Bank));
    AwaitServer();
    EXPECT_GT(Profile().Soft(), credits);
}

TEST_F(ChangedShop, WithNothingOnSaleEveryPageSaysSoAndShowsNoCard) {
    Change("shop.json", [](Server::Json& data) {
        for (const char* list : {"bank", "special_offers", "event_points"}) data[list].clear();
        for (Server::Json& chest : data["chests"]) chest.erase("price");
    });
    Change("upgrades.json", [](Server::Json& data) {
        for (Server::Json& points : data["points"]) points.erase("price");
    });
    Change("progress.json", [](Server::Json& data) { data["adverts"]["placements"].clear(); });
    ASSERT_NO_FATAL_FAILURE(Enter());
    AwaitServer();
    EXPECT_FALSE(Seen("Carousel"));
    EXPECT_FALSE(Seen("Advert"));

    auto expectEmpty = [&](const std::string& page) {
        ASSERT_TRUE(Seen(page)) << page;
        EXPECT_TRUE(Seen(page)->GetAllBelow<Button>().empty()) << page;
        EXPECT_TRUE(Seen("NoOffers")) << page;
    };
    for (const char* tab : {"Gold", "Credits", "Points", "Chests", "Bundles", "Aircraft", "Weapons", "Supplies"}) {
        OpenBankTab(tab);
        expectEmpty(std::string("Pages/") + tab);
    }
    GoTo(UiPanel::SpecialOffer);
    expectEmpty("Scroll");
    GoTo(UiPanel::Roulette);
    Tap("MorePoints");
    run->Wait(0.3f);
    expectEmpty("PointsShop");
    EXPECT_FALSE(run->log.Has(LogLevel::Error, ""));
}

}  // namespace
}  // namespace Corvane::Falvora
