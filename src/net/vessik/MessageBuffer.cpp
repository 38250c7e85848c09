/*
 * Turns a TCP byte stream into texts and texts into frames. IterateEncryptedReader pulls bytes
 * into a fixed buffer, cuts out at most one complete frame, opens it if it is sealed and queues
 * the text for DequeueDecryptedMessage. Two indexes mark the unread stretch of the buffer, and an
 * incomplete frame stays there until later calls bring the rest. FrameWriter builds the same
 * layout for sending.
 */
#include "net/vessik/MessageBuffer.h"

#include <algorithm>

#include "engine/base/EnumNames.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/net/TcpSocket.h"

namespace Corvane::Falvora::Services::Vessik {

using namespace Kite;

void Header::SetFlag(HeaderFlags flag, bool value) {
    // Clearing Encrypted (1) in a header byte of 5 gives 5 & ~1 = 4, so the other bits stay.
    _headerByte = std::uint8_t(value ? _headerByte | std::uint8_t(flag) : _headerByte & ~std::uint8_t(flag));
}

std::string Header::ToString() const {
    return "Header(" + EnumToText(HeaderFlags(_headerByte)) + ")";
}

MessageBuffer::MessageBuffer(TcpSocket& socket) : _socket(socket), _incoming(MAX_BUFFER_SIZE) {}

/// What finds no room waits in the socket: a full buffer always has a whole frame to take out.
std::size_t MessageBuffer::Receive() {
    std::size_t available = std::min(std::size_t(_socket.Available()), _incoming.size() - Buffered());
    if (available == 0) return 0;
    // The room may lie in front of the unread bytes. With 100000 to 131000 unread and 500 more to
    // come, the end would be 131500, past 131070, so the 31000 bytes move to the start first.
    if (_end + available > _incoming.size()) {
        std::copy(_incoming.begin() + std::ptrdiff_t(_begin), _incoming.begin() + std::ptrdiff_t(_end),
                  _incoming.begin());
        _end -= _begin;
        _begin = 0;
    }
    _end += std::size_t(_socket.Receive({_incoming.data() + _end, available}));
    return available;
}

std::uint32_t MessageBuffer::NextPayloadLength() const {
    const std::uint8_t* header = _incoming.data() + _begin;
    // The bytes 2C 01 00 00 give 0x2C + 0x100 = 300. At least four bytes must be buffered, which
    // callers check through HEADER_LENGTH.
    return std::uint32_t(header[0]) | std::uint32_t(header[1]) << 8 | std::uint32_t(header[2]) << 16 |
           std::uint32_t(header[3]) << 24;
}

bool MessageBuffer::HasWholeFrame() const {
    return Buffered() >= HEADER_LENGTH && Buffered() - HEADER_LENGTH >= NextPayloadLength();
}

/// A text from outside may hold anything; the rest of the game relies on valid UTF-8.
static std::string ToValidText(std::string text) {
    bool isPlain = std::all_of(text.begin(), text.end(), [](char c) { return (c & 0x80) == 0; });
    return isPlain ? text : ToUtf8(ToCodePoints(text));
}

void MessageBuffer::IterateEncryptedReader() {
    std::size_t available = Receive();
    if (Buffered() < HEADER_LENGTH) return;
    std::uint32_t length = NextPayloadLength();
    // Checked before waiting for the rest: a longer frame could never fit into the buffer, so it
    // would never become whole.
    if (length > MAX_MESSAGE_SIZE) {
        Log::Information("availableBytes = " + std::to_string(available));
        Log::Information("_currentBufferEnd = " + std::to_string(Buffered()));
        Log::Information("_expectedMessageLength = " + std::to_string(length));
        throw InvalidOperationError("Incoming message is more than 128 kb");
    }
    if (!HasWholeFrame()) return;

    Packet packet;
    packet.Header = Header(_incoming[_begin + HEADER_LENGTH - 1]);
    ByteView payload(_incoming.data() + _begin + HEADER_LENGTH, length);
    // The view of the payload stays valid, since only the indexes move; the bytes are not
    // overwritten before the next Receive.
    _begin += HEADER_LENGTH + length;  // also when it cannot be opened
    if (_begin == _end) _begin = _end = 0;

    // A bare header has nothing to open.
    if (packet.Header.IsEncrypted() && !payload.empty()) {
        packet.Message = ToValidText(Open(payload));
    } else {
        packet.Message = ToValidText(std::string(payload.begin(), payload.end()));
        packet.ByteCount = int(length);
    }
    _messages.push_back(std::move(packet));
}

std::string MessageBuffer::Open(ByteView payload) const {
    constexpr std::size_t overhead = SecretBox::NonceLength + SecretBox::AuthenticatorLength;
    // Without this check the unsigned subtraction below would wrap to a huge size. A payload of
    // exactly the overhead is allowed and holds an empty text.
    if (payload.size() < overhead) throw InvalidOperationError("Decryption failed");
    std::string text(payload.size() - overhead, '\0');
    std::span<std::uint8_t> target(reinterpret_cast<std::uint8_t*>(text.data()), text.size());
    if (!SecretBox::Open(payload.subspan(SecretBox::NonceLength), payload.first(SecretBox::NonceLength), _cryptoKey,
                         target)) {
        throw InvalidOperationError("Decryption failed");
    }
    return text;
}

Packet MessageBuffer::DequeueDecryptedMessage() {
    if (_messages.empty()) throw InvalidOperationError("No messages available");
    Packet packet = std::move(_messages.front());
    _messages.pop_front();
    return packet;
}

// Queued texts and the key stay. The next byte to arrive is taken as the start of a header, even
// if half a frame was dropped.
void MessageBuffer::Reset() {
    _begin = _end = 0;
}

// The text must not be a view of an earlier result, because resizing the frame may move or
// overwrite it.
ByteView FrameWriter::Write(std::string_view message, Header header, const ConnectionKey& key) {
    constexpr int HEADER_LENGTH = MessageBuffer::HEADER_LENGTH;
    std::size_t overhead = header.IsEncrypted() ? SecretBox::NonceLength + SecretBox::AuthenticatorLength : 0;
    std::size_t length = message.size() + overhead;
    _frame.resize(HEADER_LENGTH + length);
    // The length counts the nonce and authenticator too, but not the header.
    for (int i = 0; i < 4; i++) _frame[std::size_t(i)] = std::uint8_t(length >> (8 * i));
    _frame[4] = header.HeaderByte();

    std::span<std::uint8_t> payload(_frame.data() + HEADER_LENGTH, length);
    if (header.IsEncrypted()) {
        std::span<std::uint8_t> nonce = payload.first(SecretBox::NonceLength);
        // A fresh nonce for each sealed frame, since a secret box loses its secrecy if one is
        // repeated under the same key. It travels unsealed in front of the box, where Open looks
        // for it.
        FillWithSecureRandom(nonce);
        SecretBox::Seal(BytesOf(message), nonce, key, payload.subspan(SecretBox::NonceLength));
    } else {
        std::copy(message.begin(), message.end(), payload.begin());
    }
    return _frame;
}

}  // namespace Corvane::Falvora::Services::Vessik
