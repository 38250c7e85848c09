#pragma once

#include "units/UnitsManager.h"

namespace Corvane::Falvora::Battle {

/// Creates units for a battle, from the battle's template.
class BattleEntitiesCreator : public UnitsManager {
protected:
    BattleEntitiesCreator(ICoroutineRunner& coroutineRunner, DollsManager& dollsManager)
        : UnitsManager(coroutineRunner, dollsManager, "BattleUnit") {}
};

}  // namespace Corvane::Falvora::Battle
