#pragma once

#include "battle/BattleUnitsHolder.h"
#include "core/Initializable.h"
#include "units/IEntitiesCreator.h"

namespace Corvane::Falvora::Battle {

/// Brings every new unit into the battle's registry.
class UnitsCreationListener : public Tracked, public Initializable {
public:
    void Init(IEntitiesCreator& entityCreator, BattleUnitsHolder& unitsHolder) {
        _entityCreator = &entityCreator;
        _unitsHolder = &unitsHolder;
    }
    void Initialize() override {
        _entityCreator->OnUnitCreated.Subscribe(this, &UnitsCreationListener::OnUnitCreated);
        SetInitialized();
    }

private:
    void OnUnitCreated(Unit& unit) { _unitsHolder->RegisterUnit(unit); }

    IEntitiesCreator* _entityCreator = nullptr;
    BattleUnitsHolder* _unitsHolder = nullptr;
};

}  // namespace Corvane::Falvora::Battle
