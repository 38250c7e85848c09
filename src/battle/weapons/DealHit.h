#pragma once

#include "units/targets/Target.h"

namespace Corvane::Falvora::Battle {

/// A weapon has struck the unit of the target, from `source`: the attacker counts the hit and the unit is told.
void DealHit(UnitData& attacker, int attackerUnitId, const Weapon& weapon, float damage, const Vector3& source,
             Target& target);

}  // namespace Corvane::Falvora::Battle
