#include <set>
#include "core/SceneLoader.h"
#include "core/ServerUtcTime.h"
#include "data/rooms/DynamicServerStub.h"
#include "data/rooms/RoomManager.h"
#include "data/tables/MapsTable.h"
#include "data/tables/TablesManager.h"
#include "engine/base/Random.h"
#include "tests/data/GameServerTest.h"

namespace Corvane::Falvora {

namespace {

/// Two maps, a mode in which kills and assists score, and two levels of skill.
void FillGameData(StaticGameData& gameData) {
    gameData.MapTemplates = {{1, Map(1, "Coast", "Coast")}, {2, Map(2, "Canyon", "Canyon")}};
    GameModeSettings mode;
    mode.GameMode = VessikRoomType::TeamDeathMatch;
    mode.BattleEvents.resize(2);
    mode.BattleEvents[0].BattleEvent = BattleEvent::Kill;
    mode.BattleEvents[0].Score = 10;
    mode.BattleEvents[1].BattleEvent = BattleEvent::Assist;
    mode.BattleEvents[1].Score = 4;
    gameData.GameModesSettings.push_back(mode);
    MmrCohort beginners, others;
    beginners.MmrUpperLimit = 100;
    others.MmrUpperLimit = 1000;
    gameData.MmrTable = MmrTable({beginners, others});
}

class RoomManagerTest : public GameServerTest {
protected:
    RoomManagerTest() {
        FillGameData(tables.data.gameData);
        SignIn();
        Note(rooms.OnError, "Error");
        Note(rooms.OnJoined, "Joined");
        Note(rooms.OnRoomReady, "Ready");
        Note(rooms.OnBattleStart, "Start");
        Note(rooms.OnPlayerJoin, "Join");
        Note(rooms.OnPlayerLeft, "Left");
        Note(rooms.OnPlayerBecameMaster, "BecameMaster");
        Note(rooms.OnPlayerCeasedToBeMaster, "CeasedToBeMaster");
        Note(rooms.OnMasterClientUpdated, "Master");
        Note(rooms.OnBattleFinished, "Finished");
    }

    template <class... Args>
    void Note(Event<Args...>& event, const char* name) {
        event.Subscribe(&rooms, [this, name](Args...) { raised.push_back(name); });
    }
    std::vector<std::string> Raised() { return std::exchange(raised, {}); }

    void SayRoomState(int state) {
        std::string users;
        for (int id : {500, 600, 700}) {
            users += (users.empty() ? "" : ",") +
                     FormatText(R"({"username":"P{0}","level":1,"id":{0},"is_bot":false,"team":{1},"active":true,)", id,
                                id == 600 ? 1 : 0) +
                     R"("active_item":0,"mmr":90,"inventory":{"items":[],"root":[]},"statistics":[[11,3]]})";
        }
        Say("RoomEvent",
            FormatText(R"({"event":10,"data":{"id":2,"unique_id":"x","int_unique_id":3,"room_type":2,"state":{0},)",
                       state) +
                R"("current_second":0,"finish_at":)" + std::to_string(ServerUtcTime::Seconds() + 100) +
                R"(,"is_team_required":true,"custom":false,"creator_level":1,"required_level":1,
                   "settings":{"map_id":1,"round_seconds":460},"available_events":[11],"users":[)" +
                users + "]}}");
    }
    void SayJoined(int map, const char* address) {
        Say("RoomJoined", FormatText(R"({"map_id":{0},"id":2,"unique_id":"x","int_unique_id":3,"custom":false,)", map) +
                              R"("is_new":true,"room_type":2,"taurel":")" + address + "\"}");
    }

    BattleSettings battleSettings;
    MapsTable maps{tables.data};
    SceneLoader& sceneLoader = world.Create("SceneLoader").Add<SceneLoader>();
    RoomManager rooms{tables.data, server, battleSettings, profile, sceneLoader, maps, tables.manager, silentAnalytics};
    std::vector<std::string> raised;
};

using Texts = std::vector<std::string>;

}  // namespace

TEST_F(RoomManagerTest, ARoomThatCannotBeReadEndsTheSearch) {
    std::vector<VessikError> errors;
    rooms.OnError.Subscribe(&rooms, [&](VessikError code, const std::string&) { errors.push_back(code); });
    rooms.SearchRandomGame(VessikRoomType::TeamDeathMatch);
    Say("RoomJoined", R"({"map_id":"somewhere"})");
    EXPECT_FALSE(rooms.IsWaiting());
    EXPECT_EQ(errors, std::vector{VessikError::FailedToJoinRoom});
}

TEST_F(RoomManagerTest, FollowsAnOnlineBattleFromTheSearchToTheResult) {
    rooms.SearchRandomGame(VessikRoomType::TeamDeathMatch);
    rooms.SearchRandomGame(VessikRoomType::DeathMatch);
    EXPECT_TRUE(rooms.IsWaiting());
    Say("RoomWaitMatching", R"({"avg_wait_time":20})");
    world.Frame(0.1f);
    EXPECT_NEAR(rooms.WaitTime(), 0.1f, 0.001f);

    SayJoined(2, "10.0.0.1:7777");
    EXPECT_FALSE(rooms.IsWaiting());
    EXPECT_EQ(battleSettings.mapName, "Canyon");
    EXPECT_EQ(rooms.RoomConnectionData()->Ip, "10.0.0.1");
    EXPECT_EQ(rooms.RoomConnectionData()->Port, 7777);
    EXPECT_EQ(Raised(), Texts{"Joined"});
    Say("RoomEvent", R"({"event":2})");
    rooms.OnSceneReady();
    EXPECT_EQ(Raised(), Texts()) << "nothing starts before the room is known";

    SayRoomState(0);
    EXPECT_EQ(Raised(), Texts{"Ready"});
    EXPECT_EQ(rooms.RemainingSeconds(), 460);
    SayRoomState(1);
    SayRoomState(1);
    Say("RoomEvent", R"({"event":2})");
    EXPECT_EQ(Raised(), Texts{"Start"});
    EXPECT_EQ(rooms.RemainingSeconds(), 100);
    EXPECT_EQ(rooms.PassedSeconds(), 360);

    Say("MasterClientUpdate", R"({"user_id":500})");
    Say("MasterClientUpdate", R"({"user_id":600})");
    Say("MasterClientUpdate", R"({"user_id":700})");
    EXPECT_EQ(Raised(), (Texts{"BecameMaster", "Master", "CeasedToBeMaster", "Master", "Master"}));

    EXPECT_TRUE(rooms.IsAlly(700));
    EXPECT_FALSE(rooms.IsAlly(600));
    Say("RoomEvent", R"({"event":8,"data":{"id":700}})");
    Say("RoomEvent", R"({"event":8,"data":{"id":4711}})");
    EXPECT_EQ(Raised(), Texts{"Left"});
    EXPECT_EQ(rooms.OnlinePlayersIDs(), (std::set{500, 600}));
    EXPECT_EQ(rooms.GetPlayerName(700), "P700");
    LogCapture log;
    EXPECT_THROW(rooms.GetPlayer(4711), KeyNotFoundError);
    EXPECT_TRUE(log.Has(LogLevel::Error, "No player with id4711"));

    EXPECT_EQ(rooms.GetPlayerScore(*rooms.GetPlayer()), 30);
    EXPECT_EQ(rooms.GetCountToWin(), 500);
    EXPECT_EQ(rooms.GetNpcLevel(), 0);
    Say("RoomEvent", R"({"event":4})");
    Say("RoomEvent",
        R"({"event":11,"data":{"result":1,"stat":[{"user_id":500,"statistic":[[11,8]],"rewards":[{"reward_type":0,"value":5,"count":1}]}]}})");
    EXPECT_EQ(Raised(), Texts{"Finished"});
    EXPECT_TRUE(rooms.Finished());
    EXPECT_EQ(rooms.GetPlayer()->KillCount(), 8);
    EXPECT_EQ(rooms.GetPlayer()->Rewards().size(), 1u);
    EXPECT_EQ(rooms.LastBattleReward(), rooms.RoundResults());

    Commands();
    rooms.QuitRoom();
    rooms.QuitRoom();
    EXPECT_EQ(Commands(), (Texts{R"({"controller":"User"})", R"({"controller":"RoomQuit"})"}));
    EXPECT_FALSE(rooms.IsInRoom());
}

TEST_F(RoomManagerTest, OnlyWhatConcernsTheSearchEndsItAndTheServerIsTold) {
    const Texts cancelled{R"({"controller":"RoomCancelSearch"})"};
    rooms.SearchRandomGame(VessikRoomType::All);
    Say("RoomWaitMatching", R"({"avg_wait_time":20})");
    Commands();
    for (VessikError other : {VessikError::CannotPurchase, VessikError::QuestRewardError, VessikError::Unknown}) {
        channel.OnError(other, "");
        EXPECT_TRUE(rooms.IsWaiting()) << EnumToText(other);
    }
    EXPECT_EQ(Commands(), Texts());
    channel.OnError(VessikError::GameSearchTimeout, "");
    EXPECT_FALSE(rooms.IsWaiting());
    EXPECT_EQ(Commands(), cancelled);

    rooms.SearchRandomGame(VessikRoomType::All);
    channel.OnError(VessikError::Unknown, "");
    EXPECT_FALSE(rooms.IsWaiting()) << "the server hasn't taken up the search";
    EXPECT_EQ(Raised(), (Texts{"Error", "Error"}));
}

TEST_F(RoomManagerTest, ARoomThatCrossesWithTheCancelIsLeft) {
    const auto search = [this] {
        rooms.SearchRandomGame(VessikRoomType::TeamDeathMatch);
        Say("RoomWaitMatching", R"({"avg_wait_time":20})");
    };
    constexpr int Cancelled = 2;  // before the first room is heard of
    for (int i = 0; i < Cancelled; ++i) {
        search();
        rooms.CancelSearch();
    }
    Commands();
    for (int i = 0; i < Cancelled; ++i) {
        SayJoined(1, "10.0.0.1:1");
        EXPECT_EQ(Commands(), (Texts{R"({"controller":"User"})", R"({"controller":"RoomQuit"})"}));
    }

    search();
    rooms.CancelSearch();
    rooms.SearchRandomGame(VessikRoomType::DeathMatch);
    SayJoined(1, "10.0.0.1:1");
    EXPECT_TRUE(rooms.IsWaiting()) << "that room belongs to the search before";
    EXPECT_EQ(Raised(), Texts());
    Say("RoomWaitMatching", R"({"avg_wait_time":20})");
    SayJoined(1, "10.0.0.1:1");
    EXPECT_EQ(Raised(), Texts{"Joined"});
}

TEST_F(RoomManagerTest, EndsASearchThatLeadsNowhere) {
    rooms.CancelSearch();
    EXPECT_EQ(Commands(), Texts());
    rooms.SearchRandomGame(VessikRoomType::All);
    rooms.CancelSearch();
    EXPECT_FALSE(rooms.IsWaiting());
    rooms.JoinCustomGame(9);
    channel.OnError(VessikError::RoomNotFound, "gone");
    channel.OnError(VessikError::RoomNotFound, "gone");
    EXPECT_FALSE(rooms.IsWaiting());
    EXPECT_EQ(Raised(), Texts{"Error"});
    EXPECT_EQ(Commands().size(), 4u);

    Random::Shared().Script({0.9});
    rooms.CreateCustomGame();
    int told = 0;
    server.OnError.Subscribe(&rooms, [&](VessikError, const std::string&) { ++told; });
    SayJoined(3, "10.0.0.1:1");
    EXPECT_EQ(told, 1) << "the player hears why";
    EXPECT_EQ(Raised(), Texts{"Error"}) << "there is no such map";
    EXPECT_FALSE(rooms.IsWaiting());
    auto commands = Commands();
    ASSERT_EQ(commands.size(), 3u);
    EXPECT_NE(commands[0].find(R"("map_id":2)"), std::string::npos);
    EXPECT_EQ(commands[2], R"({"controller":"RoomQuit"})");

    LogCapture log;
    for (const char* address : {"here", "here:", "here:1x", "here:70000"}) {
        SayJoined(1, address);
        EXPECT_EQ(rooms.RoomConnectionData()->Ip, "here");
        EXPECT_EQ(rooms.RoomConnectionData()->Port, 9090) << address;
    }
    rooms.OnSceneReady();
    channel.OnError(VessikError::CannotCommitAction, "");
    EXPECT_TRUE(rooms.IsInRoom());
    channel.OnError(VessikError::UserNotInRoom, "");
    EXPECT_FALSE(rooms.IsInRoom());
}

TEST_F(RoomManagerTest, MakesOfflineBattlesWithPilotsEventsAndAResult) {
    rooms.StartOffline(VessikRoomType::TeamDeathMatch, "Canyon", 0, 0);
    EXPECT_EQ(battleSettings.mapKey, 2);
    EXPECT_EQ(battleSettings.Duration, 460);
    rooms.OnSceneReady();
    EXPECT_EQ(Raised(), (Texts{"Joined", "Ready", "Start", "BecameMaster", "Master"}));
    ASSERT_EQ(rooms.AllProfiles().size(), 10u);
    std::set<std::string> names;
    for (int i = 0; i < 10; i++) {
        auto& pilot = *rooms.AllProfiles()[i];
        EXPECT_EQ(pilot.Id(), 500 + i);
        EXPECT_TRUE(names.insert(pilot.Name()).second) << pilot.Name();
        EXPECT_EQ(pilot.Team(), i % 2);
        ASSERT_EQ(pilot.Aircrafts().size(), 1u) << "only what stands in a kit";
        auto& aircraft = *pilot.Aircrafts()[0];
        EXPECT_EQ(aircraft.Hitpoints(), 1100);
        EXPECT_EQ(aircraft.Weapons["1"], pilot.Weapons().at(1));
        EXPECT_EQ(aircraft.Cosmetics["Skin"], pilot.Cosmetics().at(0));
        EXPECT_EQ(pilot.Traps().size(), 1u);
    }
    EXPECT_EQ(DynamicServerStub::GetBotsList(rooms.AllProfiles())->Bots.size(), 9u);
    EXPECT_EQ(rooms.BattleEvents().size(), 20u);

    rooms.RegisterFakeUser(DynamicServerStub::CreateMothershipPlayer(-10, 1, tables.motherships, tables.structures));
    rooms.RegisterFakeUser(DynamicServerStub::CreateAirDefencePlayer(-100, 0, tables.airDefence, {21, 1, 21}));
    auto mothership = rooms.GetPlayer(-10)->Motherships().at(0);
    ASSERT_EQ(rooms.GetPlayer(-10)->Structures().size(), 2u);
    EXPECT_EQ(mothership->Id(), -10);
    EXPECT_EQ(mothership->Structures["1"]->Id(), -11);
    EXPECT_EQ(mothership->Structures["2"]->Id(), -12);
    EXPECT_EQ(rooms.GetPlayer(-100)->AirDefences().at(1)->Id(), -103);

    // Events come straight back.
    DynamicServerStub loop;
    loop.OnBattleEvent.Subscribe(&loop,
                                 [this](auto& event) { rooms.GetPlayer(event->Target)->UpdateStatistics(*event); });
    loop.SendBattleEvent(BattleEvent::Kill, 500);
    loop.SendBattleEvent(BattleEvent::Kill, 500, 501);
    loop.SendBattleEvent(BattleEvent::Assist, 502);

    rooms.SetRemainingTime(30);
    EXPECT_EQ(rooms.RemainingSeconds(), 30);
    world.Frames(300, 0.1f);
    EXPECT_EQ(rooms.RemainingSeconds(), 0);
    Raised();
    rooms.FinishOffline();
    EXPECT_EQ(Raised(), Texts{"Finished"});
    EXPECT_EQ(rooms.RoundResults()->Outcome, BattleOutcome::Victory);
    EXPECT_EQ(rooms.RoundResults()->UserResults.size(), 12u);
    EXPECT_EQ(rooms.LastBattleReward(), nullptr);
    rooms.QuitRoom();
    EXPECT_EQ(Commands(), Texts()) << "the server hears nothing of it";

    // Equal points: the side wins that had them first.
    auto score = [](const BattleProfile& pilot) { return pilot.Id() == 500 || pilot.Id() == 501 ? 10 : 0; };
    auto outcome = [&](auto function, int team) {
        return DynamicServerStub::GetRoundResult(rooms.AllProfiles(), function, team)->Outcome;
    };
    EXPECT_EQ(outcome(score, 0), BattleOutcome::Victory);
    EXPECT_EQ(outcome(score, 1), BattleOutcome::Defeat);
    EXPECT_EQ(outcome([](auto&) { return 0; }, 0), BattleOutcome::Defeat);
}

TEST_F(RoomManagerTest, AnOfflineBattleWithoutANamedMapTakesOneOfItsMode) {
    GameModeSettings race;
    race.GameMode = VessikRoomType::PathFlight;
    race.AvailableMaps = {2};  // the other has no route
    tables.data.gameData.GameModesSettings.push_back(race);
    for (int i = 0; i < 20; ++i) {
        rooms.StartOffline(VessikRoomType::PathFlight, "", 0, 0);
        ASSERT_EQ(battleSettings.mapKey, 2);
    }
}

TEST_F(RoomManagerTest, LeavesOutItemsThatCannotBeUnderstood) {
    auto user = std::make_shared<RoomUserData>();
    user->RawInventory.Items = {{},
                                {{1}},
                                {{1, 1, 1}, {}},
                                {{2, 4711, 1}, {}, {}},
                                {{3, 23}},
                                {{4, 5, 1}},
                                {{7, 1, 1, 77}, {9}, {0, 0, 8, 0, 5, 6}},
                                {{8, 3, 1}, {}, {}}};
    LogCapture log;
    BattleProfile pilot(user, tables.manager);
    EXPECT_TRUE(log.Has(LogLevel::Error, "Unexpected item key: 4711"));
    EXPECT_EQ(log.Count(LogLevel::Error), 6);
    ASSERT_EQ(pilot.Aircrafts().size(), 1u);
    EXPECT_EQ(pilot.Aircrafts()[0]->AircraftDynamicData().InventoryId, 77);
    EXPECT_EQ(pilot.Aircrafts()[0]->Hitpoints(), 1300) << "no level beyond the last";
    EXPECT_EQ(pilot.Aircrafts()[0]->Weapons["1"]->Id(), 8);

    EXPECT_TRUE(BattleEventExtension::IsViewable(BattleEvent::FirstBlood));
    EXPECT_FALSE(BattleEventExtension::IsViewable(BattleEvent::MothershipCannonKill));
    EXPECT_FALSE(BattleEventExtension::IsViewable(static_cast<BattleEvent>(99)));
    EXPECT_TRUE(log.Has(LogLevel::Error, "Unsupported battle event: 99"));
}

}  // namespace Corvane::Falvora
