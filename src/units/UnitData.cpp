/*
 * Builds each kind of unit data from its item, which supplies the starting status and is then
 * kept.
 */
#include "units/UnitData.h"

namespace Corvane::Falvora::Units {

template <class Item>
static StatusData StatusOfNewUnit(const std::shared_ptr<Item>& item) {
    // Checked before the dereference below.
    if (!item) throw ArgumentError("A unit needs an item");
    return StatusData(*item);
}

// The base is built before the members, so the item is read before the move empties the pointer.
AircraftUnitData::AircraftUnitData(std::shared_ptr<Aircraft> aircraft)
    : UnitData(StatusOfNewUnit(aircraft)), _profile(std::move(aircraft)) {}

StructureUnitData::StructureUnitData(std::shared_ptr<Structure> structure)
    : UnitData(StatusOfNewUnit(structure)), _constant(std::move(structure)) {}

AirDefenceUnitData::AirDefenceUnitData(std::shared_ptr<AirDefence> airDefence)
    : UnitData(StatusOfNewUnit(airDefence)), _constant(std::move(airDefence)) {}

MothershipUnitData::MothershipUnitData(std::shared_ptr<Mothership> mothership)
    : UnitData(StatusOfNewUnit(mothership)), _constant(std::move(mothership)) {}

}  // namespace Corvane::Falvora::Units
