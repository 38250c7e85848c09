#pragma once

#include "data/tables/AircraftTable.h"

/// What the bars of the menus show of aircraft and weapons, speeds in km/h. What can't be worked out is 0.

namespace Corvane::Falvora::UI::ItemStatistics {

/// Those that describe an aircraft at a glance.
const std::vector<ParameterId>& OfAircraft();
/// Those that players get to see, in their order.
std::vector<ParameterId> Showable(std::vector<ParameterId> parameters);

/// The mass includes what it carries.
float ValueOf(ParameterId stat, const Aircraft& aircraft);
/// The most that any aircraft has of it.
float MaximumOf(ParameterId stat, const AircraftTable& table);

/// The mass includes the ammunition; `Dps` is worked out; `FireDelay` stands for the shots that it fires in a second.
float ValueOf(ParameterId stat, const Weapon& weapon);
/// The most that any weapon of that behaviour has of it.
float MaximumOf(ParameterId stat, ProjectileBehaviourType behaviour, const WeaponTable& table);

}  // namespace Corvane::Falvora::UI::ItemStatistics
