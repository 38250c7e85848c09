#pragma once

#include "units/ai/FlightAiBehaviour.h"

namespace Corvane::Falvora::Units {

/// Climbs or sinks in a wide left turn to a good height; being too low weighs more than being too high.
class HeightControlAiBehaviour : public FlightAiBehaviour {
public:
    using FlightAiBehaviour::FlightAiBehaviour;

    /// Above the structure that he is after, or else above the ground.
    float CurrentOptimalAltitude() const;

    float GetProfit() override;
    void Update(float dt) override;
    void OnActivate() override;

private:
    static constexpr float WEIGHT_PER_METER_UPPER = 0.01f;
    static constexpr float WEIGHT_PER_METER_LOWER = 0.03f;
};

}  // namespace Corvane::Falvora::Units
