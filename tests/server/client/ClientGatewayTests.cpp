#include <httplib.h>

#include "core/CoroutineRunner.h"
#include "core/settings/PlayerPreferences.h"
#include "net/OrlantService.h"
#include "net/signin/AuthenticationCache.h"
#include "server/wire/Certificate.h"
#include "tests/TemporaryFolder.h"
#include "tests/net/NetworkFixtures.h"

namespace Corvane::Falvora {

namespace {

/// The client's side of the gateway, and a gateway that answers what this test wants.
class ClientGatewayTest : public FolderTest {
protected:
    ClientGatewayTest() {
        address = "127.0.0.1:" + std::to_string(server.bind_to_any_port("127.0.0.1"));
        answer = R"({"domain":")" + address + R"(","list":{"OTHER":"1.2.3.4","HOME":")" + address + R"("}})";
        settings.GatewayCertificate = certificate.certificate;
        settings.DevelopmentProxies = {"https://" + address + "/"};

        auto handle = [this](const httplib::Request& request, httplib::Response& response) {
            received = request.method + " " + request.target + " " + request.body;
            response.status = httpStatus;
            response.set_content(answer, "application/json");
        };
        server.Get(".*", handle);
        server.Post(".*", handle);
        server.set_tcp_nodelay(true);
        server.set_keep_alive_max_count(1);  // or stopping waits for the client
        thread = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running()) std::this_thread::yield();
    }
    ~ClientGatewayTest() override {
        server.stop();
        thread.join();
    }

    void Initialize() {
        service.Initialize({&access, [this] { outcome += "ready"; }}, TellError());
        ASSERT_EQ(Outcome(), "ready");
    }

    OrlantErrorHandler TellError() {
        return {&access, [this](const std::string& where, OrlantStatus status, const std::string& message) {
                    outcome += EnumToText(status) + " " + where + " " + message;
                }};
    }
    OrlantService::SignInHandler TellKeys() {
        return {&access, [this](const std::string& cryptoKey, const std::string& authKey) {
                    outcome += cryptoKey + " " + authKey;
                }};
    }
    /// All that the callbacks have told, once the request has ended.
    std::string Outcome() {
        EXPECT_TRUE(FramesUntil(world, [this] { return !outcome.empty(); }));
        world.Frames(3);  // a second callback would come by now
        return std::exchange(outcome, {});
    }

    KeepingWorld world{folder};
    CoroutineRunner& runner = world.Create("Runner").Add<CoroutineRunner>();
    NetworkSettings settings;
    CoreSettings build;
    Gateways gateways;
    OrlantAccess access{runner, gateways, settings};
    OrlantService service{access, build, settings};
    std::string outcome;

    Server::Certificate certificate = Server::Certificate::In(folder);
    httplib::SSLServer server{certificate.certificate.c_str(), certificate.key.c_str()};
    std::thread thread;
    std::string address, answer, received;
    int httpStatus = 200;
};

struct NamedAnswer {
    static void Describe(JsonRecord<NamedAnswer>& json) { json.Field<&NamedAnswer::Name>("name"); }
    std::string Name = "unnamed";
};

}  // namespace

TEST_F(ClientGatewayTest, FindsItsGatewayAndKeepsThePlayersChoice) {
    EXPECT_THROW(service.Get("/api/item", {&access, [](const Json&) {}}, TellError()), InvalidOperationError);
    AuthenticationCache::WriteSocialId("somebody");
    Initialize();
    EXPECT_EQ(received, "GET /google?version=0.0.1 ");
    EXPECT_EQ(gateways.Current(), (Gateway{"HOME", address}));
    EXPECT_EQ(world.preferences.GetString("GATEWAY"), "HOME");
    EXPECT_TRUE(AuthenticationCache::IsNoKey(PlayerPreferences::CACHE_AUTH_SOCIAL_ID)) << "it was another gateway's";

    Gateways::PrepareNewGateway({"OTHER", "1.2.3.4"});
    AuthenticationCache::WriteSocialId("somebody");
    Gateways next;
    next.SetAdressBook(R"({"domain":"b","list":{"HOME":"b","OTHER":"c"}})");
    EXPECT_EQ(next.Current(), (Gateway{"OTHER", "c"}));
    EXPECT_FALSE(AuthenticationCache::IsNoKey(PlayerPreferences::CACHE_AUTH_SOCIAL_ID));

    next.SetAdressBook(R"({"domain":"b","list":{"HOME":"b"}})");
    EXPECT_EQ(next.GatewayCode(), "HOME") << "the chosen one has closed";

    for (const char* bad :
         {"{}", R"({"domain":"b"})", R"({"domain":"b","list":{}})", R"({"domain":"b","list":[1]})", "x"}) {
        EXPECT_THROW(next.SetAdressBook(bad), Error) << bad;
    }
    EXPECT_EQ(next.GatewayCode(), "HOME");
}

TEST_F(ClientGatewayTest, SaysWhenThereIsNoAddressBookToBeHad) {
    for (const char* bad : {"<html>", R"({"domain":"b"})"}) {
        answer = bad;
        service.Initialize({&access, [this] { outcome += "ready"; }}, TellError());
        EXPECT_EQ(Outcome().rfind("CLIENT_ERROR https://" + address + "/google?version=0.0.1 ", 0), 0u);
    }
    settings.DevelopmentProxies = {"https://127.0.0.1:1/"};
    service.Initialize({&access, [this] { outcome += "ready"; }}, TellError());
    EXPECT_EQ(Outcome().rfind("HTTPS_ERROR https://127.0.0.1:1/google", 0), 0u);
}

TEST_F(ClientGatewayTest, EveryRequestEndsInOneCallback) {
    Initialize();
    struct Case {
        std::string answer;
        std::string data, record;  // how each way of asking ends
        int httpStatus = 200;
    };
    for (const Case& one : {
             Case{R"({"status":0,"data":{"name":"A"}})", R"(data {"name":"A"})", "record A"},
             Case{R"({"name":"B"})", R"(data {"name":"B"})", "record B"},
             Case{R"({"status":0})", "data none", "record unnamed"},
             Case{R"({"status":0,"data":{}})", "data {}", "CLIENT_ERROR"},
             Case{R"({"status":-20,"error":"old"})", "VERSION_OUTDATED", "VERSION_OUTDATED"},
             Case{R"({"status":-3})", "-3", "-3"},
             Case{"<html>", "CLIENT_ERROR", "CLIENT_ERROR"},
             Case{"[1]", "CLIENT_ERROR", "CLIENT_ERROR"},
             Case{"{}", "HTTPS_ERROR", "HTTPS_ERROR", 500},
         }) {
        auto check = [&](std::string expected) {
            if (expected.find(' ') == std::string::npos) expected += " https://" + address + "/api/x ";
            std::string outcome = Outcome();
            EXPECT_EQ(outcome.substr(0, expected.size()), expected) << one.answer;
        };
        answer = one.answer;
        httpStatus = one.httpStatus;
        service.Get(
            "/api/x",
            {&access, [this](const Json& data) { outcome += "data " + (data.IsNone() ? "none" : data.ToString()); }},
            TellError());
        check(one.data);
        service.Get<NamedAnswer>("/api/x",
                                 {&access, [this](const NamedAnswer& record) { outcome += "record " + record.Name; }},
                                 TellError());
        check(one.record);
    }
}

TEST_F(ClientGatewayTest, SignsInAndLinksWithFormsInTheirOrder) {
    Initialize();
    LogCapture log;
    answer = R"({"status":0,"auth_key":"KEY1","crypto_key":"KEY2"})";
    service.Authorize("google", "device 1", TellKeys(), TellError(), "0.0.1");
    EXPECT_EQ(Outcome(), "KEY2 KEY1");
    EXPECT_EQ(received, "POST /api/session _method=POST&service=google&service_id=device%201&version=0.0.1");
    service.AuthorizeGoogleToken("TOKEN", "id", "CODE", "", TellKeys(), TellError());
    EXPECT_EQ(Outcome(), "KEY2 KEY1");
    EXPECT_EQ(received, "POST /api/session/google_token _method=POST&code=TOKEN&player_id=id&server_oauth=CODE");

    AuthenticationCache::WriteAuthToken("KEY1");
    answer = R"({"status":0,"auth_key":"KEY1"})";
    service.Authorize("google", "device", TellKeys(), TellError(), "0.0.1");
    EXPECT_EQ(Outcome(), "CLIENT_ERROR /api/session No crypto_key 'token' found in answer.");
    EXPECT_FALSE(world.secrets.Has(PlayerPreferences::CACHE_AUTH_TOKEN));

    answer = R"({"status":0})";
    service.LinkAccount("KEY1", "TOKEN", "google-token", false, {&access, [this] { outcome += "linked"; }},
                        TellError());
    EXPECT_EQ(Outcome(), "linked");
    EXPECT_EQ(
        received,
        "POST /api/session/account_linking _method=POST&auth_token=KEY1&code=TOKEN&new_service=google-token&relink=");

    answer = R"({"status":0,"data":{"maximum_views":true}})";
    Credentials credentials;
    auto tellMaximum = [this](bool isMaximum) { outcome += isMaximum ? "all seen" : "more"; };
    EXPECT_THROW(service.RequestAdsChestReward({&access, tellMaximum}, TellError(), credentials), Error);
    credentials.OrlantAuthorizationToken = "KEY1";
    service.RequestAdsChestReward({&access, tellMaximum}, TellError(), credentials);
    EXPECT_EQ(Outcome(), "all seen");

    for (const char* secret : {"KEY1", "KEY2", "TOKEN", "CODE"}) {
        for (const LogLine& line : log.Lines()) EXPECT_EQ(line.text.find(secret), std::string::npos) << line.text;
    }
}

TEST_F(ClientGatewayTest, TheLastSignInHoldsForADay) {
    auto write = [] {
        AuthenticationCache::WriteAuthToken("KEY1");
        AuthenticationCache::WriteCryptoKey("KEY2");
        AuthenticationCache::WriteVersion("0.0.1");
        AuthenticationCache::WriteSocialId("id");
        AuthenticationCache::WriteCurrentTimeAsCacheTimestamp();
    };
    EXPECT_FALSE(AuthenticationCache::HasValidCache("no_version_cached", ""));
    write();
    EXPECT_TRUE(AuthenticationCache::HasValidCache("0.0.1", "id"));
    EXPECT_FALSE(AuthenticationCache::HasValidCache("0.0.2", "id"));
    EXPECT_FALSE(AuthenticationCache::HasValidCache("0.0.1", "ID"));
    EXPECT_EQ(AuthenticationCache::ReadAuthToken() + AuthenticationCache::ReadCryptoKey(), "KEY1KEY2");

    constexpr float Day = 86400;
    world.Frame(Day - 60);
    EXPECT_TRUE(AuthenticationCache::HasValidCache("0.0.1", "id"));
    world.Frame(60);
    EXPECT_FALSE(AuthenticationCache::HasValidCache("0.0.1", "id"));

    write();
    world.secrets.Delete(PlayerPreferences::CACHE_CRYPTO_KEY);
    EXPECT_FALSE(AuthenticationCache::HasValidCache("0.0.1", "id")) << "a text in the key's place is no key";

    write();
    AuthenticationCache::Drop();
    EXPECT_FALSE(world.secrets.Has(PlayerPreferences::CACHE_AUTH_TOKEN) ||
                 world.secrets.Has(PlayerPreferences::CACHE_CRYPTO_KEY));
    EXPECT_TRUE(AuthenticationCache::IsNoKey(PlayerPreferences::CACHE_AUTH_DATE));
}

}  // namespace Corvane::Falvora
