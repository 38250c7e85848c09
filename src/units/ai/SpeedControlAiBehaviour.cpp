/*
 * Bids by how near the speed is to stalling, and dives with the throttle open to win it back. Two
 * flags keep the choice from flickering: one holds the behaviour in place while it works, the
 * other pushes it out when the speed suffices.
 */
#include "units/ai/SpeedControlAiBehaviour.h"

#include "core/extensions/NumberExtensions.h"

namespace Corvane::Falvora::Units {

float SpeedControlAiBehaviour::GetProfit() {
    if (IsEngaged()) return Never;
    // At the stall speed he bids 30, and 70 once active. At twice that speed it is still 55; when
    // done, below 0.35, it falls under -49.
    return Slowness() * SPEED_MODIFIER + (_active ? CURRENTLY_ACTIVE_MODIFIER : 0) + (_done ? DONE_MODIFIER : 0);
}

void SpeedControlAiBehaviour::OnActivate() {
    constexpr float Idle = 0.1f;
    FlightAiBehaviour::OnActivate();
    SetEngine(Idle);
    _active = true;
    _done = false;
}

void SpeedControlAiBehaviour::OnDeactivate() {
    FlightAiBehaviour::OnDeactivate();
    _active = _done = false;
}

void SpeedControlAiBehaviour::Update(float) {
    constexpr float Slope = 0.3f, LookAhead = 100, FastEnough = 0.35f;
    const Vector3 forward = Transform().Forward();
    // The drop is fixed whatever the pitch, so from a level nose the goal lies about 17 degrees
    // down.
    Assistant().SetTarget(Transform().Position() + Vector3(forward.x, -Slope, forward.z) * LookAhead);

    const float steepness = std::fabs(Flight().Velocity().y / FloatExtensions::NotZero(Flight().SpeedModulo, 1));
    const bool isShallow = steepness < Slope;
    // A steep path, up or down, costs throttle: a steepness of 0.5 leaves 0.5 and no afterburner.
    SetEngine(isShallow ? 1 : 1 - steepness, isShallow);
    if (Slowness() < FastEnough) _done = true;
}

}  // namespace Corvane::Falvora::Units
