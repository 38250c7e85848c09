#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "core/Namespaces.h"
#include "engine/net/TcpSocket.h"
#include "net/vessik/MessageBuffer.h"

namespace Corvane::Falvora::Services {

/// The client had something to report and nobody listened.
class VessikException : public Error {
public:
    using Error::Error;
    const char* Kind() const override { return "VessikException"; }
};

/// The socket of the command channel: texts out, texts in, one a frame unless many wait. It never holds up the game:
/// while it connects, what is sent waits in order. Failures are told to OnError as texts.
class VessikClient {
public:
    /// `connectTimeLimit` in seconds, for each of the two addresses.
    explicit VessikClient(float connectTimeLimit);

    /// Begins to connect; the IPv6 address is tried if the other one fails. Both are numeric, the second may be empty.
    void Connect(const std::string& hostIPv4, const std::string& hostIPv6, int port);
    bool IsConnecting() const { return _socket.State() == TcpState::Connecting; }
    /// True until the last text that the server has sent was read.
    bool IsConnected() const { return _reader && (_socket.IsConnected() || HasUnread()); }
    /// Whole texts have come.
    bool HasUnread() const { return _reader && (_reader->HasWholeFrame() || _reader->HasDecryptedMessages()); }
    void Disconnect() { Close(); }

    /// Once a frame: brings the connection and what waits on, then takes the next text.
    void IterateWrite();
    void IterateRead();

    void Send(std::string_view message) { Send(message, true); }
    void Send(std::string_view message, bool encrypted) {
        Send(message, encrypted ? Vessik::Header(Vessik::HeaderFlags::Encrypted) : Vessik::Header());
    }
    void Send(std::string_view message, Vessik::Header header);
    /// Tells the server that this client lives, which it answers. Throws SocketError.
    void SendSpeedTick();
    /// Since anything at all has come.
    int UnansweredTicks() const { return _unansweredTicks; }

    /// Throws ArgumentError if it isn't 32 bytes long.
    void SetCryptoKey(ByteView key);

    Event<const std::string&> OnNewMessage;
    Event<const std::string&> OnError;
    Event<> OnSpeedTickResponseRecieved;

    // Of all connections of this process. Sealed texts that come are left out.
    static inline std::int64_t BytesIn = 0, BytesOut = 0;

private:
    void ConnectTo(const std::string& host);
    void OnConnectFailed(const std::string& reason);
    void OnSendFailed(const Error& error);
    void Dispatch(const Vessik::Packet& packet);
    bool CheckConnection();
    /// What has ended the connection.
    void Fail(const std::string& message);
    void Report(const std::string& message);
    void Close();

    std::string _hostIPv4, _hostIPv6;
    int _port = 0;
    float _connectTimeLimit;
    std::string _ipv4Failure;  // of the attempt under way
    std::string _sendFailure;  // of this connection
    int _unansweredTicks = 0;

    TcpSocket _socket;
    std::optional<Vessik::MessageBuffer> _reader;  // while the connection stands
    Vessik::FrameWriter _writer;
    Vessik::ConnectionKey _cryptoKey{};
};

}  // namespace Corvane::Falvora::Services
