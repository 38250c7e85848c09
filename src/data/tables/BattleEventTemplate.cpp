#include "data/tables/BattleEventTemplate.h"

namespace Corvane::Falvora::Model {

void BattleEventTemplate::Describe(JsonRecord<BattleEventTemplate>& json) {
    json.Field<&BattleEventTemplate::BattleEvent>("key");
    json.Field<&BattleEventTemplate::Name>("name");
    json.Field<&BattleEventTemplate::RewardKeys>("rewards");
}

}  // namespace Corvane::Falvora::Model
