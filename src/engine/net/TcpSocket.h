#pragma once

#include <chrono>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/net/SocketHandle.h"

namespace Kite {

enum class TcpState { Closed, Connecting, Connected, Failed };

/// A stream to another machine that never holds up the frame: connecting goes on in the
/// background, reading takes what is there, and what cannot be sent yet waits in order.
/// Call `Update` once per frame. For one thread.
class TcpSocket {
public:
    TcpSocket() = default;
    TcpSocket(TcpSocket&&) = default;
    TcpSocket& operator=(TcpSocket&&) = default;

    /// Begins to connect to a numeric IPv4 or IPv6 address; `State` tells what comes of it.
    /// What `Send` was given before a connection stands goes out first, also when this attempt
    /// fails and another one succeeds. Throws ArgumentError for an address that isn't one.
    void Connect(const std::string& address, int port, float timeLimit = 5);

    /// Waits for the outcome, for tools and tests. Throws SocketError if there is no connection.
    void ConnectAndWait(const std::string& address, int port, float timeLimit = 5);

    /// Brings the connection and the waiting output on. Throws SocketError if sending fails.
    TcpState Update();
    TcpState State() const { return _state; }
    /// Why the state is Failed.
    const std::string& Failure() const { return _failure; }

    /// False also when the other side has closed and all that it sent has been received.
    bool IsConnected() const;

    /// Bytes that `Receive` would give at once.
    int Available() const;
    /// Takes what is there, at most as much as the target holds, without waiting for more.
    int Receive(std::span<std::uint8_t> target);
    /// Waits until something has arrived or the other side has closed. False after the time.
    bool WaitToReceive(float seconds) const;

    /// Sends all of it, the rest of it in later calls of `Update` or `Send`.
    /// Throws SocketError if there is no connection and none on its way.
    void Send(std::span<const std::uint8_t> bytes);
    /// Bytes that still wait on this side.
    std::size_t Unsent() const { return _output.size() - _sent; }

    /// In bytes; the system may take more.
    void SetReceiveBufferSize(int size);

    /// Ends the conversation in both directions.
    void Shutdown();
    /// Forgets what was not sent yet.
    void Close();

    /// For a program that waits on many sockets at once.
    int Descriptor() const { return _handle.Get(); }

private:
    friend class TcpListener;

    void CheckConnecting();
    void Fail(std::string reason);
    void Flush();

    SocketHandle _handle;
    TcpState _state = TcpState::Closed;
    std::string _failure;
    std::chrono::steady_clock::time_point _connectLimit;
    int _receiveBufferSize = 0;
    std::vector<std::uint8_t> _output;
    std::size_t _sent = 0;
};

/// Takes connections, for the local server and tests.
class TcpListener {
public:
    /// Port 0 takes any free one. Throws SocketError if the port is taken.
    TcpListener(const std::string& address, int port);

    int Port() const { return LocalPortOf(_handle.Get()); }
    /// The next one who called, or none after the time.
    std::optional<TcpSocket> Accept(float seconds = 0);
    int Descriptor() const { return _handle.Get(); }

private:
    SocketHandle _handle;
};

}  // namespace Kite
