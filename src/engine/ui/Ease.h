#pragma once

namespace Kite {

/// How a movement gains and loses speed.
// clang-format off
enum class Ease {
    Linear,
    InSine, OutSine, InOutSine,
    InQuad, OutQuad, InOutQuad,
    InCubic, OutCubic, InOutCubic,
    OutBack  // a little beyond the end, and back
};
// clang-format on

/// From 0 at 0 to 1 at 1; outside of that it stays at the ends.
float Eased(Ease ease, float t);

}  // namespace Kite
