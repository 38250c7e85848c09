#include "units/DangerMonitor.h"

#include "core/extensions/NumberExtensions.h"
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
    using FloatExtensions::NotZero;
    float ally = 0, enemy = 0;
    for (const Ref<Target>& target : _targetsManager->AllTargets()) {
        const float share = LengthSquared(target->Position() - Object().Position()) / SEARCH_SQR_DISTANCE;
        if (share >= 1) continue;
        (target->TeamId() == Unit()->TeamId() ? ally : enemy) += share;
    }
    Unit()->Data()->Status().DangerValue = ally / NotZero(ally + enemy, NotZero(ally, 1));
}

}  // namespace Corvane::Falvora::Units
