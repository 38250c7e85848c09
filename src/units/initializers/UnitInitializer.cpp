#include "units/initializers/UnitInitializer.h"

#include "battle/BattleUnitsHolder.h"
#include "battle/TargetsManager.h"
#include "units/targets/TargetController.h"

namespace Corvane::Falvora::Units {

void UnitInitializer::InitUnit(Unit& unit, UnitControlType controlType) {
    unit.Data()->Status().controlType = controlType;  // it may have had another
    switch (controlType) {
        case UnitControlType::Menu:
            return MenuUnitInitializer::InitUnit(unit);
        case UnitControlType::AircraftBot:
            return ControlledUnitInitializer::InitUnit(unit, true);
        case UnitControlType::AircraftUser:
            unit.Data()->Status().isLocalPlayer = true;
            return ControlledUnitInitializer::InitUnit(unit, false);
        case UnitControlType::AircraftRemote:
            return AircraftNetworkInitializer::InitUnit(unit);
        case UnitControlType::StructureBot:
            return StructureBotInitializer::InitUnit(unit);
        case UnitControlType::StructureRemote:
            return StructureRemoteInitializer::InitUnit(unit);
        case UnitControlType::MothershipBot:
        case UnitControlType::MothershipStatic:
            return MothershipBotInitializer::InitUnit(unit, controlType == UnitControlType::MothershipBot);
        case UnitControlType::MothershipRemote:
            return MothershipRemoteInitializer::InitUnit(unit);
        default:
            throw ArgumentOutOfRangeError("controlType", EnumToText(controlType));
    }
}

void StaticUnitInitializer::InitUnit(Unit& unit) {
    unit.KeepController<Target>().SetType(TargetType::Static);
    unit.AddController<TargetController>();
}

}  // namespace Corvane::Falvora::Units
