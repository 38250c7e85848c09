#include "core/PerformanceMetrics.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace Corvane::Falvora::Utilities {

void PerformanceMetrics::StartTracking() {
    if (std::exchange(_isInitialized, true)) return;
    _updater.StartUpdate(this);
}

void PerformanceMetrics::Dispose() {
    _updater.StopUpdate(this);
}

void PerformanceMetrics::Reset() {
    _fpsDistribution.fill(0);
    _totalFramesCount = _spikes = 0;
    _summaryTime = 0;
}

void PerformanceMetrics::Update(float deltaTime) {
    constexpr double SpikeFactor = 2.5;  // times the average frame
    ++_totalFramesCount;
    _summaryTime += deltaTime;
    float fps = deltaTime > 0 ? std::min(1 / deltaTime, float(MAX_FPS)) : float(MAX_FPS);
    ++_fpsDistribution[std::size_t(fps)];
    if (deltaTime > SpikeFactor * _summaryTime / _totalFramesCount) ++_spikes;
}

int PerformanceMetrics::AverageFps() const {
    return _summaryTime < 1 ? 1 : int(_totalFramesCount / _summaryTime);
}

float PerformanceMetrics::SpikesPerMinute() const {
    return _summaryTime < 10 ? 0 : float(_spikes / (_summaryTime / 60));
}

/// The frame rate that this share of the frames didn't exceed.
int PerformanceMetrics::BoundFps(float bound) const {
    int target = int(float(_totalFramesCount) * bound);
    int sum = 0;
    for (int fps = 0; fps <= MAX_FPS; ++fps) {
        sum += _fpsDistribution[std::size_t(fps)];
        if (sum >= target) return fps;
    }
    Log::Error("Something went wrong with median calculation: events count did not reach bound");
    return MAX_FPS / 2;
}

}  // namespace Corvane::Falvora::Utilities
