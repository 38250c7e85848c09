/*
 * Keeps the slots in step with the aircraft in the hangar. While enabled it follows one unit at a
 * time, and each model update of that unit runs through Redraw and GenerateItems to the ShowSlots
 * of the derived class. Init must come before enabling, because OnEnable uses the hangar at once.
 */
#include "ui/hangar/equipment/UIEquipmentView.h"

#include "units/Unit.h"

namespace Corvane::Falvora::UI {

void UIEquipmentView::Describe(Type<UIEquipmentView>& type) {
    type.Fields<&UIEquipmentView::_equipmentRoot>();
}

void UIEquipmentView::Init(ShopViewSettings& viewSettings, HangarController& hangar, AircraftTable& aircraftTable) {
    _viewSettings = &viewSettings;
    _hangar = &hangar;
    _aircraftTable = &aircraftTable;
}

void UIEquipmentView::OnEnable() {
    // A unit that already stands there is taken now, or the view would wait for the next
    // AircraftLoaded.
    if (Unit* unit = _hangar->CurrentUnit()) Follow(*unit);
    _hangar->AircraftLoaded.Subscribe(this, &UIEquipmentView::Follow);
    _hangar->DestroyingAircraft.Subscribe(this, &UIEquipmentView::StopFollowing);
}

void UIEquipmentView::OnDisable() {
    if (_followedUnit) StopFollowing(*_followedUnit);
    _hangar->AircraftLoaded.Unsubscribe(this, &UIEquipmentView::Follow);
    _hangar->DestroyingAircraft.Unsubscribe(this, &UIEquipmentView::StopFollowing);
}

void UIEquipmentView::Follow(Unit& unit) {
    // Drops the old subscription first, so the unit before can't cause redraws any more.
    if (_followedUnit) StopFollowing(*_followedUnit);
    _followedUnit = &unit;
    unit.EventsManager().OnModelUpdated.Subscribe(this, &UIEquipmentView::Redraw);
    Redraw();
}

void UIEquipmentView::StopFollowing(Unit& unit) {
    unit.EventsManager().OnModelUpdated.Unsubscribe(this, &UIEquipmentView::Redraw);
    _followedUnit = nullptr;
}

void UIEquipmentView::Redraw() {
    if (const AircraftUnitData* data = _followedUnit->AircraftData()) GenerateItems(data->Profile());
}

void UIEquipmentView::GenerateItems(const std::shared_ptr<Aircraft>& aircraft) {
    _targetAircraft = aircraft;
    ShowSlots(WeaponSlotView::ListOf(*aircraft, aircraft->Weapons, *_aircraftTable));
    // Comes last, so listeners find the rows built and TargetAircraft up to date.
    OnSlotsCreated(aircraft);
}

}  // namespace Corvane::Falvora::UI
