#pragma once

#include "core/Namespaces.h"
#include "flight/SurfaceOrientation.h"

namespace Corvane::Aldrix {

class FlightInput;
struct FlightParameters;

enum class ControlSurfaceType { Rudder = 0, Aileron = 1, Elevator = 2 };

/// Ailerons, elevator or rudder: follows the stick, held back by the air, and pushes the tail to where it turns the
/// aircraft as wished.
class ControlSurface {
public:
    ControlSurface() = default;
    explicit ControlSurface(ControlSurfaceType type) : _type(type) {}

    /// In every physics step, before the force.
    void Update(FlightParameters& parameters, const FlightInput& input);
    /// In the world; `rotation` is the aircraft's.
    Vector3 GetGlobalForce(const FlightParameters& parameters, const Quaternion& rotation,
                           SurfaceOrientation orientation);

    float GetInput(const FlightInput& input) const;
    Quaternion GetSurfaceRotation(SurfaceOrientation orientation) const;
    /// Along which it pushes as it stands now, in the world.
    Vector3 GetNormal(const Quaternion& rotation, SurfaceOrientation orientation) const {
        return rotation * (GetSurfaceRotation(orientation) * GetForceVector(_type));
    }
    static Vector3 GetForceVector(ControlSurfaceType type);
    static Vector3 GetAxisVector(ControlSurfaceType type);

    float Coefficient() const { return _coefficient; }
    float GetFullCoefficient() const { return _surface * _coefficient; }
    /// The position, from -1 to 1, in which it stands at this angle in radians.
    float GetControlValueToReachAngle(float angle) const;

    static void Describe(Type<ControlSurface>& type);

private:
    ControlSurfaceType _type = ControlSurfaceType::Aileron;
    float _coefficient = 1;
    float _surface = 1;                              // m²
    float _positiveAngle = 45, _negativeAngle = 45;  // degrees
    float _moveLimitingForce = 80000;                // N that hold it where it is
    float _currentForceModulo = 0;
    float _currentValue = 0;
};

}  // namespace Corvane::Aldrix
