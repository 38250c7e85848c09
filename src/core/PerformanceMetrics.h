#pragma once

#include <array>

#include "core/Updater.h"

namespace Corvane::Falvora::Utilities {

/// Records the frame rate of a stretch of play, and how often a frame took much longer than usual.
class PerformanceMetrics : public Tracked, public IUpdatable {
public:
    using MadeOnDemand = PerformanceMetrics;

    static constexpr int MAX_FPS = 60;

    explicit PerformanceMetrics(Updater& updater) : _updater(updater) {}

    /// From now on, until `Dispose`. Only the first call counts.
    void StartTracking();
    virtual void Dispose();
    void Reset();
    void Update(float deltaTime) override;

    int AverageFps() const;  // 1 during the first second
    int GetMedianFps() const { return BoundFps(0.5f); }
    int LowerQuartileFps() const { return BoundFps(0.25f); }
    float SpikesPerMinute() const;  // 0 during the first ten seconds

private:
    int BoundFps(float bound) const;

    Updater& _updater;
    std::array<int, MAX_FPS + 1> _fpsDistribution{};
    int _totalFramesCount = 0;
    int _spikes = 0;
    double _summaryTime = 0;
    bool _isInitialized = false;
};

}  // namespace Corvane::Falvora::Utilities
