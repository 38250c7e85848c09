#pragma once

#include "engine/base/Math.h"

namespace Kite {

/// Whether something was put elsewhere instead of flying there: nothing flies that fast.
inline bool IsJump(const Vector3& way, float seconds) {
    constexpr float FastestFlight = 2000;
    return Length(way) > FastestFlight * seconds;
}

}  // namespace Kite
