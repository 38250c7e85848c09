#include "engine/net/SocketError.h"

#include <system_error>

namespace Kite {

SocketError::SocketError(int code) : Error(std::generic_category().message(code)) {}

SocketError::SocketError(int code, int port)
    : Error("port " + std::to_string(port) + ": " + std::generic_category().message(code)) {}

}  // namespace Kite
