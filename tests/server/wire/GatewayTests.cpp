#include "engine/net/SocketError.h"
#include "server/Server.h"
#include "tests/server/LocalServer.h"

namespace Corvane::Falvora::Server {

class Gateways : public ServerTest {};

TEST_F(Gateways, LeadToTheServerAndGiveTheDataInTheirEnvelope) {
    Start();
    TestPlayer player(Address(), "device");

    const Json book = player.Get("/google?version=0.0.1");
    EXPECT_EQ(book["list"].front(), book["domain"]);
    EXPECT_EQ(player.Get("/api?version=0.0.1")["data"]["socket_server"]["port"], Address().commands);
    EXPECT_EQ(player.Get("/api?version=0.0.0")["status"], -20);
    for (const char* path :
         {"/api/item", "/api/shop", "/api/daily", "/api/payment", "/api/payment/google/offers", "/api/project"}) {
        const Json answer = player.Get(path);
        EXPECT_EQ(answer["status"], 0) << path;
        EXPECT_FALSE(answer["data"].empty()) << path;
        // A null anywhere would make the client refuse the whole answer.
        EXPECT_EQ(answer.dump().find("null"), std::string::npos) << path;
    }
}

TEST_F(Gateways, AGuestComesBackToHisProfileAfterARestart) {
    Start();
    auto first = SignIn("device");
    const int id = first->Id();
    const Json renamed = first->Ask(Request("UserUsername").Parameter("username", "Äneas"), "UpdateUsername");
    EXPECT_EQ(renamed["username_set"], 0);
    EXPECT_NE(SignIn("another device")->Id(), id);
    Stop();

    Start();
    // The keys of the last run still count, as the client keeps them for a day.
    TestPlayer returning(Address(), "");
    returning.authorization = first->authorization;
    returning.connectionKey = first->connectionKey;
    returning.Connect();
    returning.WaitFor("UpdateProfile");
    EXPECT_EQ(returning.Id(), id);
    EXPECT_EQ(returning.profile["username"], "Äneas");
    EXPECT_EQ(SignIn("device")->Id(), id);
}

TEST_F(Gateways, NobodyPlaysOnWithOldPricesOrAnotherHoliday) {
    options.content = folder / "content";
    std::filesystem::copy("server/data", options.content);
    for (const auto& [name, field, value] : {std::tuple("shop.json", "/chests/0/price/soft", 5000),
                                             {"shop.json", "/special_offers/0/reward/0/soft", 5000},
                                             {"progress.json", "/event/price", 5000},
                                             {"game.json", "/server/holiday", 2}}) {
        Start();
        TestPlayer player(Address(), "device");
        player.TakeKeys();
        Stop();

        const std::filesystem::path file = options.content / name;
        Json content = Json::parse(Kite::ReadFile(file).value());
        content[Json::json_pointer(field)] = value;
        Kite::ReplaceFile(file, content.dump());
        Start();
        TestPlayer returning(Address(), "");
        returning.authorization = player.authorization;
        returning.connectionKey = player.connectionKey;
        returning.Connect();
        EXPECT_EQ(returning.WaitFor("error")["status"], VessikError::InvalidAuthorizationToken) << field;
        Stop();
    }
}

TEST_F(Gateways, WhoseKeyTheServerHasLostIsToldToSignInAnew) {
    Start();
    TestPlayer player(Address(), "device");
    player.TakeKeys();
    Stop();
    std::filesystem::remove(folder / "secret");  // as when only players.db moves to another machine
    Start();
    TestPlayer returning(Address(), "");
    returning.authorization = player.authorization;
    returning.connectionKey = player.connectionKey;
    returning.Connect();
    EXPECT_EQ(returning.WaitFor("error")["status"], VessikError::InvalidAuthorizationToken);
}

TEST_F(Gateways, APortServesOneServerUntilThatHasEnded) {
    Start();
    const auto player = SignIn("device");
    options.gatewayPort = Address().gateway;
    options.commandPort = Address().commands;
    options.relayPort = Address().relay;
    for (const auto port : {&Options::gatewayPort, &Options::commandPort, &Options::relayPort}) {
        Options second = TestOptions(folder / "second");
        second.*port = options.*port;
        try {
            const GameServer server(second);
            ADD_FAILURE() << "Two servers share port " << second.*port;
        } catch (const std::exception& error) {
            const Kite::SocketError reason(EADDRINUSE, second.*port);  // it might also be one that he may not open
            EXPECT_STREQ(error.what(), reason.what());
        }
    }
    Stop();
    Start();  // while the connections that it has closed still linger
    SignIn("device");
}

TEST_F(Gateways, APlatformAccountIsLinkedOnce) {
    Start();
    auto guest = SignIn("device");
    const auto link = [](TestPlayer& player, const std::string& token, const char* service = "google-token") {
        return player.Post("/api/session/account_linking", {{"_method", "POST"},
                                                            {"auth_token", player.authorization},
                                                            {"code", token},
                                                            {"new_service", service},
                                                            {"relink", ""}})["status"];
    };
    EXPECT_EQ(link(*guest, "token of Ada"), 0);
    EXPECT_EQ(link(*guest, "token of her tablet"), 0);
    EXPECT_EQ(link(*SignIn("other"), "token of Ada"), -12) << "it still stands for her";
    EXPECT_EQ(link(*guest, "token of Ada", "made up"), -1);

    TestPlayer platform(Address(), "");
    const Json keys =
        platform.Post("/api/session/google_token",
                      {{"_method", "POST"}, {"code", "token of Ada"}, {"player_id", "ada"}, {"server_oauth", "x"}});
    platform.authorization = keys["auth_key"];
    platform.connectionKey = keys["crypto_key"];
    platform.Connect();
    platform.WaitFor("UpdateProfile");
    EXPECT_EQ(platform.Id(), guest->Id());
    EXPECT_EQ(platform.profile["linked_services"], Json({"google-token", "public-google"}));
}

TEST_F(Gateways, NothingGrowsBehindTheLimits) {
    Start();
    Kite::HttpClient client;
    client.TrustCertificate(Address().certificate);
    const std::string gateway = "https://127.0.0.1:" + std::to_string(Address().gateway);
    const Kite::HttpFields form{{"service", "google"}, {"service_id", "device"}};
    for (const auto& request : {client.Get(gateway + "/api/item", {{"Range", "bytes=0-1,0-1"}}),
                                client.Post(gateway + "/api/session", form, {{"Content-Encoding", "identity"}}),
                                client.Post(gateway + "/api/session", form, {{"Transfer-Encoding", "chunked"}})}) {
        while (!request->IsDone()) client.Poll();
        EXPECT_EQ(request->Error(), "The server answered with status 400");
    }
}

}  // namespace Corvane::Falvora::Server
