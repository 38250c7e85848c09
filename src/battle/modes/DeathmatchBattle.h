#pragma once

#include "battle/BattleLifecycleManager.h"

namespace Corvane::Falvora::Battle {

/// Everybody against everybody, in an empty sky.
class DeathmatchBattle : public BattleLifecycleManager {
public:
    DeathmatchBattle(BattleSettings& battleSettings, BattleUnitsHolder& unitsHolder, IEntitiesCreator& entityCreator,
                     SpawnManager& spawnManager, RoomManager& roomManager, PlayerProfile& playerProfile)
        : BattleLifecycleManager(battleSettings, unitsHolder, entityCreator, spawnManager, roomManager, playerProfile) {
    }
};

}  // namespace Corvane::Falvora::Battle
