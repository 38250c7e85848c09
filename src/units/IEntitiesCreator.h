#pragma once

#include "units/Unit.h"

namespace Corvane::Falvora::Units {

/// Makes the units of a scene. They come at once, but without model and controllers, which follow over the next frames;
/// then `OnUnitCreated` tells of them. The owner is a participant of the battle.
class IEntitiesCreator {
public:
    virtual ~IEntitiesCreator() = default;

    /// One of the owner's aircraft, by the id of the item.
    virtual Unit& CreateUnit(int ownerId, int aircraftId, UnitControlType controlType, const Vector3& position,
                             const Quaternion& rotation) = 0;
    virtual Unit& CreateUnit(int ownerId, std::shared_ptr<Aircraft> aircraft, UnitControlType controlType,
                             const Vector3& position, const Quaternion& rotation) = 0;

    Event<Unit&> OnUnitCreated;
};

}  // namespace Corvane::Falvora::Units
