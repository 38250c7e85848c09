#include "engine/net/UdpSocket.h"

#include <gtest/gtest.h>

#include <array>
#include <chrono>
#include <memory>
#include <thread>

#include "engine/base/Crypto.h"
#include "engine/base/Errors.h"

using namespace Kite;

TEST(UdpSocket, AnswersWhoeverAsked) {
    UdpSocket server, client;
    server.Bind("127.0.0.1", 0);
    client.Connect("127.0.0.1", server.Port());

    std::array<std::uint8_t, 4> target{};
    client.Send(BytesOf("longer"));
    UdpAddress sender;
    EXPECT_EQ(server.ReceiveFrom(target, sender, 5), 6u) << "the full length tells that it was cut";
    EXPECT_EQ(std::string(target.begin(), target.end()), "long");
    EXPECT_EQ(sender, (UdpAddress{0x7F000001, std::uint16_t(client.Port())}));

    const UdpAddress nobody{0x7F000001, 0};
    for (UdpAddress to : {sender, nobody, sender}) server.Post(BytesOf("yes"), to);
    server.Post({}, sender);
    EXPECT_FALSE(client.HasDatagram());
    server.Flush();
    for (int i = 0; i < 2; ++i) EXPECT_EQ(client.Receive(target), 3u) << "also behind one that is refused";
    EXPECT_EQ(client.Receive(target), 0u) << "an empty datagram is not the end";
    EXPECT_EQ(server.ReceiveFrom(target, sender, 0), std::nullopt);
}

TEST(UdpSocket, ShuttingDownEndsAWaitingReceive) {
    UdpSocket socket;
    socket.Bind("127.0.0.1", 0);
    std::thread closer([&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        socket.Shutdown();
    });
    std::array<std::uint8_t, 4> target;
    EXPECT_EQ(socket.Receive(target), std::nullopt);
    EXPECT_EQ(socket.Receive(target), std::nullopt);
    closer.join();
}

TEST(UdpSocket, ADatagramThatIsRefusedIsLostLikeAnyOther) {
    auto server = std::make_unique<UdpSocket>();
    server->Bind("127.0.0.1", 0);
    const int port = server->Port();
    server.reset();
    UdpSocket socket;
    socket.Connect("127.0.0.1", port);
    std::array<std::uint8_t, 4> target;
    UdpAddress sender;
    for (int i = 0; i < 3; ++i) {
        socket.Send(BytesOf("?"));
        EXPECT_EQ(socket.ReceiveFrom(target, sender, 0.01f), std::nullopt);
    }
    server = std::make_unique<UdpSocket>();
    server->Bind("127.0.0.1", port);
    socket.Send(BytesOf("!"));
    EXPECT_EQ(server->ReceiveFrom(target, sender, 5), 1u);

    const UdpAddress forbidden{0x7FFFFFFF, 9};  // to all at once, which takes a permission
    EXPECT_NO_THROW(UdpSocket().SendTo(BytesOf("?"), forbidden));
    EXPECT_THROW(socket.Connect("localhost", 80), ArgumentError);
    EXPECT_THROW(socket.Connect("::1", 80), ArgumentError);
}
