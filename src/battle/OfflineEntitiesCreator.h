#pragma once

#include "data/rooms/RoomManager.h"
#include "units/LocalEntitiesCreator.h"

namespace Corvane::Falvora::Battle {

/// Creates units for a battle, from the battle's template.
class BattleEntitiesCreator : public UnitsManager {
protected:
    BattleEntitiesCreator(ICoroutineRunner& coroutineRunner, DollsManager& dollsManager)
        : UnitsManager(coroutineRunner, dollsManager, "BattleUnit") {}
};

/// For battles that only this device knows.
class OfflineEntitiesCreator : public LocalEntitiesCreator {
public:
    OfflineEntitiesCreator(ICoroutineRunner& coroutineRunner, RoomManager& roomManager, DollsManager& dollsManager);

    using LocalEntitiesCreator::CreateUnit;
    Unit& CreateUnit(int ownerId, int aircraftId, UnitControlType controlType, const Vector3& position,
                     const Quaternion& rotation) override;

private:
    RoomManager& _roomManager;
};

}  // namespace Corvane::Falvora::Battle
