#pragma once

#include <string>

#include "core/Namespaces.h"
#include "data/VessikRoomType.h"

namespace Corvane::Falvora::Battle {

/// The next battle, or the one under way. What stands here at the start is authored in "settings/BattleSettings".
struct BattleSettings {
    static constexpr int DEFAULT_DURATION = 460;  // seconds

    VessikRoomType Mode = VessikRoomType::TeamDeathMatch;
    std::string mapName;  // of its scene
    int mapKey = 0;       // in the table of maps
    bool Online = true;
    int BotsCount = 9;  // computer pilots of an offline battle
    int Duration = DEFAULT_DURATION;
    bool LogFirstBattle = false;

    static void Describe(Type<BattleSettings>& type) {
        using Self = BattleSettings;
        type.Fields<&Self::Mode, &Self::mapName, &Self::mapKey, &Self::Online, &Self::BotsCount, &Self::Duration,
                    &Self::LogFirstBattle>();
    }
};

}  // namespace Corvane::Falvora::Battle
