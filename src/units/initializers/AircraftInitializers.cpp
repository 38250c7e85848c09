#include "core/settings/ControlSettings.h"
#include "engine/anim/Animator.h"
#include "presentation/destruction/DestructionController.h"
#include "presentation/effects/Dissolver.h"
#include "presentation/hangar/HangarUnitVisualizer.h"
#include "units/BattleBorderController.h"
#include "units/DangerMonitor.h"
#include "units/HealthController.h"
#include "units/ai/AircraftAiController.h"
#include "units/ai/BotFlightAssistant.h"
#include "units/ai/RayCaster.h"
#include "units/aircraft/AeroplaneAudio.h"
#include "units/aircraft/AeroplaneChassisController.h"
#include "units/aircraft/AeroplaneCollisionController.h"
#include "units/aircraft/AeroplaneComputer.h"
#include "units/aircraft/AircraftCosmeticsController.h"
#include "units/aircraft/AircraftEnginesController.h"
#include "units/aircraft/AircraftRemoteFlightController.h"
#include "units/aircraft/FuelController.h"
#include "units/aircraft/HumanAircraftInputController.h"
#include "units/aircraft/PhysicsController.h"
#include "units/aircraft/Radar.h"
#include "units/aircraft/WeaponCompartments.h"
#include "units/consumables/ConsumablesController.h"
#include "units/consumables/RocketTrapsController.h"
#include "units/initializers/UnitInitializer.h"
#include "units/inventory/AircraftInventory.h"
#include "units/targets/TargetController.h"

namespace Corvane::Falvora::Units {

using PartState = AircraftPartAnimationState;

static void SetAircraftParts(Unit& unit, PartState chassisAndWeapons, PartState canopyAndCannon) {
    Animator& animator = *unit.DataHolder().Animator();
    animator.SetInteger("ChassisState", int(chassisAndWeapons));
    animator.SetInteger("CanopyState", int(canopyAndCannon));
    animator.SetInteger("WeaponState", int(chassisAndWeapons));
    animator.SetInteger("CannonState", int(canopyAndCannon));
}

static FlightInput& FlightInputOf(Unit& unit) {
    return unit.Parts().PhysicsController->Aircraft()->AircraftInput();
}

// ---- flown here ----

static void InitBotControls(Unit& unit) {
    unit.AddController<AircraftAiController>();
    unit.AddController<BotAircraftInputController>();
    unit.AddController<BotFlightAssistant>();
    unit.AddController<RayCaster>().castForward = true;
    FlightInputOf(unit).AutopilotOn = true;
    unit.KeepController<AeroplaneAudio>();
}

static void InitHumanControls(Unit& unit) {
    unit.AddController<HumanAircraftInputController>();
    FlightInputOf(unit).AutopilotOn = ControlSettings::GetSettingValue(ControlSettingType::ControlType) == 0;
    unit.AddController<BattleBorderController>();
    unit.KeepController<AeroplaneAudio>();
    unit.AddController<AeroplaneComputer>();
}

void ControlledUnitInitializer::InitUnit(Unit& unit, bool isBot) {
    unit.Data()->Status().IsUnderControl = true;
    SetAircraftParts(unit, PartState::Off, PartState::Off);
    unit.AddController<AircraftInventory>();
    unit.AddController<PhysicsController>();
    isBot ? InitBotControls(unit) : InitHumanControls(unit);
    unit.KeepController<Target>().SetType(TargetType::Aircraft);
    unit.KeepController<Radar>();
    unit.AddController<TargetController>();
    unit.AddController<AeroplaneCollisionController>();
    unit.AddController<HealthController>();
    unit.AddController<FuelController>();
    unit.AddController<ConsumablesController>();
    unit.AddController<AircraftCosmeticsController>();
    unit.AddController<AeroplaneChassisController>().SetChassingState(PartState::Off);
    unit.KeepController<DestructionController>();
    unit.AddController<AircraftEnginesController>();
    unit.AddController<RocketTrapsController>();
    unit.AddController<WeaponCompartments>();
    unit.AddController<DangerMonitor>();
}

// ---- flown elsewhere ----

void AircraftNetworkInitializer::InitUnit(Unit& unit) {
    unit.Data()->Status().IsUnderControl = false;
    SetAircraftParts(unit, PartState::Off, PartState::Off);
    unit.KeepController<Target>().SetType(TargetType::Aircraft);
    unit.KeepController<Radar>();
    unit.AddController<AircraftInventory>();
    unit.AddController<AeroplaneChassisController>();
    unit.KeepController<DestructionController>();
    unit.AddController<AircraftEnginesController>();
    unit.AddController<PhysicsController>();
    unit.AddController<AircraftCosmeticsController>();
    unit.AddController<AircraftRemoteFlightController>();
    unit.KeepController<AeroplaneAudio>();
    unit.AddController<RocketTrapsController>().SetRemote(true);
    unit.AddController<DangerMonitor>();
    FlightInputOf(unit).AutopilotOn = false;
}

// ---- in the hangar ----

void MenuUnitInitializer::InitUnit(Unit& unit) {
    unit.AddController<AircraftInventory>();
    unit.AddController<AeroplaneChassisController>();
    unit.AddController<PhysicsController>();
    unit.AddController<AircraftCosmeticsController>();
    unit.AddController<HangarUnitVisualizer>().Init(unit);
    unit.AddController<Dissolver>();
    SetAircraftParts(unit, PartState::On, PartState::Off);
}

}  // namespace Corvane::Falvora::Units
