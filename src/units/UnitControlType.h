#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Units {

/// Who moves a unit or a projectile, and with it which components it gets.
enum class UnitControlType {
    Menu = 0,  // stands in the hangar
    AircraftBot = 2,
    AircraftUser = 3,
    AircraftRemote = 4,  // "remote": another client
    StructureBot = 5,
    StructureUser = 6,
    StructureRemote = 7,
    MothershipBot = 8,
    MothershipStatic = 9,
    MothershipRemote = 10,
    ProjectileManual = 11,
    ProjectileAuto = 12,
    ProjectileRemote = 13
};

}  // namespace Corvane::Falvora::Units
