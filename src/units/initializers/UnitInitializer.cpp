#include "units/initializers/UnitInitializer.h"

namespace Corvane::Falvora::Units {

void UnitInitializer::InitUnit(Unit& unit, UnitControlType controlType) {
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
            return MothershipBotInitializer::InitUnit(unit);
        case UnitControlType::MothershipRemote:
            return MothershipRemoteInitializer::InitUnit(unit);
        default:
            throw ArgumentOutOfRangeError("controlType", EnumToText(controlType));
    }
}

}  // namespace Corvane::Falvora::Units
