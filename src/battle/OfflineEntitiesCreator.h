#pragma once

#include "data/rooms/RoomManager.h"
#include "units/LocalEntitiesCreator.h"

namespace Corvane::Falvora::Battle {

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
