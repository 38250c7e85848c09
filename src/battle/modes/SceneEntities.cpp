#include "battle/modes/SceneEntities.h"

#include "battle/entities/NetworkRoles.h"

namespace Corvane::Falvora::Battle {

void SceneEntities::AssignControl(UnitControlType controlledMothershipType) {
    const bool isMaster = _roomManager.IsMaster();
    const auto mothershipType = isMaster ? controlledMothershipType : UnitControlType::MothershipRemote;
    const auto structureType = isMaster ? UnitControlType::StructureBot : UnitControlType::StructureRemote;
    for (int owner : _owners) {
        const BattleUnitsHolder::UnitList units = _unitsHolder.GetUnitsById(owner);  // the registry's may change
        for (const Ref<Unit>& unit : units) {
            if (!unit || unit.IsDestroyed()) continue;
            const UnitControlType controlType = unit->MothershipData() ? mothershipType : structureType;
            if (unit->Data()->Status().controlType != controlType) ChangeControl(*unit, controlType, isMaster);
        }
    }
}

}  // namespace Corvane::Falvora::Battle
