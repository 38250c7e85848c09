#pragma once

#include "battle/entities/TaurelEntityType.h"

namespace Corvane::Falvora {

inline namespace Units {
class Unit;
}

inline namespace Battle {

class UnitEntity;

/// Gives a unit the network controller of its type, as sender or as receiver. It is not linked yet.
UnitEntity& AddUnitEntity(Unit& unit, TaurelEntityType type, bool isSender);

/// For a mothership, a gun or air defence when the master changes, right after `Unit::RemoveControllers`: from now on
/// this client writes its state, or reads it. All who listen to the unit go on hearing it. Does nothing offline.
void ReplaceNetworkEntity(Unit& unit, bool isMaster);

}  // namespace Battle
}  // namespace Corvane::Falvora
