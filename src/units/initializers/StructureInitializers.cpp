#include "battle/BattleUnitsHolder.h"
#include "presentation/destruction/DestructionController.h"
#include "units/DangerMonitor.h"
#include "units/HealthController.h"
#include "units/aircraft/AircraftRemoteFlightController.h"
#include "units/initializers/UnitInitializer.h"
#include "units/inventory/StructureInventories.h"
#include "units/motherships/MothershipMasterController.h"
#include "units/motherships/MothershipRestoreAreaController.h"
#include "units/motherships/SplineFollow.h"
#include "units/structures/StructureAiControl.h"
#include "units/targets/StructureTargetController.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora::Units {

static void AddAirDefenceGunner(Unit& unit, WeaponType weapon) {
    if (weapon == WeaponType::Special) return;
    if (weapon == WeaponType::Cannon) {
        unit.AddController<AirDefenceCannonAiControl>();
    } else {
        unit.AddController<AirDefenceMissileAiControl>();
    }
    unit.AddController<StructureTargetController>();
}

static void AddMothershipGunner(Unit& unit, WeaponType weapon) {
    unit.AddController<StructureTargetController>();
    if (weapon == WeaponType::Cannon) {
        unit.AddController<MothershipCannonAiControl>();
    } else {
        unit.AddController<MothershipMissileAiControl>();
    }
}

/// The same on all clients, but that only the one that controls it works out its health.
static void InitStructure(Unit& unit, bool isControlledHere) {
    unit.KeepController<Target>().SetType(TargetType::Structure);
    if (isControlledHere) unit.AddController<HealthController>();
    unit.KeepController<DestructionController>();
    unit.AddController<AircraftRemoteFlightController>();
    unit.AddController<DangerMonitor>();
    if (const AirDefenceUnitData* data = unit.AirDefenceData()) {
        unit.AddController<AirDefenceInventory>();
        AddAirDefenceGunner(unit, data->Constant()->Type());
    }
    if (const StructureUnitData* data = unit.StructureData()) {
        unit.AddController<StructureInventory>();
        AddMothershipGunner(unit, data->Constant()->Type());
    }
}

void StructureBotInitializer::InitUnit(Unit& unit) {
    InitStructure(unit, true);
}

void StructureRemoteInitializer::InitUnit(Unit& unit) {
    InitStructure(unit, false);
}

void MothershipBotInitializer::InitUnit(Unit& unit, bool movable) {
    if (movable) unit.AddController<SplineFollow>().HoveringMode = true;
    unit.AddController<MothershipInventory>();
    unit.AddController<MothershipMasterController>();
    unit.AddController<MothershipRestoreAreaController>();
    unit.AddController<AircraftRemoteFlightController>();
    unit.AddController<DangerMonitor>();
}

void MothershipRemoteInitializer::InitUnit(Unit& unit) {
    unit.AddController<MothershipController>();
    unit.AddController<MothershipInventory>();
    unit.AddController<MothershipRestoreAreaController>();
    unit.AddController<AircraftRemoteFlightController>();
}

}  // namespace Corvane::Falvora::Units
