#pragma once

#include "core/Initializable.h"
#include "data/rooms/RoomManager.h"
#include "units/UnitsManager.h"

namespace Corvane::Falvora::Battle {

/// Creates units for a battle, from the battle's template.
class BattleEntitiesCreator : public UnitsManager {
protected:
    BattleEntitiesCreator(ICoroutineRunner& coroutineRunner, DollsManager& dollsManager)
        : UnitsManager(coroutineRunner, dollsManager, "BattleUnit") {}
};

/// For battles that only this device knows. It is ready at once.
class OfflineEntitiesCreator : public BattleEntitiesCreator, public Initializable {
public:
    OfflineEntitiesCreator(ICoroutineRunner& coroutineRunner, RoomManager& roomManager, DollsManager& dollsManager);
    void Initialize() override { OnInitialized(); }

    using UnitsManager::CreateUnit;
    Unit& CreateUnit(int ownerId, int aircraftId, UnitControlType controlType, const Vector3& position,
                     const Quaternion& rotation) override;
    Unit& CreateUnit(int ownerId, std::shared_ptr<Aircraft> aircraft, UnitControlType controlType,
                     const Vector3& position, const Quaternion& rotation) override;

private:
    Unit& CreateUnitContainer(const Vector3& position, const Quaternion& rotation);

    RoomManager& _roomManager;
    int _unitIdCount = 0;  // the next unit's id
};

}  // namespace Corvane::Falvora::Battle
