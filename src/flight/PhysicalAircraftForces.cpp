/*
 * Adds up what engines and air do to the body, then lays the player's help over it. The limit on
 * turning comes first, so that it catches whatever the last step and collisions left behind.
 * Engines and the resistance to turning work even at standstill; wings, tail, drag and the help
 * need moving air. The help changes the body's velocities directly, so it isn't in the list of
 * recorded forces.
 */
#include "engine/physics/RigidBody.h"
#include "flight/PhysicalAircraft.h"

// How an aircraft flies by forces.

namespace Corvane::Aldrix {

void PhysicalAircraft::UpdateForces() {
    _useGravity = true;
    _actualForces.clear();
    RestrictRotationAcceleration();
    ApplyEngines();
    ApplyRotationalViscosityResistance();
    // Kept out of ApplyEngines, which returns early with the engines off: their controls are set
    // all the same.
    for (const Ref<Engine>& engine : _engines) engine->SetControls(_aircraftInput);
    if (NearlyEqual(_flightParameters->LocalAirSpeed, ZeroVector)) return;  // no air that could carry it

    ApplyAerodynamicForces();
    ApplyRollSpeed();
    ApplyArcadeTurn();
    if (!_aircraftInput.AutopilotOn) ApplyArcadeYaw();
}

// The record keeps only a view of the label, so pass a literal or text that outlives the list's
// entry.
void PhysicalAircraft::ApplyForce(const Vector3& globalForce, const Vector3& point, std::string_view log) {
    _rigidbody->AddForceAt(globalForce, point);
    _actualForces.push_back({point, globalForce, log});
}

/// Whatever turned it since the last step, forces, collisions or the player's help: it never jerks.
void PhysicalAircraft::RestrictRotationAcceleration() {
    const Vector3 turning = _rigidbody->AngularVelocity();
    const Vector3 change = turning - _previousAngularVelocity;
    // At a step of 0.02 s this is 0.07 rad/s: a knock from 0 to 0.2 is cut to 0.07, and the next
    // step goes on from there. In moving air ApplyRollSpeed then sets the turn about the nose by
    // its own limit.
    constexpr float MostChange = MAX_ROTATION_ACCELERATION * Time::FixedStep;
    if (LengthSquared(change) > MostChange * MostChange) {
        _previousAngularVelocity += ClampLength(change, MostChange);
        _rigidbody->SetAngularVelocity(_previousAngularVelocity);
    } else {
        _previousAngularVelocity = turning;
    }
}

void PhysicalAircraft::ApplyEngines() {
    if (!_aircraftInput.EnginesOn) return;
    _debugParameters.Thrust = 0;
    for (const Ref<Engine>& engine : _engines) {
        const Vector3 force = engine->GetForce(*_flightParameters, _aircraftInput, _modification);
        _debugParameters.Thrust += Length(force);
        ApplyForce(force, engine->Object().Position(), "engine");
    }
}

/// The air brakes every rotation, far more in straight flight, so that the nose rests when the stick does.
void PhysicalAircraft::ApplyRotationalViscosityResistance() {
    constexpr float Arm = 5;  // m, of the pair of forces
    const Aldrix::FlightParameters& parameters = *_flightParameters;
    const Vector3 turning = _inverseRotation * _rigidbody->AngularVelocity();
    const float rate = Length(turning);
    const Vector3 against = -Normalize(turning);
    Vector3 arm = Normalize(Cross(against, Axis::Up));
    // Turning about the vertical leaves no cross product with up, so another axis has to give the
    // arm. Without any turning both stay zero, and so do the forces.
    if (arm == ZeroVector) arm = Normalize(Cross(against, Axis::Right));

    // The air's direction counts in the world's axes, the rotation in the aircraft's. The tuning is flown with that.
    const Vector3 axis = rate > 0 ? turning / rate : Axis::Forward;
    const float across = Length(Cross(parameters.AirSpeedNormal, axis));
    // Fades from 1 in straight flight to 0 at 0.08 rad of sideslip. At 0.04 rad it is 0.5, which
    // makes the yaw resistance 1 + 3 * 0.5 = 2.5 times as strong.
    const float straightYaw = 1 - Clamp01(std::fabs(parameters.SideslipAngle) / 0.08f);
    const float straightPitch = 1 - Clamp01(std::fabs(parameters.AngleOfAttack) / 0.05f);
    const Vector3 resistance = _settings->RotationalViscosityResistance();
    const float coefficient = (1 + 3 * straightYaw) * std::fabs(against.y) * resistance.y +
                              (1 + 3 * straightPitch) * std::fabs(against.x) * resistance.x +
                              std::fabs(against.z) * resistance.z;
    // Grows with the square of the turn rate. At 100 m/s the speed factor is 31 when the two
    // directions agree and 631 when they are at right angles.
    const float moment =
        (1 + (0.3f + 6 * across) * parameters.SpeedModulo) * (rate * rate * coefficient * parameters.AirDensity * 0.5f);
    _debugParameters.AngularDrag = moment;
    _debugParameters.AngularDragC = coefficient;

    const Vector3 center = Object().Position();
    const Vector3 worldArm = _rotation * arm * Arm;
    // Two opposite forces turn the aircraft without pushing it. Each bears half the moment: 1000
    // N·m take 100 N at 5 m on either side.
    const Vector3 force = _rotation * Cross(against, arm) * (moment * 0.5f / Arm);
    ApplyForce(force, center + worldArm, "viscosity");
    ApplyForce(-force, center - worldArm, "viscosity_c");
}

void PhysicalAircraft::ApplyAerodynamicForces() {
    Aldrix::FlightParameters& parameters = *_flightParameters;
    PhysicalSettings& settings = *_settings;
    const Vector3 center = (_massCenter ? *_massCenter : Object()).Position();
    const Quaternion rotation = Object().Rotation();
    const Vector3 tail = settings.Stabilizer().GetApplicationPoint(center, rotation);

    const Vector3 pitchStab = settings.Stabilizer().GetPitchStablizationForce(parameters, rotation);
    ApplyForce(pitchStab, tail, "pitch stab");
    const Vector3 yawStab = settings.Stabilizer().GetYawStablizationForce(parameters, rotation);
    ApplyForce(yawStab, tail, "yaw stab");

    using enum SurfaceOrientation;
    // One lift serves both wings, so they never pull unevenly; rolling is left to ApplyRollSpeed.
    const Vector3 lift = settings.Wings().GetLiftForce(parameters, _aircraftInput, _modification, Left, rotation);
    ApplyForce(lift, settings.Wings().GetApplicationPoint(center, rotation, Left), "l_wing");
    ApplyForce(lift, settings.Wings().GetApplicationPoint(center, rotation, Right), "r_wing");
    _forces = {lift, lift};

    // Must come before the forces of rudder, elevator and brake are read, which depend on this
    // step's input.
    UpdateControlSurfaces();
    const Vector3 rudder =
        settings.Rudder().GetGlobalForce(parameters, rotation, Right) * _aircraftInput.PhysicalControlSuppressor();
    ApplyForce(rudder, tail, "rudder");
    const Vector3 elevator = settings.Elevator().GetGlobalForce(parameters, rotation, Right);
    ApplyForce(elevator, tail, "elevator");

    const Vector3 drag = CalculateGlobalDragForce();
    ApplyForce(drag, center, "drag");
    const Vector3 brake = settings.AirBrake().GetGlobalForce(parameters);
    ApplyForce(brake, center, "brake");

    _debugParameters.LeftWingLoad = _debugParameters.RightWingLoad = Length(lift);
    _debugParameters.PitchStabLoad = Length(pitchStab);
    _debugParameters.YawStabLoad = Length(yawStab);
    _debugParameters.RudderLoad = Length(rudder);
    _debugParameters.ElevatorLoad = Length(elevator);
    _debugParameters.Drag = Length(drag);
    _debugParameters.BrakeLoad = Length(brake);
}

Vector3 PhysicalAircraft::CalculateGlobalDragForce() {
    Aldrix::FlightParameters& parameters = *_flightParameters;
    const DragProjection profile = _settings->GetDragProjection(parameters.LocalAirSpeedNormal);
    const float barrier = _settings->GetSoundBarrierAt(parameters.MachSpeed);
    _debugParameters.SoundBarrier = barrier;
    parameters.DragCoef = (_settings->Wings().FlapsDrag(_aircraftInput) + profile.Coefficient) * barrier;
    // The modification adds to coefficient times surface, not to the coefficient. The floor at
    // zero keeps a large negative one from turning drag into thrust.
    const float fullDrag = std::max(_modification.Drag + parameters.DragCoef * profile.Surface, 0.0f);
    // The air's direction points backwards in forward flight, so this brakes. A full drag of 1 at
    // 100 m/s and density 1.225 gives 6125 N.
    return parameters.AirSpeedNormal * (fullDrag * parameters.AirImpactPressure);
}

/// The stick commands how fast it rolls, not how hard.
void PhysicalAircraft::ApplyRollSpeed() {
    constexpr float RollAcceleration = 5;  // rad/s²
    const float wanted = -_settings->GetCurrentRollSpeed(*_flightParameters) * _aircraftInput.Roll();
    // UpdateCasualMovement moves the same field, so a change between the ways of flying carries
    // the roll on without a jump.
    _currentRollSpeed = MoveTowards(_currentRollSpeed, wanted, RollAcceleration * Time::FixedStep);
    const Quaternion rotation = _rigidbody->Rotation();
    Vector3 turning = Inverse(rotation) * _rigidbody->AngularVelocity();
    // Replaces only the turn about the nose; pitching and yawing keep what forces and collisions
    // gave them.
    turning.z = _currentRollSpeed;
    _rigidbody->SetAngularVelocity(rotation * turning);
}

/// Bends the flight path towards the wished direction and helps the nose after it.
void PhysicalAircraft::ApplyArcadeTurn() {
    constexpr double CloseEnough = 3.14159265358979 / 100;
    constexpr float FullFrom = Pi / 10;
    const Vector3& wanted = _aircraftInput.ArcadeDirection();
    const Vector3 forward = _rotation * Axis::Forward;
    const float degrees = AngleDegrees(forward, wanted);
    const float angle = degrees * 0.017453292f;
    // Within 1.8 degrees it leaves the aircraft alone. This also keeps the full rate below above
    // zero, as it is divided by.
    if (angle < CloseEnough || NearlyEqual(wanted, ZeroVector)) return;

    // In degrees a second, full from 18 degrees off: at 9 degrees it is 11, which over a step of
    // 0.02 s bends the path by at most 0.22 degrees.
    const float fullRate = ARCADE_TURN_SPEED * Clamp01(angle / FullFrom);
    const Vector3 turning = _rigidbody->AngularVelocity();
    const Vector3 axis = ToAxisAngle(RotationBetween(forward, wanted)).axis;
    // Radians against degrees a second: it eases off only in a wild spin. The tuning is flown with that.
    const float ease = 1 - std::fabs(Dot(turning, axis)) / fullRate;
    // Capped at what is left, so that the path doesn't swing past the wished direction.
    const float step = std::min(fullRate * ease * Time::FixedStep, degrees);  // negative: away from it
    _rigidbody->SetVelocity(FromAxisDegrees(axis, step) * _rigidbody->Velocity());
    // Only a nudge for the nose: at the full 22 degrees a second and an ease of 1 it adds about
    // 0.038 rad/s in a step.
    _rigidbody->SetAngularVelocity(turning + axis * (ease * fullRate * ease * 0.017453292f * 0.1f));
}

/// The rudder shifts the flight path sideways.
void PhysicalAircraft::ApplyArcadeYaw() {
    const float rudder = _flightParameters->CurrentRudderPosition;
    if (rudder == 0) return;
    // Turns the velocity about the aircraft's own up and keeps its length: a rudder position of
    // 0.5 bends the path by 10.5 degrees a second.
    const Quaternion step = FromAxisDegrees(_rotation * Axis::Up, rudder * ARCADE_YAW_SPEED * Time::FixedStep);
    _rigidbody->SetVelocity(step * _rigidbody->Velocity());
}

}  // namespace Corvane::Aldrix
