#include "units/ai/BotFlightAssistant.h"

#include "core/extensions/NumberExtensions.h"
#include "units/ai/RayCaster.h"

namespace Corvane::Falvora::Units {

void BotFlightAssistant::OnStep() {
    AssistantEffect = _botManager->CalculateDifficultyOfBot(Unit()->UserId());
    SteerTo(UpdatePredictionPoint());
    if (RayCaster* rays = Unit()->Parts().RayCaster.Get()) AvoidObstacles(*rays);
}

void BotFlightAssistant::SteerTo(const Vector3& point) {
    constexpr float Slow = 0.5f, Steep = 0.25f;
    AircraftUnitData& data = *Unit()->AircraftData();
    const FlightParameters& flight = *data.Flight();
    const float energy = InverseLerp(flight.StallSpeed, data.PhysicalData().MaxSpeed / 2, flight.SpeedModulo);

    Vector3 way = point - Object().Position();
    if (way.y > 0) way.y = Lerp(way.y, 0, energy * Vector3Extensions::GetYWeight(way));
    // Out of a steep climb he must lower his nose before all speed is gone, or he'd stand still in the air.
    const float climb = Object().Forward().y;
    const bool isHanging = energy < Slow && climb > Steep && Normalize(way).y < climb;
    const float sharpness = isHanging ? 1 : energy * AssistantEffect;
    SetArcadeDirection(Object().Position() + way, MIN_ANGLE + sharpness * (MAX_ANGLE - MIN_ANGLE));
}

/// Of two opposite rays the nearer hit counts; it pushes towards the other side. A tie goes to the first.
static float PushBetween(const RayHit& first, const RayHit& second, float range) {
    const auto push = [range](const RayHit& hit) { return hit ? 1 - std::pow(hit.distance / range, 2.0f) : 0.0f; };
    return std::fabs(push(first)) >= std::fabs(push(second)) ? push(first) : -push(second);
}

void BotFlightAssistant::AvoidObstacles(RayCaster& rays) {
    constexpr float LookAhead = 50;
    if (!rays.ForwardAlert() && !rays.castAround) return;
    rays.castAround = rays.AroundAlert();

    const float range = rays.CastRange();
    if (range <= 0) return;
    const Vector2 avoid = Normalize(Vector2(-PushBetween(rays.ForwardRightHit(), rays.ForwardLeftHit(), range),
                                            PushBetween(rays.ForwardDownHit(), rays.ForwardUpHit(), range)));
    if (avoid == Vector2(0)) return;
    // Before a wall he turns the harder the nearer it is: at half his rate he wouldn't get round.
    const int blockedSides =
        rays.ForwardUpAlert() + rays.ForwardDownAlert() + rays.ForwardLeftAlert() + rays.ForwardRightAlert();
    const bool isWall = rays.ForwardAlert() && blockedSides >= 3;
    const float room = isWall ? Clamp01(2 * rays.ForwardHit().distance / range - 1) : 1;
    SetArcadeDirection(Object().Position() + Object().Rotation() * Vector3(avoid, room) * LookAhead, MAX_ANGLE);
}

}  // namespace Corvane::Falvora::Units
