#pragma once

#include "core/Initializable.h"
#include "presentation/dolls/MothershipModel.h"
#include "units/Unit.h"

namespace Corvane::Falvora::Units {

/// Makes the units of a scene. They come at once, but without model and controllers, which follow over the next frames;
/// then `OnUnitCreated` tells of them. The owner is a participant of the battle. Levels say how far an item is
/// upgraded.
class IEntitiesCreator : public Initializable {
public:
    /// One of the owner's aircraft, by the id of the item.
    virtual Unit& CreateUnit(int ownerId, int aircraftId, UnitControlType controlType, const Vector3& position,
                             const Quaternion& rotation) = 0;
    virtual Unit& CreateUnit(int ownerId, std::shared_ptr<Aircraft> aircraft, UnitControlType controlType,
                             const Vector3& position, const Quaternion& rotation) = 0;
    /// A gun of a mothership.
    virtual Unit& CreateStructure(int ownerId, int level, std::shared_ptr<Structure> structure,
                                  UnitControlType controlType, const Vector3& position, const Quaternion& rotation) = 0;
    virtual Unit& CreateAirDefence(int ownerId, std::shared_ptr<AirDefence> airDefence, int diffucultyLevel,
                                   const Vector3& position, const Quaternion& rotation) = 0;
    virtual Unit& CreateMothership(int ownerId, int level, std::shared_ptr<Mothership> mothership,
                                   MothershipModel model, UnitControlType controlType, const Vector3& position,
                                   const Quaternion& rotation) = 0;
    virtual Projectile& CreateProjectile(int ownerId, std::shared_ptr<Weapon> weapon, const Vector3& position,
                                         const Quaternion& rotation) = 0;

    /// Has this been made in this battle, by whichever client? Then what was made of it; that may be gone. For what
    /// belongs to the map: each of its motherships, their guns and its air defence is made once.
    virtual const Ref<Unit>* FindMadeOf(const std::shared_ptr<const ItemModel>& item) const = 0;

    Event<Unit&> OnUnitCreated;
};

}  // namespace Corvane::Falvora::Units
