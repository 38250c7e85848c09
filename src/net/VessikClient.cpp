#include "net/VessikClient.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/net/SocketError.h"

namespace Corvane::Falvora::Services {

using namespace Vessik;

VessikClient::VessikClient(float connectTimeLimit) : _connectTimeLimit(connectTimeLimit) {
    _socket.SetReceiveBufferSize(65535);
}

void VessikClient::Connect(const std::string& hostIPv4, const std::string& hostIPv6, int port) {
    _hostIPv4 = hostIPv4;
    _hostIPv6 = hostIPv6;
    _port = port;
    if (IsConnected()) return Report("Server is already connected");
    Close();
    ConnectTo(_hostIPv4);
}

void VessikClient::ConnectTo(const std::string& host) {
    try {
        _socket.Connect(host, _port, _connectTimeLimit);
    } catch (const Error& error) {  // it is no address
        return OnConnectFailed(error.what());
    }
    if (_socket.State() == TcpState::Failed) OnConnectFailed(_socket.Failure());
}

void VessikClient::OnConnectFailed(const std::string& reason) {
    if (_ipv4Failure.empty()) {
        Log::Error("LOG: IPv4 connection fail - ex:" + reason);
        _ipv4Failure = reason;
        if (!_hostIPv6.empty()) return ConnectTo(_hostIPv6);
    } else {
        Log::Error("LOG: IPv6 connection fail - ex:" + reason);
    }
    Fail("Fail connect to server: " + std::string(_ipv4Failure));
}

void VessikClient::IterateWrite() {
    if (_socket.State() == TcpState::Closed) return;
    try {
        _socket.Update();
    } catch (const SocketError& error) {
        OnSendFailed(error);
    }
    if (_socket.State() == TcpState::Failed) return OnConnectFailed(_socket.Failure());
    if (_socket.State() != TcpState::Connected || _reader) return;
    _reader.emplace(_socket);
    _reader->SetCryptoKey(_cryptoKey);
}

void VessikClient::IterateRead() {
    if (!_reader) return;
    std::string failure;
    try {
        do _reader->IterateEncryptedReader();
        while (_reader->HasWholeFrame());
    } catch (const std::exception& error) {
        failure = "Unexpected error: " + std::string(KindOf(error)) + " " + error.what();
    }
    // A panel or scene that a text opens is ready in the next frame. Only he who has fallen behind can't wait for that,
    // nor can the last texts before one that ends the connection.
    constexpr std::size_t Many = 20;
    const std::size_t waiting = _reader->CountDecryptedMessages();
    for (std::size_t due = failure.empty() ? 1 + waiting / Many : waiting; due > 0; --due)
        if (_reader && _reader->HasDecryptedMessages()) Dispatch(_reader->DequeueDecryptedMessage());
    if (!_reader) return;
    if (!failure.empty()) return Fail(failure);
    CheckConnection();
}

void VessikClient::Dispatch(const Packet& packet) {
    BytesIn += packet.ByteCount;
    _unansweredTicks = 0;
    if (packet.Header.IsPing()) {
        Send(packet.Message, packet.Header);
    } else if (packet.Header.IsSpeedTick()) {
        OnSpeedTickResponseRecieved();
    } else if (packet.Header.HasNoFlags() || packet.Header.IsEncrypted()) {
        OnNewMessage(packet.Message);
    } else {
        Log::Warning("Unknown header type:" + packet.Header.ToString() + " ");
    }
}

void VessikClient::Send(std::string_view message, Header header) {
    if (!IsConnecting() && !CheckConnection()) return;
    ByteView frame = _writer.Write(message, header, _cryptoKey);
    BytesOut += std::int64_t(frame.size());
    try {
        _socket.Send(frame);
    } catch (const SocketError& error) {
        OnSendFailed(error);
    }
}

/// The server has hung up. Before that is told, all that it has said is read: perhaps the reason.
void VessikClient::OnSendFailed(const Error& error) {
    _sendFailure = "Socket: " + std::string(error.what());
}

void VessikClient::SendSpeedTick() {
    if (!_socket.IsConnected())
        return Log::Error("LOG: VessikClient.SendSpeedTick() - call and _client.Connected == false");
    _socket.Send(_writer.Write({}, HeaderFlags::IsSpeedTick, _cryptoKey));
    ++_unansweredTicks;
}

void VessikClient::SetCryptoKey(ByteView key) {
    if (key.size() != _cryptoKey.size())
        throw ArgumentError("Crypto key must have length = 32, but has " + std::to_string(key.size()));
    std::ranges::copy(key, _cryptoKey.begin());
    if (_reader) _reader->SetCryptoKey(_cryptoKey);
}

bool VessikClient::CheckConnection() {
    if (IsConnected()) return true;
    Fail(_sendFailure.empty() ? "Server is not connected" : std::string(_sendFailure));
    return false;
}

void VessikClient::Fail(const std::string& message) {
    Close();
    Report(message);
}

void VessikClient::Report(const std::string& message) {
    if (!OnError.HasHandlers()) throw VessikException(message);
    OnError(message);
}

void VessikClient::Close() {
    _reader.reset();
    _socket.Shutdown();
    _socket.Close();
    _ipv4Failure.clear();
    _sendFailure.clear();
    _unansweredTicks = 0;
}

}  // namespace Corvane::Falvora::Services
