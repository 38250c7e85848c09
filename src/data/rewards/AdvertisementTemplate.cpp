#include "data/rewards/AdvertisementTemplate.h"

namespace Corvane::Falvora::Model {

void AdvertisementTemplate::Describe(JsonRecord<AdvertisementTemplate>& json) {
    json.Field<&AdvertisementTemplate::Id>("key");
    json.Field<&AdvertisementTemplate::Target>("show_type");
    json.Field<&AdvertisementTemplate::Rewards>("reward");
    json.Field<&AdvertisementTemplate::MaxViews>("max_views");
    json.Field<&AdvertisementTemplate::TicketPrice>("cooldown_time");
    json.Field<&AdvertisementTemplate::RefreshTime>("refresh_time");
}

}  // namespace Corvane::Falvora::Model
