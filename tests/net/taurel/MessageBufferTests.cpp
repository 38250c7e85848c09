#include "net/taurel/MessageBuffer.h"

#include <gtest/gtest.h>

#include <limits>

#include "net/taurel/Datagram.h"

namespace Corvane::Falvora::Services::Taurel {
namespace {

std::vector<std::uint8_t> BytesIn(const MessageBuffer& message) {
    return {message.Written().begin(), message.Written().end()};
}

}  // namespace

TEST(BattleMessage, ReadsBackWhatWasWrittenInTheWiresOrder) {
    MessageBuffer message(128);
    message.Write(std::int32_t(1));
    message.Write(std::uint16_t(10));
    message.Write(std::int16_t(-1));
    message.Write(true);
    EXPECT_EQ(BytesIn(message), (std::vector<std::uint8_t>{1, 0, 0, 0, 10, 0, 0xFF, 0xFF, 1}));
    message.Write(std::int64_t(-5'000'000'000));
    message.Write(Vector3(1, -2.5f, 3));
    message.Write(Vector2(4, 5));
    MessageBuffer part(std::vector<std::uint8_t>{7, 8});
    message.Write(part);

    EXPECT_EQ(message.ReadInt(), 1);
    EXPECT_EQ(message.ReadInt(4), -65526) << "reading elsewhere";
    EXPECT_EQ(message.ReadUshort(), 10) << "leaves the place where it was";
    EXPECT_EQ(message.ReadShort(), -1);
    EXPECT_TRUE(message.ReadBoolean());
    EXPECT_EQ(message.ReadLong(), -5'000'000'000);
    EXPECT_EQ(message.ReadVector3(), Vector3(1, -2.5f, 3));
    EXPECT_EQ(message.ReadVector2(), Vector2(4, 5));
    std::uint8_t last[2];
    message.ReadBytes(last);
    EXPECT_EQ(last[1], 8);
    EXPECT_THROW(message.ReadByte(), MalformedMessageError);
}

TEST(BattleMessage, NeverReadsWhatWasNotReceived) {
    MessageBuffer message(128);
    for (int i = 0; i < 32; i++) message.Write(1.0f);
    EXPECT_THROW(message.Write(std::uint8_t(1)), IndexOutOfRangeError) << "it is full";

    message.Reset();  // the old bytes are still there
    message.Write(std::int32_t(5));
    for (int index : {1, 4, 127, 500, -1}) EXPECT_THROW(message.ReadInt(index), MalformedMessageError) << index;
    EXPECT_THROW(message.ReadVector3(), MalformedMessageError);
    EXPECT_EQ(message.ReadInt(), 5);
}

TEST(BattleMessage, RefusesNumbersThatAreNotFinite) {
    using Limits = std::numeric_limits<float>;
    for (float wrong : {Limits::quiet_NaN(), Limits::infinity(), -Limits::infinity()}) {
        MessageBuffer message(128);
        message.Write(1.0f);
        message.Write(wrong);
        message.Write(Limits::max());
        EXPECT_THROW(message.ReadVector3(), MalformedMessageError);
        EXPECT_THROW(message.ReadFloat(4), MalformedMessageError);
        EXPECT_EQ(message.ReadFloat(8), Limits::max());
    }
}

TEST(BattleMessage, HashCyclesThroughItsShiftsOverWhatCounts) {
    MessageBuffer message(std::vector<std::uint8_t>(10, 1));
    EXPECT_EQ(message.CalculateBufferHash(24, 4), 511u + 1) << "the tenth counts unshifted again";
    EXPECT_EQ(message.CalculateBufferHash(0, 4), 63u);
    message.ByteArray()[5] = 9;
    EXPECT_EQ(message.CalculateBufferHash(5, 1), 511u);
    EXPECT_EQ(MessageBuffer(8).CalculateBufferHash(0, 0), 0u);
}

TEST(BattleMessage, WritesItselfBackwardsIntoTheLog) {
    MessageBuffer message(std::vector<std::uint8_t>{1, 2, 3, 4, 0xAF});
    EXPECT_EQ(message.ToString(), "message = AF 0403 0201");
    EXPECT_EQ(message.ToString(2), "message = 0201");
}

TEST(BattleMessagePool, GivesTheLastOneBackFirstAndGrowsWhenEmpty) {
    BufferPool pool;
    PooledMessage first = pool.AllocateBuffer();
    first->Write(1.0f);
    MessageBuffer* address = first.get();
    first.reset();
    first = pool.AllocateBuffer();
    EXPECT_EQ(first.get(), address);
    EXPECT_EQ(first->WrittenData(), 0);

    std::vector<PooledMessage> all;
    for (int i = 0; i < 256; i++) all.push_back(pool.AllocateBuffer());
    EXPECT_EQ(pool.CreationAmount(), 257);
    all.clear();
    first.reset();
    EXPECT_EQ(pool.FreeAmount(), 257);

    PooledMessage survivor;
    {
        BufferPool ending;
        survivor = ending.AllocateBuffer();
    }
    survivor->Write(1.0f);
}

TEST(BattleDatagram, HeadersHaveTheirPlaces) {
    MessageBuffer message(128);
    DataHeader{TaurelFlags::Reliable, 1, ToBattleMilliseconds(1.5f), 5, TaurelCommand::HiThere}.WriteTo(message);
    EXPECT_EQ(BytesIn(message), (std::vector<std::uint8_t>{10, 0, 1, 1, 0, 0, 0, 0xDC, 5, 0, 0, 5, 80}));
    DataHeader header = DataHeader::ReadFrom(message);
    EXPECT_EQ(header.Time, 1500u);
    EXPECT_EQ(header.Command, TaurelCommand::HiThere);
    EXPECT_EQ(message.ReadIndex(), ProtocolOffsets::HEADER_LENGTH);
    EXPECT_EQ(ToBattleMilliseconds(-0.0019f), 0xFFFFFFFF);
}

}  // namespace Corvane::Falvora::Services::Taurel
