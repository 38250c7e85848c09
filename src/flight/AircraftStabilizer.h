#pragma once

#include "flight/FlightParameters.h"

namespace Corvane::Aldrix {

/// A stabilising surface of its own on a model. The flight itself uses the stabiliser of the tuning.
class AircraftStabilizer : public Component {
public:
    // In the surface's axes; once in each physics step.
    Vector3 GetPitchStablizationForce(const FlightParameters& parameters);
    Vector3 GetYawStablizationForce(const FlightParameters& parameters);

    void OnCreate() override;
    static void Describe(Type<AircraftStabilizer>& type);

private:
    /// When the air comes from the other side all of a sudden, less force than before keeps it from swinging.
    static constexpr float OVERSHOOT_PROTECTION = 0.8f;
    static float ProtectFromOvershoot(float dot, float& previousDot, bool& wasPositive);

    Vector3 _pitchStablizationDirection{0};  // degrees that turn it out of the up direction
    float _pitchStablizationCoefficient = 1, _pitchStablizationSurface = 1;
    Vector3 _yawStablizationDirection{0};  // degrees that turn it out of the right direction
    float _yawStablizationCoefficient = 1, _yawStablizationSurface = 1;
    float _maximalForce = 120000;  // N

    Vector3 _pitchStabilizationVector{0, 1, 0}, _yawStabilizationVector{1, 0, 0};
    float _pitchDot = 0, _yawDot = 0;
    bool _isPitchPositive = true, _isYawPositive = true;
};

}  // namespace Corvane::Aldrix
