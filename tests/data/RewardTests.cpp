#include "core/json/JsonMappingExtension.h"
#include "data/rewards/DailyReward.h"
#include "data/rewards/RatityMethods.h"
#include "data/rewards/RewardTypeMethods.h"
#include "engine/keeping/Localization.h"
#include "tests/data/TestItems.h"

namespace Corvane::Falvora {

namespace {

/// The list and the name in it.
std::string TextOf(const RewardTypeMethods::IconName& icon) {
    const char* lists[] = {"", "shop ", "offer ", "chest ", "cosmetics ", "points "};
    return lists[int(icon.list)] + icon.offerName + (icon.offerName.empty() ? "" : " ") + icon.name;
}

/// Tells what it was asked for.
struct DollNames {
    void LoadDoll(int currency, const RewardTypeMethods::DollCallback&) {
        asked = "currency " + std::to_string(currency);
    }
    void LoadDoll(const Chest& chest, const RewardTypeMethods::DollCallback&) { asked = chest.Name(); }
    void LoadDoll(const Weapon& weapon, const RewardTypeMethods::DollCallback&) { asked = weapon.PrefabPath; }
    void LoadDoll(const Aircraft& aircraft, const RewardTypeMethods::DollCallback&) { asked = aircraft.PrefabPath; }
    std::string asked;
};

Reward ItemReward(int key) {
    Reward reward(RewardType::Item, 0);
    reward.ItemData.emplace(key);
    return reward;
}

/// Tables that know two chests.
class RewardTest : public testing::Test {
protected:
    RewardTest() {
        auto chest = std::make_shared<ChestTemplate>();
        chest->Key = 3;
        chest->Name = "GoldChest";
        tables.data.gameData.ChestTemplates.push_back(chest);
        tables.Initialize();
    }
    TestTables tables;
};

}  // namespace

TEST_F(RewardTest, AreReadWithAndWithoutAnItem) {
    auto list = JsonMappingExtension::Deserialize<RewardList>(R"([
        {"reward_type": 0, "value": 500, "count": 0},
        {"reward_type": 4, "value": 3, "count": 2, "meta": []},
        {"reward_type": 9, "value": 0, "count": 1, "action_type": 5, "compensation_hard": 7,
         "meta": {"item_object_key": 2, "count": 1, "upgrades": [1], "slots": [{"item_object_key": 4, "count": 1,
                                                                                "upgrades": []}]}}])");
    struct {
        int count, type;
        bool hasItem;
    } expected[] = {{500, 0, false}, {2, 3, false}, {1, 2, true}};
    for (int i = 0; i < 3; i++) {
        EXPECT_EQ(list[i]->CountValue(), expected[i].count);
        EXPECT_EQ(list[i]->TypeValue(), expected[i].type);
        EXPECT_EQ(list[i]->ItemData.has_value(), expected[i].hasItem);
    }
    EXPECT_EQ(list[2]->ItemData->Slots[0].ItemKey, 4);
    EXPECT_EQ(list[2]->Source, RewardSource::LevelUp);
    EXPECT_THROW(JsonMappingExtension::Deserialize<Reward>(R"({"reward_type": 0, "value": 1})"), Error);
    auto day =
        JsonMappingExtension::Deserialize<DailyReward>(R"({"reward_type": 1, "value": 5, "count": 0, "day": 3})");
    EXPECT_EQ(day.Day * 100 + day.CountValue(), 305);
}

TEST_F(RewardTest, OfOneKindAddUp) {
    using enum RewardType;
    struct {
        Reward reward, other;
        int count;
    } cases[] = {{{Soft, 0, 100}, {Soft, 0, 250}, 350},
                 {{Soft, 0, INT_MAX}, {Soft, 0, 250}, INT_MAX},
                 {{Soft, 0, 100}, {Hard, 0, 250}, 100},
                 {{Chest, 1, 3}, {Chest, 1, 3}, 1},
                 {{UpgradePoints, 5, 2}, {UpgradePoints, 4, 2}, 9},
                 {{UpgradePoints, 5, 2}, {UpgradePoints, 4, 1}, 5}};
    for (auto& one : cases) {
        one.reward.MergeReward(one.other);
        EXPECT_EQ(one.reward.CountValue(), one.count);
    }
    EXPECT_TRUE(ItemReward(2).IsSame(ItemReward(2)));
    EXPECT_FALSE(ItemReward(2).IsSame(ItemReward(3)));
    EXPECT_FALSE(ItemReward(2).IsSame(Reward(Item, 0)));
}

TEST_F(RewardTest, HaveNamesPicturesAndModels) {
    using enum RewardType;
    DollNames dolls;
    InAppOffer offer;
    offer.InappId = "bundle";
    Reward skin = ItemReward(4), aircraft = ItemReward(1), weapon = ItemReward(2);
    struct {
        Reward reward;
        std::string name, title, text, icon, special, inOffer, doll;
    } cases[] = {
        {{Soft, 0, 5},
         "Rewards/Soft",
         "Hints/credit_title",
         "Hints/credit_descr",
         "shop Soft",
         "shop Soft",
         "shop Soft",
         "currency 0"},
        {{Chest, 1, 3},
         "Chests/GoldChest",
         "Hints/GoldChest_title",
         "Hints/GoldChest_descr",
         "chest GoldChest",
         "chest GoldChest",
         "chest GoldChest",
         "GoldChest"},
        {{UpgradePoints, 1, 7},
         "Rewards/UpgradePoints",
         "Hints/upgrade_Planes_title",
         "Hints/upgrade_Planes_descr",
         "points Planes",
         "points Planes",
         "points Planes",
         ""},
        {{EventPoints, 0, 1},
         "Hints/EventPointTitle",
         "Hints/EventPointTitle",
         "Hints/EventPointDescr",
         "shop EventPoints",
         "shop EventPointsSpecial",
         "",
         ""},
        {{QuestPoints, 1},
         "Rewards/QuestPoints",
         "Hints/QuestPointTitle",
         "Hints/QuestPointDescr",
         "shop QuestPoints",
         "",
         "",
         ""},
        {{RewardMultiply, 1},
         "Rewards/RewardMultiply",
         "Hints/multiply_title",
         "Hints/multiply_descr",
         "shop duplication",
         "",
         "",
         ""},
        {{RewardType(99), 1}, "Hints/_title", "Hints/_title", "Hints/_descr", "", "", "", ""},
        {{Chest, 1, 77}, "Rewards/Chest", "Hints/_title", "Hints/_descr", "", "", "", ""},
        {skin, "Finch: Cosmetics/Crimson", "Finch: Cosmetics/Crimson", "Hints/CrimsonDesc", "shop Finch_Crimson",
         "cosmetics Crimson", "cosmetics Crimson", ""},
        {aircraft, "Finch", "Finch", "Items/FinchLongDesc", "shop Finch", "shop Finch", "offer bundle Finch",
         "Dolls/Planes/Finch"},
        {weapon, "Hail", "Hail", "Hints/HailDesc", "shop Hail", "shop Hail", "shop Hail", "Dolls/Weapons/Hail"},
    };
    for (auto& one : cases) {
        auto type = one.reward.RewardType;
        int id = one.reward.TypeValue();
        dolls.asked.clear();
        EXPECT_EQ(RewardTypeMethods::GetLocalizedName(type, id, tables.manager), one.name);
        EXPECT_EQ(RewardTypeMethods::GetHintTitle(one.reward, tables.manager), one.title);
        EXPECT_EQ(RewardTypeMethods::GetHintText(one.reward, tables.manager), one.text);
        EXPECT_EQ(TextOf(RewardTypeMethods::GetIconName(type, id, tables.manager)), one.icon);
        EXPECT_EQ(TextOf(RewardTypeMethods::GetSpecialIconName(type, id, tables.manager)), one.special);
        EXPECT_EQ(TextOf(RewardTypeMethods::GetSpecialIconName(type, id, tables.manager, offer)), one.inOffer);
        if (type == UpgradePoints) continue;
        RewardTypeMethods::GetDoll(one.reward, dolls, tables.manager, {});
        EXPECT_EQ(dolls.asked, one.doll);
    }
    EXPECT_EQ(RewardTypeMethods::GetRarity(Item, 4, tables.manager), Rarity::Premium);
    EXPECT_EQ(RewardTypeMethods::GetRarity(Experience, 0, tables.manager), Rarity::Unique);
    EXPECT_EQ(RewardTypeMethods::GetItemType(weapon, tables.manager), OfferItemType::Weapon);
    EXPECT_FALSE(RewardTypeMethods::HasDoll(skin, tables.manager));
    EXPECT_EQ(RatityMethods::GetLocalizedString(Rarity::Legemdary), "RarityLegendary");
    EXPECT_EQ(RatityMethods::GetSpriteColorChests(Rarity(7)), Color());

    const Localization arabic("assets/texts", "ar");
    EXPECT_EQ(RewardTypeMethods::GetHintTitle(skin, tables.manager), "\u200FFinch: قرمزي") << "read from the right";
}

}  // namespace Corvane::Falvora
