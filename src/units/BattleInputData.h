#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Units {

/// The triggers that a unit's pilot or gunner holds.
struct BattleInputData {
    bool FirePrimary = false;
    bool FireSecondary = false;
    bool UseRocketTraps = false;
};

/// What the device's input calls the axes and buttons of a flight.
namespace BattleAxisController {
inline constexpr const char* AXIS_ROLL = "Horizontal";
inline constexpr const char* AXIS_PITCH = "Vertical";
inline constexpr const char* AXIS_YAW = "Yaw";
inline constexpr const char* AXIS_THROTTLE = "Throttle";
inline constexpr const char* BUTTON_FIRE_CANNON = "Cannon";
inline constexpr const char* BUTTON_FIRE_MISSILES = "Missile";
inline constexpr const char* BUTTON_USE_ROCKET_TRAP = "RocketTrap";
inline constexpr const char* BUTTON_AIR_BREAKS = "Break";
inline constexpr const char* BUTTON_FORSAGE = "Forsage";
inline constexpr const char* BUTTON_SECONDARY_WEAPON_1 = "Secondary1";
inline constexpr const char* BUTTON_SECONDARY_WEAPON_2 = "Secondary2";
inline constexpr const char* BUTTON_SECONDARY_WEAPON_3 = "Secondary3";
inline constexpr const char* BUTTON_SPECIAL_WEAPON = "Special";
}  // namespace BattleAxisController

}  // namespace Corvane::Falvora::Units
