#pragma once

#include <string>
#include <vector>

#include "engine/base/Curve.h"
#include "engine/scene/Layers.h"
#include "flight/Airbrake.h"
#include "flight/ControlSurface.h"
#include "flight/DragInterpolator.h"
#include "flight/EngineData.h"
#include "flight/Stabilizer.h"
#include "flight/Wings.h"

namespace Corvane::Aldrix {

/// What the flight takes from an aircraft item.
struct AircraftStatistics {
    float Speed = 0;              // m/s in level flight at full throttle, without afterburner
    float AfterburnerCoef = 1;    // by how much the afterburner raises it
    float EngineThrustForce = 0;  // N
    float HalvingAltitude = 0;    // m, where half of the thrust is left
    float Mass = 0;               // kg
    float LiftFullCoef = 0;       // m²
    float SoundBarrier = 0;       // by how much the drag rises at the speed of sound
};

/// How one type of aircraft flies: an asset below "Dolls/PhysicalSettings/", named like the aircraft's resources.
/// Every aircraft in the air works on a copy of its own, because surfaces and brake keep their positions in it.
class PhysicalSettings {
public:
    static constexpr float SOUND_BARRIER_M1_SPD = 290;  // m/s, from where on the barrier counts for the top speed

    /// For each copy, before its use.
    void Initialize();
    /// Makes it fly as the item promises. Only mass, lift, thrust and drag follow; the handling stays.
    void FitTo(const AircraftStatistics& statistics);

    /// Factor on the drag.
    float GetSoundBarrierAt(float machSpeed) const { return 1 + _soundBarrier.At(machSpeed) * _soundBarrierPeak; }
    /// Radians a second with the stick at its end.
    float GetCurrentRollSpeed(const FlightParameters& parameters) const { return _rollSpeed.At(parameters.MachSpeed); }
    DragProjection GetDragProjection(const Vector3& localAirNormal) const {
        return _dragProjections.GetProjection(localAirNormal);
    }
    float GetMaxThrottle(bool afterburnerOn) const {
        return afterburnerOn ? _engine.AfterburnerForce() : _engine.MaxForce();
    }
    /// In level flight at sea level, m/s. `additionalDrag` in m².
    float GetMaxSpeed(bool afterburnersOn, float additionalDrag) const;
    /// Seconds from rest to this speed at 200 m; -1 if it can't be reached.
    float GetGainingSpeedTime(float speed, float additionalDrag, bool afterburnersOn) const;

    float Mass() const { return _mass; }
    void SetMass(float mass) { _mass = mass; }
    void SetMaxEngineForce(float force) { _engine.SetMaxForce(force); }
    void SetMaxEngineAfterburnerForce(float force) { _engine.SetAfterburnerForce(force); }
    /// Half of the thrust is left there, from 1000 m on.
    void SetHalvingAltitude(float altitude);
    void SetSoundBarrierPeak(float peak) { _soundBarrierPeak = peak; }
    void SetDragProfile(const DragInterpolator& profile) { _dragProjections = profile; }
    void SetCriticalLiftCoef(float coefficient) { _wings.SetCriticalLiftCoefficient(coefficient); }
    void SetCruiseLiftCoef(float coefficient) { _wings.SetCruiseLiftCoefficient(coefficient); }

    const Vector3& RotationalViscosityResistance() const { return _rotationalViscosityResistance; }
    const DragInterpolator& DragProjections() const { return _dragProjections; }
    const Vector3& InertialMoment() const { return _inertialMoment; }
    const Curve& ScreenEffect() const { return _screenEffect; }
    Layers::Mask ScreenEffectLayers() const { return _screenEffectMask; }
    const Curve& SoundBarrier() const { return _soundBarrier; }
    Aldrix::Wings& Wings() { return _wings; }
    Aldrix::Stabilizer& Stabilizer() { return _stabilizer; }
    ControlSurface& Ailerons() { return _ailerons; }
    ControlSurface& Elevator() { return _elevator; }
    ControlSurface& Rudder() { return _rudder; }
    Airbrake& AirBrake() { return _airBrake; }
    const EngineData& Engine() const { return _engine; }

    static void Describe(Type<PhysicalSettings>& type);

private:
    Vector3 _rotationalViscosityResistance{0};  // against pitch, yaw and roll
    DragInterpolator _dragProjections;
    Vector3 _inertialMoment{0};  // kg m²
    float _mass = 10000;
    Curve _screenEffect;                           // extra lift over the distance to the ground
    Curve _rollSpeed = Curve::Linear(0, 2, 1, 2);  // rad/s over the Mach number
    std::vector<std::string> _screenEffectLayers;  // what counts as ground
    Curve _soundBarrier;                           // drag rise over the Mach number
    float _soundBarrierPeak = 0.5f;
    Aldrix::Wings _wings;
    Aldrix::Stabilizer _stabilizer;
    ControlSurface _ailerons{ControlSurfaceType::Aileron}, _elevator{ControlSurfaceType::Elevator},
        _rudder{ControlSurfaceType::Rudder};
    Airbrake _airBrake;
    EngineData _engine;

    Layers::Mask _screenEffectMask = 0;
};

}  // namespace Corvane::Aldrix
