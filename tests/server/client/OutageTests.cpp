#include "data/DynamicServer.h"
#include "data/profile/PlayerProfile.h"
#include "engine/keeping/KeptFile.h"
#include "engine/keeping/Localization.h"
#include "net/VessikAccess.h"
#include "tests/server/OnlineBattle.h"
#include "ui/framework/loading/ScreenFade.h"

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
    /// The same player on another device.
    OnlineClient& AddTwin() {
        clients.front().game.preferences.SetString("twins", "one");  // ends what is still being written
        using enum std::filesystem::copy_options;
        std::filesystem::copy(folder / "device1", folder / "twin", recursive | overwrite_existing);
        OnlineClient& twin = clients.emplace_back(folder / "twin", folder, options.gatewayPort);
        EXPECT_TRUE(Await([&] { return twin.Shows(UiPanel::MainMenu); }));
        return twin;
    }
    static bool IsSignedIn(OnlineClient& client) {
        return client.Service<VessikAccess>().State() == VessikConnectionState::Authorized;
    }
    static std::string Message(OnlineClient& client) {
        client.game.world.MakeCurrent();
        auto popup = client.Popups().CurrentPopup();
        return popup ? popup->Text : "";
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
        EXPECT_TRUE(IsSignedIn(ada));
        ada.Room().QuitRoom();
        ASSERT_TRUE(Await([&] { return !ada.IsInBattle() && ada.Panels(); }));
        Play(1);
        EXPECT_FALSE(ada.Service<ScreenFade>().Object().IsActive()) << "the hub isn't left in the dark";
    }
}

TEST_F(Outage, WhoeverPausesOverTheEndReadsHisResultAndPlaysOn) {
    OnlineClient &ada = AddClient(), &bob = AddClient();
    ASSERT_TRUE(Join({&ada, &bob}));
    ada.isFrozen = true;
    Command(bob, "TestFinish");
    ASSERT_TRUE(Await([&] { return bob.Room().Finished(); }));
    Play(20, Coarse);  // the battle link gives him up
    ada.isFrozen = false;
    EXPECT_TRUE(PlayUntil([&] { return ada.Room().RoundResults() != nullptr; }, 10));
    EXPECT_EQ(CountMessages(ada, 20), 0);
    EXPECT_TRUE(ada.IsInBattle());

    ada.Room().QuitRoom();
    ASSERT_TRUE(Await([&] { return !ada.IsInBattle() && ada.Panels(); }));
    EXPECT_TRUE(Join({&ada}));
}

TEST_F(Outage, WhoReadsHisResultReadsOnThoughTheLineBreaks) {
    options.startLevel = 2;
    OnlineClient& ada = AddClient();
    ASSERT_TRUE(Join({&ada}, VessikRoomType::PathFlight));
    Command(ada, "TestFinish");
    ASSERT_TRUE(Await([&] { return ada.Room().Finished(); }));
    server.reset();
    Play(1);
    server = std::make_unique<Server::GameServer>(options);
    ASSERT_TRUE(Await([&] { return IsSignedIn(ada); }));
    // The computer pilots whom his game steers fly on behind it, through one gate after the other.
    EXPECT_FALSE(PlayUntil([&] { return !ada.IsInBattle(); }, 15));
}

TEST_F(Outage, ASilentServerIsToldOfOnceThoughTheBattleIsLostBeforeTheCommands) {
    OnlineClient& ada = AddClient();
    ASSERT_TRUE(Join({&ada}));
    isLineCut = true;
    EXPECT_EQ(CountMessages(ada, 100), 1);
    EXPECT_FALSE(ada.IsInBattle());
    isLineCut = false;
    EXPECT_EQ(CountMessages(ada, VessikAccess::LongestReturn), 0);
    EXPECT_TRUE(IsSignedIn(ada));
}

TEST_F(Outage, AGameThatHasStoodStillForLongTellsOnceThatItsBattleIsLost) {
    OnlineClient& ada = AddClient();
    for (const float seconds : {30, 70, 300}) {
        SCOPED_TRACE(seconds);
        ASSERT_TRUE(Join({&ada}));
        ada.isFrozen = true;
        Play(seconds, Coarse);
        ada.isFrozen = false;
        EXPECT_EQ(CountMessages(ada, 30), 1);
        EXPECT_FALSE(ada.IsInBattle());
        EXPECT_TRUE(IsSignedIn(ada));
    }
}

TEST_F(Outage, OfTwoGamesOfOnePlayerTheLatterStaysUntilHeWantsTheOtherBack) {
    OnlineClient& ada = AddClient();
    const std::string elsewhere = Translate("Errors/AlreadyAuthorized");
    ASSERT_TRUE(Join({&ada}));
    OnlineClient& twin = AddTwin();
    Play(60, Coarse);
    EXPECT_FALSE(ada.IsInBattle());
    EXPECT_FALSE(IsSignedIn(ada));
    EXPECT_TRUE(IsSignedIn(twin)) << "nothing that happens by itself throws him out";
    ASSERT_EQ(Message(ada), elsewhere);

    const Ref<VessikAccess> before = &ada.Service<VessikAccess>();
    ada.Panels()->GetPanel<UIPopup>(UiPanel::PopupMessage)->OnClickOkay();
    EXPECT_TRUE(Await([&] { return before.IsDestroyed() && ada.Shows(UiPanel::MainMenu) && IsSignedIn(ada); }))
        << "only a new start shows what he has done elsewhere";
    EXPECT_EQ(Message(twin), elsewhere);
    EXPECT_EQ(Message(ada), "") << "that the old connection ended is no second error";
}

TEST_F(Outage, WhoCantComeBackFromTheOtherDeviceWaitsForTheServerAtTheStart) {
    constexpr int Lesson = 77;
    OnlineClient& ada = AddClient();
    for (const bool hasReports : {false, true}) {
        SCOPED_TRACE(hasReports);
        Play(12, Coarse);  // the server knows all that she has done
        Remove(AddTwin());
        ASSERT_TRUE(Await([&] { return Message(ada) == Translate("Errors/AlreadyAuthorized"); }));
        if (hasReports) ada.Service<DynamicServer>().SendProgressMarker(Lesson);
        server.reset();
        const Ref<VessikAccess> before = &ada.Service<VessikAccess>();
        ada.Panels()->GetPanel<UIPopup>(UiPanel::PopupMessage)->OnClickOkay();
        Play(1, Coarse);
        EXPECT_EQ(before.IsDestroyed(), !hasReports) << "or he would be torn out of his next purchase";

        server = std::make_unique<Server::GameServer>(options);
        EXPECT_TRUE(Await([&] { return before.IsDestroyed() && ada.Shows(UiPanel::MainMenu) && IsSignedIn(ada); }));
        EXPECT_EQ(ada.Service<PlayerProfile>().TutorialProgressMarker() == Lesson, hasReports);
    }
}

TEST_F(Outage, WhoComesBackToOtherContentStartsAgain) {
    OnlineClient& ada = AddClient();
    ASSERT_TRUE(Join({&ada}));
    server.reset();
    CountMessages(ada, 5);
    options.content = folder / "content";
    std::filesystem::copy("server/data", options.content);
    Server::Json shop = Server::Json::parse(ReadFile(options.content / "shop.json").value());
    shop["chests"][0]["price"]["soft"] = 5000;
    ReplaceFile(options.content / "shop.json", shop.dump());
    server = std::make_unique<Server::GameServer>(options);
    ASSERT_TRUE(Await([&] { return Message(ada) == Translate("Errors/Authorization"); }));
    ada.Panels()->GetPanel<UIPopup>(UiPanel::PopupMessage)->OnClickOkay();
    EXPECT_TRUE(Await([&] { return ada.Shows(UiPanel::MainMenu) && IsSignedIn(ada); }));
}

}  // namespace Corvane::Falvora
