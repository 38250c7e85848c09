#pragma once

#include "core/Namespaces.h"

namespace Corvane::Aldrix {

struct FlightParameters;

/// The tail: turns the nose into the oncoming air, as a weathervane does.
class Stabilizer {
public:
    Vector3 GetApplicationPoint(const Vector3& massCenter, const Quaternion& rotation) const;
    Vector3 GetPitchStablizationForce(const FlightParameters& parameters, const Quaternion& rotation) const;
    Vector3 GetYawStablizationForce(const FlightParameters& parameters, const Quaternion& rotation) const;
    float PitchCoefficient() const { return _pitchStablizationCoefficient; }
    float YawCoefficient() const { return _yawStablizationCoefficient; }
    float GetPitchFullCoefficient() const { return _pitchStablizationSurface * _pitchStablizationCoefficient; }

    static void Describe(Type<Stabilizer>& type);

private:
    float _tailArm = 4;  // m behind the centre of mass
    float _pitchStablizationCoefficient = 1, _pitchStablizationSurface = 1;
    float _yawStablizationCoefficient = 1, _yawStablizationSurface = 1;
};

}  // namespace Corvane::Aldrix
