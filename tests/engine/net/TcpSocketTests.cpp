#include "engine/net/TcpSocket.h"

#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>

#include <chrono>
#include <thread>

#include "engine/base/Crypto.h"
#include "engine/net/SocketError.h"

using namespace Kite;

namespace {

std::string ReceiveText(TcpSocket& socket, std::size_t length) {
    std::string text(length, '\0');
    std::size_t count = 0;
    while (count < length && socket.WaitToReceive(5)) {
        int received = socket.Receive({reinterpret_cast<std::uint8_t*>(text.data()) + count, length - count});
        if (received == 0) break;
        count += std::size_t(received);
    }
    text.resize(count);
    return text;
}

TcpState WaitWhileConnecting(TcpSocket& socket) {
    while (socket.Update() == TcpState::Connecting) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return socket.State();
}

float SecondsSince(std::chrono::steady_clock::time_point start) {
    return std::chrono::duration<float>(std::chrono::steady_clock::now() - start).count();
}

}  // namespace

TEST(TcpSocket, TalksOverBothFamilies) {
    for (const char* address : {"127.0.0.1", "::1"}) {
        TcpListener listener(address, 0);
        TcpSocket client;
        client.Connect(address, listener.Port());
        client.Send(BytesOf("hello"));  // before the connection stands
        ASSERT_EQ(WaitWhileConnecting(client), TcpState::Connected) << address << ": " << client.Failure();

        auto server = listener.Accept(5);
        ASSERT_TRUE(server);
        EXPECT_EQ(ReceiveText(*server, 5), "hello");
        server->Send(BytesOf("back"));
        ASSERT_TRUE(client.WaitToReceive(5));
        EXPECT_EQ(client.Available(), 4);
        EXPECT_EQ(ReceiveText(client, 4), "back");
        EXPECT_EQ(client.Available(), 0);
    }
}

TEST(TcpSocket, WhatWaitsSurvivesAFailedAttempt) {
    TcpListener listener("127.0.0.1", 0);
    int closedPort = TcpListener("127.0.0.1", 0).Port();

    TcpSocket client;
    client.Connect("127.0.0.1", closedPort);
    client.Send(BytesOf("first"));
    EXPECT_EQ(WaitWhileConnecting(client), TcpState::Failed);
    EXPECT_EQ(client.Failure(), "Connection refused");
    EXPECT_THROW(client.Send(BytesOf("lost")), SocketError);

    client.Connect("127.0.0.1", listener.Port());
    client.Send(BytesOf("second"));
    EXPECT_EQ(WaitWhileConnecting(client), TcpState::Connected);
    auto server = listener.Accept(5);
    ASSERT_TRUE(server);
    EXPECT_EQ(ReceiveText(*server, 11), "firstsecond");
}

TEST(TcpSocket, GivesUpAfterTheTimeLimitWithoutHoldingUpTheFrame) {
    // A listener whose queue is full doesn't answer at all.
    SocketHandle deaf = SocketHandle::Open(AF_INET, SOCK_STREAM);
    sockaddr_in local = ParseIPv4Address("127.0.0.1", 0);
    ASSERT_EQ(bind(deaf.Get(), reinterpret_cast<sockaddr*>(&local), sizeof(local)), 0);
    ASSERT_EQ(listen(deaf.Get(), 0), 0);
    int port = LocalPortOf(deaf.Get());
    TcpSocket filler;
    filler.ConnectAndWait("127.0.0.1", port);

    auto start = std::chrono::steady_clock::now();
    TcpSocket client;
    client.Connect("127.0.0.1", port, 0.5f);
    EXPECT_LT(SecondsSince(start), 0.4f);
    EXPECT_EQ(WaitWhileConnecting(client), TcpState::Failed);
    EXPECT_EQ(client.Failure(), "Connection timed out");
    EXPECT_GE(SecondsSince(start), 0.5f);

    EXPECT_THROW(client.ConnectAndWait("127.0.0.1", port, 0.1f), SocketError);
}

TEST(TcpSocket, ALargeOutputWaitsInOrderForASlowReader) {
    TcpListener listener("127.0.0.1", 0);
    TcpSocket client;
    client.ConnectAndWait("127.0.0.1", listener.Port());
    auto server = listener.Accept(5);
    ASSERT_TRUE(server);

    std::string sent;
    for (int i = 0; i < 200; i++) {  // nobody reads yet, so a send that waits would never return
        std::string part(100'000, char('a' + i % 26));
        client.Send(BytesOf(part));
        sent += part;
    }
    EXPECT_GT(client.Unsent(), 0u);

    std::string received;
    while (received.size() < sent.size()) {
        client.Update();
        std::string part = ReceiveText(*server, std::min<std::size_t>(50'000, sent.size() - received.size()));
        ASSERT_FALSE(part.empty());
        received += part;
    }
    EXPECT_TRUE(received == sent);
    EXPECT_EQ(client.Unsent(), 0u);
}

TEST(TcpSocket, NoticesThatTheOtherSideHasGone) {
    TcpListener listener("127.0.0.1", 0);
    TcpSocket client;
    client.ConnectAndWait("127.0.0.1", listener.Port());
    auto server = listener.Accept(5);
    ASSERT_TRUE(server);
    EXPECT_TRUE(client.IsConnected());

    server->Send(BytesOf("bye"));
    server->Close();
    ASSERT_TRUE(client.WaitToReceive(5));
    EXPECT_TRUE(client.IsConnected()) << "there is still something to receive";
    EXPECT_EQ(ReceiveText(client, 3), "bye");
    client.WaitToReceive(5);
    EXPECT_FALSE(client.IsConnected());

    // Writing into the void is an error, not the end of the process.
    EXPECT_THROW(
        for (int i = 0; i < 100; i++) {
            client.Send(BytesOf("anyone?"));
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        },
        SocketError);
}

TEST(TcpSocket, OnlyNumericAddressesAreTaken) {
    TcpSocket client;
    for (const char* address : {"", "localhost", "127.0.0.256", "1.2.3.4:80"}) {
        EXPECT_THROW(client.Connect(address, 80), ArgumentError) << address;
    }
    EXPECT_THROW(client.Connect("127.0.0.1", 70000), ArgumentError);
    EXPECT_EQ(client.State(), TcpState::Closed);
}
