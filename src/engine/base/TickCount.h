#pragma once

#include <chrono>
#include <cstdint>

namespace Kite {

/// Milliseconds, wrapping; may be read from any thread. Subtract before converting.
inline std::int32_t TickCount() {
    auto sinceStart = std::chrono::steady_clock::now().time_since_epoch();
    return std::int32_t(std::uint32_t(std::chrono::duration_cast<std::chrono::milliseconds>(sinceStart).count()));
}

}  // namespace Kite
