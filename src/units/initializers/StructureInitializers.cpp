#include "presentation/destruction/DestructionController.h"
#include "units/DangerMonitor.h"
#include "units/HealthController.h"
#include "units/aircraft/AircraftRemoteFlightController.h"
#include "units/initializers/UnitInitializer.h"
#include "units/inventory/StructureInventories.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora::Units {

static void AddBuiltInWeapon(Unit& unit) {
    if (unit.AirDefenceData()) unit.AddController<AirDefenceInventory>();
    if (unit.StructureData()) unit.AddController<StructureInventory>();
}

void StructureBotInitializer::InitUnit(Unit& unit) {
    unit.AddController<Target>().SetType(TargetType::Structure);
    unit.AddController<HealthController>();
    unit.AddController<DestructionController>();
    unit.AddController<AircraftRemoteFlightController>();
    unit.AddController<DangerMonitor>();
    AddBuiltInWeapon(unit);
}

void StructureRemoteInitializer::InitUnit(Unit& unit) {
    unit.AddController<Target>().SetType(TargetType::Structure);
    unit.AddController<DestructionController>();
    unit.AddController<AircraftRemoteFlightController>();
    unit.AddController<DangerMonitor>();
    AddBuiltInWeapon(unit);
}

void MothershipBotInitializer::InitUnit(Unit& unit) {
    unit.AddController<MothershipInventory>();
    unit.AddController<AircraftRemoteFlightController>();
    unit.AddController<DangerMonitor>();
}

void MothershipRemoteInitializer::InitUnit(Unit& unit) {
    unit.AddController<MothershipInventory>();
    unit.AddController<AircraftRemoteFlightController>();
}

}  // namespace Corvane::Falvora::Units
