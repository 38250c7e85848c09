#pragma once

#include <string>
#include <utility>

struct sockaddr_in;
struct sockaddr_storage;

namespace Kite {

/// Owns a descriptor of the operating system. For the sockets' own files.
class SocketHandle {
public:
    SocketHandle() = default;
    explicit SocketHandle(int descriptor) : _descriptor(descriptor) {}
    SocketHandle(SocketHandle&& other) noexcept : _descriptor(std::exchange(other._descriptor, -1)) {}
    SocketHandle& operator=(SocketHandle&& other) noexcept;
    ~SocketHandle() { Close(); }

    /// Throws SocketError if the system refuses one. Calls on it return at once instead of waiting.
    static SocketHandle Open(int family, int type);

    void Close();
    int Get() const { return _descriptor; }
    explicit operator bool() const { return _descriptor >= 0; }

private:
    int _descriptor = -1;
};

/// Reads a numeric address; names are not looked up. Returns the length for the system's
/// calls; throws ArgumentError for anything else.
unsigned ParseSocketAddress(const std::string& address, int port, sockaddr_storage& result);
/// The same for IPv4 alone.
sockaddr_in ParseIPv4Address(const std::string& address, int port);

/// Waits until the descriptor can be read (or written), also when it has failed. False after the time.
bool WaitForSocket(int descriptor, bool toWrite, float seconds);

int LocalPortOf(int descriptor);

}  // namespace Kite
