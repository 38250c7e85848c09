#include <arpa/inet.h>
#include <sodium.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/base/Crypto.h"
#include "tests/server/LocalServer.h"

/// What goes over the wire, written out by hand: here the client's wire code can't hide a mistake that both sides
/// share.
namespace Corvane::Falvora::Server {

using Bytes = std::vector<std::uint8_t>;

class RawConnection {
public:
    RawConnection(int type, int port) : _socket(socket(AF_INET, type, 0)) {
        const timeval limit{3, 0};
        setsockopt(_socket, SOL_SOCKET, SO_RCVTIMEO, &limit, sizeof limit);
        const sockaddr_in address{AF_INET, htons(static_cast<std::uint16_t>(port)), {htonl(INADDR_LOOPBACK)}, {}};
        EXPECT_EQ(connect(_socket, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
    }
    ~RawConnection() { close(_socket); }

    void Send(const Bytes& bytes) {
        EXPECT_EQ(send(_socket, bytes.data(), bytes.size(), MSG_NOSIGNAL), static_cast<ssize_t>(bytes.size()));
    }
    /// So many bytes of a stream.
    Bytes Read(std::size_t count) {
        Bytes bytes(count);
        const ssize_t received = recv(_socket, bytes.data(), count, MSG_WAITALL);
        bytes.resize(static_cast<std::size_t>(std::max<ssize_t>(received, 0)));
        return bytes;
    }
    Bytes ReadDatagram() {
        Bytes bytes(200);
        const ssize_t received = recv(_socket, bytes.data(), bytes.size(), 0);
        bytes.resize(static_cast<std::size_t>(std::max<ssize_t>(received, 0)));
        return bytes;
    }

private:
    const int _socket;
};

class RawBytes : public ServerTest {
protected:
    RawBytes() { Start(); }

    static Bytes Frame(const std::string& text, std::uint8_t flags = 0) {
        const std::size_t length = text.size();
        Bytes frame{static_cast<std::uint8_t>(length), static_cast<std::uint8_t>(length >> 8), 0, 0, flags};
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
    auto player = SignIn("device");
    player->Tell(Request("RoomSearch").Parameter("room_type", 5));
    const int battle = player->WaitFor("RoomJoined")["int_unique_id"];
    const auto greeting = [&](int id) {
        Bytes datagram{10, 0, 1, 1, 0, 0, 0, 0, 0, 0, 0, 0, 80};
        for (const int number : {id, battle}) {
            for (int shift = 0; shift < 32; shift += 8) datagram.push_back(static_cast<std::uint8_t>(number >> shift));
        }
        return datagram;
    };

    RawConnection stranger(SOCK_DGRAM, Address().relay);
    stranger.Send(greeting(player->Id() + 1));
    EXPECT_EQ(stranger.ReadDatagram(), (Bytes{10, 0, 2}));

    RawConnection link(SOCK_DGRAM, Address().relay);
    link.Send(greeting(player->Id()));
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

}  // namespace Corvane::Falvora::Server
