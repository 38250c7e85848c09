#pragma once

#include "services/analytics/AnalyticsService.h"

namespace Corvane::Falvora {

/// Tells when the player begins and ends to play: with the game, and around the pauses of the application.
class SessionMeter : public Component {
public:
    void Init(AnalyticsService& analytics) { _analytics = &analytics; }

    void StartSession() { _analytics->LogBeginSession(); }
    void FinishSession() { _analytics->LogEndSession(); }

    void OnCreate() override;
    void OnStart() override { StartSession(); }
    void OnDestroy() override { FinishSession(); }

private:
    void OnApplicationPause(bool isPaused);

    bool _wasOnPause = false;
    AnalyticsService* _analytics = nullptr;
};

}  // namespace Corvane::Falvora
