#include "battle/modes/SceneEntities.h"

#include <algorithm>

#include "battle/entities/NetworkRoles.h"
#include "battle/entities/OnlineEntitiesCreator.h"
#include "units/initializers/UnitInitializer.h"

namespace Corvane::Falvora::Battle {

SceneEntities::SceneEntities(Owners owners, BattleEvent killEvent, const IEntitiesCreator& entityCreator,
                             BattleUnitsHolder& unitsHolder, RoomManager& roomManager)
    : _owners(owners),
      _killEvent(killEvent),
      _onlineCreator(dynamic_cast<const OnlineEntitiesCreator*>(&entityCreator)),
      _unitsHolder(unitsHolder),
      _roomManager(roomManager) {}

bool SceneEntities::ClaimCreation() {
    if (!_roomManager.IsMaster() || _areRequested || MayHaveBeenThere()) return false;
    _areRequested = true;
    return true;
}

/// Who has joined soon after the last of them fell knows of them only from the statistics.
bool SceneEntities::MayHaveBeenThere() const {
    const auto hasUnits = [this](int owner) {
        if (_onlineCreator) return _onlineCreator->MayHaveUnitsOf(owner);
        return !_unitsHolder.GetUnitsById(owner).empty() || !_unitsHolder.GetDeadUnitsById(owner).empty();
    };
    const auto hasDestroyedOne = [this](auto& participant) { return participant->GetEventsCount(_killEvent) > 0; };
    return std::ranges::any_of(_owners, hasUnits) || std::ranges::any_of(_roomManager.AllProfiles(), hasDestroyedOne);
}

void SceneEntities::AssignControl(UnitControlType controlledMothershipType) {
    const bool isMaster = _roomManager.IsMaster();
    const auto mothershipType = isMaster ? controlledMothershipType : UnitControlType::MothershipRemote;
    const auto structureType = isMaster ? UnitControlType::StructureBot : UnitControlType::StructureRemote;
    for (int owner : _owners) {
        const BattleUnitsHolder::UnitList units = _unitsHolder.GetUnitsById(owner);  // the registry's may change
        for (const Ref<Unit>& unit : units) {
            if (!unit || unit.IsDestroyed()) continue;
            const UnitControlType controlType = unit->MothershipData() ? mothershipType : structureType;
            if (unit->Data()->Status().controlType != controlType) ChangeControl(*unit, controlType);
        }
    }
}

void SceneEntities::ChangeControl(Unit& unit, UnitControlType controlType) {
    unit.RemoveControllers();
    ReplaceNetworkEntity(unit, _roomManager.IsMaster());
    unit.Data()->Status().controlType = controlType;
    UnitInitializer::InitUnit(unit, controlType);
    unit.Init();
}

}  // namespace Corvane::Falvora::Battle
