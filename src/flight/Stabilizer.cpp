/*
 * Works out the two restoring forces of the tail, one along the aircraft's up axis for pitch and
 * one along its right axis for yaw, and the point behind the centre of mass that gives them
 * leverage.
 */
#include "flight/Stabilizer.h"

#include "flight/FlightParameters.h"

namespace Corvane::Aldrix {

/// Pushes along the surface's normal as far as the air comes from there.
static Vector3 WeathervaneForce(const FlightParameters& parameters, const Vector3& normal, float fullCoefficient) {
    // The dot product keeps its sign, so air from the other side turns the force round, and air
    // along the surface gives none. A share of 0.1, pressure 5000 and coefficient 2 give 1000.
    return normal * (Dot(parameters.AirSpeedNormal, normal) * parameters.AirImpactPressure * fullCoefficient);
}

void Stabilizer::Describe(Type<Stabilizer>& type) {
    type.Fields<&Stabilizer::_tailArm, &Stabilizer::_pitchStablizationCoefficient,
                &Stabilizer::_pitchStablizationSurface, &Stabilizer::_yawStablizationCoefficient,
                &Stabilizer::_yawStablizationSurface>();
}

Vector3 Stabilizer::GetApplicationPoint(const Vector3& massCenter, const Quaternion& rotation) const {
    return massCenter - rotation * Axis::Forward * _tailArm;
}

Vector3 Stabilizer::GetPitchStablizationForce(const FlightParameters& parameters, const Quaternion& rotation) const {
    return WeathervaneForce(parameters, rotation * Axis::Up, GetPitchFullCoefficient());
}

Vector3 Stabilizer::GetYawStablizationForce(const FlightParameters& parameters, const Quaternion& rotation) const {
    return WeathervaneForce(parameters, rotation * Axis::Right, _yawStablizationSurface * _yawStablizationCoefficient);
}

}  // namespace Corvane::Aldrix
