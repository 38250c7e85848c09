#include "battle/BattleUnitsHolder.h"

namespace Corvane::Falvora::Battle {

void BattleUnitsHolder::RegisterUnit(Unit& unit) {
    _unitsById[unit.UserId()].push_back(&unit);
    _unitList.push_back(&unit);
    // also when it goes on in another hand
    unit.OnInitialized.Subscribe(this, &BattleUnitsHolder::OnUnitInitialized);
    if (unit.Initialized()) OnUnitInitialized(unit);
}

void BattleUnitsHolder::OnUnitInitialized(Unit& unit) {
    unit.EventsManager().OnDestroyed.Unsubscribe(this, &BattleUnitsHolder::RemoveUnit);
    unit.EventsManager().OnDestroyed.Subscribe(this, &BattleUnitsHolder::RemoveUnit);
    if (unit.Data()->Status().isLocalPlayer) {
        Unit* previous = _player.Get();
        _player = &unit;
        unit.OnInitialized.Unsubscribe(this, &BattleUnitsHolder::OnUnitInitialized);
        OnPlayerUpdated(previous, unit);
    }
    OnUnitAdded(unit);
}

void BattleUnitsHolder::RemoveUnit(Unit& unit) {
    std::erase(_unitsById[unit.UserId()], Ref(&unit));
    std::erase(_unitList, Ref(&unit));
    unit.EventsManager().OnDestroyed.Unsubscribe(this, &BattleUnitsHolder::RemoveUnit);
    _destroyedUnitsById[unit.UserId()].push_back(unit.Data());
}

Unit* BattleUnitsHolder::GetUnit(int unitId) const {
    for (const Ref<Unit>& unit : _unitList)
        if (unit && unit->Id() == unitId) return unit.Get();
    return nullptr;
}

Unit* BattleUnitsHolder::GetAnyUnitOf(int userId) {
    const UnitList& units = GetUnitsById(userId);
    return units.empty() ? nullptr : units.back().Get();
}

}  // namespace Corvane::Falvora::Battle
