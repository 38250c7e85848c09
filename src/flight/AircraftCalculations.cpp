/*
 * Works out the density of the air, the drag it causes and what weapons add to an aircraft. Force,
 * speed and coefficient come from one equation, force = half the density * full coefficient *
 * speed squared, solved for a different term in turn. The two weapon sums differ in their input:
 * slots without a place, or single mounts whose place also gives an inertial moment.
 */
#include "flight/AircraftCalculations.h"

namespace Corvane::Aldrix {

float AircraftCalculations::CalculateAirDensity(float height) {
    // The floor also keeps the base of the power positive, since a negative one would give NaN. At
    // 10 km the value is 0.774, which makes a density of about 0.43.
    const float warmth = std::max(1 - 0.0065f * height / 288, 0.01f);  // above 44 km hardly any air is left
    return 1.27f * std::pow(warmth, 4.255f);
}

Vector3 AircraftCalculations::AerodynamicForce(const Vector3& speed, float fullDrag, float altitude) {
    // The velocity times its own length is the square with the direction kept. Nothing is
    // normalised, so standing still gives a zero force.
    return speed * (-0.5f * CalculateAirDensity(altitude) * fullDrag * Length(speed));
}

float AircraftCalculations::CalculateAerodynamicForce(float speed, float fullDrag, float altitude) {
    return 0.5f * CalculateAirDensity(altitude) * fullDrag * speed * speed;
}

float AircraftCalculations::CalculateSpeed(float force, float fullCoef, float altitude) {
    return std::sqrt(2 * force / (CalculateAirDensity(altitude) * fullCoef));
}

float AircraftCalculations::CalculateFullCoefficient(float force, float speed, float altitude) {
    return speed == 0 ? 0 : 2 * force / (CalculateAirDensity(altitude) * speed * speed);
}

Vector3 AircraftCalculations::GetInertialMoment(const Vector3& massCenter, const Vector3& position,
                                                const Quaternion& rotation, float mass) {
    const Vector3 arm = rotation * (position - massCenter);
    // Taken component by component, as for a point mass: 100 kg at an arm of (3, 0, 0) give (0,
    // 900, 900).
    const Vector3 squares = arm * arm;
    return mass * Vector3(squares.y + squares.z, squares.x + squares.z, squares.x + squares.y);
}

PhysicsModification AircraftCalculations::CreatePhysicalModificationFor(std::span<const FittedWeapon> weapons) {
    PhysicsModification sum;
    for (const FittedWeapon& weapon : weapons) {
        // Mass and drag are those of one mount, so a paired slot counts twice. The overload for
        // mounted weapons gets an entry per mount and must not double.
        const float mounts = weapon.slot == "Cannon" ? 1 : 2;
        sum.Mass += mounts * weapon.ammoMass;
        sum.Drag += mounts * weapon.fullDrag;
    }
    return sum;
}

PhysicsModification AircraftCalculations::CreatePhysicalModificationFor(std::span<const MountedWeapon> weapons,
                                                                        const Vector3& massCenter,
                                                                        const Quaternion& rotation) {
    PhysicsModification sum;
    for (const MountedWeapon& weapon : weapons) {
        sum.Mass += weapon.ammoMass;
        sum.Drag += weapon.fullDrag;
        sum.InertialMoment += GetInertialMoment(massCenter, weapon.position, rotation, weapon.ammoMass);
    }
    return sum;
}

}  // namespace Corvane::Aldrix
