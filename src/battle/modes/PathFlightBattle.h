#pragma once

#include <set>

#include "battle/BattleLifecycleManager.h"
#include "battle/path/PathFlightManager.h"

namespace Corvane::Falvora::Battle {

/// A race through checkpoints. Everybody flies the same route, and after a crash goes on where he was.
class PathFlightBattle : public BattleLifecycleManager {
public:
    PathFlightBattle(PathFlightManager& pathFlightManager, IEntitiesCreator& entityCreator, SpawnManager& spawnManager,
                     RoomManager& roomManager, BattleUnitsHolder& unitsHolder, BattleSettings& battleSettings,
                     PlayerProfile& playerProfile)
        : BattleLifecycleManager(battleSettings, unitsHolder, entityCreator, spawnManager, roomManager, playerProfile),
          _pathFlightManager(pathFlightManager) {
        unitsHolder.OnUnitAdded.Subscribe(this, &PathFlightBattle::EnterRace);
    }

private:
    /// The server counts how far everybody has come. This client may have missed some of it: it came late, or stood
    /// still. So it looks whenever somebody takes off or goes on in another hand.
    void EnterRace(Unit& unit) {
        const bool isNew = _registratedUsers.insert(unit.UserId()).second;
        if (!isNew && unit.Data()->Status().isLocalPlayer) return;
        const auto pilot = _roomManager.TryGetPlayer(unit.UserId());
        _pathFlightManager.RegisterUnit(unit, _pathFlightManager.PrefferedRoute,
                                        pilot ? pilot->GetEventsCount(BattleEvent::Checkpoint) : 0);
    }

    PathFlightManager& _pathFlightManager;
    std::set<int> _registratedUsers;
};

}  // namespace Corvane::Falvora::Battle
