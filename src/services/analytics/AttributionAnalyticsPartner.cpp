/*
 * Starts the attribution SDK and turns a new level and a finished battle into its events, whose
 * parameters are all texts.
 */
#include "services/analytics/AttributionAnalyticsPartner.h"

#include "engine/base/Text.h"

namespace Corvane::Falvora::Services {

void AttributionAnalyticsPartner::Initialize() {
    // Key and application id are set before Start, which is given the same key once more along
    // with the receiver.
    _sdk.SetKey(_settings.AttributionKey);
    _sdk.SetApplicationId(_device.ApplicationId());
    _sdk.Start(_settings.AttributionKey, _settings.AttributionReceiver);
}

void AttributionAnalyticsPartner::LevelUp(int level, int hardBalance, int softBalance) {
    _sdk.SendEvent("af_levelup", {{"af_level", std::to_string(level)},
                                  {"af_hard_balance", std::to_string(hardBalance)},
                                  {"af_soft_balance", std::to_string(softBalance)}});
}

void AttributionAnalyticsPartner::LogFinishBattle(const FinishedBattle& battle) {
    IAttribution::Texts texts;
    for (auto& [name, value] : battle.AsValues()) {
        // A battle's values are of several types, so visit formats whichever one is held: the int
        // 7 becomes "7".
        texts.push_back({name, std::visit([](const auto& plain) { return FormatText("{0}", plain); }, value)});
    }
    _sdk.SendEvent("af_finish_battle", texts);
}

}  // namespace Corvane::Falvora::Services
