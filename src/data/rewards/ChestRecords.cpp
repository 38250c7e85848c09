#include "data/rewards/ChestRecords.h"

#include "core/ServerUtcTime.h"
#include "core/extensions/DateTimeExtensions.h"

namespace Corvane::Falvora::Model {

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

bool ChestProfile::IsReady() const {
    return BeginOpeningTimestamp != 0 && ServerUtcTime::Seconds() >= BeginOpeningTimestamp;
}

ChestState ChestProfile::GetState(ChestType type) const {
    if (type == ChestType::Gold) return ChestState::ReadyToOpen;
    if (BeginOpeningTimestamp == 0) {
        bool isAlwaysThere = type == ChestType::Daily || type == ChestType::Ads;
        return isAlwaysThere ? ChestState::ReadyToOpen : ChestState::TimerNotStarted;
    }
    return IsReady() ? ChestState::ReadyToOpen : ChestState::IsOpening;
}

DateTime ChestProfile::ExpirationDate() const {
    return DateTimeExtensions::ToDateTime(double(BeginOpeningTimestamp));
}

}  // namespace Corvane::Falvora::Model
