#pragma once

#include "core/json/JsonRecord.h"
#include "data/BattleEvent.h"

namespace Corvane::Falvora::Model {

/// What a battle event scores in a game mode.
struct BattleEventSettings {
    static void Describe(JsonRecord<BattleEventSettings>& json);

    Model::BattleEvent BattleEvent = Model::BattleEvent::ScoreKill;
    int Score = 0;
};

}  // namespace Corvane::Falvora::Model
