#pragma once

#include <algorithm>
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

/// For what takes turns, one in a usual frame: how many have theirs in this one.
inline int TurnsInFrame() {
    return std::max(1, int(std::lround(UsualFrames())));
}

/// The share of a way that is left behind in this frame, if it is `share` in a usual one.
inline float ShareInFrame(float share, float seconds = Time::Delta()) {
    return 1 - std::pow(1 - Clamp01(share), UsualFrames(seconds));
}

}  // namespace Effects
}  // namespace Corvane::Falvora
