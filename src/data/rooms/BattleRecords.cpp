#include "data/rooms/BattleRecords.h"

#include "engine/base/Log.h"

namespace Corvane::Falvora::Model {

void BattleEventData::Describe(JsonRecord<BattleEventData>& json) {
    json.Field<&BattleEventData::Sender>("user_id");
    json.Field<&BattleEventData::Target>("target_id").IsOptional();
    json.Field<&BattleEventData::EventId>("event_key");
}

void UserBattleResult::Describe(JsonRecord<UserBattleResult>& json) {
    json.Field<&UserBattleResult::UserId>("user_id");
    json.Field<&UserBattleResult::Statistics>("statistic").CustomSerializer<BattleStatisticParser>();
    json.Field<&UserBattleResult::Rewards>("rewards");
}

void BattleResult::Describe(JsonRecord<BattleResult>& json) {
    json.Field<&BattleResult::Outcome>("result");
    json.Field<&BattleResult::UserResults>("stat");
}

const UserBattleResult* BattleResult::GetBattleResultOf(int userId) const {
    for (auto& result : UserResults) {
        if (result->UserId == userId) return result.get();
    }
    Log::Error("Cant find battle result for user = " + std::to_string(userId));
    return nullptr;
}

void BotData::Describe(JsonRecord<BotData>& json) {
    json.Field<&BotData::Id>("id");
    json.Field<&BotData::HealthBonus>("hp").IsOptional();
    json.Field<&BotData::ArmorBonus>("ap").IsOptional();
    json.Field<&BotData::DamageBonus>("dmg").IsOptional();
}

void BotsData::Describe(JsonRecord<BotsData>& json) {
    json.Field<&BotsData::Bots>("bots");
}

}  // namespace Corvane::Falvora::Model
