#pragma once

#include <vector>

#include "units/Unit.h"

namespace Corvane::Falvora::Battle {

/// All units of the battle by owner, and the player's own. A user may have several at once, and one after the other.
class BattleUnitsHolder : public Tracked {
public:
    using UnitList = std::vector<Ref<Unit>>;
    /// What is left of destroyed units.
    using DeadUnitList = std::vector<std::shared_ptr<UnitData>>;

    void RegisterUnit(Unit& unit);
    /// It has been destroyed.
    void RemoveUnit(Unit& unit);

    /// The player's present aircraft, or none.
    Unit* Player() const { return _player.Get(); }
    void SetPlayer(Unit* player) { _player = player; }

    /// In the order in which they were registered.
    const UnitList& GetUnits() const { return _unitList; }
    const UnitList& GetUnitsById(int userId) { return _unitsById[userId]; }
    const DeadUnitList& GetDeadUnitsById(int userId) { return _destroyedUnitsById[userId]; }
    /// By the unit's own id; none if there is none, or no longer.
    Unit* GetUnit(int unitId) const;
    /// The latest of that user, or none.
    Unit* GetAnyUnitOf(int userId);

    Event<Unit*, Unit&> OnPlayerUpdated;  // the one before, if it is still there; the present one
    Event<Unit&> OnUnitAdded;             // whenever one is initialised

private:
    void OnUnitInitialized(Unit& unit);

    Ref<Unit> _player;
    Dictionary<int, UnitList> _unitsById;
    UnitList _unitList;
    Dictionary<int, DeadUnitList> _destroyedUnitsById;
};

}  // namespace Corvane::Falvora::Battle
