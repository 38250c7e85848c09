#pragma once

#include "data/rewards/Reward.h"

namespace Corvane::Falvora::Model {

/// What the player gets for coming back on that day.
struct DailyReward : Reward {
    static void Describe(JsonRecord<DailyReward>& json);

    int Day = 0;
};

}  // namespace Corvane::Falvora::Model
