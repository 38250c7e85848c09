#pragma once

#include <cmath>

#include "core/Namespaces.h"
#include "engine/base/Math.h"
#include "engine/scene/Time.h"

namespace Corvane::Falvora {

inline namespace Effects {

/// What is tuned for one frame holds at sixty a second, and takes the same time at any other rate. So many of those
/// have passed in this frame.
inline float UsualFrames(float seconds = Time::Delta()) {
    return seconds * 60;
}

/// The share of a way that is left behind in this frame, if it is `share` in a usual one.
inline float ShareInFrame(float share, float seconds = Time::Delta()) {
    return 1 - std::pow(1 - Clamp01(share), UsualFrames(seconds));
}

}  // namespace Effects
}  // namespace Corvane::Falvora
