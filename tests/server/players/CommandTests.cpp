#include <fstream>
#include <map>
#include <set>

#include "server/Server.h"
#include "server/players/Hangar.h"
#include "server/players/Profile.h"
#include "server/players/Quests.h"
#include "server/players/Rewards.h"
#include "server/players/Shop.h"
#include "tests/server/LocalServer.h"

namespace Corvane::Falvora::Server {

class ServerCommands : public ServerTest {
protected:
    ServerCommands() {
        options.greets = true;
        Start();
    }

    static constexpr int ItemOffers = 10000, Anvil = 1002, Spark = 12, StandartChest = 20001, PlanePoints = 30001;
};

TEST_F(ServerCommands, SignInGivesTheProfileFirstAndThenTheRest) {
    TestPlayer player(Address(), "device");
    player.TakeKeys();
    player.Connect();
    player.WaitFor("ActiveGamePeriod");
    EXPECT_EQ(player.Passed(), (std::vector<std::string>{"ServerTime", "UpdateProfile", "DailyBonus", "SessionReward",
                                                         "UpdateAds", "NewsStatusBoard", "ForceNewsNotification"}));

    // The aircraft stands in the first kit, and both say so.
    const Json& items = player.profile["items"];
    const int aircraft = player.ItemId(21);
    for (const Json& item : items) {
        if (item["item_key"] == 900) EXPECT_EQ(item["slots"], Json({aircraft}));
        if (item["id"] == aircraft) EXPECT_EQ(item["equipped_in"], player.ItemId(900));
    }
}

TEST_F(ServerCommands, ABoughtItemIsInTheProfileBeforeThePurchaseIsConfirmed) {
    auto player = SignIn("device");
    const int soft = player->profile["soft_money"];

    const Json purchase = player->Ask(
        Request("ShopBuy").Parameter("key", ItemOffers + Spark).Parameter("meta", player->ItemId(21)), "ShopPurchase");
    EXPECT_EQ(player->Passed().back(), "UpdateProfile");
    EXPECT_EQ(player->profile["soft_money"], soft - purchase["price"].get<int>());
    Json bought;
    for (const Json& item : player->profile["items"]) {
        if (item["id"] == purchase["created_item_id"]) bought = item;
    }
    EXPECT_EQ(bought["item_key"], Spark);
    EXPECT_EQ(bought["locked_on"], player->ItemId(21));

    // Into the third weapon slot and out again, each with one message that tells of both items.
    const auto setSlot = Request("UserItemSlotSet")
                             .Parameter("item_id", player->ItemId(21))
                             .Parameter("slot_idx", 3)
                             .Parameter("item_set_id", bought["id"].get<int>());
    for (const int parent : {player->ItemId(21), 0}) {
        const Json changed = player->Ask(setSlot, "UpdateUserItems");
        ASSERT_EQ(changed.size(), 2u);
        EXPECT_EQ(changed[1]["id"], bought["id"]);
        EXPECT_EQ(changed[1]["equipped_in"], parent);
        EXPECT_EQ(changed[0]["slots"][3], parent == 0 ? 0 : bought["id"].get<int>());
    }
}

TEST_F(ServerCommands, RefusalsSayWhyAndChangeNothing) {
    auto player = SignIn("device");
    auto other = SignIn("other");
    const int finch = player->ItemId(21), gun = player->ItemId(276), kit = player->ItemId(900);
    struct Case {
        VessikRequest command;
        int status;
    };
    const Case cases[] = {
        {Request("ShopBuy").Parameter("key", ItemOffers + Anvil), 100},  // too dear
        {Request("ShopBuy").Parameter("key", ItemOffers + 1016), 100},   // level 22
        {Request("ShopBuy").Parameter("key", 1), 100},
        {Request("ShopBuy").Parameter("key", ItemOffers + 900), 100},  // a kit that he has
        {Request("ShopBuy").Parameter("key", PlanePoints).Parameter("meta", 2147483647), 100},
        {Request("ShopBuy").Parameter("key", PlanePoints).Parameter("meta", -5), 100},
        {Request("ShopBuy").Parameter("key", ItemOffers + Spark).Parameter("meta", gun), 100},  // bound to a gun
        {Request("UserItemSlotSet").Parameter("item_id", 999).Parameter("slot_idx", 0).Parameter("item_set_id", 0), 15},
        {Request("UserItemSlotSet").Parameter("item_id", finch).Parameter("slot_idx", 99).Parameter("item_set_id", gun),
         14},
        {Request("UserItemSlotSet").Parameter("item_id", finch).Parameter("slot_idx", 1).Parameter("item_set_id", gun),
         12},  // a gun on a pylon
        {Request("UserItemSlotSet").Parameter("item_id", kit).Parameter("slot_idx", 0).Parameter("item_set_id", kit),
         12},
        {Request("UserItemSetEquipped").Parameter("id", finch).Parameter("status", 1), 1},  // no truth value
        {Request("Upgrade").Parameter("upgrade_point_key", 2).Parameter("id", finch).Parameter("stat", 0),
         220},  // gun points
        {Request("Upgrade").Parameter("upgrade_point_key", 1).Parameter("id", finch).Parameter("stat", 7), 220},
        {Request("UserOpenChest").Parameter("idx", 5).Parameter("type", 0), 190},
        {Request("UserOpenChest").Parameter("idx", 0).Parameter("type", 1), 190},
        {Request("QuestsTaskReward").Parameter("task_key", 102), 250},
        {Request("QuestsReward").Parameter("quest_key", 1).Parameter("reward_idx", 0), 250},
        {Request("SessionReward").Parameter("idx", 0), 250},
        {Request("AdFinishWatch").Parameter("key", 1).Parameter("reward_type", 0).Parameter("value", 500),
         43},  // never started
        {Request("UserUsername").Parameter("username", "null"), 13},
        {Request("UserUsername").Parameter("username", "a name without end"), 13},
        {Request("UserUsername").Parameter("username", "   "), 13},
        {Request("UserUsername").Parameter("username", "<size=999>x"), 13},
        {Request("UserUsername").Parameter("username", "\u3164\u3164\u3164"), 13},  // invisible
        {Request("UserUsername").Parameter("username", "Ada\u202Eyks"), 13},        // reversed
        {Request("UserUsername").Parameter("username", "pilot" + std::to_string(other->Id())), 13},
        {Request("RoomSearch").Parameter("room_type", 1), 32},
        {Request("RoomLoaded").Parameter("taurel_id", player->Id()), 1000},
        {Request("ShopBuy"), 1},
        {Request("MakeMeRich"), 2},
    };
    for (const Case& refused : cases) {
        EXPECT_EQ(player->Ask(refused.command, "error")["status"], refused.status) << refused.command.ToString();
    }
    const Json before = player->profile;
    player->Ask(Request("User"), "SessionReward");
    EXPECT_EQ(player->profile["items"], before["items"]);
    EXPECT_EQ(player->profile["soft_money"], before["soft_money"]);
    EXPECT_EQ(player->profile["chests"], before["chests"]);
}

TEST_F(ServerCommands, AChestGivesWhatItsListShows) {
    auto player = SignIn("device");
    const Json chests = player->Get("/api/project")["data"]["chests"];
    player->Ask(Request("ShopBuy").Parameter("key", StandartChest), "ShopPurchase");
    ASSERT_EQ(player->profile["chests"]["unlimited"].size(), 2u);

    for (int remaining : {1, 0}) {
        const int key = player->profile["chests"]["unlimited"][0]["key"];
        const Json won = player->Ask(Request("UserOpenChest").Parameter("idx", 0).Parameter("type", 0), "OpenChest");
        const Json& contents = std::find_if(chests.begin(), chests.end(), [key](const Json& chest) {
                                   return chest["key"] == key;
                               })->at("items_list");
        EXPECT_NE(std::find(contents.begin(), contents.end(), won), contents.end()) << won;
        player->WaitFor("UpdateProfile");
        EXPECT_EQ(player->profile["chests"]["unlimited"].size(), std::size_t(remaining));
    }
}

TEST_F(ServerCommands, AnUpgradeIsAnsweredBeforeItsProfileAndCostsItsPrice) {
    auto player = SignIn("device");
    const int points = player->profile["counters"]["upgrade_points"][0]["count"];
    const auto upgrade =
        Request("Upgrade").Parameter("upgrade_point_key", 1).Parameter("id", player->ItemId(21)).Parameter("stat", 1);
    EXPECT_EQ(player->Ask(upgrade, "UpgradeResult")["success"], true);
    player->WaitFor("UpdateProfile");
    EXPECT_EQ(player->profile["counters"]["upgrade_points"][0]["count"], points - 5);
    for (const Json& item : player->profile["items"]) {
        if (item["item_key"] == 21) EXPECT_EQ(item["upgrades"], Json({0, 1, 0}));
    }

    // It was a task of the day as well.
    const Json quests = player->Ask(Request("QuestsGet"), "Quests")["quests"];
    EXPECT_EQ(quests[0]["tasks"][5]["status"], 1);
    const Json rewards = player->Ask(Request("QuestsTaskReward").Parameter("task_key", 106), "TaskReward");
    player->WaitFor("UpdateProfile");
    EXPECT_EQ(player->profile["counters"]["upgrade_points"][0]["count"], points - 5 + rewards[0]["count"].get<int>());
    EXPECT_EQ(player->Ask(Request("QuestsTaskReward").Parameter("task_key", 106), "error")["status"], 250);
}

TEST(Chests, BringWhatHeHasNotAndElseGoldOfWhichHeIsTold) {
    Content content = Content::Load("server/data");
    std::vector<Json>& contents = content.chests.at(content.freeChest).contents;
    contents.erase(contents.begin(), contents.end() - 2);  // two paints are left
    Random random;
    Turn turn({}, {}, content, random, 0);
    for (const int gold : {0, 0, content.duplicateHard}) {
        turn.player.freeChestAt = 0;
        turn.messages.clear();
        Chests::OpenFree(turn, 0);
        EXPECT_EQ(turn.messages.front()["action"], "OpenChest");
        EXPECT_EQ(turn.messages.front()["data"].value("compensation_hard", 0), gold);
        EXPECT_EQ(turn.player.hard, gold);
    }
    EXPECT_EQ(turn.player.items.size(), 2u);
}

TEST(LessonOffers, ARepeatedPurchaseIsAnsweredLikeTheFirstAndChangesNothing) {
    Content content = Content::Load("server/data");
    Random random;
    for (auto& [key, offer] : content.offers) {
        offer.lesson = Lesson{2, 5};
        Turn turn({}, {}, content, random, 0);
        turn.player.level = int(content.levels.size());
        turn.player.soft = turn.player.hard = 10'000'000;
        Shop::Buy(turn, key, 0);
        const Player before = turn.player;
        const std::vector<Json> answers = std::exchange(turn.messages, {});
        Shop::Buy(turn, key, 0);
        EXPECT_TRUE(turn.player == before) << key;
        EXPECT_EQ(turn.messages.at(1), answers.at(1)) << "with the same item";
    }
}

TEST(Profile, AKillOrAssistOfAStreakIsOneToo) {
    using enum BattleEvent;
    const Content content = Content::Load("server/data");
    Player player;
    player.battleEvents = {{Kill, 4},   {KillStreak2, 3},   {KillStreak3, 1},
                           {Assist, 2}, {AssistStreak2, 5}, {AssistStreak5, 1}};
    const Json profile = ProfileOf(player, content, {});
    std::map<BattleEvent, int> told;
    for (const Json& entry : profile["event_statistic"]) told[entry["key"].get<BattleEvent>()] = entry["count"];
    player.battleEvents[Kill] = player.battleEvents[Assist] = 8;
    EXPECT_EQ(told, player.battleEvents);
}

TEST(Quests, ATasksRewardIsToldBeforeTheLevelThatItBrings) {
    constexpr int WinOnce = 104;
    const Content content = Content::Load("server/data");
    Random random;
    Turn turn({}, {}, content, random, 0);
    turn.player.experience = content.LevelOf(1).experience - 1;
    AdvanceQuests(turn, "WinMatch");
    turn.messages.clear();
    Quests::ClaimTask(turn, WinOnce);
    std::vector<std::string> told;
    for (const Json& message : turn.messages) told.push_back(message["action"]);
    EXPECT_EQ(told, (std::vector<std::string>{"TaskReward", "LevelUp", "PersonalOffers", "UpdateProfile"}));
}

TEST(LevelRewards, NoneIsLostThoughOneBringsTheNextLevel) {
    Content content = Content::Load("server/data");
    const auto reward = [](RewardType type, int value) {
        return Json{{"reward_type", type}, {"value", value}, {"count", 0}};
    };
    for (Level& level : content.levels)
        level.rewards = {reward(RewardType::Soft, 1), reward(RewardType::Experience, 500)};
    Random random;
    Turn turn({}, {}, content, random, 0);
    Grant(turn, reward(RewardType::Experience, 2000));
    while (turn.player.levelWaiting != 0) LevelReward::Collect(turn);
    EXPECT_EQ(turn.player.soft, turn.player.level - 1);
}

TEST(Experiments, ThePlayersIdChoosesHisGroups) {
    const Content content = Content::Load("server/data");
    std::map<std::string, int> players;
    for (int id = 1; id <= 16; ++id) {
        Player player;
        player.id = id;
        const Json profile = ProfileOf(player, content, {});
        for (const Json& experiment : profile["experiments"])
            ++players[experiment["name"].get<std::string>() + " " + experiment["group"].get<std::string>()];
    }
    EXPECT_EQ(players, (std::map<std::string, int>{{"control_types A", 4},
                                                   {"control_types B", 12},
                                                   {"arcade_control_type A", 4},
                                                   {"arcade_control_type B", 12}}));
}

TEST_F(ServerCommands, AnEnchantmentIsFollowedByTheProfile) {
    auto player = SignIn("device");
    const Json before = player->profile;
    player->Ask(Request("Enchant").Parameter("id", player->ItemId(21)).Parameter("stat", 0), "EnchantmentResult");
    EXPECT_NE(player->WaitFor("UpdateProfile"), before);
}

TEST_F(ServerCommands, TimeWhileTheServerIsDownIsNoPlayTime) {
    const auto clock = std::make_shared<Kite::ManualClock>();
    options.clock = Clock(clock);
    Stop();
    Start();
    auto player = SignIn("device");
    const std::int64_t began = player->WaitFor("SessionReward")["started_at"];
    Stop();
    clock->seconds += 600;
    Start();
    EXPECT_EQ(SignIn("device")->WaitFor("SessionReward")["started_at"], began + 600);
}

TEST_F(ServerCommands, AClockThatIsSetBringsNoDayAgain) {
    const auto clock = std::make_shared<Kite::ManualClock>();
    options.clock = Clock(clock);
    const auto signInAfter = [&](int days) {
        Stop();
        clock->startTicks += days * SecondsPerDay * 10'000'000;
        Start();
        TestPlayer player(Address(), "device");
        player.TakeKeys();
        player.Connect();
        return player.WaitFor("DailyBonus").get<int>();
    };
    EXPECT_EQ(signInAfter(0), 1);
    EXPECT_EQ(signInAfter(1), 2);
    EXPECT_EQ(signInAfter(-1), 2);
    EXPECT_EQ(signInAfter(1), 2);
    EXPECT_EQ(signInAfter(1), 3);
}

TEST_F(ServerCommands, WhoPlaysOnAfterMidnightHasTheNewDaysAdvertsAndReward) {
    const auto clock = std::make_shared<Kite::ManualClock>();
    options.clock = Clock(clock);
    Stop();
    Start();
    auto player = SignIn("device");
    player->Ask(Request("AdWatch").Parameter("key", 1), "AdWatch");
    player->Ask(Request("AdFinishWatch").Parameter("key", 1).Parameter("reward_type", 0).Parameter("value", 500),
                "UpdateAds");
    clock->startTicks += SecondsPerDay * 10'000'000;
    EXPECT_EQ(player->Ask(Request("User"), "UpdateAds")["ads"], Json::array());
    EXPECT_EQ(player->WaitFor("DailyBonus"), 2);
}

TEST(Calendar, ADateThatWasAMonthAheadTakesNoGifts) {
    constexpr std::int64_t Today = 1'800'000'000, Month = 30 * SecondsPerDay;
    constexpr int StartTheGame = 101;
    const Content content = Content::Load("server/data");
    Random random;
    Player player;
    const auto visit = [&](std::int64_t now, bool isChestReady) {
        Turn turn(player, {}, content, random, now);
        SessionReward::Start(turn);
        BeginDay(turn);
        DailyReward::Begin(turn);
        Quests::ClaimTask(turn, StartTheGame);
        if (isChestReady) Chests::OpenFree(turn, 0);
        player = turn.player;
    };
    visit(Today + Month, true);
    EXPECT_NO_THROW(visit(Today, false));
    EXPECT_EQ(player.dailyDay, 2);
    EXPECT_NO_THROW(visit(Today + SecondsPerDay, true));
    EXPECT_EQ(player.dailyDay, 3);
    EXPECT_THROW(visit(Today + SecondsPerDay, false), Refusal) << "each once";
}

TEST_F(ServerCommands, WhatSomebodySendsBeforeHeHangsUpIsDone) {
    Stop();
    options.startMoney = 100'000;
    Start();
    constexpr int Count = 10;
    auto player = SignIn("device"), other = SignIn("other");
    const auto countPoints = [&] { return player->profile["counters"]["upgrade_points"][0]["count"].get<int>(); };
    const int before = countPoints();
    for (int i = 0; i < Count; ++i) player->Tell(Request("ShopBuy").Parameter("key", PlanePoints).Parameter("meta", 1));
    player->HangUp();
    for (int i = 0; i < Count; ++i) other->Ask(Request("User"), "UpdateProfile");  // the server takes turns
    player->SignIn();
    EXPECT_EQ(countPoints(), before + Count);
}

TEST_F(ServerCommands, LessonsAndReceiptsAreUsedUpForGood) {
    const auto redeem = Request("InappReceipt").Parameter("receipt", "a1").Parameter("product", "gold_1");
    Stop();
    options.hasTutorial = true;
    Start();
    auto player = SignIn("device");
    const int gold = player->profile["hard_money"];
    for (const int step : {5, 2}) player->Tell(Request("Tutorial").Parameter("step", step));
    EXPECT_EQ(player->Ask(redeem, "InappReceipt")["granted"], true);
    Stop();
    Start();
    player = SignIn("device");
    EXPECT_EQ(player->profile["tutorial_step"], 5) << "or its offers would be made again";
    EXPECT_EQ(player->Ask(redeem, "UserRewards")["rewards"].size(), 1u) << "who asks again hasn't heard of it";
    EXPECT_EQ(player->Ask(Request("User"), "UpdateProfile")["hard_money"], gold + 100);
    player->Ask(Request("InappReceipt").Parameter("receipt", "a1").Parameter("product", "offer_rookie"),
                "InappReceipt");
    EXPECT_EQ(player->Ask(Request("PersonalOffers"), "PersonalOffers").size(), 1u) << "he hasn't bought that one";
}

TEST_F(ServerCommands, AWeaponIsOfferedToWhoHasAnAircraftForIt) {
    constexpr int Sickle = 1006, ArmouryOffer = 3;
    Stop();
    options.startLevel = 7;
    options.startMoney = 100'000;
    Start();
    auto player = SignIn("device");
    const auto isOffered = [&] {
        const Json offers = player->Ask(Request("PersonalOffers"), "PersonalOffers");
        return std::ranges::any_of(offers, [](const Json& offer) { return offer["key"] == ArmouryOffer; });
    };
    EXPECT_FALSE(isOffered());
    player->Ask(Request("ShopBuy").Parameter("key", ItemOffers + Sickle), "ShopPurchase");
    EXPECT_TRUE(isOffered());
}

TEST_F(ServerCommands, AFolderBelongsToOneServer) {
    EXPECT_THROW(GameServer{options}, std::runtime_error);
    Stop();
    EXPECT_NO_THROW(GameServer{options});
    EXPECT_EQ(std::filesystem::status(folder).permissions(), std::filesystem::perms::owner_all);
}

TEST_F(FolderTest, AFolderThatTheServerSharesStaysOpenToOthers) {
    using enum std::filesystem::perms;
    const auto everybody = owner_all | group_all | others_all | sticky_bit;
    const auto rightsOf = [&](const char* name) {
        std::filesystem::create_directories(folder / name);
        std::filesystem::permissions(folder / name, everybody);
        for (int start = 0; start < 2; ++start) DataFolder{folder / name};
        return std::filesystem::status(folder / name).permissions();
    };
    std::filesystem::create_directories(folder / "shared" / "of others");
    EXPECT_EQ(rightsOf("shared"), everybody);
    EXPECT_EQ(rightsOf("own"), owner_all);
}

TEST_F(FolderTest, AFolderThatCantBeUsedIsntTakenForAnotherServers) {
    std::filesystem::create_directories(folder / "lock");  // as good as read-only, also for root
    try {
        DataFolder{folder};
        ADD_FAILURE() << "it can't be locked";
    } catch (const std::runtime_error& error) {
        EXPECT_EQ(std::string(error.what()).find("another server"), std::string::npos) << error.what();
    }
}

TEST_F(ServerCommands, ADamagedFileIsNamed) {
    Stop();
    for (const int length : {5000, 0}) {
        std::ofstream(folder / "players.db") << std::string(std::size_t(length), 'x');
        try {
            GameServer server(options);
            ADD_FAILURE() << "it runs without its players";
        } catch (const std::runtime_error& error) {
            EXPECT_NE(std::string(error.what()).find("players.db"), std::string::npos) << error.what();
        }
    }
}

TEST_F(ServerCommands, ACopyOfThePlayersCanBePutBackAfterAPowerCut) {
    const int id = SignIn("device")->Id();
    Stop();
    const std::filesystem::path players = folder / "players.db", log = folder / "players.db-wal";
    std::filesystem::copy(players, folder / "copy");
    const auto addAccounts = [](Database& database) {
        database.Run(
            "WITH RECURSIVE numbers(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM numbers WHERE n < 1000)"
            "INSERT INTO accounts SELECT 'google', hex(randomblob(64)), NULL FROM numbers");
    };
    Database database(players);
    addAccounts(database);
    database.Run("PRAGMA wal_checkpoint(TRUNCATE)");
    addAccounts(database);
    std::filesystem::copy(log, folder / "log");
    database = Database(folder / "other");
    std::filesystem::rename(folder / "log", log);
    std::filesystem::resize_file(players, 0);
    EXPECT_THROW(GameServer{options}, std::runtime_error);
    EXPECT_TRUE(std::filesystem::exists(folder / "players.db-remains")) << "all that is left to whoever has no copy";
    std::filesystem::rename(folder / "copy", players);
    Start();
    EXPECT_EQ(SignIn("device")->Id(), id);
}

TEST_F(ServerCommands, AProfileNeverOutgrowsItsMessage) {
    const int id = SignIn("device")->Id();
    Stop();
    Database database(folder / "players.db");
    Statement stored(database, "SELECT state FROM players");
    stored.Next();
    Player collector = Player::FromText(id, stored.Text(0));
    stored.Rewind();
    const Content content = Content::Load(options.content);
    while (ProfileOf(collector, content, {}).dump().size() < 100'000)
        for (int count = 0; count < 100; ++count) AddItem(collector, content.ItemOf(Spark));
    Statement(database, "UPDATE players SET state = ?").With(collector.ToText()).Next();
    Start();
    auto player = SignIn("device");
    EXPECT_EQ(player->Ask(Request("ShopBuy").Parameter("key", ItemOffers + Spark), "error")["description"],
              "Your hangar is full");
    // But what he has paid for at the store, or earned, is his.
    player->Ask(Request("InappReceipt").Parameter("receipt", "1").Parameter("product", "offer_rookie"), "UserRewards");
    player->WaitFor("UpdateProfile");
    EXPECT_EQ(player->profile["chests"]["unlimited"].size(), 2u);
}

TEST_F(ServerCommands, AdvertsNewsAndTheWheelPayOnce) {
    auto player = SignIn("device");
    const int soft = player->profile["soft_money"];
    player->Ask(Request("AdWatch").Parameter("key", 1), "AdWatch");
    const auto finish =
        Request("AdFinishWatch").Parameter("key", 1).Parameter("reward_type", 0).Parameter("value", 500);
    EXPECT_EQ(player->Ask(finish, "UserRewards")["action_type"], 2);
    EXPECT_EQ(player->WaitFor("UpdateAds")["ads"][0]["watched"], 1);
    player->WaitFor("UpdateProfile");
    EXPECT_EQ(player->profile["soft_money"], soft + 500);
    EXPECT_EQ(player->Ask(finish, "error")["status"], 43);

    const Json page =
        player->Ask(Request("NewsPage").Parameter("per_page", 100).Parameter("page", 1), "NewsPage")["items"];
    ASSERT_EQ(page.size(), 3u);
    EXPECT_FALSE(page[0].contains("text"));
    const Json entry = player->Ask(Request("NewsGetAndMarkAsRead").Parameter("news_key", 1), "GetAndMarkAsRead");
    EXPECT_EQ(entry["status"], 1);
    player->Ask(Request("NewsReward").Parameter("news_key", 1), "UserRewards");
    player->WaitFor("UpdateProfile");
    EXPECT_EQ(player->profile["soft_money"], soft + 1000);
    EXPECT_EQ(player->Ask(Request("NewsReward").Parameter("news_key", 1), "error")["status"], 250);
    EXPECT_EQ(player->Ask(Request("NewsBulkRemove").Parameter("news_keys", std::vector<int>{1, 2, 3}),
                          "NewsStatusBoard")["total"],
              1)
        << "an untaken reward stays";

    const Json wheel = player->Ask(Request("RouletteItems"), "RouletteItems");
    const Json won = player->Ask(Request("RouletteRoll"), "RouletteRoll");
    EXPECT_NE(std::find(wheel["items"].begin(), wheel["items"].end(), won), wheel["items"].end());
    EXPECT_EQ(player->Ask(Request("RouletteRoll"), "error")["status"], 100) << "the points were enough for one spin";
}

TEST_F(ServerCommands, DailyAndLevelRewardsWaitUntilTheyAreCollectedAndAreNeverLost) {
    options.testCommands = true;
    Stop();
    Start();
    auto player = SignIn("device");
    const auto money = [&] { return player->profile["soft_money"].get<int>(); };
    const auto collect = [&](const char* what) { player->Ask(Request(what), "UpdateProfile"); };
    const auto levelUp = [&] {
        player->Tell(Request("TestProgress"));
        return player->WaitFor("UpdateProfile");
    };
    const int start = money();
    EXPECT_EQ(player->WaitFor("DailyBonus"), 1);
    for (int time : {1, 2}) {
        collect("DailyReward");
        EXPECT_EQ(money(), start + 800) << time;
    }

    levelUp();
    EXPECT_EQ(money(), start + 800) << "level 2 waits";
    levelUp();
    EXPECT_EQ(money(), start + 800 + 700) << "it comes with the next level, which waits";
    player = SignIn("device");
    EXPECT_EQ(player->WaitFor("LevelUp")["level"], 3);
    collect("LevelReward");
    EXPECT_EQ(money(), start + 800 + 700 + 1050);

    player->Tell(Request("TestNextDay"));
    player = SignIn("device");
    EXPECT_EQ(player->WaitFor("DailyBonus"), 2);
}

TEST_F(ServerCommands, ANewPlayerIsGreetedOnceHeComesBackAfterABattle) {
    options.hasTutorial = true;
    Stop();
    Start();
    TestPlayer player(Address(), "device");
    player.TakeKeys();
    player.Connect();
    EXPECT_EQ(player.WaitFor("DailyBonus"), 0);
    EXPECT_EQ(player.WaitFor("ActiveGamePeriod")["name"], "");
    EXPECT_EQ(player.Passed().back(), "NewsStatusBoard") << "no letter";
}

TEST_F(ServerCommands, ANameChangeCanBeBoughtOnceTheFreeOneIsSpent) {
    auto player = SignIn("device");
    const auto rename = [](const char* name) { return Request("UserUsername").Parameter("username", name); };
    player->Ask(rename("Ada"), "UpdateUsername");
    EXPECT_EQ(player->Ask(rename("Grace"), "error")["status"], 100) << "the next one costs gold";
    player->Ask(Request("ShopBuy").Parameter("key", 50001), "ShopPurchase");
    EXPECT_EQ(player->profile["counters"]["username_set"], 1);
    EXPECT_EQ(player->Ask(rename("Grace"), "UpdateUsername")["username"], "Grace");
}

}  // namespace Corvane::Falvora::Server
