#include "data/rewards/DailyReward.h"

namespace Corvane::Falvora::Model {

void DailyReward::Describe(JsonRecord<DailyReward>& json) {
    json.Inherit<Reward>();
    json.Field<&DailyReward::Day>("day");
}

}  // namespace Corvane::Falvora::Model
