#pragma once

#include <atomic>
#include <compare>
#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/net/SocketHandle.h"

namespace Kite {

/// Where a datagram came from or goes to.
struct UdpAddress {
    std::uint32_t ip = 0;  // 127.0.0.1 is 0x7F000001
    std::uint16_t port = 0;

    auto operator<=>(const UdpAddress&) const = default;
};

/// Datagrams over IPv4. One that the network refuses is lost like any other on its way: nobody may listen there yet, or
/// the machine be about to change its network. One thread may wait in a receive while others send or shut down;
/// everything else is for the thread that owns the socket.
class UdpSocket {
public:
    /// Throws SocketError if the system refuses one.
    UdpSocket();

    /// From now on talks to this one only. The address is numeric; throws ArgumentError for any other.
    void Connect(const std::string& address, int port);
    /// For a server. Port 0 takes any free one; throws SocketError if the port is taken.
    void Bind(const std::string& address, int port);
    int Port() const { return LocalPortOf(_handle.Get()); }
    /// For a program that waits on many sockets at once.
    int Descriptor() const { return _handle.Get(); }

    /// In bytes, both ways.
    void SetBufferSizes(int size);

    /// Waits for the next datagram and returns its full length; what is longer than the target
    /// is cut. None once the socket is shut down. Throws SocketError.
    std::optional<std::size_t> Receive(std::span<std::uint8_t> target);
    /// The same from anybody; none also after the time.
    std::optional<std::size_t> ReceiveFrom(std::span<std::uint8_t> target, UdpAddress& sender, float seconds);
    /// One waits to be received.
    bool HasDatagram() const;

    /// Never waits: a datagram that the system has no room for is lost, too. Throws SocketError.
    void Send(std::span<const std::uint8_t> datagram);
    void SendTo(std::span<const std::uint8_t> datagram, UdpAddress target);
    /// For a server, which sends thousands: they go out together, for half the price, with `Flush` or as soon as there
    /// are many. Whatever the system refuses is lost.
    void Post(std::span<const std::uint8_t> datagram, UdpAddress target);
    void Flush();

    /// Ends every receive, now and later, on whatever thread. The descriptor stays open
    /// as long as the object, so that no other thread can meet a stranger's.
    void Shutdown();

private:
    struct Posted {
        UdpAddress target;
        std::size_t length;
    };

    bool WaitForDatagram(float seconds);

    SocketHandle _handle;
    SocketHandle _wake;  // readable once shut down
    std::atomic<bool> _isShutDown = false;
    std::vector<Posted> _posted;
    std::vector<std::uint8_t> _postedBytes;  // one datagram after the other
};

}  // namespace Kite

template <>
struct std::hash<Kite::UdpAddress> {
    std::size_t operator()(const Kite::UdpAddress& address) const {
        return std::hash<std::uint64_t>{}(std::uint64_t(address.ip) << 16 | address.port);
    }
};
