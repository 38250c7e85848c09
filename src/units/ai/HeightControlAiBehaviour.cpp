/*
 * Bids by how far the aircraft is from a wanted altitude, and steers there by a goal point that is
 * set anew in each step. GetProfit and Update measure the same excess, so the bid sinks to 0 as
 * the manoeuvre succeeds. The throttle is set only on activation.
 */
#include "units/ai/HeightControlAiBehaviour.h"

#include "units/targets/Target.h"

namespace Corvane::Falvora::Units {

float HeightControlAiBehaviour::CurrentOptimalAltitude() const {
    constexpr float Lowest = 500, Highest = 1500;
    constexpr int Anybody = 0;  // all pilots of a battle keep to the same height
    const Target* target = Status().PreferredTarget.Get();
    if (target && target->Type() == TargetType::Structure) return target->Position().y + Lowest;
    const float ground = Transform().Position().y - Flight().RadioAltitude;
    return ground + Lerp(Lowest, Highest, _bots.CalculateDifficultyOfBot(Anybody));
}

float HeightControlAiBehaviour::GetProfit() {
    if (IsEngaged()) return Never;
    const float excess = Flight().Altitude - CurrentOptimalAltitude();
    // Being 200 m too low gives 6, 200 m too high only 2. The usual patrol bid of 10 is beaten
    // from about 333 m too low or 1000 m too high.
    return excess < 0 ? -excess * WEIGHT_PER_METER_LOWER : excess * WEIGHT_PER_METER_UPPER;
}

void HeightControlAiBehaviour::OnActivate() {
    FlightAiBehaviour::OnActivate();
    SetEngine(1);
}

void HeightControlAiBehaviour::Update(float) {
    constexpr float SteepestDegrees = 30, SteepestFrom = 400, LookAhead = 300;
    const SceneObject& self = Transform();
    // In level flight this points 45 degrees left of the nose. It turns along with the aircraft,
    // so the turn never ends by itself.
    const Vector3 heading = Normalize(ProjectOnPlane(self.Forward() - self.Right(), Axis::Up));
    const float excess = Flight().Altitude - CurrentOptimalAltitude();
    // An excess of 200 m tilts the heading by 15 degrees, one of 400 m or more by 30; a negative
    // excess tilts it upwards.
    const float downward = SteepestDegrees * std::clamp(excess / SteepestFrom, -1.0f, 1.0f);
    Assistant().SetTarget(self.Position() + FromAxisDegrees(self.Right(), downward) * heading * LookAhead);
}

}  // namespace Corvane::Falvora::Units
