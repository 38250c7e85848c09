#pragma once

#include "battle/TargetsManager.h"
#include "units/ai/FlightAiBehaviour.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora::Units {

/// Closes in on the nearest enemy and stays behind him. Whom he is after stands in the status as `PreferredTarget`.
class PursuitAiBehaviour : public FlightAiBehaviour {
public:
    PursuitAiBehaviour(Unit& unit, IBotDifficulty& bots, TargetsManager& targetsManager)
        : FlightAiBehaviour(unit, bots), _targetsManager(targetsManager) {}

    float GetProfit() override;
    void Update(float dt) override;
    void OnActivate() override { TakeNearestEnemy(); }

protected:
    void FollowCurrentTarget();
    Target& SelfTarget() const { return *_unit.Parts().Target; }
    /// From 0.2 for the worst pilot to 1 for the best.
    static float Keenness(float difficulty) { return 0.2f + 0.8f * difficulty; }

    TargetsManager& _targetsManager;

private:
    static constexpr float DEFAULT_PURSUIT_WEIGHT = 15;
    static constexpr float POW2_DISTANCE = 36000000;         // the best pilot's reach: 6000 m
    static constexpr float POW2_FORSAGE_DISTANCE = 1000000;  // afterburner beyond 1000 m
    static constexpr float POW2_OPTIMAL_DISTANCE = 250000;   // he follows at 500 m

    void TakeNearestEnemy();

    float _initialDistance = 0;  // squared, when the target was taken
};

}  // namespace Corvane::Falvora::Units
