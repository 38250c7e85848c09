/*
 * Holds the settings of one game mode as read from JSON: its levels, maps, events and winning
 * score. Until then the members have the defaults given here.
 */
#pragma once

#include <vector>

#include "data/VessikRoomType.h"
#include "data/tables/BattleEventSettings.h"

namespace Corvane::Falvora::Model {

struct GameModeSettings {
    static void Describe(JsonRecord<GameModeSettings>& json);

    VessikRoomType GameMode = VessikRoomType::All;
    int LevelRequirement = 0;  // of the player
    int RequiredLevel = 0;     // the same
    int MaxLevel = 0;
    std::vector<int> AvailableMaps;
    std::vector<BattleEventSettings> BattleEvents;
    int CountToWin = 0;  // 0: the usual score
};

}  // namespace Corvane::Falvora::Model
