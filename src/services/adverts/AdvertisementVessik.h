#pragma once

#include "core/json/JsonRecord.h"
#include "net/VessikAccess.h"

namespace Corvane::Falvora {

inline namespace Model {

/// How far the player has used up one of the adverts.
struct AdvertisementProfile {
    static void Describe(JsonRecord<AdvertisementProfile>& json);

    int Id = 0;  // of the AdvertisementTemplate
    int WatchCount = 0;
    int64_t LastWatchTime = 0;
};

}  // namespace Model

inline namespace Services {

/// What adverts need from the game server.
class AdvertisementVessik : public Tracked {
public:
    using MadeOnDemand = AdvertisementVessik;

    using ProfileTable = Dictionary<int, std::shared_ptr<AdvertisementProfile>>;

    explicit AdvertisementVessik(VessikAccess& vessik);

    /// May the player watch it? If so, `OnAdShowConfirmed` comes.
    void RequestAdShow(int adKey);
    /// He has, and wants this reward.
    void ReportAdHasBeenShown(int adKey, int rewardType, int rewardValue);

    Event<int> OnAdShowConfirmed;  // the advert's key
    Event<int> OnTicketsUpdated;
    Event<int, const ProfileTable&> OnAdRpofilesUpdated;  // tickets, and all profiles by key

private:
    void HandleVessikResponse(const std::string& action, const Json& data);

    VessikAccess& _vessik;
};

}  // namespace Services
}  // namespace Corvane::Falvora
