#include "engine/net/SocketHandle.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <cmath>

#include "engine/net/SocketError.h"

namespace Kite {

SocketHandle& SocketHandle::operator=(SocketHandle&& other) noexcept {
    std::swap(_descriptor, other._descriptor);
    other.Close();
    return *this;
}

SocketHandle SocketHandle::Open(int family, int type) {
    SocketHandle handle(socket(family, type | SOCK_NONBLOCK | SOCK_CLOEXEC, 0));
    if (!handle) throw SocketError(errno);
    return handle;
}

void SocketHandle::Close() {
    if (_descriptor >= 0) close(std::exchange(_descriptor, -1));
}

unsigned ParseSocketAddress(const std::string& address, int port, sockaddr_storage& result) {
    if (port < 0 || port > 65535) throw ArgumentOutOfRangeError("port", std::to_string(port));
    result = {};
    auto& v4 = reinterpret_cast<sockaddr_in&>(result);
    auto& v6 = reinterpret_cast<sockaddr_in6&>(result);
    if (inet_pton(AF_INET, address.c_str(), &v4.sin_addr) == 1) {
        v4.sin_family = AF_INET;
        v4.sin_port = htons(std::uint16_t(port));
        return sizeof(v4);
    }
    if (inet_pton(AF_INET6, address.c_str(), &v6.sin6_addr) == 1) {
        v6.sin6_family = AF_INET6;
        v6.sin6_port = htons(std::uint16_t(port));
        return sizeof(v6);
    }
    throw ArgumentError("An invalid IP address was specified.");
}

sockaddr_in ParseIPv4Address(const std::string& address, int port) {
    sockaddr_storage storage;
    ParseSocketAddress(address, port, storage);
    if (storage.ss_family != AF_INET) throw ArgumentError("An invalid IPv4 address was specified.");
    return reinterpret_cast<sockaddr_in&>(storage);
}

bool WaitForSocket(int descriptor, bool toWrite, float seconds) {
    using Clock = std::chrono::steady_clock;
    auto end = Clock::now() + std::chrono::duration<float>(seconds);
    pollfd entry{descriptor, short(toWrite ? POLLOUT : POLLIN), 0};
    while (true) {
        float left = std::chrono::duration<float>(end - Clock::now()).count();
        int result = poll(&entry, 1, left > 0 ? int(std::ceil(left * 1000)) : 0);
        if (result >= 0) return result > 0;
        if (errno != EINTR) throw SocketError(errno);
    }
}

int LocalPortOf(int descriptor) {
    sockaddr_storage storage{};
    socklen_t length = sizeof(storage);
    if (getsockname(descriptor, reinterpret_cast<sockaddr*>(&storage), &length) != 0) throw SocketError(errno);
    // Both families keep the port in the same place.
    return ntohs(reinterpret_cast<sockaddr_in&>(storage).sin_port);
}

}  // namespace Kite
