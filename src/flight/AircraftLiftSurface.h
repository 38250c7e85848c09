#pragma once

#include "engine/base/Curve.h"
#include "flight/FlightInput.h"
#include "flight/FlightParameters.h"

namespace Corvane::Aldrix {

/// A lifting surface of its own on a model. The flight itself uses the wings of the tuning.
class AircraftLiftSurface : public Component {
public:
    float GetCriticalAoa(const FlightInput& input) const;
    float FlapsDrag(const FlightInput& input) const { return _dragIncrementFlaps * input.Flaps(); }
    float GetMaxSurfaceCoefficient() const { return 0.9f * _liftCoefficient.At(1); }
    float WingSuface() const { return _liftSurface; }
    static float GetMachShift(const FlightParameters& parameters);
    /// In the surface's axes.
    Vector3 GetLiftForce(const FlightParameters& parameters, const FlightInput& input) const;

    void OnCreate() override;
    static void Describe(Type<AircraftLiftSurface>& type);

private:
    static constexpr float IMPULSE_LIFT_COEF = 0.5f;

    Vector3 _liftDirection{0};  // degrees that turn it out of the up direction
    Curve _liftCoefficient = Curve::EaseInOut(0, 0.5f, 1, 1.1f);
    Curve _sideslipMultiplyer = Curve::EaseInOut(0, 0.5f, 1, 1.1f);
    float _liftSurface = 9;                               // m²
    float _criticalAngle = 12, _criticalAngleFlaps = 16;  // degrees
    float _liftIncrementFlaps = 0.5f, _dragIncrementFlaps = 0.05f;

    Vector3 _liftVector{0, 1, 0};
    float _criticalAngleRadians = 0, _criticalAngleFlapsRadians = 0;
};

}  // namespace Corvane::Aldrix
