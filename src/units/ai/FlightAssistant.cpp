/*
 * Keeps the goal in three layers, a point, the object it is read from and the target whose
 * velocity leads it, and makes a wandering aim point out of them. Each wider SetTarget runs
 * through the narrower ones, so a new goal wipes what the last one left. The controls hand
 * throttle and direction on to the input controller and the flight model.
 */
#include "units/ai/FlightAssistant.h"

#include "engine/base/Noise.h"
#include "engine/base/Random.h"
#include "units/aircraft/IInputController.h"
#include "units/aircraft/PhysicsController.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora::Units {

void FlightAssistant::OnCreate() {
    // All three axes read the noise at the same time value, so without offsets of their own they
    // would swing together.
    for (int axis = 0; axis < 3; ++axis) _randomPerlin[axis] = Random::Shared().Range(0.0f, 100.0f);
    SetTarget(static_cast<SceneObject*>(nullptr));
}

// ---- the goal ----

void FlightAssistant::SetTarget(const Vector3& target) {
    ClearTarget();
    _targetPoint = target;
}

void FlightAssistant::SetTarget(SceneObject* target) {
    constexpr float Ahead = 100;
    // The point overload clears both references, so the object may be stored only after this call.
    SetTarget(target ? target->Position() : Object().Position() + Object().Forward() * Ahead);
    _targetTransform = target;
}

void FlightAssistant::SetTarget(Target* target) {
    SetTarget(target ? &target->Object() : nullptr);
    _target = target;
}

void FlightAssistant::ClearTarget() {
    _target = nullptr;
    _targetTransform = nullptr;
}

Vector3 FlightAssistant::UpdatePredictionPoint() {
    // The position is copied in each call, so once the reference is empty the last known place
    // remains the goal.
    if (_targetTransform) _targetPoint = _targetTransform->Position();
    const Vector3 floatingPoint = _targetPoint + Object().Rotation() * GetWander();
    if (!_target) return floatingPoint;

    const float halfWay = Distance(floatingPoint, Object().Position()) / 2;
    const float speed = Unit()->Data()->Flight()->SpeedModulo;
    // The lead is half the flying time, at most 1 s: at 200 m/s and 300 m away it is 150 / 200 =
    // 0.75 s. A speed of 0 takes the other branch, so nothing is divided by it.
    const float leadSeconds = halfWay < speed ? halfWay / speed : 1;
    return floatingPoint + _target->Velocity() * leadSeconds;
}

/// In the aircraft's own axes.
Vector3 FlightAssistant::GetWander() const {
    constexpr float FullWanderDistance = 500;
    const float remoteness = Distance(_targetPoint, Object().Position()) / FullWanderDistance;
    // With an AssistantEffect of 0 this is 5 + 145 = 150 m at 500 m and 295 m at 1000 m, as
    // remoteness has no upper limit; with 1 it stays at 5 m.
    const float amplitude =
        _lateralWanderMin + remoteness * (_lateralWanderMax - _lateralWanderMin) * (1 - AssistantEffect);
    const float time = Time::Now() * _lateralWanderSpeed;
    const Vector3 noise(Noise(time, _randomPerlin.x), Noise(time, _randomPerlin.y), Noise(time, _randomPerlin.z));
    return (2.0f * noise - 1.0f) * amplitude;
}

// ---- the controls ----

void FlightAssistant::SetThrottle(float throttle) {
    Unit()->Parts().InputController->SetThrottle(*this, throttle);
}

void FlightAssistant::SetArcadeDirection(const Vector3& targetPosition, float maxAngle) {
    const Vector3 direction = RotateTowards(Object().Forward(), targetPosition - Object().Position(), maxAngle);
    Unit()->Parts().PhysicsController->Aircraft()->AircraftInput().SetArcadeDirection(direction);
}

}  // namespace Corvane::Falvora::Units
