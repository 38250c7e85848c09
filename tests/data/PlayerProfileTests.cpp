#include "data/profile/PlayerProfile.h"

#include "core/ServerUtcTime.h"
#include "core/settings/PlayerPreferences.h"
#include "tests/data/GameServerTest.h"

namespace Corvane::Falvora {

using PlayerProfileTest = GameServerTest;

TEST_F(PlayerProfileTest, JoinsTheServersItemsToModelsThatStay) {
    Say("UpdateProfile", ProfileMessage());
    EXPECT_FALSE(profile.Initialized());
    profile.Initialize();
    EXPECT_TRUE(profile.Initialized());
    EXPECT_EQ(profile.TotalPlayCount(), 2);
    EXPECT_EQ(profile.UpgradePointsCount(1), 40);
    EXPECT_EQ(profile.UnlimitedChests().size(), 1u);

    auto aircraft = profile.Aircrafts().at(0);
    auto weapon = aircraft->Weapons["1"];
    EXPECT_EQ(profile.Kits().at(0)->Aircraft, aircraft);
    EXPECT_EQ(weapon, profile.Weapons().at(0));
    EXPECT_EQ(aircraft->Cosmetics["Skin"], profile.Cosmetics().at(0));
    EXPECT_EQ(aircraft->Hitpoints(), 1100);
    ASSERT_EQ(profile.Traps().size(), 1u) << "everybody has one";
    EXPECT_EQ(aircraft->Trap, profile.Traps().at(0));
    EXPECT_EQ(profile.GetWeaponParent(*weapon), aircraft);
    EXPECT_EQ(profile.GetWeaponParent(99), nullptr);
    EXPECT_TRUE(profile.CheckReadyForBattle(false));

    // The next profile brings an upgrade, an item of another kind and an aircraft that is equipped nowhere.
    Json items = Json::Parse(ProfileMessage())["items"];
    Json upgraded = items[1], stray = items[2], odd = items[3];
    upgraded.Set("upgrades", Json::Array({2, 0}));
    stray.Set("id", 30).Set("equipped", true);
    Json changed = Json::Array({items[0], upgraded, stray});
    for (int key : {21, 20, 4711}) changed.Add(odd.Set("id", key).Set("item_key", key));
    LogCapture log;
    for (int i = 0; i < 2; i++) Say("UpdateProfile", ProfileMessage({{"items", changed}}));
    EXPECT_EQ(profile.Aircrafts().at(0), aircraft);
    EXPECT_EQ(aircraft->Hitpoints(), 1300);
    EXPECT_EQ(profile.Aircrafts().size(), 3u) << "what is gone stays, too";
    EXPECT_EQ(log.Count(LogLevel::Information), 4);
    EXPECT_TRUE(log.Has(LogLevel::Information, "Unexpected table id: AirDefence"));
    EXPECT_TRUE(log.Has(LogLevel::Information, "Unexpected table id: None"));
    EXPECT_EQ(Commands(),
              (std::vector<std::string>{R"({"controller":"RouletteItems"})",
                                        R"({"controller":"UserItemSetEquipped","params":{"id":30,"status":false}})"}));
}

TEST_F(PlayerProfileTest, ChangedItemsStayChangedWhenTheLevelRises) {
    SignIn();
    auto aircraft = profile.Aircrafts().at(0);
    auto item = [](int id, int key, const char* slots, const char* upgrades) {
        return FormatText(R"({"id":{0},"item_key":{1},"count":1,"slots":{2},"upgrades":{3},"equipped":true,)", id, key,
                          slots, upgrades) +
               R"("equipped_in":5,"locked_on":0})";
    };
    Say("UpdateUserItems", "[" + item(10, 1, "[12,13,0,0,0]", "[2]") + "]");
    EXPECT_EQ(aircraft->Weapons["1"], nullptr);
    EXPECT_EQ(aircraft->Hitpoints(), 1300);

    int level = 0;
    profile.OnUpdated.Subscribe(&profile, [&] { level = profile.Level(); });
    Say("LevelUp", R"({"level":4,"experience":0,"experience_needed":300})");
    EXPECT_EQ(level, 4);
    EXPECT_EQ(aircraft->Weapons["1"], nullptr);
    EXPECT_EQ(aircraft->Hitpoints(), 1300);
    Say("LevelUp", R"({"level":5,"experience":0,"experience_needed":300})");
    EXPECT_EQ(world.preferences.GetInt("LEVEL_UPDATED_STORAGE_LEY"), 4);
    EXPECT_EQ(world.preferences.GetInt("LEVEL_UPD_BEGIN_STORAGE_LEY"), 5);

    LogCapture log;
    Say("UpdateUserItems",
        "[" + item(1, 5, "[]", "[]") + "," + item(2, 4711, "[]", "[]") + "," + item(99, 3, "[]", "[]") + "]");
    EXPECT_TRUE(log.Has(LogLevel::Error, "Dynamic data update not implemented"));
    EXPECT_TRUE(log.Has(LogLevel::Error, "Unexpected table id: None"));
    EXPECT_TRUE(log.Has(LogLevel::Error, "The player has no item 99"));
}

TEST_F(PlayerProfileTest, ANewLevelIsAnnouncedOnlyToWhomeverHasReachedIt) {
    SignIn();
    Say("LevelUp", R"({"level":9,"experience":0,"experience_needed":300})");
    EXPECT_EQ(profile.NewLevel(), 9);
    Say("UpdateProfile", ProfileMessage({{"id", 501}}));
    EXPECT_EQ(profile.NewLevel(), std::nullopt) << "it was somebody else on this device";
    Say("LevelUp", R"({"level":4,"experience":0,"experience_needed":300})");
    EXPECT_EQ(profile.NewLevel(), 4);
}

TEST_F(PlayerProfileTest, KnowsWhatThePlayerCanPay) {
    SignIn();
    ShopOffer offer;
    offer.Price = 100;
    offer.Currency = ShopCurrency::Hard;
    EXPECT_TRUE(profile.HasMoney(offer, 3));
    EXPECT_FALSE(profile.HasMoney(offer, 4));
    EXPECT_TRUE(profile.HasMoney(offer, 0));
    EXPECT_FALSE(profile.HasMoney(offer, 100'000'000)) << "beyond 32 bits";
    offer.Currency = ShopCurrency::Pvp;
    EXPECT_FALSE(profile.HasMoney(offer));
    LogCapture log;
    offer.Currency = static_cast<ShopCurrency>(8);
    EXPECT_FALSE(profile.HasMoney(offer));
    EXPECT_TRUE(log.Has(LogLevel::Error, "Unexpected currency: 8"));

    profile.UpgradeSuccess(1, 15);
    profile.UpgradeSuccess(2, 15);
    profile.UpdateProfile();
    EXPECT_EQ(profile.UpgradePointsCount(1), 25);
    EXPECT_EQ(profile.UpgradePointsCount(2), 0);
}

TEST_F(PlayerProfileTest, KeepsTheChosenKitAndTheDaysOfRewards) {
    SignIn();
    EXPECT_EQ(profile.SelectedKitId(), 5);
    server.SelectKit(6);
    EXPECT_EQ(profile.SelectedKitId(), 6);
    profile.UpdateProfile();
    EXPECT_EQ(profile.SelectedKitId(), 5) << "there is no such kit";
    EXPECT_EQ(world.preferences.GetInt(PlayerPreferences::SELECTED_KIT), 6);
    Say("UpdateProfile", ProfileMessage({{"items", Json::Array()}}));
    EXPECT_EQ(profile.SelectedKitId(), 0);

    EXPECT_FALSE(profile.CheckDaily());
    Say("DailyBonus", "2");
    EXPECT_TRUE(profile.CheckDaily());
    world.preferences.SetInt(PlayerPreferences::DAILY_REWARD_DAY, 2);
    EXPECT_FALSE(profile.CheckDaily());
    Say("DailyBonus", "3");
    profile.CollectDaily(3);
    EXPECT_FALSE(profile.CheckDaily());
    Commands();
    Say("UpdateProfile", ProfileMessage({{"id", 501}}));
    Say("DailyBonus", "3");
    EXPECT_TRUE(profile.CheckDaily()) << "somebody else has seen his";
    EXPECT_TRUE(Commands().empty()) << "and he hasn't collected anything";

    int64_t soon = ServerUtcTime::Seconds() + 1;
    Say("UpdateProfile",
        ProfileMessage({{"premium_date", soon}, {"experiments", Json::Parse(R"([{"name":"a","group":"B"}])")}}));
    EXPECT_TRUE(profile.HasPremium());
    world.Frame(1);
    EXPECT_FALSE(profile.HasPremium());
    EXPECT_EQ(profile.TryGetExperiment("a")->Group, "B");
    EXPECT_EQ(profile.TryGetExperiment("b"), nullptr);
}

}  // namespace Corvane::Falvora
