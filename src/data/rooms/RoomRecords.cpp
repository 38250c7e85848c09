#include "data/rooms/RoomRecords.h"

#include "engine/base/EnumNames.h"
#include "engine/keeping/Localization.h"

namespace Corvane::Falvora::Model {

void RoomJoinedData::Describe(JsonRecord<RoomJoinedData>& json) {
    json.Field<&RoomJoinedData::MapKey>("map_id");
    json.Field<&RoomJoinedData::RoomId>("id");
    json.Field<&RoomJoinedData::UniqueRoomId>("unique_id");
    json.Field<&RoomJoinedData::IntRoomId>("int_unique_id");
    json.Field<&RoomJoinedData::IsCustom>("custom");
    json.Field<&RoomJoinedData::IsNew>("is_new");
    json.Field<&RoomJoinedData::Type>("room_type");
    json.Field<&RoomJoinedData::TaurelAddress>("taurel");
}

void RoomUserInventory::Describe(JsonRecord<RoomUserInventory>& json) {
    json.Field<&RoomUserInventory::Items>("items");
    json.Field<&RoomUserInventory::RootItems>("root");
}

void RoomUserData::Describe(JsonRecord<RoomUserData>& json) {
    json.Field<&RoomUserData::Name>("username");
    json.Field<&RoomUserData::Level>("level");
    json.Field<&RoomUserData::Id>("id");
    json.Field<&RoomUserData::IsBot>("is_bot");
    json.Field<&RoomUserData::Team>("team");
    json.Field<&RoomUserData::IsActive>("active");
    json.Field<&RoomUserData::ActiveItem>("active_item");
    json.Field<&RoomUserData::Mmr>("mmr");
    json.Field<&RoomUserData::RawInventory>("inventory");
    json.Field<&RoomUserData::Statistics>("statistics").CustomSerializer<BattleStatisticParser>();
}

void RoomEventData::Describe(JsonRecord<RoomEventData>& json) {
    json.Field<&RoomEventData::RoomId>("id");
    json.Field<&RoomEventData::UniqueRoomId>("unique_id");
    json.Field<&RoomEventData::IntRoomId>("int_unique_id");
    json.Field<&RoomEventData::Type>("room_type");
    json.Field<&RoomEventData::Users>("users");
    json.Field<&RoomEventData::State>("state");
    json.Field<&RoomEventData::CurrentSecond>("current_second");
    json.Field<&RoomEventData::FinishTimestamp>("finish_at");
    json.Field<&RoomEventData::IsTeamRequired>("is_team_required");
    json.Field<&RoomEventData::IsCustom>("custom");
    json.Field<&RoomEventData::CreatorLevel>("creator_level");
    json.Field<&RoomEventData::RequiredLevel>("required_level");
    json.Field<&RoomEventData::MapId>("settings.map_id");
    json.Field<&RoomEventData::MaxRoundTime>("settings.round_seconds");
    json.Field<&RoomEventData::BattleEvents>("available_events");
    json.Field<&RoomEventData::MaxUsersCount>("settings.max_users_count").IsOptional();
}

void RoomWaitMatchingData::Describe(JsonRecord<RoomWaitMatchingData>& json) {
    json.Field<&RoomWaitMatchingData::AvgWaitTime>("avg_wait_time");
}

std::string VessikRoomTypeMethods::GetLocalizedName(VessikRoomType gameMode) {
    return Translate("GameModes/" + EnumToText(gameMode));
}

std::string VessikRoomTypeMethods::GetLocalizedDescription(VessikRoomType gameMode) {
    return Translate("GameModes/" + EnumToText(gameMode) + "Desc");
}

}  // namespace Corvane::Falvora::Model
