#pragma once

namespace Kite {

/// How a movement gains and loses speed.
enum class Ease { Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, OutBack };

/// From 0 at 0 to 1 at 1; outside of that it stays at the ends.
float Eased(Ease ease, float t);

}  // namespace Kite
