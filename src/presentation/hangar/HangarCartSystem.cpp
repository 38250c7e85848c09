/*
 * Follows the aircraft in the hangar through two events: when one has loaded, its weapons are
 * handed to the slots with the same id, and when it goes, the slots are cleared. In between, each
 * model update of that aircraft runs UpdateCarts again. The slots are gathered once, in OnCreate,
 * which also needs the hangar that Init sets.
 */
#include "presentation/hangar/HangarCartSystem.h"

#include "units/Unit.h"

namespace Corvane::Falvora::Effects {

void HangarCartSystem::OnCreate() {
    for (HangarCartSlot* slot : Object().GetAllBelow<HangarCartSlot>(true)) _cartSlots.push_back(slot);
    _hangar->AircraftLoaded.Subscribe(this, &HangarCartSystem::OnAircraftLoaded);
    _hangar->DestroyingAircraft.Subscribe(this, &HangarCartSystem::OnDestroyingAircraft);
    // An aircraft that was there before the subscription may already have sent its event, so it is
    // taken up here.
    if (Unit* unit = _hangar->CurrentUnit()) OnAircraftLoaded(*unit);
}

void HangarCartSystem::OnAircraftLoaded(Unit& unit) {
    _currentUnit = &unit;
    unit.EventsManager().OnModelUpdated.Subscribe(this, &HangarCartSystem::UpdateCarts);
    UpdateCarts();
}

void HangarCartSystem::OnDestroyingAircraft(Unit& unit) {
    if (&unit != _currentUnit.Get()) return;
    RemoveCarts();
    unit.EventsManager().OnModelUpdated.Unsubscribe(this, &HangarCartSystem::UpdateCarts);
    _currentUnit = nullptr;
}

void HangarCartSystem::UpdateCarts() {
    if (!_currentUnit) return;
    for (auto& [slotId, weapon] : _currentUnit->AircraftData()->Profile()->Weapons) {
        // A weapon that already stands there is not loaded again. An empty slot goes through each
        // time: none equals none, so the comparison alone would never give it its empty cart.
        for (HangarCartSlot* slot : GetCartWithSlot(slotId))
            if (!weapon || slot->CurrentWeapon() != weapon) slot->CreateWeapon(*_cartReference, weapon);
    }
    // A cart made just now for an empty slot has not been told yet whether it is hidden.
    SetCartsHidden(_cartsHidden);
}

void HangarCartSystem::RemoveCarts() {
    for (auto& slot : _cartSlots) slot->Clear();
}

std::vector<HangarCartSlot*> HangarCartSystem::GetCartWithSlot(std::string_view slotId) const {
    std::vector<HangarCartSlot*> slots;
    for (auto& slot : _cartSlots)
        if (slot->SlotId() == slotId) slots.push_back(slot.Get());
    return slots;
}

void HangarCartSystem::SetCartsHidden(bool hidden) {
    _cartsHidden = hidden;
    for (auto& slot : _cartSlots) slot->SetHidden(hidden);
}

}  // namespace Corvane::Falvora::Effects
