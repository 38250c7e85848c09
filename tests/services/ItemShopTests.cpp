#include "data/DynamicServer.h"
#include "services/shop/ItemShopManager.h"
#include "tests/services/MetaGameTest.h"

namespace Corvane::Falvora {

class ItemShopTest : public MetaGameTest {
protected:
    ItemShopTest() { SignIn(); }

    /// Sells an item of the catalogue.
    ShopOffer& Add(int key, int item, int price) {
        auto content = std::make_shared<OfferData>();
        content->RewardKey = 100 + key;
        content->ItemKey = item;
        tables.data.gameData.ItemOffersData.push_back(content);
        auto offer = std::make_shared<ShopOffer>();
        offer->Key = key;
        offer->ItemKey = content->RewardKey;
        offer->Price = price;
        tables.data.itemShopOffers.push_back(offer);
        return *offer;
    }
    /// Once all offers are there.
    ItemShopManager& Open() {
        Get<ShopOfferTable>().Initialize();
        return Get<ItemShopManager>();
    }
    void Confirm(int key) {
        Answer("ShopPurchase", FormatText(R"({{"key":{0},"price":1,"price_type":0,"item_key":1,"opt_value":0,)", key) +
                                   R"("required_key":0,"created_item_id":40})");
    }
};

TEST_F(ItemShopTest, KnowsWhatIsOnSaleAndWhichKitComesNext) {
    Add(1, 2, 10).IsHidden = true;
    Add(2, 2, 20);
    Add(3, 3, 30);
    Add(4, 1, 40);
    Add(5, 23, 60);
    Add(6, 23, 50).RequiredLevel = 1;
    Add(7, 23, 50);
    Add(8, 23, 50).Currency = ShopCurrency::Hard;
    Add(9, 4, 5);
    Add(10, 5, 5);
    auto& shop = Open();

    auto weapons = shop.GetAllWeaponMerchandises({2});
    ASSERT_EQ(weapons.size(), 1u);
    EXPECT_EQ(weapons[0].Offer->Key, 2) << "the first is hidden";
    EXPECT_EQ(weapons[0].Item->Name(), "Hail");
    EXPECT_EQ(shop.GetOfferById(1)->Price, 10);
    EXPECT_EQ(shop.GetOfferById(11), nullptr);
    EXPECT_EQ(shop.GetAllAircraftMerchandises().at(0).Offer->Key, 4);
    EXPECT_EQ(shop.GetMerchandise<Cosmetic>(4)->Item->Name(), "Crimson");
    EXPECT_FALSE(shop.GetMerchandise<Weapon>(20)) << "not on sale";
    LogCapture log;
    EXPECT_FALSE(shop.GetMerchandise<ItemModel>(5));
    EXPECT_TRUE(log.Has(LogLevel::Error, "Unexpected tableId: Traps"));

    // He owns one kit, so that the second is next: by level, currency, price and key the kits are 7, 5, 8, 6.
    EXPECT_EQ(shop.GetActualKitMerchandise()->Offer->Key, 5);
}

TEST_F(ItemShopTest, TellsOfItsOwnPurchasesOnceTheyAreConfirmed) {
    ShopOffer weapon = Add(3, 3, 30);
    auto& shop = Open();
    std::vector<int> bought;
    shop.OnShopPurchase.Subscribe(&shop, [&](auto& data) { bought.push_back(data->OfferId); });
    Confirm(3);
    EXPECT_TRUE(bought.empty()) << "somebody else's";

    shop.BuyOffer(weapon);
    shop.BuyOffer(weapon, 10);
    EXPECT_EQ(Commands(), (std::vector<std::string>{R"({"controller":"ShopBuy","params":{"key":3}})",
                                                    R"({"controller":"ShopBuy","params":{"key":3,"meta":10}})"}));
    for (int i = 0; i < 3; ++i) Confirm(3);
    EXPECT_EQ(bought, (std::vector{3, 3}));
    EXPECT_EQ(platform.record.Count("weapon_purchase type=weapon item_id=Spark price=30 currency=Soft"), 2);
}

TEST_F(ItemShopTest, ARefusalIsForWhatWasBoughtLastThoughAnEarlierPurchaseWasPressedTwice) {
    ShopOffer weapon = Add(3, 3, 30), other = Add(4, 2, 30);
    auto& shop = Open();
    std::vector<std::string> ended;
    const auto buy = [&](const ShopOffer& offer, std::optional<int> meta) {
        shop.BuyOffer(offer, meta, {&shop, [&, key = offer.Key](const std::shared_ptr<ShopPurchaseData>& confirmation) {
                                        ended.push_back(std::to_string(key) + (confirmation ? " bought" : " not"));
                                    }});
    };
    for (int press = 0; press < 2; ++press) buy(weapon, 10);
    EXPECT_TRUE(shop.IsBuying(weapon, 10));
    EXPECT_FALSE(shop.IsBuying(weapon));
    Confirm(3);  // once, as the second press isn't sent
    buy(other, {});
    Answer("error", R"({"status":)" + std::to_string(int(VessikError::CannotPurchase)) + "}");
    EXPECT_EQ(ended, (std::vector<std::string>{"3 bought", "3 not", "4 not"}));
}

}  // namespace Corvane::Falvora
