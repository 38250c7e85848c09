#include "units/consumables/ConsumablesController.h"

#include "engine/scene/Time.h"
#include "units/Unit.h"

namespace Corvane::Falvora::Units {

void ConsumablesController::EnterParts(UnitParts& parts) {
    parts.ConsumablesController = this;
}

void ConsumablesController::OnUnitInitialized(Units::Unit& unit) {
    for (ConsumableType type : {ConsumableType::RepairKit, ConsumableType::Flares, ConsumableType::Refuel})
        _consumables.try_emplace(type, type);
    RestockFlares();
    if (const auto& trap = unit.AircraftData()->Profile()->Trap)
        GetConsumable(ConsumableType::Flares)->SetReloadPeriod(trap->ReloadPeriod());
}

Consumable* ConsumablesController::GetConsumable(ConsumableType type) {
    const auto found = _consumables.find(type);
    return found == _consumables.end() ? nullptr : &found->second;
}

void ConsumablesController::RestockFlares() {
    Consumable* flares = GetConsumable(ConsumableType::Flares);
    const auto& trap = Unit()->AircraftData()->Profile()->Trap;
    if (!flares || !trap) return;
    flares->SetCount(trap->Count());
    flares->Reload();
}

void ConsumablesController::OnFrame() {
    for (auto& [type, consumable] : _consumables) consumable.Tick(Time::Delta());
}

}  // namespace Corvane::Falvora::Units
