/*
 * Bids by the distance from the centre of the battle area and, once chosen, flies there at full
 * throttle.
 */
#include "units/ai/ReturnToCircleAiBehaviour.h"

namespace Corvane::Falvora::Units {

float ReturnToCircleAiBehaviour::GetProfit() {
    constexpr float Margin = 200, MetersPerPoint = 10;
    if (!_mapCenter) return Never;
    // This is 0 at 200 m inside the border, 10 at 100 m inside, 20 on it and 30 at 100 m outside.
    return (Distance(Transform().Position(), _mapCenter->Center()) - _mapCenter->Radius() + Margin) / MetersPerPoint;
}

void ReturnToCircleAiBehaviour::Update(float) {
    Assistant().SetTarget(_mapCenter->Center());
    SetEngine(1);
}

}  // namespace Corvane::Falvora::Units
