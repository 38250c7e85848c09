/*
 * Stores the allied share of the surroundings in the unit's DangerValue, first when the unit is
 * initialized and then at intervals. Init must come before that, as the targets manager is
 * dereferenced at once.
 */
#include "units/DangerMonitor.h"

#include "engine/base/Random.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora::Units {

void DangerMonitor::OnUnitInitialized(Units::Unit&) {
    _delayTimer = Random::Shared().Value();  // so that not all units look round in the same frame
    UpdateDanger();
}

void DangerMonitor::OnFrame() {
    _delayTimer -= Time::Delta();
    if (_delayTimer > 0) return;
    _delayTimer = UPDATE_DELAY;
    UpdateDanger();
}

void DangerMonitor::UpdateDanger() {
    Unit()->Data()->Status().DangerValue = AlliedShare(*_targetsManager, Object().Position(), *Unit());
}

float DangerMonitor::AlliedShare(const TargetsManager& targets, const Vector3& place, const Units::Unit& unit) {
    float ally = 0, enemy = 0;
    for (const Ref<Target>& target : targets.AllTargets()) {
        // Comparing squares saves the root: 1000 m gives 0.25, and 2000 m gives 1, which is
        // already too far. A target at the place itself weighs nothing.
        const float weight = LengthSquared(target->Position() - place) / SEARCH_SQR_DISTANCE;
        if (weight < 1 && target->Unit()) (target->IsAllyTo(unit) ? ally : enemy) += weight;
    }
    // An ally at 1000 m and an enemy at 1500 m give 0.25 / (0.25 + 0.5625), about 0.31. Without
    // allied weight the result is 0, which also avoids dividing by zero when nobody is near.
    return ally > 0 ? ally / (ally + enemy) : 0;
}

}  // namespace Corvane::Falvora::Units
