#pragma once

#include "battle/entities/TaurelEntityType.h"
#include "units/UnitControlType.h"

namespace Corvane::Falvora {

inline namespace Units {
class Unit;
}

inline namespace Battle {

class UnitEntity;

/// Gives a unit the network controller of its type, as sender or as receiver. It is not linked yet.
UnitEntity& AddUnitEntity(Unit& unit, TaurelEntityType type, bool isSender);

/// Those that are still on the unit's rails must not vanish with it: only the server may end an entity.
void DropProjectiles(const SceneObject& unit);

/// The unit goes on in another hand when the master changes: here, where its state is written from now on, or
/// elsewhere. It stays where it is and as it is, and all who listen to it or aim at it go on doing so.
void ChangeControl(Unit& unit, UnitControlType controlType, bool isHere);

}  // namespace Battle
}  // namespace Corvane::Falvora
