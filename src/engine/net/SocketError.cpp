#include "engine/net/SocketError.h"

#include <system_error>

namespace Kite {

SocketError::SocketError(int code) : Error(std::generic_category().message(code)) {}

}  // namespace Kite
