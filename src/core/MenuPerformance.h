#pragma once

#include "core/PerformanceMetrics.h"

namespace Corvane::Falvora {

/// Measures how smoothly the menu runs, and tells it when the menu closes.
class MenuPerformance : public Component {
public:
    void Init(PerformanceMetrics& metrics) { _metrics = &metrics; }

    /// Frames a second (on average, lower quartile, median) and spikes a minute.
    Event<int, int, int, float> OnMeasured;

    void OnStart() override { _metrics->StartTracking(); }
    void OnDestroy() override;

private:
    PerformanceMetrics* _metrics = nullptr;  // its own
};

}  // namespace Corvane::Falvora
