/*
 * Keeps the hits of one unit in order of arrival, adds up their damage by player and by weapon,
 * and holds the set of missiles registered on it. Hits must not be null, since they are
 * dereferenced unchecked.
 */
#include "units/BattleData.h"

#include <algorithm>

#include "battle/projectiles/Projectile.h"

namespace Corvane::Falvora::Units {

void BattleData::RegisterIncomingHit(const HitRef& hit) {
    _incomingHits.push_back(hit);
    // A new key starts at 0, so hits of 30 and 20 from one attacker add up to 50.
    _damageFromPlayers[hit->AttackerId] += hit->Damage;
    _damageFromWeapons[hit->WeaponKey] += hit->Damage;
}

void BattleData::RegisterOutcomingHit(const HitRef& hit) {
    _outcomingHits.push_back(hit);
    // Subscribers find the hit already in the list, but the sums don't include it yet.
    OnOutcomingHit(hit);
    _damageToPlayers[hit->TargetId] += hit->Damage;
    _damageByWeapons[hit->WeaponKey] += hit->Damage;
}

void BattleData::RegisterMissile(Projectile& missile) {
    const Ref<Projectile> registered = &missile;
    if (std::find(_registratedMissiles.begin(), _registratedMissiles.end(), registered) != _registratedMissiles.end())
        return;
    _registratedMissiles.push_back(registered);
    OnProjectileRegistrated(missile);
}

void BattleData::UnregisterMissile(Projectile& missile) {
    // The event is raised only if the missile was registered, so a second call for it does
    // nothing.
    if (std::erase(_registratedMissiles, Ref<Projectile>(&missile)) > 0) OnProjectileUnregistrated(missile);
}

}  // namespace Corvane::Falvora::Units
