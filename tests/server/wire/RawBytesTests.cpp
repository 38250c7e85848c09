#include <arpa/inet.h>
#include <poll.h>
#include <sodium.h>
#include <sys/socket.h>
#include <unistd.h>

#include <list>

#include "engine/base/Crypto.h"
#include "engine/base/Log.h"
#include "server/Server.h"
#include "tests/server/LocalServer.h"

/// What goes over the wire, written out by hand: here the client's wire code can't hide a mistake that both sides
/// share.
namespace Corvane::Falvora::Server {

using Bytes = std::vector<std::uint8_t>;

class RawConnection {
public:
    RawConnection(int type, int port) : _socket(socket(AF_INET, type, 0)) {
        const timeval limit{10, 0};
        setsockopt(_socket, SOL_SOCKET, SO_RCVTIMEO, &limit, sizeof limit);
        const sockaddr_in address{AF_INET, htons(std::uint16_t(port)), {htonl(INADDR_LOOPBACK)}, {}};
        EXPECT_EQ(connect(_socket, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
    }
    ~RawConnection() { close(_socket); }

    int Descriptor() const { return _socket; }
    void Send(const Bytes& bytes) {
        EXPECT_EQ(send(_socket, bytes.data(), bytes.size(), MSG_NOSIGNAL), static_cast<ssize_t>(bytes.size()));
    }
    /// So many bytes of a stream.
    Bytes Read(std::size_t count) {
        Bytes bytes(count);
        const ssize_t received = recv(_socket, bytes.data(), count, MSG_WAITALL);
        bytes.resize(std::size_t(std::max<ssize_t>(received, 0)));
        return bytes;
    }
    Bytes ReadDatagram() {
        Bytes bytes(200);
        const ssize_t received = recv(_socket, bytes.data(), bytes.size(), 0);
        bytes.resize(std::size_t(std::max<ssize_t>(received, 0)));
        return bytes;
    }

private:
    const int _socket;
};

class RawBytes : public ServerTest {
protected:
    RawBytes() { Start(); }

    static Bytes Greeting(int player, int battle) {
        Bytes datagram{10, 0, 1, 1, 0, 0, 0, 0, 0, 0, 0, 0, 80};
        for (const int number : {player, battle}) {
            for (int shift = 0; shift < 32; shift += 8) datagram.push_back(std::uint8_t(number >> shift));
        }
        return datagram;
    }
    static Bytes Frame(const std::string& text, std::uint8_t flags = 0) {
        const std::size_t length = text.size();
        Bytes frame{std::uint8_t(length), std::uint8_t(length >> 8), 0, 0, flags};
        frame.insert(frame.end(), text.begin(), text.end());
        return frame;
    }
};

TEST_F(RawBytes, ACommandAndItsSealedAnswer) {
    TestPlayer gateway(Address(), "device");
    gateway.TakeKeys();
    const Bytes key = Kite::FromBase64(gateway.connectionKey).value();

    RawConnection connection(SOCK_STREAM, Address().commands);
    connection.Send({0, 0, 0, 0, 2});  // a sign of life, before anything else
    EXPECT_EQ(connection.Read(5), (Bytes{0, 0, 0, 0, 2})) << "is answered with another";
    connection.Send(Frame(R"({"controller":"Auth","params":{"auth_key":")" + gateway.authorization + "\"}}"));

    const Bytes header = connection.Read(5);
    ASSERT_EQ(header.size(), 5u);
    EXPECT_EQ(header[4], 1) << "sealed";
    const Bytes payload = connection.Read(header[0] + 256u * header[1] + 65536u * header[2]);
    ASSERT_GT(payload.size(), 40u);
    std::string text(payload.size() - 40, '\0');
    ASSERT_EQ(crypto_secretbox_open_easy(reinterpret_cast<unsigned char*>(text.data()), payload.data() + 24,
                                         payload.size() - 24, payload.data(), key.data()),
              0);
    EXPECT_EQ(text.rfind(R"({"action":"ServerTime","data":{"time":)", 0), 0u) << text;
}

TEST_F(RawBytes, ADatagramAndItsAnswers) {
    auto player = SignIn("device"), other = SignIn("other");
    for (TestPlayer* each : {player.get(), other.get()}) each->Tell(Request("RoomSearch").Parameter("room_type", 5));
    const Json room = player->WaitFor("RoomJoined"), othersRoom = other->WaitFor("RoomJoined");
    const int battle = room["int_unique_id"];

    // Everybody knows the player's number and the battle's, but only he the one to greet with.
    ASSERT_EQ(othersRoom["unique_id"], room["unique_id"]);
    RawConnection stranger(SOCK_DGRAM, Address().relay);
    for (const int guess : {othersRoom["int_unique_id"].get<int>(), std::stoi(room["unique_id"].get<std::string>())}) {
        stranger.Send(Greeting(player->Id(), guess));
        EXPECT_EQ(stranger.ReadDatagram(), (Bytes{10, 0, 2}));
    }

    RawConnection link(SOCK_DGRAM, Address().relay);
    link.Send(Greeting(player->Id(), battle));
    EXPECT_EQ(link.ReadDatagram(), (Bytes{10, 0, 5, 1, 0, 0, 0})) << "acknowledged";
    Bytes welcome = link.ReadDatagram();
    ASSERT_EQ(welcome.size(), 14u);
    std::fill_n(welcome.begin() + 7, 4, 0);  // the battle's time
    EXPECT_EQ(welcome, (Bytes{10, 0, 1, 1, 0, 0, 0, 0, 0, 0, 0, 0, 160, 0}));
    link.Send({10, 0, 5, 1, 0, 0, 0});
    link.Send({10, 0, 16, 1, 2, 3, 4});
    EXPECT_EQ(link.ReadDatagram(), (Bytes{10, 0, 32, 1, 2, 3, 4})) << "a probe comes back";
}

TEST_F(RawBytes, GarbageAndHangUpsHarmNobody) {
    auto player = SignIn("device");
    TestPlayer gateway(Address(), "other");
    gateway.TakeKeys();

    const Bytes auth = Frame(R"({"controller":"Auth","params":{"auth_key":")" + gateway.authorization + "\"}}");
    Bytes sealedGarbage = Frame(std::string(60, 'x'), 1);
    const Bytes streams[] = {
        {},                       // hangs up at once
        {255, 255, 255, 255, 0},  // four billion bytes to come
        {20, 0, 0, 0, 0, '{'},    // hangs up in the middle
        Bytes(5000, 0xAA),
        sealedGarbage,
        Frame("no JSON"),
        Frame("[[[[[[[[[["),
        Frame(R"({"controller":5})"),
        Frame(R"({"controller":"Auth","params":{"auth_key":"guessed"}})"),
        Frame(R"({"controller":"User"})"),  // without signing in
        Frame("GET / HTTP/1.1\r\n\r\n"),
    };
    for (const Bytes& stream : streams) {
        RawConnection(SOCK_STREAM, Address().commands).Send(stream);
        RawConnection whoSignedIn(SOCK_STREAM, Address().commands);
        whoSignedIn.Send(auth);
        whoSignedIn.Send(stream);
    }
    for (std::size_t length = 0; length < 200; length += 7) {
        RawConnection(SOCK_DGRAM, Address().relay).Send(Bytes(length, 10));
        RawConnection(SOCK_STREAM, Address().gateway).Send(Bytes(length, 22));
    }

    // A frame that can't be opened is answered, then the connection ends.
    RawConnection bad(SOCK_STREAM, Address().commands);
    bad.Send(sealedGarbage);
    const Bytes header = bad.Read(5);
    ASSERT_EQ(header.size(), 5u);
    const Bytes answer = bad.Read(header[0]);
    EXPECT_EQ(std::string(answer.begin(), answer.end()),
              R"({"action":"error","data":{"status":6,"description":"Decryption failed"}})");
    EXPECT_TRUE(bad.Read(1).empty());

    player->Ask(Request("User"), "SessionReward");
    EXPECT_EQ(gateway.Get("/api/daily")["status"], 0);
}

TEST_F(RawBytes, NoDatagramEndsTheRelay) {
    Kite::LogCapture log;
    Kite::Random random(3);
    for (const char* name : {"first", "second", "third", "fourth"}) {  // nobody may send all of that at once
        auto player = SignIn(name);
        const int battle = player->Ask(Request("RoomSearch").Parameter("room_type", 5), "RoomJoined")["int_unique_id"];
        RawConnection stranger(SOCK_DGRAM, Address().relay), link(SOCK_DGRAM, Address().relay);
        link.Send(Greeting(player->Id(), battle));
        // The answer to a probe tells that all before it was taken, and keeps the socket's buffer from running over.
        const auto isAnswered = [&link] {
            link.Send({10, 0, 16, 1, 2, 3, 4});
            for (Bytes answer = link.ReadDatagram(); !answer.empty(); answer = link.ReadDatagram()) {
                if (answer == Bytes{10, 0, 32, 1, 2, 3, 4}) return true;
                if (answer.size() >= 13 && answer[2] == 1)
                    link.Send({10, 0, 5, answer[3], answer[4], answer[5], answer[6]});
            }
            return false;
        };

        for (int flags = 0; flags < 64; ++flags) {
            for (std::size_t length = 3; length <= 14; ++length) {
                Bytes datagram{10, 0, std::uint8_t(flags)};
                datagram.resize(length);
                stranger.Send(datagram);
                link.Send(datagram);
            }
            ASSERT_TRUE(isAnswered()) << "flags " << flags;
        }

        // In order, so that each is acted on: any command for any of the first entities, with anything behind it.
        const Bytes commands{0, 1, 2, 3, 4, 5, 6, 21, 64, 80, 81, 81, 82, 83, 84, 160, 161, 162, 255};
        for (int order = 2; order < 750; ++order) {
            Bytes datagram{10, 0, 1, std::uint8_t(order), std::uint8_t(order >> 8), 0, 0, 0, 0, 0, 0};
            datagram.insert(datagram.end(), {std::uint8_t(random.Range(0, 8)), random.Element(commands)});
            // Small bytes make lengths and numbers that pass the first checks.
            const int highest = order % 2 ? 256 : 12;
            for (int left = random.Range(0, 116); left > 0; --left)
                datagram.push_back(std::uint8_t(random.Range(0, highest)));
            link.Send(datagram);
            if (order % 20 == 0) ASSERT_TRUE(isAnswered()) << "order " << order;
        }
    }
    EXPECT_EQ(log.Count(Kite::LogLevel::Error), 0);
}

TEST_F(RawBytes, NoCommandEndsTheServer) {
    const std::vector<std::string> commands{"Tutorial",
                                            "UserUsername",
                                            "UserSetUsernameColor",
                                            "ShopBuy",
                                            "UserOpenChest",
                                            "UserOpenFreeChest",
                                            "RouletteRoll",
                                            "UserItemSlotSet",
                                            "UserItemLock",
                                            "UserItemSetEquipped",
                                            "Upgrade",
                                            "Enchant",
                                            "QuestsTaskReward",
                                            "QuestsReward",
                                            "SessionReward",
                                            "AdWatch",
                                            "AdFinishWatch",
                                            "NewsPage",
                                            "NewsGetAndMarkAsRead",
                                            "NewsReward",
                                            "NewsBulkRemove",
                                            "RoomSearch",
                                            "RoomCreate",
                                            "RoomJoinCustom",
                                            "RoomLoaded",
                                            "RoomEvent",
                                            "RoomQuit"};
    const char* const names[] = {
        "step",    "username",  "color",       "key",          "meta",        "idx",           "type",
        "item_id", "slot_idx",  "item_set_id", "lock_item_id", "id",          "status",        "upgrade_point_key",
        "stat",    "task_key",  "quest_key",   "reward_idx",   "reward_type", "value",         "per_page",
        "page",    "news_key",  "news_keys",   "room_type",    "map_id",      "seconds_count", "max_users_count",
        "room_id", "taurel_id", "user_id",     "target_id",    "event_key"};
    const std::vector<Json> odd{-1,      2147483647, -2147483648LL,        1e300,         "", "text",
                                nullptr, true,       Json::array({1, -1}), Json::object()};
    Kite::Random random(5);
    Kite::LogCapture log;
    for (int round = 0; round < 3; ++round) {
        auto player = SignIn("device " + std::to_string(round));
        for (int count = 0; count < 300; ++count) {
            Json parameters;
            for (const char* name : names)
                parameters[name] = random.Next() < 0.3 ? random.Element(odd) : Json(random.Range(0, 6));
            player->TellText(Json{{"controller", random.Element(commands)}, {"params", parameters}}.dump());
            if (count % 50 != 49) continue;  // many more at once would overflow the server's buffer
            player->Tell(Request("PersonalOffers"));
            player->WaitFor("PersonalOffers", 30);
        }
    }
    EXPECT_FALSE(log.Has(Kite::LogLevel::Error, "failed"));

    const std::string nested = std::string(30000, '[') + std::string(30000, ']');
    RawConnection deep(SOCK_STREAM, Address().commands);
    deep.Send(Frame(R"({"controller":"Auth","params":{"auth_key":)" + nested + "}}"));
    EXPECT_EQ(deep.Read(5).size(), 5u);
    SignIn("other");
}

TEST_F(RawBytes, WhoFloodsOrNeverReadsIsDropped) {
    // Each "User" is answered with a whole profile; the others are refused at once.
    for (const char* command : {"User", "RoomEvent"}) {
        auto player = SignIn(command);
        try {
            for (int count = 0; count < 3000; ++count) player->Tell(Request(command));
        } catch (const Kite::Error&) {
            continue;  // already
        }
        EXPECT_FALSE(player->Hears("nothing"));
        EXPECT_FALSE(player->IsConnected()) << command;
    }
    SignIn("other");
}

TEST_F(RawBytes, SlowCallersKeepNobodyFromTheGateway) {
    std::list<RawConnection> silent;
    for (int count = 0; count < 100; ++count) silent.emplace_back(SOCK_STREAM, Address().gateway).Send({22, 3, 1});
    SignIn("device");
    pollfd first{silent.front().Descriptor(), POLLIN, 0};
    EXPECT_EQ(poll(&first, 1, 0), 0) << "he was served while the gateway still waited for the first of them";

    const auto begin = std::chrono::steady_clock::now();
    Stop();
    EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(3)) << "nor the server from ending";
}

TEST_F(RawBytes, BattlesDontWaitForAllCommands) {
    struct SlowMachine : Kite::ManualClock {
        double Seconds() override { return seconds += 0.002; }
    };
    Stop();
    options.clock = Clock(std::make_shared<SlowMachine>());
    GameServer server(options);
    std::list<RawConnection> callers;
    for (int count = 0; count < 20; ++count)
        callers.emplace_back(SOCK_STREAM, ServerAddress(server.Announcement()).commands).Send(Frame("no command"));
    const auto countAnswered = [&callers] {
        return std::ranges::count_if(callers, [](const RawConnection& caller) {
            pollfd answer{caller.Descriptor(), POLLIN, 0};
            return poll(&answer, 1, 0) == 1;
        });
    };
    server.Update();
    EXPECT_LT(countAnswered(), 5);
    for (int count = 0; count < 20; ++count) server.Update();
    EXPECT_EQ(countAnswered(), 20) << "each has his turn";
}

TEST_F(RawBytes, BattlesDontWaitForAllWhoGoAtOnce) {
    struct Handler : ICommandHandler {
        void OnSignedIn(int) override { ++here; }
        void OnCommand(int, const std::string&, const Json&) override {}
        void OnGone(int) override { --here; }
        int here = 0;
    } handler;
    Accounts accounts(folder / "players.db", folder / "secret", "");
    CommandChannel channel("127.0.0.1", 0, accounts, Clock());
    channel.SetHandler(handler);
    constexpr int Players = 30;
    std::list<RawConnection> callers;
    for (int count = 0; count < Players; ++count) {
        const std::string key = accounts.SignIn("public-google", std::to_string(count)).authorization;
        callers.emplace_back(SOCK_STREAM, channel.Port())
            .Send(Frame(R"({"controller":"Auth","params":{"auth_key":")" + key + "\"}}"));
    }
    while (handler.here < Players) channel.Update();
    callers.clear();
    channel.Update();
    EXPECT_GT(handler.here, Players / 2);
    for (int count = 0; count < Players; ++count) channel.Update();
    EXPECT_EQ(handler.here, 0);
}

TEST_F(RawBytes, WhoOnlyWaitsIsSentAway) {
    Stop();
    const auto clock = std::make_shared<Kite::ManualClock>();
    options.clock = Clock(clock);
    GameServer server(options);
    const ServerAddress address(server.Announcement());
    const auto isClosed = [](const RawConnection& connection, int patience = 0) {
        pollfd end{connection.Descriptor(), POLLIN, 0};
        return poll(&end, 1, patience) == 1;
    };

    // The command channel: neither signs of life nor crowds keep others out.
    RawConnection lively(SOCK_STREAM, address.commands);
    std::list<RawConnection> crowd;
    for (int second = 0; second < 25; ++second, ++clock->seconds) {
        if (second < 15) lively.Send({0, 0, 0, 0, 4});
        server.Update();
        EXPECT_EQ(isClosed(lively, second > 20 ? 1000 : 0), second > 20) << second;
    }
    for (int count = 0; count < 300; ++count) crowd.emplace_back(SOCK_STREAM, address.commands);
    server.Update();
    server.Update();
    EXPECT_TRUE(isClosed(crowd.front(), 1000)) << "the one who has waited for the longest";
    EXPECT_FALSE(isClosed(crowd.back()));

    RawConnection gateway(SOCK_STREAM, address.gateway);
    gateway.Send({22, 3, 1});
    for (int count = 0; count < 100 && !isClosed(gateway, 10); ++count, ++clock->seconds) server.Update();
    EXPECT_TRUE(isClosed(gateway)) << "a greeting byte by byte";
}

}  // namespace Corvane::Falvora::Server
