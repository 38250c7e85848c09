#pragma once

#include <map>
#include <vector>

#include "battle/HitData.h"
#include "engine/scene/Event.h"

namespace Corvane::Falvora {

inline namespace Battle {
class Projectile;
}

inline namespace Units {

/// What a unit has suffered and dealt in its life, and the homing missiles that are after it.
class BattleData {
public:
    using DamageSums = std::map<int, float>;

    void RegisterIncomingHit(const HitRef& hit);
    void RegisterOutcomingHit(const HitRef& hit);
    /// None if it was never hit.
    HitRef LastHit() const { return _incomingHits.empty() ? nullptr : _incomingHits.back(); }
    const std::vector<HitRef>& IncomingHits() const { return _incomingHits; }
    const std::vector<HitRef>& OutcomingHits() const { return _outcomingHits; }

    // By the other's user id, and by the weapon's key.
    const DamageSums& DamageFromPlayers() const { return _damageFromPlayers; }
    const DamageSums& DamageFromWeapons() const { return _damageFromWeapons; }
    const DamageSums& DamageToPlayers() const { return _damageToPlayers; }
    const DamageSums& DamageByWeapons() const { return _damageByWeapons; }

    // Each missile counts once.
    void RegisterMissile(Projectile& missile);
    void UnregisterMissile(Projectile& missile);
    const std::vector<Ref<Projectile>>& RegistratedMissiles() const { return _registratedMissiles; }

    Event<const HitRef&> OnOutcomingHit;
    Event<Projectile&> OnProjectileRegistrated;
    Event<Projectile&> OnProjectileUnregistrated;

private:
    std::vector<HitRef> _incomingHits, _outcomingHits;
    DamageSums _damageFromPlayers, _damageFromWeapons, _damageToPlayers, _damageByWeapons;
    std::vector<Ref<Projectile>> _registratedMissiles;
};

}  // namespace Units
}  // namespace Corvane::Falvora
