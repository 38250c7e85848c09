#pragma once

#include <optional>

#include "data/DynamicServer.h"
#include "data/profile/PlayerProfile.h"
#include "engine/net/TcpSocket.h"
#include "net/NetworkSettings.h"
#include "net/vessik/MessageBuffer.h"
#include "services/analytics/AnalyticsService.h"
#include "tests/TemporaryFolder.h"
#include "tests/data/TestItems.h"
#include "tests/net/NetworkFixtures.h"

namespace Corvane::Falvora {

/// The client's picture of the game server. The test says what the server says, and reads the commands at a socket.
class GameServerTest : public FolderTest {
protected:
    explicit GameServerTest(Assets* assets = nullptr);
    ~GameServerTest() override { channel.Dispose(); }

    void Say(const std::string& action, const std::string& data) { channel.OnResponse(action, Json::Parse(data)); }
    /// The same over the line, from which alone the channel learns what has become of a request.
    void Answer(const std::string& action, const std::string& data);
    /// All commands since the last call.
    std::vector<std::string> Commands();
    /// A player with two aircraft, of which one stands in his kit. The changes are members of the message.
    static std::string ProfileMessage(std::initializer_list<Json::Member> changes = {});
    /// Up to a profile that has been applied.
    void SignIn() {
        Say("UpdateProfile", ProfileMessage());
        profile.Initialize();
        Commands();
    }

    KeepingWorld world;
    TcpListener listener{"127.0.0.1", 0};
    std::optional<TcpSocket> peer;
    std::optional<Vessik::MessageBuffer> reader;
    TestTables tables;
    NetworkSettings settings;
    Updater& updater = world.Create("Updater").Add<Updater>();
    AnalyticsService silentAnalytics;
    VessikAccess channel{updater, tables.data, settings, silentAnalytics};
    EventDispatcher dispatcher;
    DynamicServer server;
    PlayerProfile profile{tables.kits, tables.traps,     tables.weapons, tables.cosmetics,
                          server,      tables.aircrafts, tables.mapper,  silentAnalytics};
};

}  // namespace Corvane::Falvora
