#pragma once

#include <string_view>

#include "engine/scene/Time.h"
#include "flight/Engine.h"
#include "flight/IAircraftMovement.h"
#include "flight/ImitationSurface.h"
#include "flight/PhysicalSettings.h"

namespace Corvane::Aldrix {

/// The flight model of one aircraft, on its visual model. In every physics step it refreshes the flight parameters
/// from how the body has moved, and then flies it in one of two ways:
///
/// - by forces: engines, wings, tail, control surfaces and drag, with some help that makes it easy to fly;
/// - the simple way, for who is steered by a wished direction: it turns the nose there and moves along the nose.
class PhysicalAircraft : public Component, public Falvora::IAircraftMovement {
public:
    static constexpr float GRAVITY_ACCELERATION = 9.81f;
    static constexpr float ALTITUDE_MAXIMUM_PROBE = 100000;  // m
    static constexpr float ALTITUDE_PROBE_TIME = 0.2f;
    static constexpr float MAX_ROTATION_ACCELERATION = 3.5f;  // rad/s²
    static constexpr float ARCADE_YAW_SPEED = 21;             // degrees/s
    static constexpr float ARCADE_TURN_SPEED = 22;            // degrees/s

    /// A force of the last step.
    struct Force {
        Vector3 ApplicationPoint;  // In the world.
        Vector3 Direction;         // The force itself, in newtons.
        std::string_view Label;
    };

    RigidBody* Rigidbody() const override { return _rigidbody.Get(); }
    Aldrix::FlightParameters& FlightParameters() const override { return *_flightParameters; }
    void SetFlightParameters(std::shared_ptr<Aldrix::FlightParameters> parameters) override;
    FlightInput& AircraftInput() override { return _aircraftInput; }
    DebugFlightParameters& DebugParameters() override { return _debugParameters; }
    const Aldrix::Forces& Forces() const override { return _forces; }
    const PhysicsModification& Modification() const override { return _modification; }

    void SetPreviousAirPosition(const Vector3& position) override;
    void SetRigidbody(RigidBody& rigidbody) override;
    void SetModification(const PhysicsModification& modification) override;

    bool EnginesOn() const override { return _enginesOn; }
    void SetEnginesOn(bool enginesOn) override { _enginesOn = enginesOn; }
    const std::vector<Ref<Engine>>& Engines() override;
    float InitialVelocity() const override { return _initialVelocity; }
    void SetInitialVelocity(float speed) override;
    SceneObject* MassCenter() const override { return _massCenter.Get(); }
    float GetMass() const override;

    const std::shared_ptr<PhysicalSettings>& GetHullPhysicalParameters() const override { return _settings; }
    void SetHullPhysicalParameters(std::shared_ptr<PhysicalSettings> settings) override;
    void SetForcedPosition(const Vector3& newPosition, const Vector3& alignment, float speed) override;

    /// The simple way turns at full rate from 90 degrees times this off the wished direction.
    void SetAngleForceModifier(float modifier) { _angleForceModifier = modifier; }
    /// Flies by forces for so many seconds, whatever the input says.
    void SetTemporaryPhysicalMovement(float time) { _temporaryPhysicalTime = Time::Now() + time; }
    /// Of the last step that flew by forces, in the order in which they were applied.
    const std::vector<Force>& ActualForces() const { return _actualForces; }

    /// Set for the player's own aircraft.
    bool Debug = false;

    void OnCreate() override;
    void OnStart() override;
    void OnStep() override;
    static void Describe(Type<PhysicalAircraft>& type);

private:
    // the air
    void UpdateAirData();
    float ProbeRadioAltitude(const Vector3& position);
    float ProbeScreenEffect(const Vector3& position) const;
    Vector3 GetCourseRotation() const;
    Vector3 GetCenterOfMass();
    void SetUpEngines();
    void Launch();

    // by forces
    void UpdateForces();
    void ApplyForce(const Vector3& globalForce, const Vector3& point, std::string_view log);
    void RestrictRotationAcceleration();
    void ApplyEngines();
    void ApplyRotationalViscosityResistance();
    void ApplyAerodynamicForces();
    Vector3 CalculateGlobalDragForce();
    void ApplyRollSpeed();
    void ApplyArcadeTurn();
    void ApplyArcadeYaw();

    // the simple way
    void UpdateCasualMovement();
    float GetArcadeAcceleration();
    float GetArcadeTurnSpeed();
    Vector3 GetNoseDrop(const Vector3& forward, float speed) const;

    void UpdateControlSurfaces();

    bool _enginesOn = true;
    Ref<SceneObject> _massCenter;
    std::shared_ptr<PhysicalSettings> _settings = std::make_shared<PhysicalSettings>();
    std::vector<Ref<Engine>> _engines;
    float _initialVelocity = 150;

    Ref<RigidBody> _rigidbody;
    std::shared_ptr<Aldrix::FlightParameters> _flightParameters = std::make_shared<Aldrix::FlightParameters>();
    FlightInput _aircraftInput;
    DebugFlightParameters _debugParameters;
    Aldrix::Forces _forces;
    PhysicsModification _modification;
    std::vector<Ref<ImitationSurface>> _surfaces;
    std::vector<Force> _actualForces;

    Vector3 _previousAirPosition{0};
    Vector3 _previousVelocity{0};
    bool _isJustPlaced = false;  // it hasn't gone any way yet that would tell its speed
    Quaternion _rotation = NoRotation, _inverseRotation = NoRotation;  // as the step began
    float _radioAltitudeProbeTime = -ALTITUDE_PROBE_TIME;
    float _radioAltitude = 0;
    float _currentRollSpeed = 0;          // rad/s, in both ways of flying
    Vector3 _previousAngularVelocity{0};  // as the last step by forces left it
    float _angleForceModifier = 1;
    bool _useGravity = true;
    float _temporaryPhysicalTime = 0;
};

}  // namespace Corvane::Aldrix
