/*
 * Translates between the game server's messages about adverts and typed calls and events. The two
 * request methods send commands through VessikAccess, while HandleVessikResponse listens to its
 * responses, picks out three actions by name and raises the matching event for each.
 */
#include "services/adverts/AdvertisementVessik.h"

#include "core/json/JsonMappingExtension.h"

namespace Corvane::Falvora {

void AdvertisementProfile::Describe(JsonRecord<AdvertisementProfile>& json) {
    json.Field<&AdvertisementProfile::Id>("key");
    json.Field<&AdvertisementProfile::WatchCount>("watched");
    json.Field<&AdvertisementProfile::LastWatchTime>("last_date");
}

AdvertisementVessik::AdvertisementVessik(VessikAccess& vessik) : _vessik(vessik) {
    _vessik.OnResponse.Subscribe(this, &AdvertisementVessik::HandleVessikResponse);
}

void AdvertisementVessik::RequestAdShow(int adKey) {
    _vessik.Send(VessikRequest::Command("AdWatch").Parameter("key", adKey));
}

void AdvertisementVessik::ReportAdHasBeenShown(int adKey, int rewardType, int rewardValue) {
    _vessik.Send(VessikRequest::Command("AdFinishWatch")
                     .Parameter("key", adKey)
                     .Parameter("reward_type", rewardType)
                     .Parameter("value", rewardValue));
}

// Any action other than the three named here is ignored.
void AdvertisementVessik::HandleVessikResponse(const std::string& action, const Json& data) {
    using JsonMappingExtension::Deserialize;
    if (action == "AdWatch") {
        OnAdShowConfirmed(Deserialize<int>(data["key"]));
    } else if (action == "UpdateAds") {
        int tickets = Deserialize<int>(data["tickets"]);
        OnAdRpofilesUpdated(tickets, Deserialize<ProfileTable>(data["ads"]));
    } else if (action == "UpdateAdTickets") {
        // Here the data is the bare number, whereas UpdateAds carries it in an object under
        // "tickets".
        OnTicketsUpdated(Deserialize<int>(data));
    }
}

}  // namespace Corvane::Falvora
