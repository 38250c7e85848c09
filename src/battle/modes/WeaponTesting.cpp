#include "battle/modes/WeaponTesting.h"

#include "data/profile/PlayerProfile.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace Corvane::Falvora::Battle {

WeaponTesting::WeaponTesting(BattleSettings& battleSettings, Updater& updater, BattleUnitsHolder& unitsHolder,
                             IEntitiesCreator& entityCreator, SpawnManager& spawnManager, RoomManager& roomManager,
                             BattleEventsCenter& battleEvents, WeaponTable& weapons, PlayerProfile& playerProfile)
    : BattleLifecycleManager(battleSettings, unitsHolder, entityCreator, spawnManager, roomManager, playerProfile),
      _weapons(weapons) {
    updater.StartUpdate(this);
    battleEvents.OnKill.Subscribe(this, &WeaponTesting::OnKill);
}

void WeaponTesting::Update(float) {
    if (_unitsHolder.Player() != _currentUnit.Get()) {
        _currentUnit = _unitsHolder.Player();
        _loggedHits = 0;
    }
    if (!_currentUnit) return;
    const std::vector<HitRef>& hits = _currentUnit->Data()->Battle().OutcomingHits();
    while (_loggedHits < hits.size()) LogHit(*hits[_loggedHits++]);
}

void WeaponTesting::LogHit(const HitData& hit) const {
    const auto weapon = hit.WeaponKey > 0 ? _weapons.GetDefaultWeapon(hit.WeaponKey) : nullptr;
    Log::Information(FormatText("Hit: attacker {0}, target {1}, weapon {2}, damage {3}", hit.AttackerId, hit.TargetId,
                                weapon ? weapon->Name() : std::to_string(hit.WeaponKey), hit.Damage));
}

void WeaponTesting::OnKill(Unit& victim, int, const std::vector<int>&, KillType) {
    const HitData *first = nullptr, *last = nullptr;
    float damage = 0;
    for (const HitRef& hit : victim.Data()->Battle().IncomingHits()) {
        if (hit->AttackerId != _playerProfile.Id()) continue;
        if (!first) first = hit.get();
        last = hit.get();
        damage += hit->Damage;
    }
    if (!first) return;
    const float duration = last->Timestamp - first->Timestamp;
    const float perSecond = duration > 0 ? damage / duration : std::numeric_limits<float>::infinity();
    Log::Information(FormatText("Total damage: {0}, duration: {1}, dps: {2}", damage, duration, perSecond));
}

}  // namespace Corvane::Falvora::Battle
