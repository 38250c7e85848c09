#include <gtest/gtest.h>

#include "core/json/JsonMappingExtension.h"
#include "data/shop/IBilling.h"
#include "data/shop/ShopCurrencyMethods.h"
#include "data/shop/SpecialOffer.h"
#include "engine/keeping/Localization.h"
#include "services/shop/ShopOfferMethods.h"
#include "tests/data/GameServerTest.h"

namespace Corvane::Falvora {

namespace {

/// Sells everything at a euro for ten units.
class EuroBilling : public IBilling {
public:
    explicit EuroBilling(std::initializer_list<std::pair<InAppType, int>> offers) {
        for (auto [type, value] : offers) {
            InAppOffer offer;
            offer.Key = int(list.size());
            offer.Type = type;
            offer.Value = value;
            list.push_back(std::make_shared<InAppOffer>(offer));
        }
    }
    IStore::State State() const override { return IStore::State::Initialized; }
    const std::vector<std::shared_ptr<const InAppOffer>>& Offers() const override { return list; }
    bool HasMarketData(const std::string&) const override { return true; }
    IBillingMarketItem GetMarketData(const InAppOffer& offer) const override {
        return {offer.Value * 100000LL, offer.Value / 10.0, "EUR"};
    }
    void Buy(const InAppOffer&, int) override {}

    std::vector<std::shared_ptr<const InAppOffer>> list;
};

/// The player has 900 credits and 300 in gold.
class Purchase : public GameServerTest, public Tracked, public IPopups {
protected:
    void Show(UiPanel, const std::string&, const std::string& text, Callback<> onAgree, Callback<>, const std::string&,
              bool) override {
        outcome = text;
        agree = onAgree;
    }
    std::string Try(int price, ShopCurrency currency, int count = 1) {
        ShopOffer offer;
        offer.Price = price;
        offer.Currency = currency;
        ShopOfferMethods::TryBuyOffer(offer, profile, *this, view,
                                      {this, [this](ShopCurrency wanted) { outcome = "bank " + EnumToText(wanted); }},
                                      {this, [this] { outcome = "bought"; }}, "a kit", count);
        return outcome;
    }

    ShopViewSettings view;
    std::string outcome;
    Callback<> agree;
};

}  // namespace

TEST_F(Purchase, AsksBeforeItSells) {
    Localization texts("assets/texts");
    SignIn();
    EXPECT_EQ(Try(301, ShopCurrency::Hard), "bank Hard");
    EXPECT_EQ(Try(301, ShopCurrency::Soft, 3), "bank Soft");
    EXPECT_EQ(Try(1, ShopCurrency::Pvp), "bank Pvp");
    EXPECT_TRUE(Try(300, ShopCurrency::Soft, 3).starts_with("Do you want to buy a kit for ")) << outcome;
    agree();
    EXPECT_EQ(outcome, "bought");

    Try(300, ShopCurrency::Hard);
    Say("UpdateProfile", ProfileMessage({{"hard_money", 299}}));
    agree();
    EXPECT_EQ(outcome, "bank Hard") << "something that he had bought before was delivered late";
}

TEST(Shop, PricesBeforeTheDiscount) {
    struct {
        int price;
        float discount;
        int before;
    } cases[] = {{75, 25, 100},
                 {75, 0, 75},
                 {75, 100, 75},
                 {75, 150, 75},
                 {2000000000, 99, 2000000000},
                 {-2000000000, 99, -2000000000},
                 {10, 33, 14}};
    for (auto& one : cases) {
        ShopOffer offer;
        offer.Price = one.price;
        offer.Discount = one.discount;
        EXPECT_EQ(offer.PriceWithoutDiscount(), one.before) << one.price << " " << one.discount;
    }
    EXPECT_EQ(ShopCurrencyMethods::ToCurrencyString(0), "UIPurchaseFree");
    EXPECT_EQ(ShopCurrencyMethods::ToCurrencyString(1234567), "1234 567");
}

TEST(Shop, OffersAreFoundInTheCatalogue) {
    using enum InAppType;
    EuroBilling billing{{Hard, 500}, {Hard, 100}, {Hard, 100}, {Offer, 4}, {ItemPack, 4}, {Hard, 300}};
    EXPECT_EQ(BillingExtensions::FindSpecialOffer(billing, 4)->Key, 3);
    EXPECT_EQ(BillingExtensions::FindItemPackOffer(billing, 4)->Key, 4);
    EXPECT_EQ(BillingExtensions::FindFirstOfferOf(billing, Hard)->Key, 1);
    EXPECT_EQ(BillingExtensions::FindOfferWithNearestPrice(billing, Hard, 200)->Value, 300) << "the later of two";
    EXPECT_EQ(BillingExtensions::FindOfferWithNearestPrice(billing, Hard, 120)->Key, 2);
    EXPECT_FLOAT_EQ(BillingExtensions::GetCourseOf(billing, Hard), 0.1f);
    EXPECT_EQ(BillingExtensions::GetCourseOf(billing, Soft), 0);
    EXPECT_FALSE(BillingExtensions::ContainsItemPackOffer(billing, 5));
    EXPECT_FALSE(BillingExtensions::TryGetDirectPurchaseOffer(billing, 4));
    try {
        BillingExtensions::FindSpecialOffer(billing, 9);
        FAIL();
    } catch (const InvalidOperationError& error) {
        EXPECT_STREQ(error.what(), "Special offer with key 9 not found.");
    }

    auto offer = JsonMappingExtension::Deserialize<SpecialOffer>(
        R"({"key": 4, "exp_date": 4102444800, "reward": [{"reward_type": 4, "value": 1, "count": 1}]})");
    EXPECT_EQ(offer.GetPrice(billing), 0.4);
    EXPECT_EQ(offer.GetTypeOrtder(), 1);
    EXPECT_EQ(offer.ExpirationDate().ToUnixSeconds(), 4102444800);
    EXPECT_EQ(SpecialOffer().GetTypeOrtder(), 3);
}

TEST(Shop, PricesBearTheSignOfTheirCurrency) {
    for (auto [code, label] : {std::pair{"GBP", "£4.99"}, {"EUR", "4.99€"}, {"BRL", "R$ 4.99"}, {"CHF", "4.99 CHF"}}) {
        EXPECT_EQ(BillingExtensions::GetPriceLabel({4990000, 4.99, code}), label);
    }
}

}  // namespace Corvane::Falvora
