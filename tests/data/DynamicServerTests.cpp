#include "core/ServerUtcTime.h"
#include "data/DynamicServer.h"
#include "data/EventPeriod.h"
#include "data/quests/Quest.h"
#include "data/rewards/UserSessionReward.h"
#include "data/rooms/BattleRecords.h"
#include "data/rooms/RoomRecords.h"
#include "data/shop/ShopPurchaseData.h"
#include "tests/data/GameServerTest.h"

namespace Corvane::Falvora {

namespace {

/// Writes down what is raised, in order.
class DynamicServerTest : public GameServerTest {
protected:
    DynamicServerTest() {
        Note(server.OnInitialized, [this] { return "Initialized " + server.CachedPlayer()->Name; });
        Note(server.OnUserProfileUpdated, [this](auto& player) {
            return "Profile " + player->Name + (player == server.CachedPlayer() ? "" : " isn't cached");
        });
        Note(server.OnItemUpdated, [this](auto& item) {
            return "Item " + std::to_string(item->Id) + (Cached(item->Id) == item ? "" : " isn't cached");
        });
        Note(server.OnUserItemsUpdated, [](auto& items) { return std::to_string(items.size()) + " items"; });
        Note(server.OnUpgradeResultReceived, [this](bool success) {
            return "Upgrade " + std::to_string(success) + ", " +
                   std::to_string(server.CachedPlayer()->EnchantmentPoints) + " points";
        });
        Note(server.OnDailyBonus, [this] { return "Day " + std::to_string(server.Day()); });
        Note(server.OnSessionRewardReceived, [](auto& progress) {
            return "Session " + std::to_string(progress->SessionStartedTime - ServerUtcTime::Seconds());
        });
        Note(server.OnUsernameChange, [](auto& name, int left) { return "Name " + name + std::to_string(left); });
        Note(server.OnShopPurchase, [](auto& bought) { return "Bought " + std::to_string(bought->ItemId); });
        Note(server.OnRewardReceived, [](auto& rewards) {
            std::string text = "Rewards";
            for (auto& reward : rewards) text += " " + EnumToText(reward->Source);
            return text;
        });
        Note(server.OnQuestsUpdated, [](auto& quests) { return "Quest " + quests.at(0)->Name; });
        Note(server.OnQuestTaskComplete, [](auto& name, int goal) { return "Task " + name + std::to_string(goal); });
        Note(server.OnRouletteItemsReceived, [](auto& items, int price) {
            return "Roulette " + std::to_string(items.at(0)->DropRate) + " for " + std::to_string(price);
        });
        Note(server.OnEventPeriod, [](auto& period) { return period.Name + period.EndDate.ToText(" dd.MM."); });
        Note(server.PersonalOffersGranted, [](auto& offers) { return std::to_string(offers.size()) + " offers"; });
        Note(server.OnServerTimeUpdated, [](int64_t time) { return "Time " + std::to_string(time); });
        Note(server.OnRoomJoined, [](auto& room) { return "Joined " + room->TaurelAddress; });
        Note(server.OnRoomQuit, [] { return "Thrown out"; });
        Note(server.OnMasterClientUpdated, [](int id) { return "Master " + std::to_string(id); });
        Note(server.OnBotsListReceived, [](auto& bots) { return "Bot " + std::to_string(bots->Bots.at(0).Id); });
        Note(server.OnRoomStart, [] { return "Start"; });
        Note(server.OnBattleFinished, [] { return "Finish"; });
        Note(server.OnUserLeft, [](int id) { return "Left " + std::to_string(id); });
        Note(server.OnRoomEvent, [](auto& room) {
            return "Room of " + std::to_string(room->Users.size()) + " for " + std::to_string(room->MaxRoundTime) +
                   ", respawn " + std::to_string(room->RespawnSeconds);
        });
        Note(server.OnResultReceived, [](auto& result) {
            auto& own = *result->GetBattleResultOf(500);
            return EnumToText(result->Outcome) + " " + std::to_string(own.Statistics.At(BattleEvent::Kill)) + "/" +
                   std::to_string(own.Statistics.Count());
        });
        Note(server.OnBattleEvent,
             [](auto& event) { return EnumToText(event->EventId) + std::to_string(event->Target); });
    }

    template <class... Args, class Describe>
    void Note(Event<Args...>& event, Describe describe) {
        event.Subscribe(&server, [this, describe](Args... args) { raised.push_back(describe(args...)); });
    }
    std::shared_ptr<RawProfileItemData> Cached(int id) {
        for (auto& item : server.CachedPlayer()->Items) {
            if (item->Id == id) return item;
        }
        return nullptr;
    }
    std::vector<std::string> After(const std::string& action, const std::string& data) {
        raised.clear();
        Say(action, data);
        return raised;
    }

    std::vector<std::string> raised;
};

using Texts = std::vector<std::string>;

}  // namespace

TEST_F(DynamicServerTest, TurnsMessagesIntoEventsOnceItsRecordsHaveChanged) {
    EXPECT_EQ(After("UpdateProfile", ProfileMessage()), (Texts{"Initialized Amelia", "Profile Amelia"}));
    EXPECT_TRUE(server.Initialized());
    EXPECT_EQ(After("UpdateProfile", ProfileMessage({{"username", "Bessie"}})), Texts{"Profile Bessie"});

    struct Case {
        const char *action, *data;
        Texts raised;
    };
    const Case cases[] = {
        {"UpdateUserItems",
         R"([{"id":11,"item_key":3,"count":1,"slots":[],"upgrades":[2],"equipped":true,"equipped_in":10,"locked_on":10},
                      {"id":12,"item_key":2,"count":1,"slots":[],"upgrades":[],"equipped":true,"equipped_in":10,"locked_on":10}])",
         {"Item 11", "Item 12", "2 items"}},
        {"EnchantmentResult", R"({"success":false})", {"Upgrade 0, 3 points"}},
        {"UpgradeResult", R"({"success":true})", {"Upgrade 1, 3 points"}},
        {"DailyBonus", "3", {"Day 3"}},
        {"SessionReward",
         R"({"started_at":1,"finished_in":2,"seconds_passed":3,"reward_received_idx":[0],"session_reward_key":1})",
         {"Session 0"}},
        {"UpdateUsername", R"({"username":"Harriet","username_set":2})", {"Name Harriet2"}},
        {"UpdateUsername", R"({"username":"Harriet"})", {"Name Harriet0"}},
        {"ShopPurchase",
         R"({"key":1,"price":2,"price_type":1,"item_key":3,"opt_value":0,"required_key":0,"created_item_id":77})",
         {"Bought 77"}},
        {"UserRewards", R"({"action_type":0,"rewards":[{"reward_type":0,"value":5,"count":1}]})", {}},
        {"UserRewards",
         R"({"action_type":4,"rewards":[{"reward_type":0,"value":5,"count":1,"meta":[]}]})",
         {"Rewards Chest"}},
        {"TaskReward", "[]", {"Rewards"}},
        {"TaskComplete", R"({"name":"PlayMatch","goal":3})", {"Task PlayMatch3"}},
        {"Quests",
         R"({"quests":[{"key":1,"name":"Daily","score":0,"seconds_to_reset":60,"rewards":[],"tasks":[]}]})",
         {"Quest Daily"}},
        {"RouletteItems",
         R"({"items":[{"reward_type":0,"value":5,"count":1,"probability":12.5}],"price":9})",
         {"Roulette 12.500000 for 9"}},
        {"ActiveGamePeriod",
         R"({"start_date":"2026-12-24T00:00:00Z","end_date":"2027-01-06T00:00:00Z","name":"Frost"})",
         {"Frost 06.01."}},
        {"PersonalOffers", "[]", {"0 offers"}},
        {"ServerTime", R"({"time":1790000000})", {"Time 1790000000"}},
        {"RoomJoined",
         R"({"map_id":1,"id":2,"unique_id":"x","int_unique_id":3,"custom":false,"is_new":true,"room_type":2,"taurel":"127.0.0.1:9090"})",
         {"Joined 127.0.0.1:9090"}},
        {"RoomQuit", "{}", {"Thrown out"}},
        {"MasterClientUpdate", R"({"user_id":500})", {"Master 500"}},
        {"BotsEvent", R"({"data":{"bots":[{"id":-3}]}})", {"Bot -3"}},
        {"RoomEvent", R"({"event":2})", {"Start"}},
        {"RoomEvent", R"({"event":4})", {"Finish"}},
        {"RoomEvent", R"({"event":8,"data":{"id":7}})", {"Left 7"}},
        {"RoomEvent",
         R"({"event":10,"data":{"id":2,"unique_id":"x","int_unique_id":3,"room_type":2,"state":0,"current_second":0,
                      "finish_at":1790000000,"is_team_required":true,"custom":false,"creator_level":1,"required_level":1,
                      "settings":{"map_id":1,"round_seconds":460},"available_events":[11],
                      "users":[{"username":"A","level":1,"id":500,"is_bot":false,"team":0,"active":true,"active_item":0,
                        "mmr":1,"inventory":{"items":[[[10,1,1],[1],[0]]],"root":[]},"statistics":[[11,3]]}]}})",
         {"Room of 1 for 460, respawn 5"}},
        {"RoomEvent",
         R"({"event":11,"data":{"result":1,"stat":[{"user_id":500,"statistic":[[11,3],[11,9],[99,1],[4]],"rewards":[]}]}})",
         {"Victory 3/" + std::to_string(EnumValues<BattleEvent>().size())}},
        {"RoomEvent", R"({"event":14})", {"Thrown out"}},
        {"RoomEvent", R"({"event":25,"data":{"user_id":500,"event_key":11}})", {"Kill0"}},
        {"OpenChest", "{}", {}},
    };
    for (const Case& one : cases) {
        EXPECT_EQ(After(one.action, one.data), one.raised) << one.action;
    }
    EXPECT_EQ(Commands(), (Texts{R"({"controller":"QuestsGet"})", R"({"controller":"User"})"}))
        << "after the task's reward and after the battle";

    LogCapture log;
    for (int event : {9, 21, 26, -1}) Say("RoomEvent", "{\"event\":" + std::to_string(event) + "}");
    EXPECT_TRUE(log.Has(LogLevel::Information, "Unimplemented RoomEventId: PlayerKill"));
    EXPECT_TRUE(log.Has(LogLevel::Information, "Unimplemented RoomEventId: 21"));
    EXPECT_TRUE(log.Has(LogLevel::Error, "Unexpected RoomEventId: 26"));
    EXPECT_TRUE(log.Has(LogLevel::Error, "Unexpected RoomEventId: -1"));
}

TEST_F(DynamicServerTest, RefusesWhatDoesNotFitAndGoesOn) {
    Say("UpdateProfile", ProfileMessage());
    struct Case {
        std::string action, data, logged;
    };
    const Case cases[] = {
        {"UpdateProfile", "{}", "Can not find field: \"username\""},
        {"UpdateProfile", "null", "JSONNode can not be null!"},
        {"UpdateProfile", ProfileMessage({{"level", Json::Null()}}), "[json field: \"level\"]"},
        {"UpdateProfile", ProfileMessage({{"soft_money", "many"}}), "many"},
        {"UpdateProfile", ProfileMessage({{"items", Json::Parse(R"([{"id":1}])")}}), "RawProfileItemData"},
        {"UpdateProfile", ProfileMessage({{"event_statistic", 3}}), "ProfileStatisticsParser"},
        {"UpdateUserItems", R"([{"id":11,"item_key":99999999999}])", "item_key"},
        {"UserRewards", R"({"action_type":4,"rewards":{}})", "Json array"},
        {"DailyBonus", "[1]", "DailyBonus"},
        {"ActiveGamePeriod", R"({"start_date":"soon","end_date":"later","name":"x"})", "\"soon\" is no date"},
        {"ServerTime", "{}", "ServerTime"},
        {"RoomEvent", R"({"event":10})", "JSONNode can not be null!"},
        {"RoomEvent", R"({"event":"start"})", "RoomEvent"},
    };
    for (const Case& one : cases) {
        LogCapture log;
        EXPECT_EQ(After(one.action, one.data), Texts()) << one.action << one.data;
        EXPECT_EQ(log.Count(LogLevel::Error), 1);
        EXPECT_TRUE(log.Has(LogLevel::Error, one.logged)) << one.logged << ": " << log.Lines().back().text;
    }
    EXPECT_EQ(server.CachedPlayer()->Soft, 900);
    EXPECT_EQ(server.Day(), 0);
    EXPECT_EQ(After("DailyBonus", "1"), Texts{"Day 1"});
}

TEST_F(DynamicServerTest, SendsEachCommandWithItsParametersInOrder) {
    Say("UpdateProfile", ProfileMessage());
    server.SearchRoom(VessikRoomType::Mothership);
    server.CreateCustomRoom(VessikRoomType::TeamDeathMatch, 99, 600, 0, true, false, false, 10);
    server.JoinCustomGame(4);
    server.OnRoomLoaded();
    server.QuitRoom();
    server.CancelSearch();
    server.BuyOffer(7);
    server.BuyOffer(7, 8);
    server.SetSlotContent(1, 2, 3);
    server.SetSlotContentEmtpy(1, 2);
    server.LockItemTo(1, 2);
    server.SetEquipped(1, true);
    server.RequestItemUpgrade(1, 2);
    server.RequestItemUpgrade(1, 2, 3);
    server.SendTutorial(5);
    server.SendProgressMarker(6);
    server.SendBattleEvent(BattleEvent::Kill, 17, 18);
    server.SendBattleEvent(BattleEvent::Kill, 17);
    server.GetQuestTaskReward(1);
    server.ChangeUserName("Ann");
    server.ChangeUserNameColor({2, 0.4f, -1, 0.5f});
    server.PersonalOffers();
    server.OpenQuestChest(1, 2);
    server.SendEmail({});
    server.ReceiveSessionReward(1);
    server.GetRouletteItems();
    server.RotateRoulette();
    server.SendAdWatchRequest(3);
    server.SelectKit(7);

    const char* expected[] = {
        R"("RoomSearch","params":{"room_type":11})",
        R"("RoomCreate","params":{"force_transport":3,"room_type":2,"type_win_count":99,"seconds_count":600,"map_id":0,"public":true,"knife_only":false,"map_changable":false,"max_users_count":10})",
        R"("RoomJoinCustom","params":{"room_id":4})",
        R"("RoomLoaded","params":{"taurel_id":500})",
        R"("User")",
        R"("RoomQuit")",
        R"("RoomCancelSearch")",
        R"("ShopBuy","params":{"key":7})",
        R"("ShopBuy","params":{"key":7,"meta":8})",
        R"("UserItemSlotSet","params":{"item_id":1,"slot_idx":2,"item_set_id":3})",
        R"("UserItemSlotSet","params":{"item_id":1,"slot_idx":2,"item_set_id":0})",
        R"("UserItemLock","params":{"lock_item_id":1,"item_id":2})",
        R"("UserItemSetEquipped","params":{"id":1,"status":true})",
        R"("Enchant","params":{"id":1,"stat":2})",
        R"("Upgrade","params":{"upgrade_point_key":3,"id":1,"stat":2})",
        R"("Tutorial","params":{"step":5})",
        R"("ProgressMarker","params":{"step":6})",
        R"("RoomEvent","params":{"user_id":17,"target_id":18,"event_key":11})",
        R"("RoomEvent","params":{"user_id":17,"target_id":17,"event_key":11})",
        R"("QuestsTaskReward","params":{"task_key":1})",
        R"("UserUsername","params":{"username":"Ann"})",
        R"("UserSetUsernameColor","params":{"color":"#FF6600"})",
        R"("PersonalOffers")",
        R"("QuestsReward","params":{"quest_key":1,"reward_idx":2})",
        R"("UserEmails","params":{"emails":[]})",
        R"("SessionReward","params":{"idx":1})",
        R"("RouletteItems")",
        R"("RouletteRoll")",
        R"("AdWatch","params":{"key":3})",
    };
    auto commands = Commands();
    ASSERT_EQ(commands.size(), std::size(expected));
    for (size_t i = 0; i < commands.size(); i++) {
        EXPECT_EQ(commands[i], R"({"controller":)" + std::string(expected[i]) + "}");
    }
}

}  // namespace Corvane::Falvora
