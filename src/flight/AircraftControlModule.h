#pragma once

#include <memory>

#include "engine/base/Curve.h"
#include "flight/ControlSignal.h"
#include "flight/FlightInputData.h"
#include "flight/PhysicalAircraft.h"

namespace Corvane::Aldrix {

/// Flies the aircraft beside which it sits: with the autopilot it banks towards the wished direction and pulls the
/// nose there, without it the stick goes straight to the control surfaces. In every physics step.
class AircraftControlModule : public Component {
public:
    /// The pilot's own record, which is read in every step.
    void SetInpudData(std::shared_ptr<const Falvora::FlightInputData> userFlightInput);

    /// Keeps an aircraft level that would climb by itself at this speed.
    float TrimPitchFromSpeed();
    /// Finer around the middle of the stick.
    static float DirectControlNonlinearity(float value, float nonlinearityCoef);
    /// Steers towards the wished direction.
    ControlSignal CalculateManeuverDirection();

    /// How far the aircraft is banked around its nose, to the right.
    float CalculateLocalRotation(const Vector3& forward) const;
    // Where a target lies as seen over the nose, with the wings level.
    static float CalculateLocalElevation(const Vector3& current, const Vector3& target);
    static float CalculateLocalAzimuth(const Vector3& current, const Vector3& target);

    // Further control laws, for whoever wants to fly by them.
    ControlSignal ReturnPitchToNeutral() const;
    ControlSignal CalculateKeepAltitude();
    static ControlSignal CalculateAoaRestrictor(float criticalAoaProximity);
    /// By how much to change the throttle.
    float AutoThrottle(float desiredThrottle);
    float GetDirectorNormalSpeed() const { return _autoThrottleNormalizedSpeed; }
    float GetStallSpeedProximity() const;
    float DirectCriticalAngleRestrictor(float controlValue) const;

    void OnCreate() override;
    void OnStart() override;
    void OnStep() override;
    static void Describe(Type<AircraftControlModule>& type);

private:
    static constexpr float HARD_FINISH_ANGLE = 0.19634955f;  // closer than that the rudder fades
    static constexpr float MAX_CLIMB_ACCELERATION = 10;

    float GetRollDelta(float force, float currentRoll) const;

    float _autoThrottleNormalizedSpeed = 350;               // m/s
    float _maximalManeuverPitch = 0.6f;                     // authored only
    Curve _trimmPitchOnSpeed = Curve::Linear(0, 0, 1, 0);   // authored only
    Curve _pitchRestrictor = Curve::Linear(1, 0.4f, 3, 1);  // over speed / stall speed

    Ref<PhysicalAircraft> _aircraft;
    float _previousClimb = 0;
    float _previousSpeedModulo = 0;
    ControlSignal _currentSignal;
    std::shared_ptr<const Falvora::FlightInputData> _userFlightInput = std::make_shared<Falvora::FlightInputData>();
    bool _flipDownEnabled = false;  // may roll over to dive; the player's setting when it started
};

}  // namespace Corvane::Aldrix
