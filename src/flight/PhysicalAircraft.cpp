/*
 * Sets an aircraft up and, in every physics step, works out how the air meets it before anything
 * moves it. Set-up gives it its own copy of the settings, hands their engine data to the engines,
 * prepares the rigid body and launches it. A step refreshes the air data first, because both ways
 * of flying read it; then one of them drives the body, and last the visible surfaces follow.
 * Position and velocity are remembered from step to step to yield air speed and acceleration, so
 * whoever places the aircraft must set them too.
 */
#include "flight/PhysicalAircraft.h"

#include "engine/base/Log.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "flight/AirMathf.h"
#include "flight/AircraftCalculations.h"

namespace Corvane::Aldrix {

void PhysicalAircraft::Describe(Type<PhysicalAircraft>& type) {
    type.Fields<&PhysicalAircraft::_enginesOn, &PhysicalAircraft::_massCenter, &PhysicalAircraft::_settings,
                &PhysicalAircraft::_engines, &PhysicalAircraft::_initialVelocity>();
}

// Set-up.

void PhysicalAircraft::OnCreate() {
    // A step records ten forces besides those of the engines, so 22 engines fit before the list
    // must grow; clearing it keeps the room.
    constexpr std::size_t MostForces = 32;
    _actualForces.reserve(MostForces);
    // Copied first, so that initializing doesn't touch settings that others may share. The engines
    // come last because they take their data from the copy.
    auto own = _settings ? std::make_shared<PhysicalSettings>(*_settings) : std::make_shared<PhysicalSettings>();
    own->Initialize();
    _settings = std::move(own);
    SetUpEngines();
}

void PhysicalAircraft::OnStart() {
    for (ImitationSurface* surface : Object().GetAllBelow<ImitationSurface>()) _surfaces.push_back(surface);
    _flightParameters->AirDensity = AircraftCalculations::CalculateAirDensity(Object().Position().y);
    if (!_rigidbody) {
        if (auto* own = Get<RigidBody>()) SetRigidbody(*own);
    }
    if (!_rigidbody) Log::Error("The aircraft " + Object().Name() + " has no rigid body to fly with");
    Launch();
    _aircraftInput.EnginesOn = _enginesOn;
}

/// Between two steps the body is further than its object is shown.
void PhysicalAircraft::Launch() {
    if (!_rigidbody) return;
    _previousAirPosition = _rigidbody->Position();
    _previousVelocity = _rigidbody->Rotation() * Axis::Forward * _initialVelocity;
    _rigidbody->SetVelocity(_previousVelocity);
    _isJustPlaced = true;
}

void PhysicalAircraft::SetInitialVelocity(float speed) {
    // Before the start it is only stored, and OnStart launches with it. Later it replaces the
    // whole velocity at once with one along the nose.
    _initialVelocity = speed;
    if (IsStarted()) Launch();
}

void PhysicalAircraft::SetFlightParameters(std::shared_ptr<Aldrix::FlightParameters> parameters) {
    if (!parameters) throw ArgumentError("An aircraft needs flight parameters");
    _flightParameters = std::move(parameters);
}

void PhysicalAircraft::SetRigidbody(RigidBody& rigidbody) {
    // Stored first, because GetCenterOfMass below measures in the axes of this body's object.
    _rigidbody = &rigidbody;
    rigidbody.SetInterpolated(true);
    // The flight model applies its own drag and its own resistance to turning; the body's would
    // slow it twice.
    rigidbody.SetDrag(0);
    rigidbody.SetAngularDrag(0);
    rigidbody.SetMass(GetMass());
    rigidbody.SetInertia(_settings->InertialMoment() + _modification.InertialMoment);
    rigidbody.SetCenterOfMass(GetCenterOfMass());
    rigidbody.SetContinuous(true);
}

void PhysicalAircraft::SetModification(const PhysicsModification& modification) {
    _modification = modification;
    if (!_rigidbody) return;
    _rigidbody->SetMass(GetMass());
    _rigidbody->SetInertia(_settings->InertialMoment() + _modification.InertialMoment);
}

// Keeps the caller's object itself, neither copied nor initialized here as in OnCreate. Engines
// and body were set up from the old settings, so both are set up again.
void PhysicalAircraft::SetHullPhysicalParameters(std::shared_ptr<PhysicalSettings> settings) {
    if (!settings) throw ArgumentError("An aircraft needs physical settings");
    _settings = std::move(settings);
    SetUpEngines();
    if (_rigidbody) SetRigidbody(*_rigidbody);
}

void PhysicalAircraft::SetUpEngines() {
    // Points at the engine data but shares ownership of the whole settings, which live on as long
    // as an engine holds this.
    const std::shared_ptr<const EngineData> data(_settings, &_settings->Engine());
    for (const Ref<Engine>& engine : Engines()) engine->Setup(data);
}

const std::vector<Ref<Engine>>& PhysicalAircraft::Engines() {
    // Searched for only while the list is empty: authored engines stay as they are, and later
    // additions aren't noticed.
    if (_engines.empty()) {
        for (Engine* engine : Object().GetAllBelow<Engine>()) _engines.push_back(engine);
    }
    return _engines;
}

float PhysicalAircraft::GetMass() const {
    return std::max(_settings->Mass() + _modification.Mass, 0.0f);
}

/// At the height of the engines, so that they don't turn the aircraft.
Vector3 PhysicalAircraft::GetCenterOfMass() {
    const SceneObject& body = _rigidbody->Object();
    Vector3 center = _massCenter ? body.PointToLocal(_massCenter->Position()) : ZeroVector;
    if (!Engines().empty()) center.y = body.PointToLocal(Engines().front()->Object().Position()).y;
    return center;
}

// The next step measures the way flown from here. If everything shifts by 1000 m, handing in the
// equally shifted point keeps the shift out of the air speed.
void PhysicalAircraft::SetPreviousAirPosition(const Vector3& position) {
    _previousAirPosition = position;
    _isJustPlaced = false;
}

void PhysicalAircraft::SetForcedPosition(const Vector3& newPosition, const Vector3& alignment, float speed) {
    _rotation = LookRotation(alignment);
    _inverseRotation = Inverse(_rotation);
    // The alignment must have length one, or the speed is scaled by its length.
    _previousVelocity = alignment * speed;
    _previousAirPosition = newPosition;
    _isJustPlaced = true;
    if (!_rigidbody) return;
    _rigidbody->SetPosition(newPosition);
    _rigidbody->SetRotation(_rotation);
    _rigidbody->SetVelocity(_previousVelocity);
}

// The step.

void PhysicalAircraft::OnStep() {
    if (!_rigidbody) return;
    _rotation = Object().Rotation();
    _inverseRotation = Inverse(_rotation);
    UpdateAirData();

    const bool isCasual = _aircraftInput.SuperCasual && _aircraftInput.AutopilotOn;
    if (isCasual && _temporaryPhysicalTime < Time::Now()) {
        UpdateCasualMovement();
    } else {
        UpdateForces();
    }
    if (_rigidbody->UsesGravity() != _useGravity) _rigidbody->SetUsesGravity(_useGravity);
    for (const Ref<ImitationSurface>& surface : _surfaces) {
        if (surface) surface->UpdatePosition(*_flightParameters, _aircraftInput);
    }
}

void PhysicalAircraft::UpdateAirData() {
    constexpr float SlowestWithDirection = 0.01f;
    Aldrix::FlightParameters& parameters = *_flightParameters;
    const Vector3 position = Object().Position();
    const Vector3 velocity = _rigidbody->Velocity();

    // From the way that it has really gone, which teleports must not be taken for.
    const Vector3 airSpeed = _isJustPlaced ? -velocity : (_previousAirPosition - position) / Time::FixedStep;
    // The air streams against the flight, so flying ahead gives a negative z here.
    const Vector3 local = _inverseRotation * airSpeed;
    const float speed = Length(local);
    _previousAirPosition = position;
    _isJustPlaced = false;

    // Positive with the nose above the flight path: local air of (0, 10, -100) gives atan2(10,
    // 100), about 0.1 rad. Near standstill there is no direction to measure.
    const float angleOfAttack = speed > SlowestWithDirection ? std::atan2(local.y, -local.z) : 0;
    float sideslip = std::atan2(local.x, speed * std::cos(angleOfAttack));
    if (local.z > 0) sideslip = (local.x > 0 ? Pi : -Pi) - sideslip;

    parameters.ScreenEffectCoef = ProbeScreenEffect(position);  // with speed and height of the last step
    // In multiples of gravity: gaining 19.62 m/s within a second counts as 2. The old velocity may
    // be overwritten only after this.
    parameters.Acceleration =
        _inverseRotation * ((velocity - _previousVelocity) / Time::FixedStep) / GRAVITY_ACCELERATION;
    _previousVelocity = velocity;

    parameters.AirSpeed = airSpeed;
    parameters.AirSpeedNormal = NearlyEqual(airSpeed, ZeroVector) ? _rotation * Axis::Forward : Normalize(airSpeed);
    parameters.LocalAirSpeed = local;
    parameters.LocalAirSpeedNormal = Normalize(local);
    parameters.SquareSpeed = speed * speed;
    parameters.SpeedModulo = speed;
    parameters.AngleOfAttack = angleOfAttack;
    parameters.SideslipAngle = sideslip;

    parameters.Altitude = position.y;
    parameters.RadioAltitude = ProbeRadioAltitude(position);
    parameters.AirDensity = AircraftCalculations::CalculateAirDensity(position.y);
    parameters.AirImpactPressure = 0.5f * parameters.AirDensity * parameters.SquareSpeed;
    parameters.SpeedOfSound = AircraftCalculations::SpeedOfSound(position.y);
    parameters.MachSpeed = speed / parameters.SpeedOfSound;

    parameters.CourseRotation = GetCourseRotation();
    parameters.AngularVelocity = _rigidbody->AngularVelocity();
    parameters.AngularVelocityMagnitude = Length(parameters.AngularVelocity);

    Wings& wings = _settings->Wings();
    parameters.CriticalAngleOfAttack = wings.GetCriticalAoa(_aircraftInput);
    const float liftPerCoefficient = parameters.AirDensity * wings.GetWingsSuface();
    const float weight = 2 * GRAVITY_ACCELERATION * GetMass();
    // The speed at which 0.5 * density * surface * coefficient * v² equals the weight. 1000 kg on
    // 20 m² with a coefficient of 1 at density 1.225 give sqrt(19620 / 24.5), about 28 m/s.
    // Without mass it is zero.
    parameters.StallSpeed = std::sqrt(weight / (wings.GetMaxSurfaceCoefficient(&_aircraftInput) * liftPerCoefficient));
    parameters.CruiseSpeed =
        std::sqrt(weight / (wings.GetNeutralSurfaceCoefficient(&_aircraftInput) * liftPerCoefficient));
}

float PhysicalAircraft::ProbeScreenEffect(const Vector3& position) const {
    constexpr float Reach = 100;
    const Layers::Mask ground = _settings->ScreenEffectLayers();
    if (ground == 0) return 0;
    const RayHit hit = Physics::Raycast(position, -Axis::Up, Reach, ground);
    if (!hit) return 0;
    const float speedOfSound = AircraftCalculations::SpeedOfSound(_flightParameters->Altitude);
    // At 10 m above ground and half the speed of sound, the curve is read at 10 * 2 * 0.5 = 10.
    return _settings->ScreenEffect().At(hit.distance * 2 * _flightParameters->SpeedModulo / speedOfSound);
}

float PhysicalAircraft::ProbeRadioAltitude(const Vector3& position) {
    // In between, the last result stands. The stored time starts at -0.2, so a first step at time
    // zero probes too: 0.2 isn't less than 0.2.
    if (Time::Now() - _radioAltitudeProbeTime < ALTITUDE_PROBE_TIME) return _radioAltitude;
    _radioAltitudeProbeTime = Time::Now();
    static const Layers::Mask LandAndSea = Layers::MaskOf({"Default", "Water"});
    const RayHit ground = Physics::Raycast(position, -Axis::Up, ALTITUDE_MAXIMUM_PROBE, LandAndSea);
    _radioAltitude = ground ? ground.distance : std::max(position.y, 0.0f);  // beyond the map's edge
    return _radioAltitude;
}

// Heading, climb and bank in radians. Heading is zero along the world's z and stays positive: a
// nose along -x gives -π/2, which becomes 3π/2.
Vector3 PhysicalAircraft::GetCourseRotation() const {
    const Vector3 forward = _rotation * Axis::Forward, right = _rotation * Axis::Right;
    const float heading = std::atan2(forward.x, forward.z);
    const float climb = std::asin(AirMathf::ClampAroundOne(forward.y));
    Vector3 horizon = Normalize(Cross(Axis::Up, forward));
    // With the nose straight up or down the cross product vanishes; the world's right stands in,
    // so that the bank stays defined.
    if (horizon == ZeroVector) horizon = Axis::Right;
    const float bank = std::acos(AirMathf::ClampAroundOne(Dot(horizon, right)));
    return {heading < 0 ? heading + 2 * Pi : heading, climb, right.y > 0 ? -bank : bank};
}

void PhysicalAircraft::UpdateControlSurfaces() {
    _settings->Ailerons().Update(*_flightParameters, _aircraftInput);
    _settings->Elevator().Update(*_flightParameters, _aircraftInput);
    _settings->Rudder().Update(*_flightParameters, _aircraftInput);
    _settings->AirBrake().Update(*_flightParameters, _aircraftInput);
}

}  // namespace Corvane::Aldrix
