#include "units/motherships/MothershipMasterController.h"

#include "engine/base/Log.h"
#include "presentation/dolls/MothershipDollDataHolder.h"

namespace Corvane::Falvora::Units {

void MothershipMasterController::OnUnitInitialized(Units::Unit& unit) {
    Base::OnUnitInitialized(unit);
    bool wasArmed = false;
    for (const auto& [slotId, item] : unit.MothershipData()->Constant()->Structures) {
        if (!item) continue;
        wasArmed |= _entitiesCreator->FindMadeOf(item) != nullptr;
        if (SceneObject* mountPoint = FindMountPoint(slotId)) {
            Mount(item, *mountPoint);
        } else {
            Log::Error("There is no slot with id == " + slotId);
        }
    }
    // The last one may have fallen while nobody was master.
    const bool isWeakened = unit.MothershipData()->State == MothershipState::Weak;
    if (wasArmed && Cannons().empty() && !isWeakened) unit.MothershipEventsManager()->SendMothershipWeakened(unit);
}

SceneObject* MothershipMasterController::FindMountPoint(const std::string& slotId) const {
    for (const ItemSlot& slot : Unit()->MothershipDollDataHolder()->Slots())
        if (slot.SlotId() == slotId && !slot.MountPoints().empty()) return slot.MountPoints().front().Get();
    return nullptr;
}

void MothershipMasterController::Mount(const std::shared_ptr<Structure>& item, SceneObject& mountPoint) {
    const Ref<Units::Unit>* made = _entitiesCreator->FindMadeOf(item);
    if (made && (made->IsDestroyed() || (*made)->Data()->Status().IsDead)) return;
    Units::Unit& structure = made ? **made : CreateStructure(item);
    structure.EventsManager().OnDie.Subscribe(this, &MothershipMasterController::OnStructureDie);
    structure.Object().SetParent(&mountPoint);
    structure.Object().SetLocalPosition(ZeroVector);
    structure.Object().SetLocalRotation(NoRotation);
    Cannons().push_back(&structure);
    Unit()->MothershipEventsManager()->SendOnStructureSpawned(structure);
}

Units::Unit& MothershipMasterController::CreateStructure(const std::shared_ptr<Structure>& item) {
    Units::Unit& structure =
        _entitiesCreator->CreateStructure(Unit()->UserId(), Unit()->MothershipData()->Constant()->Level, item,
                                          UnitControlType::StructureBot, ZeroVector, NoRotation);
    structure.Data()->Status().TeamId = Unit()->TeamId();
    return structure;
}

void MothershipMasterController::OnStructureDie(Units::Unit& structure) {
    if (std::erase(Cannons(), Ref(&structure)) == 0) return;
    IMothershipEventsManager& events = *Unit()->MothershipEventsManager();
    events.SendOnStructureDestroyed(structure);
    if (Cannons().empty()) events.SendMothershipWeakened(*Unit());
}

}  // namespace Corvane::Falvora::Units
