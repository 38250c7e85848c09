#pragma once

#include "battle/MapCenter.h"
#include "units/ai/FlightAiBehaviour.h"

namespace Corvane::Falvora::Units {

/// Heads for the middle of the battle area, the more urgently the nearer he comes to its border.
class ReturnToCircleAiBehaviour : public FlightAiBehaviour {
public:
    /// Without a centre there is no border.
    ReturnToCircleAiBehaviour(Unit& unit, IBotDifficulty& bots, MapCenter* mapCenter)
        : FlightAiBehaviour(unit, bots), _mapCenter(mapCenter) {}

    float GetProfit() override;
    void Update(float dt) override;

private:
    Ref<MapCenter> _mapCenter;
};

}  // namespace Corvane::Falvora::Units
