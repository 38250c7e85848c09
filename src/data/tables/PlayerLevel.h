/*
 * Holds what one player level needs and brings; without other data, base health is 100.
 */
#pragma once

#include "data/rewards/Reward.h"

namespace Corvane::Falvora::Model {

struct PlayerLevel {
    static void Describe(JsonRecord<PlayerLevel>& json);

    int NewLevel = 0;
    int BaseHealth = 100;
    int ExperienceThreshold = 0;
    RewardList Rewards;
};

}  // namespace Corvane::Falvora::Model
