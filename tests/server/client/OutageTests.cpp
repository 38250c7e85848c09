#include "net/VessikAccess.h"
#include "tests/server/OnlineBattle.h"

namespace Corvane::Falvora {
namespace {

/// A player who reads each message for three seconds, before a server that stops and starts again.
class Outage : public OnlineBattleTest {
protected:
    Outage() { options.testCommands = true; }

    OnlineClient& AddClient() {
        OnlineClient& client = OnlineBattleTest::AddClient();
        const Server::ServerAddress address(server->Announcement());
        options.gatewayPort = address.gateway;
        options.commandPort = address.commands;
        options.relayPort = address.relay;
        return client;
    }
    void Command(OnlineClient& client, const char* name) {
        client.Service<VessikAccess>().Send(VessikRequest::Command(name));
    }
    int CountMessages(OnlineClient& client, float seconds) {
        constexpr float ReadingSeconds = 3;
        std::set<std::shared_ptr<const PopupData>> read;
        float shownFor = 0;
        for (; seconds > 0; seconds -= Coarse) {
            Frame(Coarse);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            client.game.world.MakeCurrent();
            auto popup = client.Popups().CurrentPopup();
            if (!popup || popup->Type != UiPanel::PopupMessage) continue;
            if (read.insert(popup).second) shownFor = 0;
            if ((shownFor += Coarse) > ReadingSeconds) client.Popups().HideCurrentPopup();
        }
        return int(read.size());
    }
};

}  // namespace

TEST_F(Outage, CostsOneMessageAndNobodyIsLockedOut) {
    OnlineClient& ada = AddClient();
    const auto search = [&] { ada.Room().SearchRandomGame(VessikRoomType::BeginnerTdm); };
    const std::pair<const char*, std::function<void()>> stages[] = {
        {"in the hub", [] {}},
        {"searching", search},
        {"while the map loads",
         [&] {
             search();
             ASSERT_TRUE(Await([&] { return !ada.Shows(UiPanel::MainMenu); }));
         }},
        {"in the air", [&] { ASSERT_TRUE(Join({&ada})); }},
        {"at the result",
         [&] {
             ASSERT_TRUE(Join({&ada}));
             Command(ada, "TestFinish");
             ASSERT_TRUE(Await([&] { return ada.Room().Finished(); }));
         }},
    };
    for (auto& [name, reach] : stages) {
        SCOPED_TRACE(name);
        ASSERT_NO_FATAL_FAILURE(reach());
        server.reset();
        EXPECT_EQ(CountMessages(ada, 20), 1);
        EXPECT_EQ(ada.IsInBattle(), ada.Room().Finished()) << "only a result is worth staying for";

        server = std::make_unique<Server::GameServer>(options);
        CountMessages(ada, VessikAccess::LongestReturn);
        EXPECT_EQ(ada.Service<VessikAccess>().State(), VessikConnectionState::Authorized);
        ada.Room().QuitRoom();
        ASSERT_TRUE(Await([&] { return !ada.IsInBattle() && ada.Panels(); }));
        Play(1);
    }
}

}  // namespace Corvane::Falvora
