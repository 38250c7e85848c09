#pragma once

#include <string>

#include "core/Namespaces.h"

namespace Corvane::Falvora::Services {

/// The operator's accounts with those who count what players do and who show them adverts, authored in
/// "settings/Partners". The stand-ins of a desktop take any.
struct PartnerSettings {
    static void Describe(Type<PartnerSettings>& type) {
        using Self = PartnerSettings;
        type.Fields<&Self::EventAnalyticsKey, &Self::AttributionKey, &Self::AttributionReceiver>();
        type.Fields<&Self::AdvertKey, &Self::AdvertUnit>();
    }

    std::string EventAnalyticsKey = "00000000-0000-0000-0000-000000000000";
    std::string AttributionKey = "none";
    std::string AttributionReceiver = "AttributionCallbacks";  // the object that hears the partner's answers

    std::string AdvertKey = "none";
    std::string AdvertUnit = "0000000000000000";  // the video that is watched for a reward
};

}  // namespace Corvane::Falvora::Services
