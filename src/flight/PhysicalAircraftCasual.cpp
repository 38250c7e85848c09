/*
 * Steers by setting velocities outright instead of adding forces. Each step limits the turn
 * towards the wished direction by what the wings could lift, takes the new speed from thrust,
 * weight, drag and brake, and points the velocity along the nose. Below stall speed gravity comes
 * on and the nose is made to sink. The air data must be fresh, since nearly every figure here
 * derives from it.
 */
#include "engine/physics/RigidBody.h"
#include "flight/PhysicalAircraft.h"

// How an aircraft flies the simple way: always along its nose, which turns to where the pilot wants to go.

namespace Corvane::Aldrix {

void PhysicalAircraft::UpdateCasualMovement() {
    constexpr float RollAcceleration = 8 * Pi, TurnAcceleration = 2 * Pi;  // rad/s²
    constexpr float SpeedLostInTurns = 0.0015f;
    constexpr float dt = Time::FixedStep;
    const Aldrix::FlightParameters& parameters = *_flightParameters;
    const Vector3 forward = _rotation * Axis::Forward;
    const float speed = Length(_rigidbody->Velocity());
    const float acceleration = GetArcadeAcceleration();

    const float wantedRoll = -_settings->GetCurrentRollSpeed(parameters) * _aircraftInput.Roll();
    _currentRollSpeed = MoveTowards(_currentRollSpeed, wantedRoll, RollAcceleration * dt);

    const AxisAngle toWanted =
        ToAxisAngle(RotationBetween(Axis::Forward, _inverseRotation * _aircraftInput.ArcadeDirection()));
    const float fullRateFrom = _angleForceModifier * Pi / 2;
    // With a modifier of 1 the full rate starts at π/2, so 45 degrees off turns at half of it and
    // eases out near the goal.
    const float share = Clamp01(toWanted.degrees / DegreesPerRadian / fullRateFrom);
    Vector3 turn = toWanted.axis * (GetArcadeTurnSpeed() * share);
    // Reckoned before the roll is added to the turn, so that pitching and yawing cost speed but
    // rolling doesn't.
    const float speedLoss = parameters.AirImpactPressure * SpeedLostInTurns * (turn.x * turn.x + turn.y * turn.y) * dt;
    float newSpeed = speed + acceleration * dt - speedLoss;

    turn.z += _currentRollSpeed;
    Vector3 turning = _rotation * turn;
    // Above stall speed the wings are taken to carry the weight. The test for zero also guards
    // GetNoseDrop, which divides by the stall speed. OnStep passes the flag to the body.
    _useGravity = newSpeed < parameters.StallSpeed && parameters.StallSpeed > 0;
    if (_useGravity) {
        newSpeed = std::max(newSpeed, 0.0f);
        turning += GetNoseDrop(forward, newSpeed);
    }
    _rigidbody->SetAngularVelocity(MoveTowards(_rigidbody->AngularVelocity(), turning, TurnAcceleration * dt));
    _rigidbody->SetVelocity(forward * newSpeed);

    UpdateControlSurfaces();
    for (const Ref<Engine>& engine : _engines) engine->SetControls(_aircraftInput);
}

/// Along the nose: climbing costs speed, diving gains it.
float PhysicalAircraft::GetArcadeAcceleration() {
    float thrust = 0;
    for (const Ref<Engine>& engine : _engines)
        thrust += Length(engine->GetForce(*_flightParameters, _aircraftInput, _modification));
    const float mass = GetMass();
    // Only the part of the weight along the nose counts: climbing at 30 degrees costs half of
    // gravity, about 4.9 m/s².
    const float weight = mass * GRAVITY_ACCELERATION * (_rotation * Axis::Forward).y;
    const float drag = Length(CalculateGlobalDragForce());
    const float brake = Length(_settings->AirBrake().GetGlobalForce(*_flightParameters));
    return mass > 0 ? (thrust - weight - drag - brake) / mass : 0;
}

/// How fast the wings can bend the flight path at most, in radians a second.
float PhysicalAircraft::GetArcadeTurnSpeed() {
    const float speed = _flightParameters->SpeedModulo;
    if (speed == 0) return 0;
    Wings& wings = _settings->Wings();
    const float lift =
        wings.GetMaxSurfaceCoefficient(&_aircraftInput) * wings.GetWingsSuface() * _flightParameters->AirImpactPressure;
    const float mass = GetMass();
    return mass > 0 ? lift / mass / speed : lift / speed;
}

/// Too slow to fly, the nose sinks towards the ground, which gives the speed back.
Vector3 PhysicalAircraft::GetNoseDrop(const Vector3& forward, float speed) const {
    const Vector3 down = -Axis::Up;
    const float fromDown = AngleDegrees(forward, down) / DegreesPerRadian;
    const float slowness = (_flightParameters->StallSpeed - speed) / _flightParameters->StallSpeed;
    // Sinks at the full rate until half a radian from straight down, then fades so that it settles
    // there. At 45 m/s with a stall speed of 60 the slowness is 0.25.
    const float rate = Clamp01(2 * fromDown) * slowness * 4 * Pi * Time::FixedStep;
    Vector3 axis = Normalize(Cross(forward, down));
    if (axis == ZeroVector) axis = _rotation * Axis::Right;
    return axis * rate;
}

}  // namespace Corvane::Aldrix
