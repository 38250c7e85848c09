#include "net/taurel/TaurelClient.h"

#include <gtest/gtest.h>

#include <chrono>
#include <functional>
#include <optional>
#include <thread>

#include "engine/base/Crypto.h"
#include "engine/base/Log.h"

using namespace Kite;
using namespace Corvane::Falvora::Services::Taurel;

namespace {

/// A link to a server that this test plays by hand, datagram by datagram.
class BattleLink : public testing::Test {
protected:
    BattleLink() {
        server->Bind("127.0.0.1", 0);
        client.OnInternalException = [this](const LinkFailure& failure) { failures.push_back(failure.Message); };
        client.Connect("127.0.0.1", server->Port());
    }

    /// What the server receives next, in hexadecimal.
    std::string Received(float seconds = 1) {
        std::uint8_t datagram[256];
        auto length = server->ReceiveFrom(datagram, address, seconds);
        return length ? ToHex({datagram, *length}) : "nothing";
    }

    void Answer(const std::vector<std::uint8_t>& datagram) { server->SendTo(datagram, address); }
    void AnswerData(TaurelFlags flags, std::uint32_t order, std::uint8_t content = 0) {
        MessageBuffer message(128);
        DataHeader{flags, order, 0, 0, TaurelCommand::ObjectState}.WriteTo(message);
        message.Write(content);
        server->SendTo(message.Written(), address);
    }

    void SayHello() {
        client.Send(1, 0, TaurelCommand::ObjectState, TaurelFlags::None);
        Received();
    }

    static bool WaitUntil(const std::function<bool()>& isTrue) {
        for (int i = 0; i < 2000 && !isTrue(); i++) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return isTrue();
    }

    double now = 10;
    std::optional<UdpSocket> server{std::in_place};
    UdpAddress address;
    std::vector<std::string> failures;
    TaurelClient client{[this] { return now; }};
};

}  // namespace

TEST_F(BattleLink, SendsAgainUntilAcknowledged) {
    PooledMessage payload = client.AllocateMessage();
    payload->Write(std::int32_t(42));
    payload->Write(std::int32_t(7));
    client.Send(std::move(payload), 0, TaurelCommand::HiThere, TaurelFlags::Reliable);
    std::string hello =
        "0a00"
        "01"
        "01000000"
        "00000000"
        "00"
        "50"
        "2a000000"
        "07000000";
    EXPECT_EQ(Received(), hello);

    now = 10.1;
    client.Iterate();
    now = 10.21;
    client.Iterate();
    client.Iterate();
    EXPECT_EQ(Received(), hello);
    Answer({10, 0, 5, 9, 0, 0, 0});  // some other order
    Answer({10, 0, 5, 1, 0, 0, 0});
    ASSERT_TRUE(WaitUntil([&] { return client.Status() == TaurelStatus::Connected; }));
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    now = 10.5;
    client.Iterate();
    EXPECT_EQ(Received(), "0a0008") << "a heartbeat instead";
    EXPECT_EQ(Received().substr(0, 6), "0a0010") << "and a probe";
    EXPECT_EQ(Received(0.05f), "nothing");
}

TEST_F(BattleLink, EndsWhenNothingIsAcknowledged) {
    client.Send(1, 0, TaurelCommand::Hit, TaurelFlags::Reliable);
    now = 25;
    client.Iterate();
    now = 25.01;
    try {
        client.Iterate();
        FAIL();
    } catch (const TaurelException& error) {
        EXPECT_STREQ(error.what(), "reliable command timed out");
    }
    EXPECT_EQ(client.Status(), TaurelStatus::Disconnected);

    LogCapture log;
    client.Disconnect();
    client.Send(1, 0, TaurelCommand::Hit, TaurelFlags::Reliable);
    EXPECT_EQ(log.Lines().size(), 1u);
    EXPECT_TRUE(log.Has(LogLevel::Error, "Trying to send message Hit, but status is Disconnected"));

    while (Received(0) != "nothing") {
    }
    client.Connect("127.0.0.1", server->Port());
    client.Iterate();
    client.Send(1, 0, TaurelCommand::Hit, TaurelFlags::Reliable);
    EXPECT_EQ(Received().substr(0, 14), "0a000101000000") << "a new link counts anew";
}

TEST_F(BattleLink, AcknowledgesEveryCopyAndHandsOverInOrder) {
    SayHello();
    for (std::uint32_t order : {1u, 3u, 2u, 3u}) {
        AnswerData(TaurelFlags::Reliable, order, std::uint8_t(order));
        EXPECT_EQ(Received(), "0a0005" + ToHex(std::vector<std::uint8_t>{std::uint8_t(order), 0, 0, 0}));
    }
    AnswerData(TaurelFlags::None, 9, 9);
    ASSERT_TRUE(WaitUntil([&] { return client.MessagesAvailable() == 4; }));
    for (int expected : {1, 2, 3, 9}) {
        PooledMessage message = client.DequeueMessage();
        EXPECT_EQ(message->ReadIndex(), 7);
        EXPECT_EQ(message->ReadByte(ProtocolOffsets::HEADER_LENGTH), expected);
    }
    EXPECT_EQ(client.DequeueMessage(), nullptr);
}

TEST_F(BattleLink, ReturnsProbesUnchangedButForTheFlags) {
    SayHello();
    Answer({10, 0, 16, 1, 2, 3, 4, 5, 6, 7, 8, 9});
    EXPECT_EQ(Received(), "0a0020010203040506070809");
    Answer({10, 0, 16});
    EXPECT_EQ(Received(), "0a0020");
}

TEST_F(BattleLink, DropsWhatIsTooShortOrForeignAndGoesOn) {
    SayHello();
    // Old bytes in a used buffer would make these look whole.
    for (std::uint32_t order = 1; order <= 3; order++) AnswerData(TaurelFlags::None, order);
    ASSERT_TRUE(WaitUntil([&] { return client.MessagesAvailable() == 3; }));
    while (client.DequeueMessage()) {
    }
    std::vector<std::uint8_t> tooShort[] = {{},
                                            {10},
                                            {10, 0},
                                            {10, 0, 0},
                                            {10, 0, 1, 4, 0, 0, 0},
                                            {10, 0, 32, 0},
                                            {10, 0, 4, 1},
                                            {10, 0, 0, 9, 0, 0, 0, 0, 0, 0, 0, 0}};
    for (const auto& datagram : tooShort) Answer(datagram);
    Answer({11, 0, 1, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0});
    Answer(std::vector<std::uint8_t>(300, 0));
    std::vector<std::uint8_t> tooLong(300, 1);
    tooLong[0] = 10, tooLong[1] = tooLong[2] = 0;
    Answer(tooLong);
    ASSERT_TRUE(WaitUntil([&] { return client.MessagesAvailable() == 1; }));
    EXPECT_EQ(client.DequeueMessage()->WrittenData(), 128);

    LogCapture log;
    client.Iterate();
    EXPECT_TRUE(log.Has(LogLevel::Warning, "dropped 8 datagrams"));
    EXPECT_TRUE(failures.empty());
    EXPECT_EQ(client.Status(), TaurelStatus::Connected);
}

TEST_F(BattleLink, APayloadThatDoesNotFitLeavesNoGap) {
    PooledMessage payload = client.AllocateMessage();
    for (int i = 0; i < 116; i++) payload->Write(std::uint8_t(i));
    EXPECT_THROW(client.Send(std::move(payload), 0, TaurelCommand::PleaseEmit, TaurelFlags::Reliable),
                 IndexOutOfRangeError);
    client.Send(1, 0, TaurelCommand::Hit, TaurelFlags::Reliable);
    EXPECT_EQ(Received().substr(0, 14), "0a000101000000");
}

TEST_F(BattleLink, TellsTheMainThreadWhyItBroke) {
    struct {
        const char* reason;
        std::function<void()> breakIt;
    } cases[] = {
        {"connection refused", [&] { Answer({10, 0, 2}); }},
        {"Ahead queue overloeded! History is inconsistent.", [&] { AnswerData(TaurelFlags::Reliable, 2049); }},
    };
    for (const auto& [reason, breakIt] : cases) {
        client.Connect("127.0.0.1", server->Port());
        SayHello();
        breakIt();
        ASSERT_TRUE(WaitUntil([&] { return client.Status() == TaurelStatus::Disconnected; }));
        EXPECT_TRUE(failures.empty()) << "only ever on the main thread";
        client.Iterate();
        client.Iterate();
        EXPECT_EQ(failures, std::vector<std::string>{reason});
        failures.clear();
    }
}

TEST_F(BattleLink, OutlivesANetworkThatRefusesAllForFourteenSeconds) {
    SayHello();
    Answer({10, 0, 8});
    ASSERT_TRUE(WaitUntil([&] { return client.Status() == TaurelStatus::Connected; }));
    const int port = server->Port();
    server.reset();
    client.Send(1, 0, TaurelCommand::Hit, TaurelFlags::Reliable);
    for (double end = now + 14; now < end; now += 0.1) client.Iterate();
    EXPECT_EQ(client.Status(), TaurelStatus::Connected);

    server.emplace().Bind("127.0.0.1", port);
    for (int i = 0; i < 2; ++i) {  // the first may still hear of the refusal
        now += 0.3;
        client.Iterate();
    }
    EXPECT_EQ(Received().substr(0, 14), "0a000101000000") << "what waits for its receipt comes again";
    EXPECT_TRUE(failures.empty());
    client.Disconnect();
    EXPECT_THROW(client.Connect("localhost", 1), ArgumentError);
}
