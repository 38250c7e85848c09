/*
 * Follows the race's checkpoints: it outbids the rest while the race manager has a route, and bids
 * 0 otherwise. Each step asks the manager for this pilot's current point and trims the throttle
 * towards the preferred speed.
 */
#include "units/ai/PathFlightAiBehaviour.h"

namespace Corvane::Falvora::Units {

float PathFlightAiBehaviour::GetProfit() {
    return _pathFlightManager && _pathFlightManager->PrefferedRoute >= 0 ? Always : 0;
}

void PathFlightAiBehaviour::OnActivate() {
    constexpr float Throttle = 0.4f;
    SetEngine(Throttle);
}

void PathFlightAiBehaviour::Update(float) {
    constexpr float FullThrottleLack = 40;  // m/s
    constexpr float WorstPilotsLoss = 0.3f;
    const PathFlightPoint* point = _pathFlightManager ? _pathFlightManager->GetActualPoint(_unit.UserId()) : nullptr;
    Assistant().SetTarget(point ? &point->Object() : nullptr);

    const float lack = (PREFFERED_SPEED - Flight().SpeedModulo) / FullThrottleLack;
    // The lack is added to the throttle held so far, so the correction builds up from step to
    // step. At 130 m/s it adds 0.5; the worst pilot gets at most 0.7.
    const float throttle = Clamp01(lack + Input().GetThrottle(*this)) * (1 - WorstPilotsLoss * (1 - Difficulty()));
    const bool isCalm = std::fabs(Input().Pitch()) < 1 && std::fabs(Input().Roll()) < 1;
    // A lack above 1 means less than 110 m/s.
    SetEngine(throttle, lack > 1 && isCalm);
}

}  // namespace Corvane::Falvora::Units
