#pragma once

#include <string>
#include <string_view>

#include "engine/base/Errors.h"

namespace Kite {

/// What the operating system says when a socket fails, in its own words.
class SocketError : public Error {
public:
    /// `code` is the system's error number.
    explicit SocketError(int code);
    /// The same for a port that can't be opened here.
    SocketError(int code, int port);
    using Error::Error;
    const char* Kind() const override { return "SocketException"; }
};

}  // namespace Kite
