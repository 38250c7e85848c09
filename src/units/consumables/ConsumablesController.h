#pragma once

#include <map>

#include "units/UnitController.h"
#include "units/consumables/Consumable.h"

namespace Corvane::Falvora::Units {

/// The stocks of an aircraft that is flown on this device. Only flares are taken into battle.
class ConsumablesController : public UnitController {
public:
    using Base = UnitController;

    /// None until the unit is initialised; from then on it lives as long as this.
    Consumable* GetConsumable(ConsumableType type);
    /// As many as the aircraft's decoy item holds.
    void RestockFlares();

    void EnterParts(UnitParts& parts) override;
    void OnFrame() override;

protected:
    void OnUnitInitialized(Units::Unit& unit) override;

private:
    std::map<ConsumableType, Consumable> _consumables;
};

}  // namespace Corvane::Falvora::Units
