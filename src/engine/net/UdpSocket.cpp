#include "engine/net/UdpSocket.h"

#include <netinet/in.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

#include <array>
#include <cerrno>

#include "engine/net/SocketError.h"

namespace Kite {

UdpSocket::UdpSocket()
    : _handle(SocketHandle::Open(AF_INET, SOCK_DGRAM)), _wake(eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC)) {
    if (!_wake) throw SocketError(errno);
}

void UdpSocket::Connect(const std::string& address, int port) {
    sockaddr_in target = ParseIPv4Address(address, port);
    if (connect(_handle.Get(), reinterpret_cast<sockaddr*>(&target), sizeof(target)) != 0) throw SocketError(errno);
}

void UdpSocket::Bind(const std::string& address, int port) {
    sockaddr_in local = ParseIPv4Address(address, port);
    if (bind(_handle.Get(), reinterpret_cast<sockaddr*>(&local), sizeof(local)) != 0) throw SocketError(errno, port);
}

void UdpSocket::SetBufferSizes(int size) {
    setsockopt(_handle.Get(), SOL_SOCKET, SO_RCVBUF, &size, sizeof(size));
    setsockopt(_handle.Get(), SOL_SOCKET, SO_SNDBUF, &size, sizeof(size));
}

/// What the network says of an earlier datagram, in whatever call comes next.
static bool IsLossOnTheWay(int error) {
    return error == ECONNREFUSED || error == ENETUNREACH || error == EHOSTUNREACH || error == ENETDOWN ||
           error == EHOSTDOWN;
}

std::optional<std::size_t> UdpSocket::Receive(std::span<std::uint8_t> target) {
    UdpAddress sender;
    return ReceiveFrom(target, sender, -1);
}

std::optional<std::size_t> UdpSocket::ReceiveFrom(std::span<std::uint8_t> target, UdpAddress& sender, float seconds) {
    while (!_isShutDown) {
        sockaddr_in from{};
        socklen_t length = sizeof(from);
        ssize_t count = recvfrom(_handle.Get(), target.data(), target.size(), MSG_DONTWAIT | MSG_TRUNC,
                                 reinterpret_cast<sockaddr*>(&from), &length);
        if (count >= 0) {
            sender = {ntohl(from.sin_addr.s_addr), ntohs(from.sin_port)};
            return std::size_t(count);
        }
        if (errno == EINTR || IsLossOnTheWay(errno)) continue;
        if (errno != EAGAIN) throw SocketError(errno);
        if (!WaitForDatagram(seconds)) break;
    }
    return std::nullopt;
}

/// False after the time; less than 0 waits for ever.
bool UdpSocket::WaitForDatagram(float seconds) {
    pollfd entries[] = {{_handle.Get(), POLLIN, 0}, {_wake.Get(), POLLIN, 0}};
    int result = poll(entries, 2, seconds < 0 ? -1 : int(seconds * 1000));
    if (result < 0 && errno != EINTR) throw SocketError(errno);
    return result != 0;
}

static void CheckDatagramSent(ssize_t result) {
    if (result >= 0 || IsLossOnTheWay(errno) || errno == EAGAIN || errno == ENOBUFS) return;
    // The machine has lost the address from which it sends, or a firewall stands in the way.
    if (errno != EINVAL && errno != EADDRNOTAVAIL && errno != EPERM && errno != EACCES) throw SocketError(errno);
}

void UdpSocket::Send(std::span<const std::uint8_t> datagram) {
    CheckDatagramSent(send(_handle.Get(), datagram.data(), datagram.size(), MSG_DONTWAIT | MSG_NOSIGNAL));
}

static sockaddr_in ToSystem(UdpAddress target) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(target.port);
    address.sin_addr.s_addr = htonl(target.ip);
    return address;
}

void UdpSocket::SendTo(std::span<const std::uint8_t> datagram, UdpAddress target) {
    const sockaddr_in address = ToSystem(target);
    CheckDatagramSent(sendto(_handle.Get(), datagram.data(), datagram.size(), MSG_DONTWAIT | MSG_NOSIGNAL,
                             reinterpret_cast<const sockaddr*>(&address), sizeof(address)));
}

static constexpr std::size_t MostPosted = 64;

void UdpSocket::Post(std::span<const std::uint8_t> datagram, UdpAddress target) {
    _posted.push_back({target, datagram.size()});
    _postedBytes.insert(_postedBytes.end(), datagram.begin(), datagram.end());
    if (_posted.size() == MostPosted) Flush();
}

void UdpSocket::Flush() {
    std::array<sockaddr_in, MostPosted> addresses;
    std::array<iovec, MostPosted> contents;
    std::array<mmsghdr, MostPosted> messages;
    std::uint8_t* next = _postedBytes.data();
    for (std::size_t i = 0; i < _posted.size(); ++i) {
        addresses[i] = ToSystem(_posted[i].target);
        contents[i] = {next, _posted[i].length};
        messages[i] = {};
        messages[i].msg_hdr.msg_name = &addresses[i];
        messages[i].msg_hdr.msg_namelen = sizeof(sockaddr_in);
        messages[i].msg_hdr.msg_iov = &contents[i];
        messages[i].msg_hdr.msg_iovlen = 1;
        next += _posted[i].length;
    }
    for (std::size_t done = 0; done < _posted.size();) {
        const int count =
            sendmmsg(_handle.Get(), &messages[done], unsigned(_posted.size() - done), MSG_DONTWAIT | MSG_NOSIGNAL);
        done += count > 0 ? std::size_t(count) : 1;  // it stops at one that is refused
    }
    _posted.clear();
    _postedBytes.clear();
}

bool UdpSocket::HasDatagram() const {
    pollfd wanted{_handle.Get(), POLLIN, 0};
    return poll(&wanted, 1, 0) > 0 && (wanted.revents & POLLIN) != 0;
}

void UdpSocket::Shutdown() {
    _isShutDown = true;
    eventfd_write(_wake.Get(), 1);
}

}  // namespace Kite
