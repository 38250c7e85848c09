#include "units/ai/FleeAiBehaviour.h"

#include "battle/spawning/SpawnPoint.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora::Units {

float FleeAiBehaviour::GetProfit() {
    constexpr float FightingTime = 6, SafeShare = 0.4f;
    const float alliedShare = Status().DangerValue;
    if (IsEngaged(FightingTime) || alliedShare > SafeShare) return Never;
    return AlliedShareAtHome() < alliedShare ? MAX_PROFIT : 0;
}

void FleeAiBehaviour::Update(float) {
    Assistant().SetTarget(Home());
    SetEngine(1, true);
}

Vector3 FleeAiBehaviour::Home() const {
    const SpawnPoint* point = _unit.SpawnedAt();
    return point ? point->Object().Position() : ZeroVector;
}

/// Weighed as the danger monitor does it.
float FleeAiBehaviour::AlliedShareAtHome() const {
    const Vector3 home = Home();
    float allies = 0, all = 0;
    for (const Ref<Target>& target : _targetsManager.AllTargets()) {
        const float weight = LengthSquared(target->Position() - home) / COMFORT_SQR_DISTANCE;
        if (weight >= 1) continue;
        all += weight;
        if (target->TeamId() == _unit.TeamId()) allies += weight;
    }
    return all > 0 ? allies / all : 0;
}

}  // namespace Corvane::Falvora::Units
