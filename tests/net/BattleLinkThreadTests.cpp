#include <gtest/gtest.h>

#include <array>
#include <atomic>
#include <chrono>
#include <map>
#include <thread>

#include "engine/base/Random.h"
#include "engine/net/UdpSocket.h"
#include "net/taurel/TaurelClient.h"

using namespace Kite;
using namespace Corvane::Falvora::Services::Taurel;

namespace {

double SecondsNow() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

/// A bad line between two ends: loses every tenth datagram and delays the others by 30 to 80 ms,
/// so that many overtake each other.
class BadLine {
public:
    BadLine() {
        for (UdpSocket& end : _ends) end.Bind("127.0.0.1", 0);
        _thread = std::thread([this] {
            while (!_isOver) Carry();
        });
    }
    ~BadLine() {
        _isOver = true;
        _thread.join();
    }

    int PortOf(int end) const { return _ends[std::size_t(end)].Port(); }

private:
    struct Travelling {
        int to;
        std::vector<std::uint8_t> datagram;
    };

    void Carry() {
        std::array<std::uint8_t, 256> datagram;
        for (int end : {0, 1}) {
            while (auto length = _ends[std::size_t(end)].ReceiveFrom(datagram, _callers[std::size_t(end)], 0)) {
                if (_random.Value() < 0.1f) continue;
                double arrival = SecondsNow() + _random.Range(0.03f, 0.08f);
                _underway.emplace(arrival,
                                  Travelling{1 - end, {datagram.begin(), datagram.begin() + std::ptrdiff_t(*length)}});
            }
        }
        while (!_underway.empty() && _underway.begin()->first <= SecondsNow()) {
            const auto& [to, bytes] = _underway.begin()->second;
            if (_callers[std::size_t(to)].port != 0) _ends[std::size_t(to)].SendTo(bytes, _callers[std::size_t(to)]);
            _underway.erase(_underway.begin());
        }
        std::this_thread::sleep_for(std::chrono::microseconds(300));
    }

    std::array<UdpSocket, 2> _ends;
    std::array<UdpAddress, 2> _callers;
    std::multimap<double, Travelling> _underway;
    Random _random{5};
    std::atomic<bool> _isOver = false;
    std::thread _thread;
};

}  // namespace

TEST(BattleLinkThread, TenThousandMessagesSurviveABadLineBothWays) {
    constexpr int count = 10'000;
    BadLine line;
    struct Side {
        TaurelClient link{SecondsNow};
        int sent = 0, received = 0;
        std::uint32_t newestState = 0;
    };
    std::array<Side, 2> sides;
    for (int i : {0, 1}) {
        sides[std::size_t(i)].link.OnInternalException = [](const LinkFailure& failure) { FAIL() << failure.Message; };
        sides[std::size_t(i)].link.Connect("127.0.0.1", line.PortOf(i));
    }

    double giveUp = SecondsNow() + 120;
    while ((sides[0].received < count || sides[1].received < count) && !testing::Test::HasFailure()) {
        ASSERT_LT(SecondsNow(), giveUp);
        for (int i : {0, 1}) {
            Side& side = sides[std::size_t(i)];
            const Side& other = sides[std::size_t(1 - i)];
            side.link.Iterate();
            // As many as the window of the other side holds.
            for (int j = 0; j < 100 && side.sent < count && side.sent - other.received < 400; j++) {
                PooledMessage payload = side.link.AllocateMessage();
                payload->Write(std::int32_t(side.sent++));
                side.link.Send(std::move(payload), 1, 0, TaurelCommand::Hit, TaurelFlags::Reliable);
            }
            side.link.Send(2, 0, TaurelCommand::ObjectState, TaurelFlags::None);

            while (PooledMessage message = side.link.DequeueMessage()) {
                DataHeader header = DataHeader::ReadFrom(*message);
                if (header.Command == TaurelCommand::Hit) {
                    ASSERT_EQ(message->ReadInt(), side.received++);
                } else {
                    ASSERT_GT(header.Order, side.newestState);
                    side.newestState = header.Order;
                }
            }
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    EXPECT_GT(sides[0].newestState, 0u);

    // Copies that are still on their way change nothing.
    std::this_thread::sleep_for(std::chrono::milliseconds(200));
    for (Side& side : sides) {
        while (PooledMessage message = side.link.DequeueMessage()) {
            EXPECT_EQ(DataHeader::ReadFrom(*message).Command, TaurelCommand::ObjectState);
        }
    }
}

TEST(BattleLinkThread, ConnectsAndDisconnectsInTheMiddleOfTraffic) {
    UdpSocket server;
    server.Bind("127.0.0.1", 0);
    std::thread answering([&] {
        std::array<std::uint8_t, 128> datagram;
        UdpAddress sender;
        while (auto length = server.ReceiveFrom(datagram, sender, -1)) {
            // Acknowledges, sends it back, and now and then refuses.
            server.SendTo({datagram.data(), *length}, sender);
            datagram[ProtocolOffsets::FLAGS] |= std::uint8_t(TaurelFlags::Acknowledge);
            server.SendTo({datagram.data(), *length}, sender);
            if (datagram[ProtocolOffsets::ORDER] == 150) server.SendTo(MakeRefusal(), sender);
        }
    });

    int refusals = 0;
    TaurelClient client(SecondsNow);
    client.OnInternalException = [&](const LinkFailure&) {
        refusals++;
        client.Disconnect();
    };
    for (int round = 0; round < 30; round++) {
        client.Connect("127.0.0.1", server.Port());
        for (int i = 0; i < 10 + round * 10 && client.Status() != TaurelStatus::Disconnected; i++) {
            client.Send(1, 0, TaurelCommand::Hit, i % 2 ? TaurelFlags::Reliable : TaurelFlags::None);
            if (i % 10 == 0) client.Iterate();
            if (i % 25 == 0) std::this_thread::sleep_for(std::chrono::microseconds(200));
            client.DequeueMessage();
        }
        if (round % 3 == 0) client.Disconnect();
    }
    for (int i = 0; i < 1000 && refusals == 0; i++) {
        client.Iterate();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    client.Disconnect();
    server.Shutdown();
    answering.join();
}
