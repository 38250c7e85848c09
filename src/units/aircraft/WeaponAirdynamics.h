#pragma once

#include "data/items/Aircraft.h"
#include "flight/PhysicsModification.h"

namespace Corvane {

namespace Falvora::Units {
class Unit;
}

namespace Aldrix::AircraftCalculations {

/// What the weapons of an item add to it, loaded or not; for the statistics before the flight.
PhysicsModification CreatePhysicalModificationFor(const Falvora::Aircraft& aircraft);

/// What the weapons of a flying aircraft add to it, as long as they have ammunition.
PhysicsModification CreatePhysicalModificationFor(Falvora::Unit& unit);

/// Lets the aircraft feel its weapons as they are now.
void SetUpWeaponAirdynamics(Falvora::Unit& unit);

}  // namespace Aldrix::AircraftCalculations
}  // namespace Corvane
