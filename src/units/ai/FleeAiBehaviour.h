#pragma once

#include "battle/TargetsManager.h"
#include "units/ai/FlightAiBehaviour.h"

namespace Corvane::Falvora::Units {

/// Runs for the place where he came into the battle, when he is outnumbered and not in a fight.
class FleeAiBehaviour : public FlightAiBehaviour {
public:
    FleeAiBehaviour(Unit& unit, IBotDifficulty& bots, TargetsManager& targetsManager)
        : FlightAiBehaviour(unit, bots), _targetsManager(targetsManager) {}

    float GetProfit() override;
    void Update(float dt) override;

private:
    static constexpr float MAX_PROFIT = 1 << 30;

    Vector3 Home() const;

    TargetsManager& _targetsManager;
};

}  // namespace Corvane::Falvora::Units
