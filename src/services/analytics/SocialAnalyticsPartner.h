/*
 * Declares the partner that reports activation, tutorial, levels and battles to the social
 * network's SDK.
 */
#pragma once

#include "engine/platform/IAnalytics.h"
#include "services/analytics/IAnalyticsParther.h"

namespace Corvane::Falvora::Services {

/// Tells the social network that its members play, and what they achieve.
class SocialAnalyticsPartner : public Tracked, public IAnalyticsParther {
public:
    using MadeOnDemand = SocialAnalyticsPartner;

    explicit SocialAnalyticsPartner(ISocialNetwork& sdk) : _sdk(sdk) {}

    void Initialize() override { Activate(); }
    // Each session start activates the application again, not only the first launch.
    void LogBeginSession() override { Activate(); }
    // Steps and battles count as 1 each, so their sum is their number.
    void TutorialPass(Text tutorialStep) override { _sdk.LogEvent("tutorial_passed", 1, {{"step", tutorialStep}}); }
    void TutorialOver() override { _sdk.LogEvent("fb_tutorial_over", {}, {}); }
    void TutorialSkip() override { _sdk.LogEvent("fb_tutorial_skip", {}, {}); }
    void LevelUp(int level, int hardBalance, int softBalance) override;
    void LogFinishBattle(const FinishedBattle& battle) override {
        _sdk.LogEvent("battle_finished", 1, battle.AsValues());
    }

private:
    void Activate();
    // The SDK's callback: finishes what Activate began when initialization was still needed.
    void OnInitialized() { _sdk.ActivateApplication(); }

    // Not owned; must outlive the partner.
    ISocialNetwork& _sdk;
};

}  // namespace Corvane::Falvora::Services
