#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "core/Namespaces.h"
#include "engine/base/Crypto.h"

/// How texts travel on the command channel, the same in both directions: four bytes with the
/// length of the payload (little-endian), a byte with the flags, the payload.
/// A sealed payload is a nonce and the secret box of the text.
namespace Corvane::Falvora::Services::Vessik {

/// The bits of a frame's flags byte; 0 is a plain text.
enum class HeaderFlags : std::uint8_t {
    Encrypted = 1,
    IsSpeedTick = 2,  // keep-alive
    Ping = 4          // to be sent back unchanged
};

class Header {
public:
    Header() = default;
    explicit Header(std::uint8_t headerByte) : _headerByte(headerByte) {}
    Header(HeaderFlags flag) : _headerByte(std::uint8_t(flag)) {}

    bool GetFlag(HeaderFlags flag) const { return _headerByte & std::uint8_t(flag); }
    void SetFlag(HeaderFlags flag, bool value);

    bool IsEncrypted() const { return GetFlag(HeaderFlags::Encrypted); }
    bool IsSpeedTick() const { return GetFlag(HeaderFlags::IsSpeedTick); }
    bool IsPing() const { return GetFlag(HeaderFlags::Ping); }
    bool HasNoFlags() const { return _headerByte == 0; }
    std::uint8_t HeaderByte() const { return _headerByte; }
    std::string ToString() const;

private:
    std::uint8_t _headerByte = 0;
};

/// One received text.
struct Packet {
    int ByteCount = 0;  // length of a plain payload; 0 for a sealed one
    std::string Message;
    Vessik::Header Header;
};

/// The key of one sign-in. Before there is one, all zeros.
using ConnectionKey = std::array<std::uint8_t, Kite::SecretBox::KeyLength>;

/// Cuts the frames out of what arrives on one open socket, and opens them.
class MessageBuffer {
public:
    static constexpr int HEADER_LENGTH = 5;
    /// Input that has arrived, but was not yet consumed.
    static constexpr int MAX_BUFFER_SIZE = 131070;
    static constexpr int MAX_MESSAGE_SIZE = MAX_BUFFER_SIZE - HEADER_LENGTH;

    /// The socket must outlive the buffer.
    explicit MessageBuffer(Kite::TcpSocket& socket);

    void SetCryptoKey(const ConnectionKey& key) { _cryptoKey = key; }

    /// Takes what the socket has and queues the next text, one at most. Throws if the input is too
    /// long or cannot be opened; the frame is gone then, but the stream is not to be trusted any more.
    void IterateEncryptedReader();

    bool HasDecryptedMessages() const { return !_messages.empty(); }
    std::size_t CountDecryptedMessages() const { return _messages.size(); }
    /// Throws if there is none.
    Packet DequeueDecryptedMessage();

    /// A whole frame waits for the next call, whether the socket is still connected or not.
    bool HasWholeFrame() const;
    /// Forgets all input.
    void Reset();

private:
    /// Returns what the socket offered.
    std::size_t Receive();
    std::size_t Buffered() const { return _end - _begin; }
    std::uint32_t NextPayloadLength() const;
    std::string Open(Kite::ByteView payload) const;

    Kite::TcpSocket& _socket;
    ConnectionKey _cryptoKey{};
    std::vector<std::uint8_t> _incoming;
    std::size_t _begin = 0, _end = 0;  // what of it is not consumed
    std::deque<Packet> _messages;
};

/// Builds the frames that go out, all in the same piece of memory.
class FrameWriter {
public:
    /// Seals the text if the header says so. What is returned holds until the next call.
    Kite::ByteView Write(std::string_view message, Header header, const ConnectionKey& key);

private:
    std::vector<std::uint8_t> _frame;
};

}  // namespace Corvane::Falvora::Services::Vessik
