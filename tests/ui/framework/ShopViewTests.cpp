#include "tests/TestGame.h"
#include "tests/data/TestItems.h"
#include "ui/framework/ShopViewSettings.h"
#include "ui/framework/SkinOrderConfig.h"
#include "ui/framework/WeaponUiUtilities.h"

namespace Corvane::Falvora {
namespace {

TEST_F(GameTest, ShopPicturesAreFoundByTheirNames) {
    auto settings = GameAssets().Load<ShopViewSettings>("settings/ShopViewSettings");
    ASSERT_TRUE(settings);
    auto name = [](const SpriteRef& picture) { return picture ? picture->name : "none"; };
    for (int round = 0; round < 2; ++round) {  // also when another picture was asked for in between
        EXPECT_EQ(name(settings->GetShopIcon("soft")), "Soft");
        EXPECT_EQ(name(settings->GetShopIcon("No such item")), "Placeholder");
        EXPECT_EQ(name(settings->GetShopIcon("Soft")), "Soft");
    }
    EXPECT_EQ(name(settings->GetSpecialShopIcon("no such offer", "Hard")), "Hard");
    EXPECT_EQ(name(settings->GetChestsIcon("TutorialChest")), "StandartChest");
    EXPECT_EQ(name(settings->GetChestsIcon("No such chest")), "none");
    EXPECT_EQ(name(settings->GetUpgradePointsCurrencyIcon("Guns")), "GunsCurrency");
    EXPECT_EQ(name(settings->GetShopIcon("Finch_Crimson")), "Crimson");
    EXPECT_EQ(name(settings->GetShopIcon("Finch_Tartan")), "Placeholder");
}

struct OrderedPictures {
    static void Describe(Type<OrderedPictures>& type) { type.Fields<&OrderedPictures::cosmetics>(); }
    PictureList cosmetics;
};

TEST_F(GameTest, PicturesKeepTheOrderOfTheirListAndCosmeticsTheirCase) {
    OrderedPictures list;
    FieldReader reader(&GameAssets(), "test");
    list.cosmetics.ReadFrom("ui/weapons/HeavyMissile, ui/weapons/Cannon", reader);
    EXPECT_EQ(list.cosmetics.At(0)->name, "HeavyMissile");
    EXPECT_FALSE(list.cosmetics.At(2));
    EXPECT_FALSE(list.cosmetics.At(-1));
    EXPECT_TRUE(list.cosmetics.Find("cannon"));
    EXPECT_FALSE(list.cosmetics.Find("cannon", PictureList::Case::Counts));
    EXPECT_THROW(list.cosmetics.ReadFrom("ui/weapons/Canon", reader), AssetError);
}

TEST_F(GameTest, TheGameAsksBeforeAPurchase) {
    ShopViewSettings settings;
    ShopOffer offer;
    offer.Price = 50;
    EXPECT_EQ(settings.GetShopRequestString("flares", offer, 3),
              "Do you want to buy flares for <color='#f3b52f'>150</color> <color='#f3b52f'>credits</color>?");
    offer.Price = 2'000'000'000;
    offer.Currency = ShopCurrency::Pvp;
    EXPECT_EQ(settings.GetShopRequestString("a moon", offer, 3), "Do you want to buy a moon for 6000000000 ?");
}

TEST(SkinOrder, UnlistedSkinsComeLast) {
    SkinOrderConfig order;
    FieldReader reader(nullptr, "test");
    Element element;
    element.attributes = {{"skinOrderData", "Crimson, Arctic"}};
    ReadFields(TypeOf<SkinOrderConfig>(), &order, element, reader);
    EXPECT_EQ(order.GetSkinOrder("Arctic"), 1);
    EXPECT_EQ(order.GetSkinOrder("Moss"), 2147483647);
}

TEST(WeaponTags, TellHowItFindsWhichTargets) {
    auto tags = [](WeaponType type, ProjectileBehaviourType behaviour, LaunchType launch, bool needsLock) {
        auto data = std::make_shared<WeaponStaticData>();
        data->Type = type;
        data->Behaviour = behaviour;
        data->LaunchType = launch;
        data->LockRequired = needsLock;
        std::string all;
        for (std::string_view tag : WeaponUiUtilities::GetTagsFor(
                 Weapon(data, std::make_shared<WeaponData>(data, std::make_shared<RawProfileItemData>())))) {
            EXPECT_TRUE(Localization::Current().Find(tag)) << tag;
            all += std::string(tag) + " ";
        }
        return all;
    };
    Localization texts("assets/texts");
    using enum ProjectileBehaviourType;
    EXPECT_EQ(tags(WeaponType::Cannon, Rocket, LaunchType::Forward, true), "DESC_GUIDANCE_HAND DESC_ANY_TARGETS ");
    EXPECT_EQ(tags(WeaponType::Light, Missile, LaunchType::Forward, true),
              "DESC_GUIDANCE DESC_ANY_TARGETS DESC_GUIDANCE_HAND ");
    EXPECT_EQ(tags(WeaponType::Heavy, Rocket, LaunchType::Forward, false), "DESC_NO_GUIDANCE DESC_ONLY_GROUND ");
    EXPECT_EQ(tags(WeaponType::Heavy, Bomb, LaunchType::FreeFall, false), "DESC_ONLY_GROUND ");
}

}  // namespace
}  // namespace Corvane::Falvora
