#include "engine/scene/Time.h"

#include <algorithm>
#include <chrono>

#include "engine/base/Errors.h"
#include "engine/scene/World.h"

namespace Kite {

double SystemClock::Seconds() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

std::int64_t SystemClock::UnixTicks() {
    auto sinceEpoch = std::chrono::system_clock::now().time_since_epoch();
    return std::chrono::duration_cast<std::chrono::nanoseconds>(sinceEpoch).count() / 100;
}

void FrameTime::BeginFrame() {
    double seconds = clock->Seconds();
    unscaledDelta = lastSeconds < 0 ? 0.0f : float(std::max(0.0, seconds - lastSeconds));
    lastSeconds = seconds;
    delta = std::min(unscaledDelta * scale, Time::LongestFrame);
    unscaledNow += unscaledDelta;
    now += delta;
    untilNextStep += delta;
    ++frameCount;
}

namespace Time {

static FrameTime& Current() {
    return World::Current().time;
}

float Delta() {
    return Current().delta;
}
float UnscaledDelta() {
    return Current().unscaledDelta;
}
float Now() {
    return float(Current().now);
}
float UnscaledNow() {
    return float(Current().unscaledNow);
}
float SceneTime() {
    return float(Current().now - Current().sceneBegan);
}
int FrameCount() {
    return Current().frameCount;
}

float Scale() {
    return Current().scale;
}
void SetScale(float scale) {
    if (!(scale >= 0 && scale <= 100)) throw ArgumentOutOfRangeError("scale", std::to_string(scale));
    Current().scale = scale;
}

std::int64_t UnixTicks() {
    return Current().clock->UnixTicks();
}

}  // namespace Time
}  // namespace Kite
