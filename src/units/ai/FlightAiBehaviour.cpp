#include "units/ai/FlightAiBehaviour.h"

#include "engine/scene/Time.h"

namespace Corvane::Falvora::Units {

void FlightAiBehaviour::OnActivate() {
    Assistant().ClearTarget();
}

/// Also at the unit's end, when the others may have gone first.
void FlightAiBehaviour::OnDeactivate() {
    if (_unit.Parts().FlightAssistant) Assistant().ClearTarget();
    if (!_unit.Parts().InputController) return;
    SetEngine(0);
    Input().SetFireCannon(*this, false);
    Input().SetFireMissiles(*this, false);
    Input().SetUseRocketTraps(*this, false);
}

void FlightAiBehaviour::SetEngine(float throttle, bool forsage) {
    Input().SetThrottle(*this, throttle);
    Input().SetForsage(*this, forsage);
}

bool FlightAiBehaviour::IsEngaged(float seconds) const {
    const std::vector<HitRef>& hits = _unit.Data()->Battle().OutcomingHits();
    if (!hits.empty() && Time::Now() - hits.back()->Timestamp < seconds) return true;
    return Status().PrimaryWeaponTarget() || Status().SecondaryWeaponTarget();
}

}  // namespace Corvane::Falvora::Units
