/*
 * Declares the partner that passes only the tutorial's end or skip, new levels and finished
 * battles to the attribution SDK; the other reports fall into the interface's empty bodies.
 */
#pragma once

#include "engine/platform/IAnalytics.h"
#include "services/PartnerSettings.h"
#include "services/analytics/IAnalyticsParther.h"

namespace Corvane::Falvora::Services {

/// Tells those who advertise the game how far the players that they brought have come.
class AttributionAnalyticsPartner : public IAnalyticsParther {
public:
    using MadeOnDemand = AttributionAnalyticsPartner;

    AttributionAnalyticsPartner(IAttribution& sdk, IDevice& device, PartnerSettings& settings)
        : _sdk(sdk), _device(device), _settings(settings) {}

    void Initialize() override;
    // The tutorial events have no parameters; their name says it all.
    void TutorialOver() override { _sdk.SendEvent("af_tutorial_over", {}); }
    void TutorialSkip() override { _sdk.SendEvent("af_tutorial_skip", {}); }
    void LevelUp(int level, int hardBalance, int softBalance) override;
    void LogFinishBattle(const FinishedBattle& battle) override;

private:
    // Held by reference and not owned, so all three must outlive the partner.
    IAttribution& _sdk;
    IDevice& _device;
    PartnerSettings& _settings;
};

}  // namespace Corvane::Falvora::Services
