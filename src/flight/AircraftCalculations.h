#pragma once

#include <span>
#include <string_view>

#include "flight/PhysicsModification.h"

namespace Corvane::Aldrix {

/// The air, its drag, and what weapons do to an aircraft. A full drag or lift is coefficient times area, in m².
namespace AircraftCalculations {

/// Kilograms in a cubic metre.
float CalculateAirDensity(float height);
inline float SpeedOfSound(float height) {
    return 343 - 0.005f * height;
}

/// The force that brakes something that moves with this velocity.
Vector3 AerodynamicForce(const Vector3& speed, float fullDrag, float altitude);
float CalculateAerodynamicForce(float speed, float fullDrag, float altitude);
/// How fast this force pushes against this drag, or how slow this lift can carry it.
float CalculateSpeed(float force, float fullCoef, float altitude);
/// With which drag the force just keeps this speed; 0 for no speed.
float CalculateFullCoefficient(float force, float speed, float altitude);

Vector3 GetInertialMoment(const Vector3& massCenter, const Vector3& position, const Quaternion& rotation, float mass);

/// A weapon as an aircraft item carries it. Every slot but "Cannon" has a pair of mounts.
struct FittedWeapon {
    std::string_view slot;
    float ammoMass, fullDrag;
};
/// A weapon on one mount point of a flying aircraft.
struct MountedWeapon {
    Vector3 position;  // In the world.
    float ammoMass, fullDrag;
};
/// For the statistics before the flight.
PhysicsModification CreatePhysicalModificationFor(std::span<const FittedWeapon> weapons);
/// For the flight itself: give it only those weapons that still have ammunition.
PhysicsModification CreatePhysicalModificationFor(std::span<const MountedWeapon> weapons, const Vector3& massCenter,
                                                  const Quaternion& rotation);

}  // namespace AircraftCalculations

}  // namespace Corvane::Aldrix
