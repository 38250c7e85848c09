#include "battle/weapons/DealHit.h"

namespace Corvane::Falvora::Battle {

void DealHit(UnitData& attacker, int attackerUnitId, const Weapon& weapon, float damage, const Vector3& source,
             Target& target) {
    const auto hit = std::make_shared<HitData>(HitData{.AttackerId = attacker.Status().userId,
                                                       .TargetId = target.UserId(),
                                                       .UnitId = attackerUnitId,
                                                       .WeaponKey = weapon.Key(),
                                                       .Damage = damage,
                                                       .Timestamp = Time::Now(),
                                                       .FireDirection = Normalize(source - target.Position()),
                                                       .TargetUnitId = target.Unit()->Id()});
    attacker.Battle().RegisterOutcomingHit(hit);
    target.Unit()->EventsManager().Hit(hit);
}

}  // namespace Corvane::Falvora::Battle
