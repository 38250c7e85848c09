#include "data/tables/BattleEventSettings.h"

namespace Corvane::Falvora::Model {

void BattleEventSettings::Describe(JsonRecord<BattleEventSettings>& json) {
    json.Field<&BattleEventSettings::BattleEvent>("event_key");
    json.Field<&BattleEventSettings::Score>("count");
}

}  // namespace Corvane::Falvora::Model
