#pragma once

#include "services/analytics/AnalyticsService.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::UI {

/// The panels of the scene with which the game starts.
class StartUiStateManager : public UiStateManager {
public:
    using Base = UiStateManager;
    void Init(AnalyticsService& analytics) { _analytics = &analytics; }

    void OnCreate() override { SetRootState(UiPanel::StartInitializer); }
    void OnStart() override;

private:
    AnalyticsService* _analytics = nullptr;
};

}  // namespace Corvane::Falvora::UI
