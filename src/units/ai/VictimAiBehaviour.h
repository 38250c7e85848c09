#pragma once

#include "units/ai/FlightAiBehaviour.h"

namespace Corvane::Falvora::Units {

/// Evades the nearest missile that is after him: he turns across its way, and a good pilot drops flares.
class VictimAiBehaviour : public FlightAiBehaviour {
public:
    VictimAiBehaviour(Unit& unit, IBotDifficulty& bots);

    float GetProfit() override;
    void Update(float dt) override;
    void OnActivate() override;
    void OnDeactivate() override;

private:
    static constexpr float CURRENTLY_ACTIVE_MODIFIER = 40;
    static constexpr float MISSILE_THREAT_MODIFIER = 250;
    static constexpr float DONE_MODIFIER = -100;
    static constexpr float MAX_FLARES_INTERVAL = 25;  // seconds, for the worst pilot

    void OnProjectileRegistrated(Projectile& projectile);
    void OnProjectileUnregistrated(Projectile& projectile);
    void TakeNearestMissile();
    void TurnAway(float difficulty);
    bool WantsFlares(float difficulty) const;

    Ref<Projectile> _projectile;
    float _sqrStartDistance = 0;  // when he noticed it
    float _lastflaresUseTime = 0;
    bool _active = false, _done = false;
};

}  // namespace Corvane::Falvora::Units
