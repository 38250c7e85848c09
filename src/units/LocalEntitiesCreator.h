#pragma once

#include "units/UnitsManager.h"

namespace Corvane::Falvora::Units {

/// Creates what no other client knows: in offline battles and in the hangar. It is ready at once, and items stay at the
/// levels that they have.
class LocalEntitiesCreator : public UnitsManager {
public:
    void Initialize() override { OnInitialized(); }

    using UnitsManager::CreateUnit;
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

protected:
    LocalEntitiesCreator(ICoroutineRunner& coroutineRunner, DollsManager& dollsManager, std::string_view unitTemplate);

private:
    template <class EventsManager>
    Unit& CreateUnitContainer(const Vector3& position, const Quaternion& rotation);

    int _unitIdCount = 0;  // the next unit's id
};

}  // namespace Corvane::Falvora::Units
