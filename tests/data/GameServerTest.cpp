#include "tests/data/GameServerTest.h"

namespace Corvane::Falvora {

GameServerTest::GameServerTest(Assets* assets) : world(folder, assets) {
    tables.Initialize();
    tables.data.gameConfig.Server.IP = "127.0.0.1";
    tables.data.gameConfig.Server.Port = listener.Port();
    server.Init(channel, dispatcher, silentAnalytics);
}

void GameServerTest::Answer(const std::string& action, const std::string& data) {
    if (!peer) Commands();
    bool isHeard = false;
    Tracked listener;
    channel.OnResponse.Subscribe(&listener, [&](const std::string& heard, const Json&) { isHeard = heard == action; });
    channel.OnError.Subscribe(&listener, [&](VessikError, const std::string&) { isHeard = true; });
    peer->Send(Vessik::FrameWriter().Write(R"({"action":")" + action + R"(","data":)" + data + "}", {}, {}));
    EXPECT_TRUE(FramesUntil(world, [&] { return isHeard; }));
}

std::vector<std::string> GameServerTest::Commands() {
    // A last one of the test's own tells when all others have come.
    channel.Send(VessikRequest::Command("End"));
    std::vector<std::string> commands;
    FramesUntil(world, [&] {
        if (!peer && (peer = listener.Accept())) reader.emplace(*peer);
        if (!peer) return false;
        reader->IterateEncryptedReader();
        while (reader->HasDecryptedMessages()) {
            std::string text = reader->DequeueDecryptedMessage().Message;
            if (text == R"({"controller":"End"})") return true;
            if (!text.empty()) commands.push_back(text);  // else it only keeps the connection alive
        }
        return false;
    });
    return commands;
}

std::string GameServerTest::ProfileMessage(std::initializer_list<Json::Member> changes) {
    Json message = Json::Parse(R"({"username":"Amelia","level":3,"id":500,"soft_money":900,"hard_money":300,
        "enchantment_points":{"points":4},"experience":120,"experience_needed":200,"mmr":150,"developer":false,
        "items":[
          {"id":5,"item_key":23,"count":1,"slots":[10],"upgrades":[],"equipped":true,"equipped_in":0,"locked_on":0},
          {"id":10,"item_key":1,"count":1,"slots":[12,13,11,0,0],"upgrades":[1,0],"equipped":true,"equipped_in":5,"locked_on":0},
          {"id":20,"item_key":1,"count":1,"slots":[0,0,0,0,0],"upgrades":[0,0],"equipped":false,"equipped_in":0,"locked_on":0},
          {"id":11,"item_key":3,"count":1,"slots":[],"upgrades":[],"equipped":true,"equipped_in":10,"locked_on":10},
          {"id":12,"item_key":2,"count":1,"slots":[],"upgrades":[],"equipped":true,"equipped_in":10,"locked_on":10},
          {"id":13,"item_key":4,"count":1,"slots":[],"upgrades":[],"equipped":true,"equipped_in":10,"locked_on":0}],
        "statistic":{"play_count":7,"play_room_seconds_count":900},"event_statistic":[{"key":11,"count":5},{"key":14,"count":2}],
        "tutorial_step":2,"progress_marker":1,"clan_id":0,"open_free_chest_at":0,"last_visit":0,
        "chests":{"unlimited":[{"key":1,"count":1,"open_date":-1}],"limited":[],"enchantment":[],"duel":[]},
        "linked_services":["public-google"],
        "counters":{"username_set":1,"upgrade_points":[{"upgrade_point_key":1,"count":40}]},
        "premium_date":0,"event_money":6})");
    for (const Json::Member& change : changes) message.Set(change.key, change.value);
    return message.ToString();
}

}  // namespace Corvane::Falvora
