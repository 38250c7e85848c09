/*
 * Activates the social SDK, initializing it first if need be, and reports new levels.
 */
#include "services/analytics/SocialAnalyticsPartner.h"

namespace Corvane::Falvora::Services {

void SocialAnalyticsPartner::Activate() {
    if (_sdk.IsInitialized()) return _sdk.ActivateApplication();
    _sdk.Initialize({this, &SocialAnalyticsPartner::OnInitialized});
}

void SocialAnalyticsPartner::LevelUp(int, int hardBalance, int softBalance) {
    // The hard balance is the event's number; the level itself isn't sent.
    _sdk.LogEvent("fb_mobile_level_achieved", float(hardBalance), {{"soft_balance", std::to_string(softBalance)}});
}

}  // namespace Corvane::Falvora::Services
