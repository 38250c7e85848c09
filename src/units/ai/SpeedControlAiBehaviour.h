#pragma once

#include "units/ai/FlightAiBehaviour.h"

namespace Corvane::Falvora::Units {

/// Wins speed back in a shallow dive, and keeps at it until he has enough.
class SpeedControlAiBehaviour : public FlightAiBehaviour {
public:
    using FlightAiBehaviour::FlightAiBehaviour;

    float GetProfit() override;
    void Update(float dt) override;
    void OnActivate() override;
    void OnDeactivate() override;

private:
    static constexpr float CURRENTLY_ACTIVE_MODIFIER = 40;
    static constexpr float DONE_MODIFIER = -100;
    static constexpr float SPEED_MODIFIER = 30;

    /// 1 at the stall speed, less when he is faster.
    float Slowness() const { return Flight().StallSpeed / Flight().SpeedModulo; }

    bool _active = false, _done = false;
};

}  // namespace Corvane::Falvora::Units
