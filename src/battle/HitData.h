#pragma once

#include <memory>

#include "core/Namespaces.h"

namespace Corvane::Falvora::Battle {

/// Every way in which a unit loses health. Whoever does the damage fills one in and hands it to the damaged unit's
/// event manager; from then on it is shared and never changed.
struct HitData {
    // Damage without a weapon. Other keys are those of items.
    static constexpr int COLLISION_DAMAGE_ID = -1;  // also what a unit does to itself
    static constexpr int EFFECT_DAMAGE_ID = -3;     // an area of effect
    static constexpr int BORDER = -4;               // outside of the battle area
    static constexpr int SELF_DESTROY = -5;

    int AttackerId = 0;  // user whose unit did it
    int TargetId = 0;    // user whose unit is damaged
    int UnitId = 0;      // the attacking unit, because a user may have several
    int WeaponKey = 0;
    float Damage = 0;          // health points
    float Timestamp = 0;       // by the game's clock
    Vector3 FireDirection{0};  // from the damaged unit to where it came from, of length 1; zero from nowhere
    int TargetUnitId = 0;      // the damaged unit; only a shot that this client has worked out names it
};

using HitRef = std::shared_ptr<const HitData>;

}  // namespace Corvane::Falvora::Battle
