/*
 * Bids a fixed value while an enemy is within reach, then chases the one named in the unit's
 * status. Update follows first and checks afterwards whether to choose anew; that check relies on
 * the distance which TakeNearestEnemy stored. As the choice lives in the status, it is read afresh
 * and may be none.
 */
#include "units/ai/PursuitAiBehaviour.h"

#include "core/extensions/NumberExtensions.h"

namespace Corvane::Falvora::Units {

float PursuitAiBehaviour::GetProfit() {
    // Keenness scales the square, so the reach shrinks only by its root: at difficulty 0 it is
    // about 2683 m, not 1200 m.
    const float sqrReach = Keenness(Difficulty()) * POW2_DISTANCE;
    // He passes over himself, since his own distance of 0 would always count as within reach.
    for (const Ref<Target>& enemy : _targetsManager.GetEnemiesToTarget(SelfTarget()))
        if (enemy.Get() != &SelfTarget() && SqrDistanceTo(enemy->Position()) < sqrReach) return DEFAULT_PURSUIT_WEIGHT;
    return Never;
}

void PursuitAiBehaviour::Update(float) {
    constexpr float OutOfReach = 1.5f * POW2_DISTANCE, GettingAway = 3;
    const Target* target = Status().PreferredTarget.Get();
    if (!target) return TakeNearestEnemy();
    FollowCurrentTarget();
    const float sqrDistance = SqrDistanceTo(target->Position());
    // Both limits are squared: the first is about 7350 m, the second 1.73 times the starting
    // distance, so an enemy taken at 1000 m is reconsidered beyond 1732 m.
    if (sqrDistance > OutOfReach || sqrDistance > GettingAway * _initialDistance) TakeNearestEnemy();
}

void PursuitAiBehaviour::TakeNearestEnemy() {
    Target* nearest = _targetsManager.GetNearestEnemyTo(Transform().Position(), SelfTarget());
    Status().PreferredTarget = nearest;
    // With nobody left the status is cleared, but the assistant keeps its last goal.
    if (!nearest) return;
    _initialDistance = SqrDistanceTo(nearest->Position());
    Assistant().SetTarget(nearest);
}

void PursuitAiBehaviour::FollowCurrentTarget() {
    using namespace FloatExtensions;
    constexpr float WorstPilotsThrottle = 0.4f;
    Target* target = Status().PreferredTarget.Get();
    if (!target) return;

    const float sqrDistance = SqrDistanceTo(target->Position());
    const float tooSlow = ClampAround(target->ForwardSpeed() / NotZero(Flight().SpeedModulo, 1) - 1, 1);
    const float tooFar = ClampAround(sqrDistance / POW2_OPTIMAL_DISTANCE - 1, 1);
    // At equal speed and 500 m both terms are 0 and hurry is 1.
    const float hurry = ClampAround(tooSlow + 1 + tooFar, 1);
    const float difficulty = Difficulty();
    // The skill factor is 0.4 at difficulty 0, 0.65 at 0.5, and full from about 0.77.
    SetEngine(hurry * Clamp01(WorstPilotsThrottle + difficulty * difficulty),
              sqrDistance > POW2_FORSAGE_DISTANCE && hurry >= 1);
    if (Assistant().CurrentTarget() != target) Assistant().SetTarget(target);
}

}  // namespace Corvane::Falvora::Units
