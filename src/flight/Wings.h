#pragma once

#include "core/LinearEquation.h"
#include "engine/base/Curve.h"
#include "flight/FlightInput.h"
#include "flight/FlightParameters.h"
#include "flight/PhysicsModification.h"
#include "flight/SurfaceOrientation.h"

namespace Corvane::Aldrix {

/// The lift of an aircraft: it grows evenly up to the critical angle of attack and stays there, more with flaps out,
/// less near the speed of sound. Angles of attack are normalised: 1 is the critical one.
class Wings {
public:
    void TryInitialize() {
        if (!_isInitialized) Initialize();
    }
    void Initialize();
    void SetCriticalLiftCoefficient(float coefficient);
    void SetCruiseLiftCoefficient(float coefficient);
    void RecalculateLiftEquations();

    float GetCriticalAoa(const FlightInput& input) const;
    /// Without input the flaps are in.
    float GetLiftCoefficient(float normalizedAngle, const FlightInput* input);
    float GetMaxSurfaceCoefficient(const FlightInput* input);
    float GetNeutralSurfaceCoefficient(const FlightInput* input) { return GetLiftCoefficient(0, input); }
    /// The angle of attack in radians that gives this lift coefficient.
    float GetAngleFor(float coefficient, const FlightInput& input);
    static float GetMachShift(const FlightParameters& parameters);
    float FlapsDrag(const FlightInput& input) const { return _dragIncrementFlaps * input.Flaps(); }
    float GetWingsSuface() const { return _liftSurface; }

    /// Of one wing, in the world. Both have the same: only the control surfaces roll the aircraft.
    Vector3 GetLiftForce(const FlightParameters& parameters, const FlightInput& input,
                         const PhysicsModification& modification, SurfaceOrientation orientation,
                         const Quaternion& rotation);
    Vector3 GetApplicationPoint(const Vector3& massCenter, const Quaternion& transformRotation,
                                SurfaceOrientation orientation) const;

    static void Describe(Type<Wings>& type);

private:
    static constexpr float IMPULSE_LIFT_COEF = 0.5f;

    float _wingSpan = 4;                                          // m from the centre of mass to where each wing lifts
    Curve _liftCoefficient = Curve::EaseInOut(0, 0.5f, 1, 1.1f);  // authored only
    float _criticalLiftCoef = 1.5f;
    float _cruiseLiftCoef = 0.1f;
    Curve _sideslipMultiplyer = Curve::EaseInOut(0, 0.5f, 1, 1.1f);  // authored only
    float _liftSurface = 18;                                         // m²
    float _criticalAngle = 12, _criticalAngleFlaps = 16;             // degrees
    float _liftIncrementFlaps = 0.5f;
    float _dragIncrementFlaps = 0.05f;

    float _criticalAngleRadians = 0, _criticalAngleFlapsRadians = 0;
    Falvora::LinearEquation _positiveWingCoef, _negativeWingCoef;
    bool _isInitialized = false;
};

}  // namespace Corvane::Aldrix
