#include "battle/entities/UnitEntity.h"

#include <utility>

#include "battle/BattleUnitsHolder.h"
#include "data/rooms/RoomManager.h"

namespace Corvane::Falvora::Battle {

using Taurel::TaurelCommand;

void UnitEntity::Link(Battle::TaurelEntityGuarantor& guarantor) {
    TaurelEntityGuarantor = &guarantor;
    guarantor.Init(*this);
    Unit()->SetEventsManager(*this);
}

void UnitEntity::TakeSubscribersOf(IUnitEventManager& former) {
    const auto take = [&](auto... events) { ((this->*events).TakeOver(former.*events), ...); };
    using Hub = IUnitEventManager;
    take(&Hub::OnHit, &Hub::OnRepair, &Hub::OnDie, &Hub::OnDestroyed, &Hub::OnSpawn, &Hub::OnModelUpdated,
         &Hub::OnRocketTrapUsed, &Hub::OnComputerCommand, &Hub::OnTargetAdded, &Hub::OnTargetRemoved,
         &Hub::OnWeaponNoAmmo, &Hub::OnWeaponShoot, &Hub::OnWeaponHit);
}

void UnitEntity::Hit(const HitRef& hitData) {
    TellHit(*hitData, hitData->Damage);
    ApplyHit(hitData);
}

void UnitEntity::TellHit(const HitData& hit, float damage) {
    Taurel::PooledMessage message = TaurelEntityGuarantor->AllocateMessage();
    message->Write(std::int32_t(hit.AttackerId));
    message->Write(std::int32_t(hit.WeaponKey));
    message->Write(damage);
    message->Write(std::int16_t(hit.UnitId));
    TaurelEntityGuarantor->SendCommand(std::move(message), TaurelCommand::Hit);
}

static const Weapon* FindOn(const Units::Unit& attacker, int weaponKey) {
    const auto& weapons = attacker.Data()->Status().Weapons;
    const auto found = std::ranges::find(weapons, weaponKey, &Weapon::Key);
    return found == weapons.end() ? nullptr : found->get();
}

/// With the best of this kind that he has.
static float MostDamageOf(const BattleProfile& owner, int weaponKey) {
    float most = 0;
    const auto consider = [&](const auto& weapons) {
        for (const auto& weapon : weapons)
            if (weapon->Key() == weaponKey) most = std::max(most, weapon->MaxDamage());
    };
    consider(owner.Weapons());
    consider(owner.Structures());
    consider(owner.AirDefences());
    return most;
}

HitRef UnitEntity::ReadHit(Taurel::MessageBuffer& message) const {
    auto hit = std::make_shared<HitData>();
    hit->AttackerId = message.ReadInt();
    hit->WeaponKey = message.ReadInt();
    hit->Damage = message.ReadFloat();
    hit->UnitId = message.ReadShort();
    hit->TargetId = Unit()->UserId();
    hit->Timestamp = Time::Now();
    if (hit->Damage < 0) throw Taurel::MalformedMessageError("A hit can't heal");

    const auto owner = _roomManager->GetPlayer(hit->AttackerId);  // throws if he isn't known
    if (hit->WeaponKey <= 0 || hit->Damage == 0) return hit;
    // He may have the same weapon on another aircraft, too, and better or worse.
    const Units::Unit* attacker = _attackers->GetUnit(hit->UnitId);
    const bool isThere = attacker && attacker->UserId() == hit->AttackerId;
    const Weapon* weapon = isThere ? FindOn(*attacker, hit->WeaponKey) : nullptr;
    hit->Damage = weapon ? weapon->RndDamage() : std::min(hit->Damage, MostDamageOf(*owner, hit->WeaponKey));
    return hit;
}

/// A light knock does no damage either, and an older game tells of nothing else that way.
static bool HasDecided(const HitData& last) {
    constexpr float LatestDeath = 2;  // seconds
    return last.AttackerId != last.TargetId || Time::Now() - last.Timestamp < LatestDeath;
}

void UnitEntity::HandleCommand(Taurel::MessageBuffer& message, TaurelCommand command) {
    switch (command) {
        case TaurelCommand::Hit: {
            const HitRef hit = ReadHit(message);
            if (hit->Damage > 0) return ApplyHit(hit);
            _deciding = hit;
            return;
        }
        case TaurelCommand::Die:
            if (_deciding && HasDecided(*_deciding)) Unit()->Data()->Battle().RegisterIncomingHit(_deciding);
            Status().SetCurrentHealth(0);  // the state that tells it may come later
            return ApplyDie();
        case TaurelCommand::Spawn:
            if (TaurelEntityGuarantor->IsMovedHere()) return;  // by a former master, who is about to hear of it
            return ApplySpawn();
        case TaurelCommand::UseRocketTrap:
            return ApplyUseRocketTrap();
        case TaurelCommand::MothershipWeakened:
            return ApplyMothershipWeakened(*Unit());
        default:
            return;
    }
}

void UnitEntity::ApplyDestroy() {
    if (!std::exchange(_hasEnded, true)) OnDestroyed(*Unit());
}

void UnitEntity::OnDestroy() {
    if (TaurelEntityGuarantor && TaurelEntityGuarantor->IsInBattle()) ApplyDestroy();
}

}  // namespace Corvane::Falvora::Battle
