#pragma once

#include "data/rooms/RoomManager.h"
#include "units/UnitsManager.h"

namespace Corvane::Falvora::Battle {

/// Creates units for a battle, from the battle's template.
class BattleEntitiesCreator : public UnitsManager {
protected:
    BattleEntitiesCreator(ICoroutineRunner& coroutineRunner, DollsManager& dollsManager)
        : UnitsManager(coroutineRunner, dollsManager, "BattleUnit") {}
};

/// For battles that only this device knows. It is ready at once, and items stay at the levels that they have.
class OfflineEntitiesCreator : public BattleEntitiesCreator {
public:
    OfflineEntitiesCreator(ICoroutineRunner& coroutineRunner, RoomManager& roomManager, DollsManager& dollsManager);
    void Initialize() override { OnInitialized(); }

    using UnitsManager::CreateUnit;
    Unit& CreateUnit(int ownerId, int aircraftId, UnitControlType controlType, const Vector3& position,
                     const Quaternion& rotation) override;
    Unit& CreateUnit(int ownerId, std::shared_ptr<Aircraft> aircraft, UnitControlType controlType,
                     const Vector3& position, const Quaternion& rotation) override;
    Unit& CreateStructure(int ownerId, int level, std::shared_ptr<Structure> structure, UnitControlType controlType,
                          const Vector3& position, const Quaternion& rotation) override;
    Unit& CreateAirDefence(int ownerId, std::shared_ptr<AirDefence> airDefence, int diffucultyLevel,
                           const Vector3& position, const Quaternion& rotation) override;
    Unit& CreateMothership(int ownerId, int level, std::shared_ptr<Mothership> mothership, MothershipModel model,
                           UnitControlType controlType, const Vector3& position, const Quaternion& rotation) override;
    using UnitsManager::CreateProjectile;
    Projectile& CreateProjectile(int ownerId, std::shared_ptr<Weapon> weapon, const Vector3& position,
                                 const Quaternion& rotation) override;

private:
    template <class EventsManager>
    Unit& CreateUnitContainer(const Vector3& position, const Quaternion& rotation);

    RoomManager& _roomManager;
    int _unitIdCount = 0;  // the next unit's id
};

}  // namespace Corvane::Falvora::Battle
