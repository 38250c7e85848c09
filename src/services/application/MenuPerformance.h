#pragma once

#include "core/PerformanceMetrics.h"
#include "services/analytics/AnalyticsService.h"

namespace Corvane::Falvora {

/// Measures how smoothly the menu runs, and reports it when the menu closes.
class MenuPerformance : public Component {
public:
    static void Describe(Type<MenuPerformance>& type) { type.Inject<&MenuPerformance::SetMetrics>(); }
    void SetMetrics(AnalyticsService& analytics, PerformanceMetrics& metrics) {
        _analytics = &analytics;
        _metrics = &metrics;
    }

    void OnStart() override { _metrics->StartTracking(); }
    void OnDestroy() override;

private:
    AnalyticsService* _analytics = nullptr;
    PerformanceMetrics* _metrics = nullptr;  // its own
};

}  // namespace Corvane::Falvora
