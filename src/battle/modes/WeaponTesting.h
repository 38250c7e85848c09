#pragma once

#include "battle/BattleLifecycleManager.h"
#include "battle/events/BattleEventsCenter.h"
#include "core/Updater.h"
#include "data/tables/WeaponTable.h"

namespace Corvane::Falvora::Battle {

/// The weapon range for developers: the log tells every hit of the player, and how fast he has brought a victim down.
class WeaponTesting : public BattleLifecycleManager, public IUpdatable {
public:
    WeaponTesting(BattleSettings& battleSettings, Updater& updater, BattleUnitsHolder& unitsHolder,
                  IEntitiesCreator& entityCreator, SpawnManager& spawnManager, RoomManager& roomManager,
                  BattleEventsCenter& battleEvents, WeaponTable& weapons, PlayerProfile& playerProfile);

    void Update(float deltaTime) override;

private:
    void LogHit(const HitData& hit) const;
    void OnKill(Unit& victim, int killerId, const std::vector<int>& assists, KillType type);

    WeaponTable& _weapons;
    Ref<Unit> _currentUnit;
    std::size_t _loggedHits = 0;  // of that unit
};

}  // namespace Corvane::Falvora::Battle
