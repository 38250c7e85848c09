#include "core/settings/ControlSettings.h"
#include "engine/anim/Animator.h"
#include "flight/PhysicalAircraft.h"
#include "presentation/dolls/AircraftDollDataHolder.h"
#include "units/BattleBorderController.h"
#include "units/DangerMonitor.h"
#include "units/HealthController.h"
#include "units/aircraft/Radar.h"
#include "units/initializers/UnitInitializer.h"
#include "units/inventory/AircraftInventory.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora::Units {

using PartState = AircraftPartAnimationState;

static void SetAircraftParts(Unit& unit, PartState chassisAndWeapons, PartState canopyAndCannon) {
    Animator& animator = *unit.DataHolder().Animator();
    animator.SetInteger("ChassisState", static_cast<int>(chassisAndWeapons));
    animator.SetInteger("CanopyState", static_cast<int>(canopyAndCannon));
    animator.SetInteger("WeaponState", static_cast<int>(chassisAndWeapons));
    animator.SetInteger("CannonState", static_cast<int>(canopyAndCannon));
}

static FlightInput& FlightInputOf(Unit& unit) {
    return unit.Doll()->Get<PhysicalAircraft>()->AircraftInput();
}

// ---- flown here ----

static void InitBotControls(Unit& unit) {
    FlightInputOf(unit).AutopilotOn = true;
}

static void InitHumanControls(Unit& unit) {
    FlightInputOf(unit).AutopilotOn = ControlSettings::GetSettingValue(ControlSettingType::ControlType) == 0;
    unit.AddController<BattleBorderController>();
}

void ControlledUnitInitializer::InitUnit(Unit& unit, bool isBot) {
    unit.Data()->Status().IsUnderControl = true;
    SetAircraftParts(unit, PartState::Off, PartState::Off);
    unit.AddController<AircraftInventory>();
    isBot ? InitBotControls(unit) : InitHumanControls(unit);
    unit.AddController<Target>().SetType(TargetType::Aircraft);
    unit.AddController<Radar>();
    unit.AddController<HealthController>();
    unit.AddController<DangerMonitor>();
}

// ---- flown elsewhere ----

void AircraftNetworkInitializer::InitUnit(Unit& unit) {
    SetAircraftParts(unit, PartState::Off, PartState::Off);
    unit.AddController<Target>().SetType(TargetType::Aircraft);
    unit.AddController<Radar>();
    unit.AddController<AircraftInventory>();
    unit.AddController<DangerMonitor>();
    FlightInputOf(unit).AutopilotOn = false;
}

// ---- in the hangar ----

void MenuUnitInitializer::InitUnit(Unit& unit) {
    unit.AddController<AircraftInventory>();
    SetAircraftParts(unit, PartState::On, PartState::Off);
}

}  // namespace Corvane::Falvora::Units
