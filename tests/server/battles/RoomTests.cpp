#include <set>

#include "tests/server/LocalServer.h"

namespace Corvane::Falvora::Server {

class ServerRooms : public ServerTest {
protected:
    static constexpr int AnyMode = 0, BeginnerTdm = 5;
    static constexpr int Started = 2, Finished = 4, PlayerJoined = 7, PlayerLeft = 8, RoomData = 10, Result = 11,
                         BattleEvent = 25;

    ServerRooms() { Start(); }

    static Json Load(TestPlayer& player) {
        player.Tell(Request("RoomLoaded").Parameter("taurel_id", player.Id()));
        return player.WaitForRoomEvent(RoomData);
    }
    static VessikRequest Event(int source, int target, int event) {
        return Request("RoomEvent")
            .Parameter("user_id", source)
            .Parameter("target_id", target)
            .Parameter("event_key", event);
    }
};

TEST_F(ServerRooms, PlayersMeetAndComputerPilotsTakeTheFreePlaces) {
    auto ada = SignIn("ada"), bob = SignIn("bob");
    ada->Tell(Request("RoomSearch").Parameter("room_type", AnyMode));
    bob->Tell(Request("RoomSearch").Parameter("room_type", BeginnerTdm));
    const Json room = ada->WaitFor("RoomJoined");
    EXPECT_EQ(ada->Passed().back(), "RoomWaitMatching");
    EXPECT_EQ(bob->WaitFor("RoomJoined")["int_unique_id"], room["int_unique_id"]);
    EXPECT_EQ(room["taurel"], "127.0.0.1:" + std::to_string(Address().relay));

    const Json data = Load(*ada);
    EXPECT_EQ(data["state"], 1);
    std::multiset<int> teams;
    std::set<int> ids;
    for (const Json& user : data["users"]) {
        teams.insert(user["team"].get<int>());
        ids.insert(user["id"].get<int>());
        EXPECT_FALSE(user["inventory"]["root"].empty()) << "nobody comes without an aircraft";
    }
    EXPECT_EQ(teams.count(0), 5u);
    EXPECT_EQ(teams.count(1), 5u);
    EXPECT_EQ(ids.size(), 10u);

    // The first to come flies the computer pilots; he hears of the start before he gets them.
    EXPECT_EQ(ada->WaitFor("MasterClientUpdate")["user_id"], ada->Id());
    EXPECT_EQ(ada->WaitFor("RoomEvent")["event"], Started);
    EXPECT_EQ(ada->WaitFor("BotsEvent")["data"]["bots"].size(), 8u);
    Load(*bob);
    EXPECT_EQ(bob->WaitFor("MasterClientUpdate")["user_id"], ada->Id());
    EXPECT_EQ(bob->WaitFor("RoomEvent")["event"], Started);

    // When he leaves, the other takes over, and a computer pilot takes the place.
    ada->Tell(Request("User"));
    ada->Tell(Request("RoomQuit"));
    EXPECT_EQ(bob->WaitForRoomEvent(PlayerLeft)["id"], ada->Id());
    EXPECT_EQ(bob->WaitFor("MasterClientUpdate")["user_id"], bob->Id());
    EXPECT_EQ(bob->WaitForRoomEvent(PlayerJoined)["is_bot"], true);
    EXPECT_EQ(bob->WaitFor("BotsEvent")["data"]["bots"].size(), 9u);
    ada->WaitFor("SessionReward");
    EXPECT_TRUE(ada->StaysSilent(0.1)) << "whoever quits isn't told that he was thrown out";

    // Whoever comes later finds the running battle and gets the place of a computer pilot.
    auto eve = SignIn("eve");
    EXPECT_EQ(eve->Ask(Request("RoomSearch").Parameter("room_type", BeginnerTdm), "RoomJoined")["id"], room["id"]);
    EXPECT_EQ(bob->WaitFor("BotsEvent")["data"]["bots"].size(), 8u);
    bob->WaitForRoomEvent(PlayerLeft);
    EXPECT_EQ(bob->WaitForRoomEvent(PlayerJoined)["id"], eve->Id());
    EXPECT_EQ(Load(*eve)["users"].size(), 10u);
}

TEST_F(ServerRooms, EventsReachEverybodyAndDecideTheBattle) {
    auto ada = SignIn("ada"), bob = SignIn("bob");
    for (TestPlayer* player : {ada.get(), bob.get()})
        player->Tell(Request("RoomSearch").Parameter("room_type", BeginnerTdm));
    for (TestPlayer* player : {ada.get(), bob.get()}) player->WaitFor("RoomJoined");
    Load(*ada);
    Load(*bob);
    const int soft = ada->profile["soft_money"];

    // Bob's client tells that Ada has shot him down; statistics move on the echo, so the sender gets it too.
    constexpr int scoreKill = 1, death = 3, kill = 11, teamWin = 14, teamLoss = 15;
    for (const auto& [source, target, event] :
         {std::tuple(bob->Id(), bob->Id(), death), std::tuple(bob->Id(), ada->Id(), kill)}) {
        bob->Tell(Event(source, target, event));
        for (TestPlayer* player : {ada.get(), bob.get()}) {
            EXPECT_EQ(player->WaitForRoomEvent(BattleEvent),
                      Json({{"user_id", source}, {"target_id", target}, {"event_key", event}}));
        }
    }
    EXPECT_EQ(ada->Ask(Event(bob->Id(), bob->Id(), death), "error")["status"], 2503)
        << "only Bob can tell of his death";
    EXPECT_EQ(ada->Ask(Event(5, ada->Id(), kill), "error")["status"], 2501);
    EXPECT_EQ(ada->Ask(Event(ada->Id(), 5, kill), "error")["status"], 2502);
    EXPECT_EQ(ada->Ask(Event(ada->Id(), ada->Id(), teamWin), "error")["status"], 2503)
        << "who wins is for the server to say";

    for (int point = 0; point < 300; point += 10) bob->Tell(Event(bob->Id(), ada->Id(), scoreKill));
    for (TestPlayer* player : {ada.get(), bob.get()}) {
        player->WaitForRoomEvent(Finished);
        const Json result = player->WaitForRoomEvent(Result);
        const bool hasWon = player == ada.get();
        EXPECT_EQ(result["result"], hasWon ? 1 : 0);
        const Json& stat = *std::find_if(result["stat"].begin(), result["stat"].end(),
                                         [&](const Json& entry) { return entry["user_id"] == player->Id(); });
        EXPECT_FALSE(stat["rewards"].empty());
        const Json end{hasWon ? teamWin : teamLoss, 1};
        EXPECT_NE(std::find(stat["statistic"].begin(), stat["statistic"].end(), end), stat["statistic"].end()) << stat;
        player->WaitFor("UpdateProfile");
        EXPECT_EQ(player->profile["statistic"]["play_count"], 1);
    }
    EXPECT_GT(ada->profile["soft_money"], soft + 1000);
    EXPECT_GT(ada->profile["mmr"], 0);
    EXPECT_EQ(bob->profile["mmr"], 0);
}

TEST_F(ServerRooms, ACustomRoomIsJoinedByItsNumber) {
    auto ada = SignIn("ada"), bob = SignIn("bob");
    const auto create = Request("RoomCreate")
                            .Parameter("force_transport", 3)
                            .Parameter("room_type", BeginnerTdm)
                            .Parameter("type_win_count", 99)
                            .Parameter("seconds_count", 600)
                            .Parameter("map_id", 4)
                            .Parameter("public", true)
                            .Parameter("knife_only", false)
                            .Parameter("map_changable", false)
                            .Parameter("max_users_count", 2);
    const Json room = ada->Ask(create, "RoomJoined");
    EXPECT_EQ(room["map_id"], 4);
    EXPECT_EQ(room["custom"], true);
    const auto join = Request("RoomJoinCustom").Parameter("room_id", room["id"].get<int>());
    EXPECT_EQ(bob->Ask(join, "RoomJoined")["int_unique_id"], room["int_unique_id"]);
    EXPECT_EQ(SignIn("eve")->Ask(join, "error")["status"], 34);
    EXPECT_EQ(Load(*ada)["users"].size(), 2u);
}

}  // namespace Corvane::Falvora::Server
