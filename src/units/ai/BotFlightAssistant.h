#pragma once

#include "battle/IBotDifficulty.h"
#include "units/ai/FlightAssistant.h"

namespace Corvane::Falvora::Units {

/// Steers to the goal in every physics step, as well as the pilot's difficulty and the speed allow, and around what
/// the ray caster sees in the way.
class BotFlightAssistant : public FlightAssistant {
public:
    using Base = FlightAssistant;
    // How far off the nose he may steer.
    static constexpr float MIN_ANGLE = 0.13089969f;  // 7.5 degrees
    static constexpr float MAX_ANGLE = 1.2566371f;   // 72 degrees

    void Init(IBotDifficulty& botManager) { _botManager = &botManager; }

    void OnStep() override;

private:
    void SteerTo(const Vector3& point);
    void AvoidObstacles(RayCaster& rays);

    IBotDifficulty* _botManager = nullptr;
};

}  // namespace Corvane::Falvora::Units
