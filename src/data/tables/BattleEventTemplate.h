#pragma once

#include <string>
#include <vector>

#include "core/json/JsonRecord.h"
#include "data/BattleEvent.h"

namespace Corvane::Falvora::Model {

/// What a battle event pays.
struct BattleEventTemplate {
    static void Describe(JsonRecord<BattleEventTemplate>& json);

    Model::BattleEvent BattleEvent = Model::BattleEvent::ScoreKill;
    std::string Name;
    std::vector<int> RewardKeys;
};

}  // namespace Corvane::Falvora::Model
