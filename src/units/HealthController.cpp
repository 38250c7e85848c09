/*
 * Changes the unit's health in answer to its events. Hits go through Damage and repairs through
 * Heal. A collision is first turned into a hit that the unit deals itself.
 */
#include "units/HealthController.h"

#include "flight/PhysicalAircraft.h"

namespace Corvane::Falvora::Units {

void HealthController::Init(RoomManager& room, IBotDifficulty* bots) {
    _roomManager = &room;
    _botManager = bots;
}

void HealthController::OnStart() {
    Unit()->EventsManager().OnHit.Subscribe(this, &HealthController::OnHit);
    Unit()->EventsManager().OnRepair.Subscribe(this, &HealthController::OnRepair);
    Status().OnCollision.Subscribe(this, &HealthController::OnCollision);
}

void HealthController::Heal(float power) {
    // Damage comes through here with a negative power, so this clamp keeps health between 0 and
    // the maximum both ways.
    Status().SetCurrentHealth(std::clamp(Status().CurrentHealth() + power, 0.0f, Status().MaxHealth()));
}

void HealthController::Damage(float power) {
    // Immortality stops only the loss; healing still works.
    if (!Unit()->IsImmortal) Heal(-power);
}

void HealthController::Restore() {
    Status().SetCurrentHealth(Status().MaxHealth());
}

void HealthController::OnHit(const HitRef& data) {
    if (data) Damage(GetBonusAgainstBot(*data) + data->Damage);
}

/// A player's shots hurt the easier computer pilots more.
float HealthController::GetBonusAgainstBot(const HitData& data) const {
    const auto own = _roomManager->TryGetPlayer(Unit()->UserId());
    // The bonus needs a computer pilot as the victim and a human player as the attacker. Ids of 0
    // or less are no player's, and without a difficulty source there is no bonus.
    if (!own || !own->IsBot() || data.AttackerId <= 0 || !_botManager) return 0;
    const auto attacker = _roomManager->TryGetPlayer(data.AttackerId);
    if (!attacker || attacker->IsBot()) return 0;
    // At a difficulty of 0.2, a hit of 100 gains 0.8 * 100 * 1.5 = 120 and costs 220 in all. At a
    // difficulty of 1 nothing is added.
    return (1 - _botManager->CalculateDifficultyOfBot(Unit()->UserId())) * data.Damage * 1.5f;
}

void HealthController::OnCollision(float impulse) {
    auto* aircraft = Unit()->Doll()->Get<PhysicalAircraft>();
    if (!aircraft) return;
    float damage = 0;
    if (Time::Now() > _collisionTime + COLLISION_MINIMAL_INTERVAL && aircraft->GetMass() > 0) {
        // Impulse divided by mass is the change of speed: 40 m/s costs half the maximum health, 80
        // m/s all of it.
        damage = impulse / aircraft->GetMass() * Status().MaxHealth() / KILL_SPEED;
        _collisionTime = Time::Now();
    }
    constexpr float TumblingTime = 2;  // seconds
    aircraft->SetTemporaryPhysicalMovement(TumblingTime);
    // A collision too soon after the last damaging one still makes the aircraft tumble and reports
    // a hit, but with damage 0.
    Unit()->HitItself(HitData::COLLISION_DAMAGE_ID, damage);
}

}  // namespace Corvane::Falvora::Units
