/*
 * Ties a controller to its unit and calls OnUnitInitialized at once or at the next Init.
 */
#include "units/UnitController.h"

#include "units/Unit.h"

namespace Corvane::Falvora::Units {

void UnitController::OnAttachedToUnit(Units::Unit& unit) {
    _unit = &unit;
    if (unit.Initialized()) {
        OnUnitInitialized(unit);
    } else {
        unit.OnInitialized.Subscribe(this, &UnitController::OnFirstInitialized);
    }
}

void UnitController::OnFirstInitialized(Units::Unit& unit) {
    // Init can raise the event again after RemoveControllers; a controller that stays must not be
    // initialized twice.
    unit.OnInitialized.Unsubscribe(this, &UnitController::OnFirstInitialized);
    OnUnitInitialized(unit);
}

}  // namespace Corvane::Falvora::Units
