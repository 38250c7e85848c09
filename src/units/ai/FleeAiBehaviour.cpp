#include "units/ai/FleeAiBehaviour.h"

#include "battle/spawning/SpawnPoint.h"
#include "units/DangerMonitor.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora::Units {

float FleeAiBehaviour::GetProfit() {
    constexpr float FightingTime = 6, SafeShare = 0.4f;
    const float alliedShare = Status().DangerValue;
    if (IsEngaged(FightingTime) || alliedShare > SafeShare) return Never;
    return DangerMonitor::AlliedShare(_targetsManager, Home(), _unit) < alliedShare ? MAX_PROFIT : 0;
}

void FleeAiBehaviour::Update(float) {
    Assistant().SetTarget(Home());
    SetEngine(1, true);
}

Vector3 FleeAiBehaviour::Home() const {
    const SpawnPoint* point = _unit.SpawnedAt();
    return point ? point->Object().Position() : ZeroVector;
}

}  // namespace Corvane::Falvora::Units
