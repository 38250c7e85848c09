#include "net/vessik/MessageBuffer.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/net/TcpSocket.h"

namespace Corvane::Falvora::Services::Vessik {
namespace {

/// The client's end of a real connection, and a peer that sends what it likes.
class CommandFrames : public testing::Test {
protected:
    static constexpr int HEADER_LENGTH = MessageBuffer::HEADER_LENGTH;

    CommandFrames() {
        client.ConnectAndWait("127.0.0.1", listener.Port());
        peer = std::move(*listener.Accept(5));
        key.fill(7);
        reader.SetCryptoKey(key);
    }

    std::vector<std::uint8_t> Frame(std::string_view text, Header header) {
        ByteView frame = writer.Write(text, header, key);
        return {frame.begin(), frame.end()};
    }
    static std::vector<std::uint8_t> FrameOfLength(std::uint32_t length, std::uint8_t flags = 0) {
        std::vector<std::uint8_t> frame(HEADER_LENGTH + std::min<std::size_t>(length, MessageBuffer::MAX_MESSAGE_SIZE));
        for (int i = 0; i < 4; i++) frame[std::size_t(i)] = std::uint8_t(length >> (8 * i));
        frame[4] = flags;
        std::fill(frame.begin() + HEADER_LENGTH, frame.end(), 'x');
        return frame;
    }

    /// Sends it and waits until it has arrived on this side.
    void Deliver(ByteView bytes) {
        int before = client.Available();
        peer.Send(bytes);
        while (client.Available() < before + int(bytes.size())) std::this_thread::yield();
    }

    std::string Failure() {
        try {
            reader.IterateEncryptedReader();
        } catch (const Error& error) {
            return error.what();
        }
        return "";
    }

    /// One frame of the game.
    std::string NextText() {
        reader.IterateEncryptedReader();
        return reader.HasDecryptedMessages() ? reader.DequeueDecryptedMessage().Message : "(nothing)";
    }

    TcpListener listener{"127.0.0.1", 0};
    TcpSocket client, peer;
    MessageBuffer reader{client};
    FrameWriter writer;
    ConnectionKey key;
};

}  // namespace

TEST_F(CommandFrames, ComeOutWholeHoweverThePeerCutsThem) {
    std::vector<std::string> texts;
    std::vector<std::uint8_t> stream;
    for (int i = 0; i < 300; i++) {
        texts.push_back(std::string(std::size_t(i * i % 700), char('a' + i % 26)) + "\xd1\x8f");
        auto frame = Frame(texts.back(), i % 3 ? Header(HeaderFlags::Encrypted) : Header());
        stream.insert(stream.end(), frame.begin(), frame.end());
    }

    std::thread sender([&] {
        std::size_t sent = 0;
        for (std::size_t piece = 1; sent < stream.size(); piece = piece * 7 % 1009) {
            std::size_t length = std::min(piece, stream.size() - sent);
            peer.Send({stream.data() + sent, length});
            sent += length;
            if (piece % 5 == 0) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    });
    std::vector<std::string> received;
    while (received.size() < texts.size()) {
        reader.IterateEncryptedReader();
        if (reader.HasDecryptedMessages()) received.push_back(reader.DequeueDecryptedMessage().Message);
        ASSERT_FALSE(reader.HasDecryptedMessages()) << "one text in each frame of the game";
    }
    sender.join();
    EXPECT_EQ(received, texts);
}

TEST_F(CommandFrames, HaveTheLayoutThatTheServerExpects) {
    EXPECT_EQ(Frame("abc", Header()), (std::vector<std::uint8_t>{3, 0, 0, 0, 0, 'a', 'b', 'c'}));
    auto sealed = Frame("abc", HeaderFlags::Encrypted);
    EXPECT_EQ(sealed.size(), 5u + 24 + 16 + 3);
    EXPECT_EQ(std::vector<std::uint8_t>(sealed.begin(), sealed.begin() + 5),
              (std::vector<std::uint8_t>{43, 0, 0, 0, 1}));
    EXPECT_NE(sealed, Frame("abc", HeaderFlags::Encrypted)) << "a nonce never serves twice";

    Deliver(Frame("abc", Header()));
    reader.IterateEncryptedReader();
    Packet packet = reader.DequeueDecryptedMessage();
    EXPECT_EQ(packet.ByteCount, 3);
    EXPECT_TRUE(packet.Header.HasNoFlags());
    EXPECT_THROW(reader.DequeueDecryptedMessage(), InvalidOperationError);
    EXPECT_EQ(Header(HeaderFlags::Ping).ToString(), "Header(Ping)");
    EXPECT_EQ(Header(8).ToString(), "Header(8)");
}

TEST_F(CommandFrames, ABareHeaderIsConsumedWhateverItsFlags) {
    for (int flags : {0, 1, 2, 4, 8}) Deliver(FrameOfLength(0, std::uint8_t(flags)));
    Deliver(Frame("next", Header()));
    for (int flags : {0, 1, 2, 4, 8}) {
        reader.IterateEncryptedReader();
        Packet packet = reader.DequeueDecryptedMessage();
        EXPECT_EQ(packet.Message, "");
        EXPECT_EQ(packet.Header.HeaderByte(), flags);
    }
    EXPECT_EQ(NextText(), "next");
}

TEST_F(CommandFrames, TheLongestIsTakenAndALongerOneRefused) {
    auto longest = FrameOfLength(MessageBuffer::MAX_MESSAGE_SIZE);
    peer.Send(longest);
    std::string text;
    while (text.empty()) {
        peer.Update();
        reader.IterateEncryptedReader();
        if (reader.HasDecryptedMessages()) text = reader.DequeueDecryptedMessage().Message;
    }
    EXPECT_EQ(text.size(), 131065u);

    auto header = FrameOfLength(131066);
    header.resize(HEADER_LENGTH);
    Deliver(header);
    LogCapture log;
    EXPECT_EQ(Failure(), "Incoming message is more than 128 kb");
    EXPECT_TRUE(log.Has(LogLevel::Information, "availableBytes = 5"));
    EXPECT_TRUE(log.Has(LogLevel::Information, "_currentBufferEnd = 5"));
    EXPECT_TRUE(log.Has(LogLevel::Information, "_expectedMessageLength = 131066"));

    reader.Reset();
    Deliver(Frame("next", Header()));
    EXPECT_EQ(NextText(), "next");
}

TEST_F(CommandFrames, WhatCannotBeOpenedIsGoneAndTheNextOneReads) {
    ConnectionKey wrongKey{};
    ByteView sealed = writer.Write("secret", HeaderFlags::Encrypted, wrongKey);
    Deliver({sealed.data(), sealed.size()});
    Deliver(FrameOfLength(39, 1));  // too short for nonce and authenticator
    Deliver(Frame("next", HeaderFlags::Encrypted));
    EXPECT_EQ(Failure(), "Decryption failed");
    EXPECT_EQ(Failure(), "Decryption failed");
    EXPECT_EQ(NextText(), "next");
}

TEST_F(CommandFrames, ABrokenTextSpoilsNoOther) {
    Deliver(Frame("cut \xd1", Header()));
    Deliver(Frame("next \xd1\x8f", Header()));
    EXPECT_EQ(NextText(), "cut \xef\xbf\xbd");
    EXPECT_EQ(NextText(), "next \xd1\x8f");
}

TEST_F(CommandFrames, WhatArrivedBeforeThePeerLeftCanStillBeRead) {
    Deliver(Frame("one", Header()));
    Deliver(Frame("two", Header()));
    peer.Close();
    EXPECT_EQ(NextText(), "one");
    EXPECT_TRUE(reader.HasWholeFrame());
    EXPECT_EQ(NextText(), "two");
    EXPECT_FALSE(reader.HasWholeFrame());
}

}  // namespace Corvane::Falvora::Services::Vessik
