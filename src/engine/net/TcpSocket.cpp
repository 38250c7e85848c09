#include "engine/net/TcpSocket.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/ioctl.h>
#include <sys/socket.h>

#include <algorithm>
#include <cerrno>
#include <system_error>

#include "engine/net/SocketError.h"

namespace Kite {

static void SetTcpOption(const SocketHandle& handle, int level, int option, int value) {
    setsockopt(handle.Get(), level, option, &value, sizeof(value));
}

void TcpSocket::Connect(const std::string& address, int port, float timeLimit) {
    sockaddr_storage target;
    unsigned length = ParseSocketAddress(address, port, target);
    if (_state == TcpState::Connected) Close();

    _failure.clear();
    _state = TcpState::Connecting;
    _connectLimit = std::chrono::steady_clock::now() + std::chrono::duration_cast<std::chrono::steady_clock::duration>(
                                                           std::chrono::duration<float>(timeLimit));
    try {
        _handle = SocketHandle::Open(target.ss_family, SOCK_STREAM);
    } catch (const SocketError& error) {
        return Fail(error.what());
    }
    SetTcpOption(_handle, IPPROTO_TCP, TCP_NODELAY, 1);
    if (_receiveBufferSize > 0) SetReceiveBufferSize(_receiveBufferSize);
    if (connect(_handle.Get(), reinterpret_cast<sockaddr*>(&target), length) != 0 && errno != EINPROGRESS) {
        Fail(std::generic_category().message(errno));
    }
}

void TcpSocket::ConnectAndWait(const std::string& address, int port, float timeLimit) {
    Connect(address, port, timeLimit);
    if (_state == TcpState::Connecting) WaitForSocket(_handle.Get(), true, timeLimit);
    if (Update() == TcpState::Connecting) Fail(std::generic_category().message(ETIMEDOUT));
    if (_state != TcpState::Connected) throw SocketError(_failure);
}

TcpState TcpSocket::Update() {
    if (_state == TcpState::Connecting) CheckConnecting();
    if (_state == TcpState::Connected) Flush();
    return _state;
}

void TcpSocket::CheckConnecting() {
    if (!WaitForSocket(_handle.Get(), true, 0)) {
        if (std::chrono::steady_clock::now() > _connectLimit) Fail(std::generic_category().message(ETIMEDOUT));
        return;
    }
    int error = 0;
    socklen_t length = sizeof(error);
    getsockopt(_handle.Get(), SOL_SOCKET, SO_ERROR, &error, &length);
    if (error != 0) return Fail(std::generic_category().message(error));
    _state = TcpState::Connected;
}

void TcpSocket::Fail(std::string reason) {
    _handle.Close();
    _failure = std::move(reason);
    _state = TcpState::Failed;
}

bool TcpSocket::IsConnected() const {
    if (_state != TcpState::Connected) return false;
    std::uint8_t next;
    ssize_t count = recv(_handle.Get(), &next, 1, MSG_PEEK | MSG_DONTWAIT);
    return count > 0 || (count < 0 && (errno == EAGAIN || errno == EINTR));
}

int TcpSocket::Available() const {
    int count = 0;
    if (_state != TcpState::Connected || ioctl(_handle.Get(), FIONREAD, &count) != 0) return 0;
    return count;
}

int TcpSocket::Receive(std::span<std::uint8_t> target) {
    if (_state != TcpState::Connected) throw SocketError(ENOTCONN);
    while (true) {
        ssize_t count = recv(_handle.Get(), target.data(), target.size(), MSG_DONTWAIT);
        if (count >= 0) return int(count);
        if (errno == EAGAIN) return 0;
        if (errno != EINTR) throw SocketError(errno);
    }
}

bool TcpSocket::WaitToReceive(float seconds) const {
    return _state == TcpState::Connected && WaitForSocket(_handle.Get(), false, seconds);
}

void TcpSocket::Send(std::span<const std::uint8_t> bytes) {
    if (_state != TcpState::Connected && _state != TcpState::Connecting) throw SocketError(ENOTCONN);
    _output.insert(_output.end(), bytes.begin(), bytes.end());
    if (_state == TcpState::Connected) Flush();
}

void TcpSocket::Flush() {
    while (_sent < _output.size()) {
        ssize_t count =
            send(_handle.Get(), _output.data() + _sent, _output.size() - _sent, MSG_NOSIGNAL | MSG_DONTWAIT);
        if (count >= 0) {
            _sent += std::size_t(count);
        } else if (errno == EAGAIN) {
            break;
        } else if (errno != EINTR) {
            throw SocketError(errno);
        }
    }
    // Moving the rest to the front pays only once most of it is gone.
    if (_sent * 2 >= _output.size()) {
        _output.erase(_output.begin(), _output.begin() + std::ptrdiff_t(_sent));
        _sent = 0;
    }
}

void TcpSocket::SetReceiveBufferSize(int size) {
    _receiveBufferSize = size;
    if (_handle) SetTcpOption(_handle, SOL_SOCKET, SO_RCVBUF, size);
}

void TcpSocket::Shutdown() {
    if (_handle) shutdown(_handle.Get(), SHUT_RDWR);
}

void TcpSocket::Close() {
    _handle.Close();
    _state = TcpState::Closed;
    _output.clear();
    _sent = 0;
}

TcpListener::TcpListener(const std::string& address, int port) {
    sockaddr_storage local;
    unsigned length = ParseSocketAddress(address, port, local);
    _handle = SocketHandle::Open(local.ss_family, SOCK_STREAM);
    SetTcpOption(_handle, SOL_SOCKET, SO_REUSEADDR, 1);
    if (bind(_handle.Get(), reinterpret_cast<sockaddr*>(&local), length) != 0 ||
        listen(_handle.Get(), SOMAXCONN) != 0) {
        throw SocketError(errno, port);
    }
}

std::optional<TcpSocket> TcpListener::Accept(float seconds) {
    if (!WaitForSocket(_handle.Get(), false, seconds)) return std::nullopt;
    SocketHandle caller(accept4(_handle.Get(), nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC));
    if (!caller) return std::nullopt;  // gone again before it was taken
    SetTcpOption(caller, IPPROTO_TCP, TCP_NODELAY, 1);

    TcpSocket socket;
    socket._handle = std::move(caller);
    socket._state = TcpState::Connected;
    return socket;
}

}  // namespace Kite
