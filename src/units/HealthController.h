#pragma once

#include "battle/IBotDifficulty.h"
#include "data/rooms/RoomManager.h"
#include "units/Unit.h"

namespace Corvane::Falvora::Units {

/// Turns hits, repairs and collisions into health lost and won. Units that another client controls have none: their
/// health arrives from there.
class HealthController : public UnitController {
public:
    using Base = UnitController;
    static constexpr float KILL_SPEED = 80;  // m/s that a collision takes from an aircraft and destroys it
    static constexpr float COLLISION_MINIMAL_INTERVAL = 0.5f;

    void Init(RoomManager& room, IBotDifficulty* bots);

    void Heal(float power);
    void Damage(float power);
    void Restore();
    void Kill() { Damage(2000000); }

    void OnStart() override;

private:
    void OnHit(const HitRef& data);
    void OnRepair(float power) { Heal(power); }
    void OnCollision(float impulse);
    float GetBonusAgainstBot(const HitData& data) const;
    StatusData& Status() const { return Unit()->Data()->Status(); }

    RoomManager* _roomManager = nullptr;
    IBotDifficulty* _botManager = nullptr;
    float _collisionTime = 0;  // of the last one that did damage
};

}  // namespace Corvane::Falvora::Units
