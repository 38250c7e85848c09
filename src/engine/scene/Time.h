#pragma once

#include <cstdint>
#include <memory>

#include "engine/base/TickCount.h"

namespace Kite {

/// Where time comes from. The game reads the machine's clocks, a test turns the hands itself.
class IClock {
public:
    virtual ~IClock() = default;
    virtual double Seconds() = 0;          // runs evenly, from any start
    virtual std::int64_t UnixTicks() = 0;  // 100 ns since 1970-01-01 00:00 UTC
};

class SystemClock : public IClock {
public:
    double Seconds() override;
    std::int64_t UnixTicks() override;
};

class ManualClock : public IClock {
public:
    double Seconds() override { return seconds; }
    std::int64_t UnixTicks() override { return startTicks + std::int64_t(seconds * 1e7); }

    double seconds = 0;
    std::int64_t startTicks = 17'800'000'000'000'000;  // some day in May 2026
};

/// The current world's time, the same throughout a frame. None has passed yet for what comes to life late in it.
namespace Time {

inline constexpr float FixedStep = 0.02f;     // seconds of one physics step
inline constexpr float LongestFrame = 0.16f;  // game time moves no further in one frame
inline constexpr int MostStepsInFrame = 8;

float Delta();          // scaled seconds since the last frame
float UnscaledDelta();  // real seconds since the last frame
float Now();            // scaled seconds since the world began: the game clock
float UnscaledNow();
float SceneTime();  // scaled seconds since the last scene was loaded as the only one
int FrameCount();

float Scale();
void SetScale(float scale);

/// The wall clock of this machine, in 100 ns since 1970 UTC.
std::int64_t UnixTicks();

using Kite::TickCount;

}  // namespace Time

/// What `Time` reads: one world's clocks.
struct FrameTime {
    std::shared_ptr<IClock> clock = std::make_shared<SystemClock>();
    double lastSeconds = -1;
    float delta = 0, unscaledDelta = 0;
    double now = 0, unscaledNow = 0, sceneBegan = 0;
    double untilNextStep = 0;  // game time that no physics step has covered yet
    float scale = 1;
    int frameCount = 0;

    void BeginFrame();
};

}  // namespace Kite
