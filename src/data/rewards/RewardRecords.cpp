#include "data/rewards/AdvertisementTemplate.h"
#include "data/rewards/ChestRecords.h"
#include "data/rewards/DailyReward.h"
#include "data/rewards/SessionReward.h"

namespace Corvane::Falvora::Model {

void OfferItem::Describe(JsonRecord<OfferItem>& json) {
    json.Field<&OfferItem::ItemKey>("item_object_key");
    json.Field<&OfferItem::Count>("count");
    json.Field<&OfferItem::Upgrades>("upgrades");
    json.Field<&OfferItem::Slots>("slots").IsOptional();
}

void Reward::Describe(JsonRecord<Reward>& json) {
    json.Field<&Reward::RewardType>("reward_type");
    json.Field<&Reward::Source>("action_type").IsOptional();
    json.Field<&Reward::DataValue1>("value");
    json.Field<&Reward::DataValue2>("count");
    json.Field<&Reward::ItemData>("meta").IsOptional().CanBeNull();
    json.Field<&Reward::CompensationAmount>("compensation_hard").IsOptional();
}

void DailyReward::Describe(JsonRecord<DailyReward>& json) {
    json.Inherit<Reward>();
    json.Field<&DailyReward::Day>("day");
}

void ChestReward::Describe(JsonRecord<ChestReward>& json) {
    json.Inherit<Reward>();
    json.Field<&ChestReward::DropRate>("probability");
}

void ChestTemplate::Describe(JsonRecord<ChestTemplate>& json) {
    json.Field<&ChestTemplate::Key>("key");
    json.Field<&ChestTemplate::Type>("chest_type");
    json.Field<&ChestTemplate::ItemTemplates>("items_list");
    json.Field<&ChestTemplate::Name>("name");
    json.Field<&ChestTemplate::OpenCountMax>("count");
    json.Field<&ChestTemplate::DropRate>("drop_rate");
}

void ChestProfile::Describe(JsonRecord<ChestProfile>& json) {
    json.Field<&ChestProfile::Id>("key");
    json.Field<&ChestProfile::Count>("count");
    json.Field<&ChestProfile::BeginOpeningTimestamp>("open_date");
}

void SessionReward::Describe(JsonRecord<SessionReward>& json) {
    json.Field<&SessionReward::Rewards>("reward");
    json.Field<&SessionReward::Duration>("duration");
}

void SessionRewardTemplate::Describe(JsonRecord<SessionRewardTemplate>& json) {
    json.Field<&SessionRewardTemplate::Id>("id");
    json.Field<&SessionRewardTemplate::Key>("key");
    json.Field<&SessionRewardTemplate::Name>("name");
    json.Field<&SessionRewardTemplate::SessionRewards>("rewards");
}

void AdvertisementTemplate::Describe(JsonRecord<AdvertisementTemplate>& json) {
    json.Field<&AdvertisementTemplate::Id>("key");
    json.Field<&AdvertisementTemplate::Target>("show_type");
    json.Field<&AdvertisementTemplate::Rewards>("reward");
    json.Field<&AdvertisementTemplate::MaxViews>("max_views");
    json.Field<&AdvertisementTemplate::TicketPrice>("cooldown_time");
    json.Field<&AdvertisementTemplate::RefreshTime>("refresh_time");
}

}  // namespace Corvane::Falvora::Model
