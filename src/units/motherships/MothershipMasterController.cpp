#include "units/motherships/MothershipMasterController.h"

#include "engine/base/Log.h"
#include "presentation/dolls/MothershipDollDataHolder.h"

namespace Corvane::Falvora::Units {

void MothershipMasterController::Init(IEntitiesCreator& entitiesCreator, BattleUnitsHolder& unitsHolder) {
    _entitiesCreator = &entitiesCreator;
    _unitsHolder = &unitsHolder;
}

void MothershipMasterController::OnUnitInitialized(Units::Unit& unit) {
    const bool isTakenOver = Data().WasArmed;
    Base::OnUnitInitialized(unit);
    isTakenOver ? AdoptStructures() : SpawnStructures();
}

/// They stay on deck, but the new master counts them.
void MothershipMasterController::Clear() {
    Data().Cannons().clear();
}

// ---- a new mothership ----

void MothershipMasterController::SpawnStructures() {
    const Mothership& item = *Data().Constant();
    for (const auto& [slotId, structureItem] : item.Structures) {
        if (!structureItem) continue;
        SceneObject* mountPoint = FindMountPoint(slotId);
        if (!mountPoint) {
            Log::Error("There is no slot with id == " + slotId);
            continue;
        }
        Units::Unit& structure = _entitiesCreator->CreateStructure(
            Unit()->UserId(), item.Level, structureItem, UnitControlType::StructureBot, ZeroVector, NoRotation);
        structure.Data()->Status().TeamId = Unit()->TeamId();
        structure.EventsManager().OnDie.Subscribe(this, &MothershipMasterController::OnStructureDie);
        Mount(structure, *mountPoint);
    }
}

SceneObject* MothershipMasterController::FindMountPoint(const std::string& slotId) const {
    for (const ItemSlot& slot : Unit()->MothershipDollDataHolder()->Slots())
        if (slot.SlotId() == slotId && !slot.MountPoints().empty()) return slot.MountPoints().front().Get();
    return nullptr;
}

// ---- one that was taken over ----

void MothershipMasterController::AdoptStructures() {
    for (const Ref<Units::Unit>& unit : _unitsHolder->GetUnitsById(Unit()->UserId()))
        if (!unit.IsDestroyed()) Adopt(*unit);
    _unitsHolder->OnUnitAdded.Subscribe(this, &MothershipMasterController::Adopt);
    StartRoutine(WeakenIfDisarmed());
}

/// Again whenever the structure is initialised anew, which may give it another event manager.
void MothershipMasterController::Adopt(Units::Unit& structure) {
    if (structure.UserId() != Unit()->UserId() || !structure.StructureData() || structure.Data()->Status().IsDead)
        return;
    Event<Units::Unit&>& onDie = structure.EventsManager().OnDie;
    onDie.Unsubscribe(this, &MothershipMasterController::OnStructureDie);
    onDie.Subscribe(this, &MothershipMasterController::OnStructureDie);

    if (std::ranges::count(Data().Cannons(), Ref(&structure)) > 0) return;
    if (SceneObject* mountPoint = FindMountPointFor(structure)) Mount(structure, *mountPoint);
}

/// The nearest that no other structure has taken.
SceneObject* MothershipMasterController::FindMountPointFor(const Units::Unit& structure) const {
    const Vector3 position = structure.Object().Position();
    SceneObject* nearest = nullptr;
    for (const auto& [slotId, structureItem] : Data().Constant()->Structures) {
        SceneObject* point = structureItem ? FindMountPoint(slotId) : nullptr;
        if (!point || (point->GetBelow<Units::Unit>() && structure.Object().Parent() != point)) continue;
        if (!nearest || Distance(point->Position(), position) < Distance(nearest->Position(), position))
            nearest = point;
    }
    return nearest;
}

/// The last structure may have fallen while nobody was master, or before this client joined.
Routine MothershipMasterController::WeakenIfDisarmed() {
    co_await Seconds(ADOPTION_TIME);
    bool hadStructures = false;
    for (const auto& [slotId, structureItem] : Data().Constant()->Structures) hadStructures |= structureItem != nullptr;
    if (hadStructures && Data().Cannons().empty() && Data().State != MothershipState::Weak)
        Unit()->MothershipEventsManager()->SendMothershipWeakened(*Unit());
}

// ---- both ----

void MothershipMasterController::Mount(Units::Unit& structure, SceneObject& mountPoint) {
    structure.Object().SetParent(&mountPoint);
    structure.Object().SetLocalPosition(ZeroVector);
    structure.Object().SetLocalRotation(NoRotation);
    Data().Cannons().push_back(&structure);
    Unit()->MothershipEventsManager()->SendOnStructureSpawned(structure);
}

void MothershipMasterController::OnStructureDie(Units::Unit& structure) {
    if (std::erase(Data().Cannons(), Ref(&structure)) == 0) return;
    IMothershipEventsManager& events = *Unit()->MothershipEventsManager();
    events.SendOnStructureDestroyed(structure);
    if (Data().Cannons().empty()) events.SendMothershipWeakened(*Unit());
}

}  // namespace Corvane::Falvora::Units
